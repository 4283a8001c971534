/*
 * Connects the app with the desktop shell around it, in both directions. Finished navigations tell
 * the shell whether to show its menu, while the shell's own events open pages or report on
 * updates. In a plain browser there is no bridge, and nothing is set up.
 */
import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { desktopBridge, type UpdaterNotice } from '../../desktop/desktop-bridge';
import { LoggerService } from '../../kit/logger/logger.service';

/** Pages of people who aren't signed in, where the shell hides its menu. */
const AUTHENTICATION_PATHS = [
  '/sign-in',
  '/sign-up',
  '/forgot-password',
  '/reset-password',
  '/confirmation-required',
  '/account-confirm',
  '/google-oauth-callback',
  '/unlock-session',
];

/** Opens what the desktop shell asks for, shows and hides its menu, and offers its updates. */
export function followDesktopShell(): void {
  const bridge = desktopBridge();
  if (!bridge) return;
  const router = inject(Router);
  const notices = inject(SnackBarService);
  const logger = inject(LoggerService);

  // Compares the beginning of the address after redirects, so '/sign-in?x=1' hides the menu as
  // well.
  router.events
    .pipe(filter((event) => event instanceof NavigationEnd))
    .subscribe(({ urlAfterRedirects }) =>
      bridge.setMenuVisible(!AUTHENTICATION_PATHS.some((path) => urlAfterRedirects.startsWith(path))),
    );
  bridge.onNavigate((url) => void router.navigateByUrl(url));
  bridge.onUpdater(({ event, version, message }: UpdaterNotice) => {
    if (event === 'available') {
      void notices.mention(`Update v${version} is downloading…`, 4000);
    } else if (event === 'downloaded') {
      // The update is installed only when the user presses the button; dismissing the notice
      // leaves the running version in place.
      void notices
        .open(`v${version} ready — click to restart`, 'Restart', 'center', 'top', 'snack-style')
        .then((notice) => notice.onAction().subscribe(() => bridge.installUpdate()));
    } else if (event === 'error') {
      // A failed update goes to the log alone, without a notice.
      logger.warn('Auto-updater error:', message);
    }
  });
}
