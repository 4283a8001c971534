import { inject } from '@angular/core';
import { InAppEndpoints } from '../kit/endpoints/endpoints';
import { mainNavigationItems } from './navigation/main-navigation';

/** What the client answers from its own data. */
export function registerEndpoints(): void {
  const endpoints = inject(InAppEndpoints);
  const items = mainNavigationItems;
  endpoints.on('GET', 'api/common/navigation', () => [
    200,
    { compact: items, default: items, futuristic: items, horizontal: items },
  ]);
}
