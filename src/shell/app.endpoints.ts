/*
 * Fills the registry of in-app endpoints, which the mock APIs and the two direct handlers share;
 * it must be called within an injection context.
 */
import { inject } from '@angular/core';
import { AcademyMockApi } from '../academy';
import { HelpCenterMockApi } from '../help';
import { InAppEndpoints } from '../kit/endpoints/endpoints';
import { NavigationMockApi } from './navigation/navigation.endpoint';

/** What the client answers from its own data. */
export function registerEndpoints(): void {
  const endpoints = inject(InAppEndpoints);
  new NavigationMockApi(endpoints);
  new HelpCenterMockApi(endpoints);
  new AcademyMockApi(endpoints);
  endpoints.on('GET', 'api/common/notifications', () => [200, []]);
  // The list is imported when the request comes, which keeps it out of the code loaded at the
  // start.
  endpoints.on('GET', 'api/apps/contacts/countries', async () => {
    const { CountriesList } = await import('./countries/countries');
    return [200, CountriesList];
  });
}
