import { inject } from '@angular/core';
import {
  RedirectCommand,
  Router,
  type ActivatedRouteSnapshot,
  type CanActivateFn,
  type RouterStateSnapshot,
} from '@angular/router';
import { catchError, from, map, of, switchMap, take, type Observable } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { AuthService } from '../../core/session/auth.service';
import { SessionEnd } from '../../core/session/session-end.service';
import { UserService } from '../../core/session/user.service';
import { LongWait } from '../root/long-wait';

const SIGN_OUT_FIRST = 'You are signed in. To use this link, please sign out and open it again.';

/** Who has to wait for the answer is told after a while. */
function checkSession(): Observable<boolean> {
  return inject(LongWait).during(inject(AuthService).check());
}

/**
 * Lets signed-in users pass; others sign in first and then come back here. Whose session has run out does so on the page
 * that is open, or stays there: it may hold what isn't saved yet.
 */
export const AuthGuard: CanActivateFn = (_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot) => {
  const router = inject(Router);
  const redirectURL = url === '/sign-out' ? '/' : url;
  const session$ = checkSession();
  const way = url === '/sign-out' ? Promise.resolve() : inject(SessionEnd).beforeChange();
  return from(way).pipe(
    switchMap(() => session$),
    map(
      (signedIn) =>
        signedIn || new RedirectCommand(router.createUrlTree(['sign-in'], { queryParams: { redirectURL } })),
    ),
    catchError(() => of(false)),
  );
};

/** Keeps signed-in users from the pages for signing in. Who comes from a mail is told why its link does nothing. */
export const NoAuthGuard: CanActivateFn = ({ queryParamMap }: ActivatedRouteSnapshot) => {
  const router = inject(Router);
  const notices = inject(SnackBarService);
  return checkSession().pipe(
    map((signedIn) => {
      if (!signedIn) return true;
      if (queryParamMap.has('token')) void notices.open(SIGN_OUT_FIRST, '', 'right', 'bottom', '', 10_000);
      return new RedirectCommand(router.createUrlTree(['']));
    }),
  );
};

/** Shows the administration to staff alone; the back end holds the same rule for every operation. */
export const AdminGuard: CanActivateFn = () => {
  const router = inject(Router);
  return inject(UserService).user$.pipe(
    take(1),
    map(({ role }) => role === 'admin' || new RedirectCommand(router.parseUrl('/dashboard'))),
  );
};
