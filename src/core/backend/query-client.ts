import { isPlatformBrowser } from '@angular/common';
import { inject, InjectionToken, PLATFORM_ID } from '@angular/core';
import { QueryClient } from '@tanstack/angular-query-experimental';
import { MINUTE } from '../../records/time';

/** The application's query cache; one for each application, so that pages rendered at once share nothing. */
export const QUERY_CLIENT = new InjectionToken<QueryClient>('QUERY_CLIENT', {
  factory: () =>
    new QueryClient({
      defaultOptions: {
        queries: {
          staleTime: 30_000,
          // The timers behind it would keep a page that the server has long sent.
          gcTime: isPlatformBrowser(inject(PLATFORM_ID)) ? 5 * MINUTE : Infinity,
          refetchOnWindowFocus: true,
          // The connection itself waits for the network to return; asking again would only delay the message.
          retry: false,
          networkMode: 'always',
        },
        mutations: { networkMode: 'always' },
      },
    }),
});
