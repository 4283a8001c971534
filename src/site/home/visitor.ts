import { isPlatformBrowser } from '@angular/common';
import { inject, PLATFORM_ID, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { GoogleSignIn } from '../../core/session/google-sign-in';
import { LoggerService } from '../../kit/logger/logger.service';

/**
 * Tells a home page whether its visitor has a session, and begins the one whose token a sign-in with Google
 * has put into the address.
 */
export function welcomeVisitor(): Signal<boolean> {
  const google = inject(GoogleSignIn);
  const route = inject(ActivatedRoute);
  const router = inject(Router);
  const logger = inject(LoggerService);
  const authenticated = signal(false);
  if (!isPlatformBrowser(inject(PLATFORM_ID))) return authenticated;

  inject(AuthService)
    .check()
    .pipe(takeUntilDestroyed())
    .subscribe((answer) => {
      logger.info('Authenticated', answer);
      authenticated.set(answer);
    });
  route.fragment.pipe(takeUntilDestroyed()).subscribe(async (fragment) => {
    const answer = new URLSearchParams(fragment ?? '');
    const accessToken = answer.get('access_token');
    if (!accessToken) return;
    const isTaken = await google.takeOver(accessToken, answer.get('state'));
    // In place of this entry: Back would sign in again after a sign-out.
    const way = isTaken ? ['/signed-in-redirect'] : [];
    await router.navigate(way, { relativeTo: route, replaceUrl: true });
  });
  return authenticated;
}
