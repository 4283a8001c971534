import { isPlatformBrowser } from '@angular/common';
import { DestroyRef, inject, PLATFORM_ID, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { BackendService } from '../../core/backend/backend.service';
import { AuthService } from '../../core/session/auth.service';
import { LoggerService } from '../../kit/logger/logger.service';

/**
 * Tells a home page whether its visitor has a session, and begins the one whose token a sign-in with Google
 * has put into the address.
 */
export function welcomeVisitor(): Signal<boolean> {
  const auth = inject(AuthService);
  const backend = inject(BackendService);
  const router = inject(Router);
  const logger = inject(LoggerService);
  const destroyRef = inject(DestroyRef);
  const authenticated = signal(false);
  if (!isPlatformBrowser(inject(PLATFORM_ID))) return authenticated;

  let handOvers = 0;
  // Before the check, whose "no" would end the session that begins here.
  inject(ActivatedRoute)
    .fragment.pipe(takeUntilDestroyed(destroyRef))
    .subscribe((fragment) => {
      const accessToken = /access_token=([^&]+)/.exec(fragment ?? '')?.[1];
      if (!accessToken) return;
      handOvers++;
      auth.accessToken = accessToken;
      backend.app.authenticate({ strategy: 'jwt', accessToken }).catch(() => undefined); // the next page's guards decide
      auth.refresh();
      // In place of this entry: Back would sign in again after a sign-out.
      void router.navigateByUrl('/signed-in-redirect', { replaceUrl: true });
    });

  const before = handOvers;
  auth
    .check()
    .pipe(takeUntilDestroyed(destroyRef))
    .subscribe((answer) => {
      logger.info('Authenticated', answer);
      authenticated.set(answer);
      // Without a token there is nothing left to end.
      if (!answer && auth.accessToken && before === handOvers) auth.signOut();
    });
  return authenticated;
}
