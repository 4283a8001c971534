import { Component, inject, signal, type OnDestroy } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { HttpClient } from '@angular/common/http';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatSidenavModule } from '@angular/material/sidenav';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { LogoService } from '../../../core/appearance/logo.service';
import { SchemeToggleComponent } from '../../../core/appearance/scheme-toggle.component';
import { BackendService } from '../../../core/backend/backend.service';
import { LoadingBarComponent } from '../../../kit/loading-bar/loading-bar.component';
import { MediaWatcherService } from '../../../kit/media/media-watcher.service';
import type { NavigationItem } from '../../../kit/navigation/navigation-item';

/** The default frame: a narrow menu at the side, widgets on top, and a line below while the connection is lost. */
@Component({
  selector: 'compact-layout',
  imports: [
    LoadingBarComponent,
    MatIcon,
    MatIconButton,
    MatSidenavModule,
    RouterLink,
    RouterLinkActive,
    RouterOutlet,
    SchemeToggleComponent,
  ],
  templateUrl: './compact-layout.component.html',
  host: { class: 'block w-full' },
})
export class CompactLayoutComponent implements OnDestroy {
  private readonly app = inject(BackendService).app;
  private readonly media = inject(MediaWatcherService);

  protected readonly navigation = toSignal(
    inject(HttpClient).get<{ compact: NavigationItem[] }>('api/common/navigation'),
  );
  protected readonly logoSrc = toSignal(inject(LogoService).getLogoSrc());
  protected readonly isScreenSmall = () => !this.media.matches('md');
  protected readonly footer = signal('');

  private readonly listeners = {
    connect: () => this.footer.set(''),
    reconnect_attempt: () => this.footer.set('Reconnecting...'),
    connect_error: () => this.footer.set('Connection error'),
    disconnect: () => this.footer.set('Disconnected'),
  };

  constructor() {
    for (const [event, listener] of Object.entries(this.listeners)) this.app.io.on(event, listener);
  }

  ngOnDestroy(): void {
    for (const [event, listener] of Object.entries(this.listeners)) this.app.io.off(event, listener);
  }
}
