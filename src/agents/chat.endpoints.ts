import { inject, Injector } from '@angular/core';
import { UserService } from '../core/session/user.service';
import type { InAppEndpoints } from '../kit/endpoints/endpoints';

/** Answers what the agents area asks for when it opens; the profile is the signed-in user's. */
export function registerChat(endpoints: InAppEndpoints): void {
  const injector = inject(Injector);
  endpoints.on('GET', 'api/apps/chat/chats', () => [200, []]);
  endpoints.on('GET', 'api/apps/chat/contacts', () => [200, []]);
  endpoints.on('GET', 'api/apps/chat/profile', () => {
    const { _id = '', name = '', email = '', avatar, about = '' } = injector.get(UserService).user ?? {};
    return [200, { id: _id, name, email, avatar, about }];
  });
}
