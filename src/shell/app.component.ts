import { isPlatformBrowser } from '@angular/common';
import { Component, inject, PLATFORM_ID } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { SnackBarService } from '../core/appearance/snack-bar.service';
import { BackendService } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import { environment } from '../core/environment';
import { hasSession } from '../core/session/token';
import { ConfigService } from '../kit/config/config.service';
import { LoggerService } from '../kit/logger/logger.service';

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

/** Draws the current page, and wires what exists once for the life of the window. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'flex min-h-dvh w-full flex-auto' },
  template: '<router-outlet />',
})
export class AppComponent {
  private readonly app = inject(BackendService).app;
  private readonly queries = inject(QueryService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly kit = inject(ConfigService);

  constructor() {
    for (const path of SYNCHRONISED) this.queries.syncService(path);
    if (isPlatformBrowser(inject(PLATFORM_ID))) this.followConnection();
  }

  private followConnection(): void {
    const { io } = this.app;
    io.on('reconnect' as never, () => void this.queries.invalidate()); // changes meanwhile were announced to nobody
    io.on('connect', () => {
      this.logger.trace(`Connected to ${environment.api.url}`);
      this.notify('Connected', 1500);
      // Already under way when the session is known; this is where its failure is told.
      if (hasSession()) {
        this.app.reAuthenticate().catch((error: Error) => {
          this.logger.error('Error authenticating', error);
          this.notices.open(`Error authenticating ${error.message}`, '', 'right', 'top', '', 3000);
        });
      }
    });
    io.on('reconnect_attempt' as never, () => {
      this.logger.trace('Reconnecting...');
      this.notify('Reconnecting...');
    });
    io.on('connect_error', () => this.logger.trace('Connection error'));
    this.app.on('disconnect', () => {
      this.logger.trace('Disconnected');
      this.notify('Disconnected');
    });
  }

  private notify(message: string, duration?: number): void {
    const { style, position } = this.kit.config().notification;
    this.notices.open(message, '', 'center', position, style, duration);
  }
}
