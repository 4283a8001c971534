import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject, Injector } from '@angular/core';
import { catchError, identity, takeUntil, throwError } from 'rxjs';
import { environment } from '../environment';
import { AuthService } from './auth.service';
import { SessionEnd } from './session-end';
import { isCurrent, readToken } from './token';

/** Sends the session's token to the back end, and to nobody else; a 401 ends the session. */
export const authInterceptor: HttpInterceptorFn = (request, next) => {
  // The service needs the HTTP client itself, so it is made when the first request runs.
  const auth = inject(Injector).get(AuthService);
  const { ended$ } = inject(SessionEnd);
  const token = auth.accessToken;
  const allowed = request.url.startsWith(`${environment.api.url}/`) && isCurrent(readToken(token));
  const sent = allowed ? request.clone({ setHeaders: { Authorization: `Bearer ${token}` } }) : request;
  return next(sent).pipe(
    allowed ? takeUntil(ended$) : identity, // a late answer must not bring the former user back
    catchError((error: unknown) => {
      if (error instanceof HttpErrorResponse && error.status === 401) auth.signOut();
      return throwError(() => error);
    }),
  );
};
