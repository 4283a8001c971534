import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { RedirectCommand, Router, type ResolveFn } from '@angular/router';
import { catchError, defer, forkJoin, from, map, of, type Observable } from 'rxjs';
import { MessagesService } from '../../core/messages/messages.service';
import { UserService } from '../../core/session/user.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { NavigationService } from '../navigation/navigation.service';

/** A user loaded this recently was loaded by the guard of the same navigation. */
const JUST_LOADED = 5000;

/**
 * Loads what the frame around the signed-in pages shows. Without a user there is no page; anything else
 * that fails is only missing on it.
 */
export const InitialDataResolver: ResolveFn<unknown> = () => {
  const logger = inject(LoggerService);
  const router = inject(Router);
  const users = inject(UserService);
  const http = inject(HttpClient);

  const optional = (name: string, load: Observable<unknown>) =>
    load.pipe(
      catchError((error: unknown) => {
        logger.error(`Could not load ${name}`, error);
        return of(null);
      }),
    );
  const user = defer(() => (users.age < JUST_LOADED ? of(null) : users.get())).pipe(
    catchError((error: unknown) => {
      if (error instanceof HttpErrorResponse && error.status === 401) throw error;
      logger.error('Could not load the user anew', error);
      return of(null);
    }),
  );

  const messages = inject(MessagesService);
  return forkJoin([
    optional('the menu', inject(NavigationService).get()),
    optional(
      'the messages',
      defer(() => from(messages.getAll())),
    ),
    optional('the notifications', http.get('api/common/notifications')),
    user,
  ]).pipe(
    map(() => null),
    catchError(() => of(new RedirectCommand(router.parseUrl('/sign-in')))),
  );
};
