import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { computed, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { RedirectCommand, Router, type CanActivateFn, type ResolveFn } from '@angular/router';
import {
  catchError,
  defer,
  filter,
  forkJoin,
  map,
  of,
  switchMap,
  take,
  timeout,
  type Observable,
} from 'rxjs';
import { SpriteIcons } from '../../core/appearance/sprite-icons';
import { FeatureFlagService } from '../../core/feature-flags/feature-flag.service';
import { MessagesService } from '../../core/messages/messages.service';
import { UserService } from '../../core/session/user.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { NavigationService } from '../navigation/navigation.service';

/** A user loaded this recently was loaded by the guard of the same navigation; before the first page, any was. */
const JUST_LOADED = 5000;
/** So long a page waits for what stands beside it; what comes later finds its place by itself. */
const PATIENCE = 1000;

/** Asks for what the frame shows as soon as the user is known, while other guards are still asking too. */
export const AskAheadGuard: CanActivateFn = () => {
  const logger = inject(LoggerService);
  inject(SpriteIcons).prepare('heroicons_outline');
  inject(FeatureFlagService); // which asks by itself
  inject(MessagesService)
    .getAll()
    .catch((error: unknown) => logger.error('Could not load the messages', error));
  return true;
};

/**
 * Loads what the frame around the signed-in pages shows. Without a user there is no page; anything else
 * that fails is only missing on it.
 */
export const InitialDataResolver: ResolveFn<unknown> = () => {
  const logger = inject(LoggerService);
  const router = inject(Router);
  const users = inject(UserService);
  const http = inject(HttpClient);
  const navigation = inject(NavigationService);
  const flags = inject(FeatureFlagService);
  const messages = inject(MessagesService);

  const optional = (name: string, load: Observable<unknown>) =>
    load.pipe(
      catchError((error: unknown) => {
        logger.error(`Could not load ${name}`, error);
        return of(null);
      }),
    );
  const isNew = () => users.age < JUST_LOADED || (!router.navigated && !!users.user);
  const user = defer(() => (isNew() ? of(null) : users.get())).pipe(
    catchError((error: unknown) => {
      if (error instanceof HttpErrorResponse && error.status === 401) throw error;
      logger.error('Could not load the user anew', error);
      return of(null);
    }),
  );

  return forkJoin([
    optional('the menu', soon(flags.settled).pipe(switchMap(() => navigation.get()))),
    soon(() => messages.loadState() !== 'loading'),
    optional('the notifications', http.get('api/common/notifications')),
    user,
  ]).pipe(
    map(() => null),
    catchError(() => of(new RedirectCommand(router.parseUrl('/sign-in')))),
  );
};

/** Once it holds, or when that takes too long. */
function soon(condition: () => boolean): Observable<boolean> {
  if (condition()) return of(true);
  return toObservable(computed(condition)).pipe(
    filter((holds) => holds),
    take(1),
    timeout({ first: PATIENCE, with: () => of(false) }),
  );
}
