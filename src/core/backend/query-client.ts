import { InjectionToken } from '@angular/core';
import { QueryClient } from '@tanstack/angular-query-experimental';

/** The application's query cache; one for each application, so that pages rendered at once share nothing. */
export const QUERY_CLIENT = new InjectionToken<QueryClient>('QUERY_CLIENT', {
  factory: () =>
    new QueryClient({
      defaultOptions: {
        queries: {
          staleTime: 30_000,
          gcTime: 300_000,
          refetchOnWindowFocus: true,
          // The connection itself waits for the network to return; asking again would only delay the message.
          retry: false,
          networkMode: 'always',
        },
        mutations: { networkMode: 'always' },
      },
    }),
});
