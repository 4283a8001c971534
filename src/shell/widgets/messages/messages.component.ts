/*
 * Shows the messages held by MessagesService in a header panel and passes changes to InboxService.
 * The component keeps no list of its own: rows and unread count are computed from the store's
 * stream, and events from the store lead to a reload that asks it for everything again. Messages
 * created while the page is open and push messages handed over by PushRegistration share one path
 * to a short notice.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { Router, RouterLink } from '@angular/router';
import { auditTime, merge } from 'rxjs';
import { SnackBarService } from '../../../core/appearance/snack-bar.service';
import { InboxService } from '../../../core/messages/inbox.service';
import { MessagesService } from '../../../core/messages/messages.service';
import type { InboxMessage } from '../../../records/message';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { KeepsFocusDirective } from '../../../kit/focus/keeps-focus.directive';
import { LoggerService } from '../../../kit/logger/logger.service';
import { MarkupDirective } from '../../../kit/markup/markup.directive';
import {
  PullToRefreshComponent,
  type PullEvent,
} from '../../../kit/pull-to-refresh/pull-to-refresh.component';
import { SettlesDirective } from '../../../kit/second-press/settles.directive';
import { StateComponent } from '../../../kit/state/state.component';
import { HeaderPanelComponent } from '../panel/header-panel.component';
import { plainText } from '../../../kit/markup/plain-text';
import { TipDirective } from '../../../kit/tip/tip.directive';
import { PushRegistration } from './push-registration.service';

/** The bell: the newest messages, and a short notice for each that arrives. */
@Component({
  selector: 'messages',
  exportAs: 'messages',
  imports: [
    HeaderPanelComponent,
    KeepsFocusDirective,
    MarkupDirective,
    MatIcon,
    MatIconButton,
    NgTemplateOutlet,
    PullToRefreshComponent,
    RouterLink,
    SettlesDirective,
    StateComponent,
    TipDirective,
    TzDatePipe,
  ],
  templateUrl: './messages.component.html',
})
export class MessagesComponent {
  private readonly store = inject(MessagesService);
  protected readonly inbox = inject(InboxService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  protected readonly push = inject(PushRegistration);
  private readonly panel = viewChild.required(HeaderPanelComponent);

  protected readonly loadState = this.store.loadState;
  protected readonly messages = toSignal(this.store.messages$, { initialValue: [] });
  protected readonly rows = computed(() => this.inbox.rowsOf(this.messages()));
  /**
   * A message without a read flag counts as unread, since only a truthy value takes it out.
   */
  protected readonly unreadCount = computed(() => this.messages().filter(({ read }) => !read).length);

  constructor() {
    // takeUntilDestroyed() without an argument finds its DestroyRef by injection, so these
    // subscriptions have to be made in the constructor or a field.
    const created$ = this.store.watch<InboxMessage>('created').pipe(takeUntilDestroyed());
    created$.subscribe(({ title, description }) => {
      this.announce(title, description);
      this.reload();
    });
    // What other windows have read or thrown away; many at once are one change.
    merge(this.store.watch('patched'), this.store.watch('removed'), this.store.watchReconnection())
      .pipe(auditTime(300), takeUntilDestroyed())
      .subscribe(() => this.reload());
    // PushRegistration outlives this component and holds a single callback, so a newer instance
    // replaces this one. Calling start again also saves a known token for a user who has signed in
    // since.
    this.push.start((title, body) => this.announce(title, body));
  }

  openPanel(): void {
    this.panel().open();
  }

  closePanel(): void {
    this.panel().close();
  }

  /**
   * The panel closes by itself only on the browser's back and forward steps, not on a navigation
   * from here, so it is closed first.
   */
  openAll(): void {
    this.closePanel();
    void this.router.navigateByUrl('/notifications');
  }

  markAllAsRead(): void {
    void this.inbox.markAllAsRead();
  }

  /** The list changes with the answer, so that it never shows what was not saved. */
  toggleRead(message: InboxMessage): void {
    void this.inbox.toggleRead(message);
  }

  delete(message: InboxMessage): void {
    void this.inbox.delete(message);
  }

  /**
   * The reload catches a failed load, so complete() is reached then as well and the pull does not
   * hang.
   */
  async pullToRefreshEventTriggered(event: PullEvent): Promise<void> {
    await this.reload();
    event.complete();
  }

  /**
   * Failures end here in the log, because the subscriptions above drop the promise and a rejection
   * would go unhandled.
   */
  protected async reload(): Promise<void> {
    try {
      await this.store.getAll();
    } catch (error) {
      this.logger.error('Could not load the messages', error);
    }
  }

  private announce(title = '', text = ''): void {
    // Joins title and text as two sentences: 'Order filled' and 'Bought 2' become 'Order filled.
    // Bought 2', while 'Done!' keeps its own mark. Without a text no full stop is added.
    const end = text && !/[.!?:…]\s*$/.test(title) ? '.' : '';
    void this.notices.mention(plainText(`${title}${end} ${text}`), 3000);
  }
}
