import { isPlatformBrowser } from '@angular/common';
import { Component, inject, PLATFORM_ID } from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { ClickyService } from '../core/analytics/clicky.service';
import { QueryService } from '../core/backend/query.service';
import { ReferralService } from '../core/referral/referral.service';
import { AuthService } from '../core/session/auth.service';
import { LoggerService } from '../kit/logger/logger.service';
import { followConnection } from './root/connection-notices';
import { followDesktopShell } from './root/desktop-shell';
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

/** Draws the current page, and starts what exists once for the life of the window. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'flex min-h-dvh w-full flex-auto' },
  template: '<router-outlet />',
})
export class AppComponent {
  private readonly queries = inject(QueryService);

  constructor() {
    inject(LoggerService).trace('App component init');
    inject(ClickyService).init(inject(Router));
    writeDefaultTags();
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;

    inject(AuthService).refresh(); // first, since everything else waits for it
    inject(ReferralService).init();
    followDesktopShell();
    for (const path of SYNCHRONISED) this.queries.syncService(path);
    announcePodEvents();
    followConnection();
  }
}
