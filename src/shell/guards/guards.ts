import { inject } from '@angular/core';
import {
  RedirectCommand,
  Router,
  type ActivatedRouteSnapshot,
  type CanActivateFn,
  type RouterStateSnapshot,
} from '@angular/router';
import { map, take } from 'rxjs';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/session/user.service';

/** Lets signed-in users pass; others sign in first and then come back here. */
export const AuthGuard: CanActivateFn = (_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot) => {
  const router = inject(Router);
  const redirectURL = url === '/sign-out' ? '/' : url;
  return inject(AuthService)
    .check()
    .pipe(
      map(
        (signedIn) =>
          signedIn ||
          new RedirectCommand(router.createUrlTree(['sign-in'], { queryParams: { redirectURL } })),
      ),
    );
};

/** Keeps signed-in users from the pages for signing in. */
export const NoAuthGuard: CanActivateFn = () => {
  const router = inject(Router);
  return inject(AuthService)
    .check()
    .pipe(map((signedIn) => !signedIn || new RedirectCommand(router.createUrlTree(['']))));
};

/** Shows the administration to staff alone; the back end holds the same rule for every operation. */
export const AdminGuard: CanActivateFn = () => {
  const router = inject(Router);
  return inject(UserService).user$.pipe(
    take(1),
    map(({ role }) => role === 'admin' || new RedirectCommand(router.parseUrl('/dashboard'))),
  );
};
