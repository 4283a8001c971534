/*
 * Draws the routed page, with a notice over the long waits, and uses its constructor to start what
 * runs beside the pages. The constructor has two parts, divided by the platform check: logging,
 * analytics and the default page tags start on the server too, while the synchronisation of
 * queries, the notices and the handlers below the check start in the browser alone.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, inject, PLATFORM_ID } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { ClickyService } from '../core/analytics/clicky.service';
import { QueryService } from '../core/backend/query.service';
import { ReferralService } from '../core/referral/referral.service';
import { SessionEnd } from '../core/session/session-end.service';
import { holdFocus } from '../kit/focus/hold-focus';
import { LoggerService } from '../kit/logger/logger.service';
import { keepPressesApart } from '../kit/second-press/second-press';
import { followConnection } from './root/connection-notices';
import { followDesktopShell } from './root/desktop-shell';
import { LongWait } from './root/long-wait';
import { replaceMissingScripts } from './root/missing-scripts';
import { returnToOldPlaces } from './root/old-places';
import { writeDefaultTags } from './root/page-tags';
import { announcePodEvents } from './root/pod-events';

/** Services whose changes refresh what is on the screen. */
const SYNCHRONISED = [
  'traders',
  'traders/pods',
  'traders/pods/api',
  'traders/pods/events',
  'traders/pods/webhooks',
  'exchanges',
  'strategies',
  'marketplaces',
  'trades',
  'currencies',
  'users',
  'agents',
];

/**
 * Draws the current page, and starts what exists once for the life of the window. `AppModule` declares it: the
 * compiler that checks templates without building lets no other component begin an application.
 */
@Component({
  selector: 'app-root',
  // eslint-disable-next-line @angular-eslint/prefer-standalone
  standalone: false,
  host: { class: 'flex min-h-dvh w-full flex-auto' },
  template: `
    <router-outlet />
    @if (longWait.isOn()) {
      <service-away />
    }
  `,
})
export class AppComponent {
  private readonly queries = inject(QueryService);
  protected readonly longWait = inject(LongWait);

  constructor() {
    const logger = inject(LoggerService);
    const router = inject(Router);
    logger.trace('App component init');
    inject(ClickyService).init(router);
    writeDefaultTags();
    // `popstate` stands for the browser's back and forward, so navigations by link or by code
    // aren't traced here.
    router.events
      .pipe(filter((event) => event instanceof NavigationStart && event.navigationTrigger === 'popstate'))
      .subscribe((event) => logger.trace('Navigation Event', event));
    // The `inject` calls further down still work because the constructor runs without a break;
    // after an `await` they would be outside the injection context and throw.
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;

    inject(ReferralService).init();
    followDesktopShell();
    // One call for each path, so a service that is missing from `SYNCHRONISED` isn't synchronised
    // from here.
    for (const path of SYNCHRONISED) this.queries.syncService(path);
    announcePodEvents();
    followConnection();
    // The result isn't kept: asking for the service is what brings it into being.
    inject(SessionEnd);
    holdFocus();
    keepPressesApart();
    replaceMissingScripts();
    returnToOldPlaces();
  }
}
