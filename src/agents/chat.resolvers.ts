/*
 * Fetches what the routes of the agents area need before they open. Three resolvers pass straight
 * on to ChatService, which also keeps what arrives for its streams; the fourth reads the id from
 * the address and handles a failure.
 */
import { inject, Service } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type Resolve, type RouterStateSnapshot } from '@angular/router';
import { catchError, of, throwError, type Observable } from 'rxjs';
import { ChatService, type AgentConversation, type ChatProfile } from './chat.service';

@Service()
export class ChatsResolver implements Resolve<unknown[]> {
  private readonly chats = inject(ChatService);

  resolve(): Observable<unknown[]> {
    return this.chats.getChats();
  }
}

@Service()
export class ContactsResolver implements Resolve<unknown[]> {
  private readonly chats = inject(ChatService);

  resolve(): Observable<unknown[]> {
    return this.chats.getContacts();
  }
}

@Service()
export class ProfileResolver implements Resolve<ChatProfile> {
  private readonly chats = inject(ChatService);

  resolve(): Observable<ChatProfile> {
    return this.chats.getProfile();
  }
}

@Service()
export class AgentConversationResolver implements Resolve<AgentConversation | null> {
  private readonly chats = inject(ChatService);
  private readonly router = inject(Router);

  resolve(route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Observable<AgentConversation | null> {
    const id = route.paramMap.get('id');
    if (!id) return of(null);
    return this.chats.getAgentConversation(id).pipe(
      catchError((error: unknown) => {
        console.error('Error loading agent conversation:', error);
        // Goes one level up by dropping the last segment: "/chat/42" becomes "/chat".
        void this.router.navigateByUrl(url.split('/').slice(0, -1).join('/'));
        // The error is passed on after the redirect has been asked for, so the route that failed
        // isn't opened with a missing conversation.
        return throwError(() => error);
      }),
    );
  }
}
