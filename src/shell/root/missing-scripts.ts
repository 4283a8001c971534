import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { NavigationError, Router, type ActivatedRouteSnapshot } from '@angular/router';
import { exhaustMap, filter, first, timer } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { isMissingScript } from '../../core/backend/failure';
import { ClientErrors } from '../startup/client-errors';
import { LongWait } from './long-wait';

/** When this tab has last opened a page for want of its scripts. */
const OPENED_KEY = 'openedAnew';
/** Where that doesn't help, the page isn't opened again and again. */
const PAUSE = 10_000;
const RETRY_DELAY = 3000;
/** Angular's number for a deferred part whose script did not come; it tries once in the life of the page. */
const PART_GIVEN_UP = -750;

/**
 * With a new release, scripts that were not loaded yet get other names, which only the server's page knows: so a page whose
 * scripts don't come is opened from there. While the server can't be reached, what is open stays.
 */
export function replaceMissingScripts(): void {
  const router = inject(Router);
  const location = inject(Location);
  const notices = inject(SnackBarService);
  const longWait = inject(LongWait);

  const offer = async (message: string, action: string, take: () => void) => {
    const notice = await notices.open(message, action, 'right', 'bottom', 'snack-style');
    notice.onAction().subscribe(take);
  };

  /** Also reported as an error that nobody has caught. */
  let unopened: unknown;
  router.events
    .pipe(
      filter((event) => event instanceof NavigationError),
      filter(({ error }) => isMissingScript(error)),
    )
    .subscribe(async ({ url, error }) => {
      unopened = error;
      const address = location.prepareExternalUrl(url);
      if (!router.lastSuccessfulNavigation()) {
        const attempts = timer(0, RETRY_DELAY).pipe(exhaustMap(() => canOpen(address)));
        longWait.during(attempts.pipe(first(Boolean))).subscribe(() => open(address));
      } else if (!(await canOpen(address))) {
        const message = 'This page can not be loaded at the moment';
        void notices.open(message, '', 'right', 'bottom', 'snack-error', 5000);
      } else if (mayHoldEdits(router.routerState.snapshot.root)) {
        void offer('This page comes with a new version', 'Open', () => open(address));
      } else open(address);
    });

  inject(ClientErrors)
    .errors$.pipe(
      filter(
        (error) =>
          (error as { code?: number } | null)?.code === PART_GIVEN_UP ||
          (isMissingScript(error) && error !== unopened),
      ),
    )
    .subscribe(
      () => void offer('A part of this page could not be loaded', 'Reload', () => window.location.reload()),
    );
}

async function canOpen(address: string): Promise<boolean> {
  if (Date.now() - Number(sessionStorage.getItem(OPENED_KEY)) < PAUSE) return false;
  const answer = await fetch(address, { method: 'HEAD' }).catch(() => undefined);
  return !!answer?.ok;
}

function open(address: string): void {
  sessionStorage.setItem(OPENED_KEY, String(Date.now()));
  window.location.assign(address);
}

/** Pages with something to lose have a guard that asks before they are left. */
function mayHoldEdits({ routeConfig, children }: ActivatedRouteSnapshot): boolean {
  return !!routeConfig?.canDeactivate || children.some(mayHoldEdits);
}
