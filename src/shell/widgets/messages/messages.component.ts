import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { Router, RouterLink } from '@angular/router';
import { auditTime, merge, type Observable } from 'rxjs';
import { SnackBarService } from '../../../core/appearance/snack-bar.service';
import { MessagesService, type InboxMessage } from '../../../core/messages/messages.service';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { LoggerService } from '../../../kit/logger/logger.service';
import { MarkupDirective } from '../../../kit/markup/markup.directive';
import {
  PullToRefreshComponent,
  type PullEvent,
} from '../../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../../kit/state/state.component';
import { HeaderPanelComponent } from '../panel/header-panel.component';
import { plainText } from '../../../kit/markup/plain-text';
import { PushRegistration } from './push-registration.service';

/** The bell: the newest messages, and a short notice for each that arrives. */
@Component({
  selector: 'messages',
  exportAs: 'messages',
  imports: [
    HeaderPanelComponent,
    MarkupDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatTooltip,
    NgTemplateOutlet,
    PullToRefreshComponent,
    RouterLink,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './messages.component.html',
})
export class MessagesComponent {
  private readonly store = inject(MessagesService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly panel = viewChild.required(HeaderPanelComponent);

  protected readonly loadState = this.store.loadState;
  protected readonly messages = toSignal(this.store.messages$, { initialValue: [] });
  /** Each with its route, if it leads to a page of the client; the link may have parameters. */
  protected readonly rows = computed(() =>
    this.messages().map((message) => ({
      message,
      route: message.link && message.useRouter ? this.router.parseUrl(message.link) : undefined,
    })),
  );
  protected readonly unreadCount = computed(() => this.messages().filter(({ read }) => !read).length);

  /** For buttons that would only add noise; touch screens have no hovering, and always show them. */
  protected readonly hoverOnly = 'sm:pointer-fine:not-focus-visible:not-group-hover:opacity-0';

  constructor() {
    const created$ = this.store.watch<InboxMessage>('created').pipe(takeUntilDestroyed());
    created$.subscribe(({ title, description }) => {
      this.announce(title, description);
      this.reload();
    });
    // What other windows have read or thrown away; many at once are one change.
    merge(this.store.watch('patched'), this.store.watch('removed'), this.store.watchReconnection())
      .pipe(auditTime(300), takeUntilDestroyed())
      .subscribe(() => this.reload());
    inject(PushRegistration).start((title, body) => this.announce(title, body));
  }

  openPanel(): void {
    this.panel().open();
  }

  closePanel(): void {
    this.panel().close();
  }

  openAll(): void {
    this.closePanel();
    void this.router.navigateByUrl('/notifications');
  }

  markAllAsRead(): void {
    this.save(this.store.markAllAsRead(), 'Your messages are still unread');
  }

  /** The list changes with the answer, so that it never shows what was not saved. */
  toggleRead(message: InboxMessage): void {
    this.save(
      this.store.update(message._id, { ...message, read: !message.read }),
      'The message is unchanged',
    );
  }

  delete(message: InboxMessage): void {
    this.save(this.store.delete(message._id), 'The message is still there');
  }

  async pullToRefreshEventTriggered(event: PullEvent): Promise<void> {
    await this.reload();
    event.complete();
  }

  protected async reload(): Promise<void> {
    try {
      await this.store.getAll();
    } catch (error) {
      this.logger.error('Could not load the messages', error);
    }
  }

  private save(change: Observable<unknown>, failure: string): void {
    change.subscribe({
      error: (error: Error) => {
        this.logger.error(failure, error);
        this.notices.open(
          `${failure}: the service did not answer as expected`,
          '',
          'center',
          'top',
          '',
          5000,
        );
      },
    });
  }

  private announce(title = '', text = ''): void {
    void this.notices.mention(plainText(`${title} ${text}`), 3000);
  }
}
