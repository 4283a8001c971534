import { HttpErrorResponse, HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject, Injector } from '@angular/core';
import { catchError, from, switchMap, tap, throwError } from 'rxjs';
import { withoutNulls } from '../backend/without-nulls';
import { environment } from '../environment';
import { AuthService } from './auth.service';
import { SessionEnd } from './session-end.service';
import { isCurrent, readToken } from './token';

/**
 * Sends the session's token to the back end, and to nobody else; a 401 ends the session. Nothing in the answers is null,
 * as in those of the socket.
 */
export const AuthInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.headers.has('Authorization')) return next(request); // it asks about another session
  // The services need the HTTP client themselves, so they are made when the first request runs.
  const injector = inject(Injector);
  const auth = injector.get(AuthService);
  const end = injector.get(SessionEnd);
  const isOurs = request.url.startsWith(`${environment.api.url}/`);
  const send = () => {
    const token = auth.accessToken;
    const allowed = isOurs && isCurrent(readToken(token), 0);
    // Going back to a page, browsers would repeat old answers, whoever has asked for them.
    const own = { setHeaders: { Authorization: `Bearer ${token}` }, cache: 'no-store' } as const;
    return next(allowed ? request.clone(own) : request).pipe(
      tap((event) => isOurs && event instanceof HttpResponse && withoutNulls(event.body)),
      catchError((error: unknown) => {
        const isRefused = error instanceof HttpErrorResponse && error.status === 401;
        if (isRefused && auth.hasRunOut) end.followRefusal();
        else if (isRefused && token) auth.refuse(token);
        return throwError(() => error);
      }),
    );
  };
  return isOurs && request.method !== 'GET' ? from(end.beforeChange()).pipe(switchMap(send)) : send();
};
