/*
 * Makes a route wait for the countries; a failure is logged and becomes null, so the page opens
 * without them.
 */
import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { catchError, of } from 'rxjs';
import { UserService } from '../../core/session/user.service';
import { LoggerService } from '../../kit/logger/logger.service';

/** Publishes the country table, which several pages read. */
export const CountriesResolver: ResolveFn<unknown> = () => {
  // Injected up front, because `inject` would throw inside the error callback.
  const logger = inject(LoggerService);
  return inject(UserService)
    .getCountries()
    .pipe(
      catchError((error: unknown) => {
        logger.error('Could not load the countries', error);
        return of(null);
      }),
    );
};
