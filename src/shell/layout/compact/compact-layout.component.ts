import { Component, computed, inject, signal, type OnDestroy } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterOutlet } from '@angular/router';
import { SchemeToggleComponent } from '../../../core/appearance/scheme-toggle.component';
import { BackendService } from '../../../core/backend/backend.service';
import { environment } from '../../../core/environment';
import { SessionEnd } from '../../../core/session/session-end.service';
import { VerticalNavigationComponent } from '../../../kit/navigation/vertical-navigation.component';
import { EarnButtonComponent } from '../../widgets/earn/earn-button.component';
import { MessagesComponent } from '../../widgets/messages/messages.component';
import { SearchComponent } from '../../widgets/search/search.component';
import { UserMenuComponent } from '../../widgets/user/user-menu.component';
import { FramedLayout } from '../framed-layout';
import { FrameHeaderComponent } from '../parts/frame-header.component';
import { FrameLogoComponent } from '../parts/frame-logo.component';
import { PageAreaDirective } from '../parts/page-area.directive';

/** The default frame: a narrow menu at the side, widgets on top, and a line below while the connection is lost. */
@Component({
  selector: 'compact-layout',
  imports: [
    EarnButtonComponent,
    FrameHeaderComponent,
    FrameLogoComponent,
    MatIcon,
    MessagesComponent,
    PageAreaDirective,
    RouterOutlet,
    SchemeToggleComponent,
    SearchComponent,
    UserMenuComponent,
    VerticalNavigationComponent,
  ],
  templateUrl: './compact-layout.component.html',
  // Most breaks are over at once, such as when a phone is taken up again: nothing moves under the finger for those.
  styles: `
    footer {
      animation: wait 2s;
    }
    @keyframes wait {
      from,
      to {
        margin-top: -2.5rem;
        visibility: hidden;
      }
    }
  `,
})
export class CompactLayoutComponent extends FramedLayout implements OnDestroy {
  private readonly app = inject(BackendService).app;

  /** Its menu reaches to the top, and begins with a logo that knows its place. */
  protected override readonly spaceOnTop = signal(0);
  private readonly insets = computed(() => this.kit.config().insets);
  private readonly sessionEnd = inject(SessionEnd);
  protected readonly isPutOff = this.sessionEnd.isPutOff;
  protected readonly connection = signal('');
  protected readonly footerContent = computed(
    () => this.connection() || (this.isPutOff() ? 'No new figures until you sign in' : ''),
  );
  protected readonly footer = computed(() => !!this.footerContent());

  private readonly listeners = {
    connect: () => this.connection.set(''),
    reconnect_attempt: () => this.connection.set('Reconnecting...'),
    connect_error: () => this.connection.set('Connection error'),
    disconnect: () => this.connection.set('Disconnected'),
  };

  constructor() {
    super();
    for (const [event, listener] of Object.entries(this.listeners)) this.app.io.on(event, listener);
  }

  ngOnDestroy(): void {
    for (const [event, listener] of Object.entries(this.listeners)) this.app.io.off(event, listener);
  }

  protected signIn(): void {
    this.sessionEnd.beforeChange().catch(() => undefined);
  }

  /** Below a phone's status bar, part of which the header's own height already covers. */
  getNavBarPosition(): Record<string, string> {
    return {
      'margin-top': `${Math.max(0, this.insets().top - environment.navbarOffset)}px`,
      'margin-bottom': '0px',
    };
  }

  getLogoPosition(): Record<string, string> {
    return { 'margin-top': `${this.insets().top + 10}px`, 'margin-bottom': '30px' };
  }
}
