/*
 * Shows the inbox page by page and keeps it current while it is open. Messages are appended from
 * the server as the reader nears the end, and live events add, replace or remove single ones in
 * the same list, matched by id. Since answers and events can overtake each other, adding and
 * dropping are harmless when repeated, and each load remembers the round in which it began. A new
 * round empties the list and makes the loads of earlier rounds void.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { messageOf } from '../core/backend/failure';
import type { ServerEvent } from '../core/backend/query.service';
import { InboxService } from '../core/messages/inbox.service';
import { MessagesService } from '../core/messages/messages.service';
import type { InboxMessage } from '../records/message';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { KeepsFocusDirective } from '../kit/focus/keeps-focus.directive';
import { LoggerService } from '../kit/logger/logger.service';
import { MarkupDirective } from '../kit/markup/markup.directive';
import { SettlesDirective } from '../kit/second-press/settles.directive';
import { FigureComponent } from '../kit/state/figure.component';
import { StateComponent } from '../kit/state/state.component';
import { StatTileComponent } from '../kit/stat-tile/stat-tile.component';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { TipDirective } from '../kit/tip/tip.directive';
import { ListEndDirective } from './list-end.directive';

/**
 * Also the reach of catchUp, which reads one page of this size after a reconnection.
 */
const PAGE_SIZE = 20;

/** The whole inbox, newest first; older messages come as the user scrolls. */
@Component({
  selector: 'notifications-page',
  imports: [
    FigureComponent,
    KeepsFocusDirective,
    PageHeaderComponent,
    ListEndDirective,
    MarkupDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    MatTooltip,
    NgTemplateOutlet,
    RouterLink,
    SettlesDirective,
    StateComponent,
    StatTileComponent,
    TipDirective,
    TzDatePipe,
  ],
  templateUrl: './notifications-page.component.html',
  host: { class: 'block' },
})
export class NotificationsPageComponent {
  private readonly store = inject(MessagesService);
  protected readonly inbox = inject(InboxService);
  private readonly logger = inject(LoggerService);

  /**
   * Newest first. Its length doubles as the offset of the next page, so each entry must stand here
   * only once.
   */
  protected readonly messages = signal<InboxMessage[]>([]);
  protected readonly total = signal(0);
  /**
   * Covers the loaded messages only; unread ones further down count once they are loaded.
   */
  protected readonly unreadCount = computed(() => this.messages().filter(({ read }) => !read).length);
  protected readonly hasMore = computed(() => this.messages().length < this.total());
  protected readonly loading = signal(false);
  protected readonly loadingMore = signal(false);
  /** Why the last reading has brought nothing. */
  protected readonly failure = signal('');
  protected readonly rows = computed(() => this.inbox.rowsOf(this.messages()));

  /** Counts the fresh starts: what was asked for before the last one comes too late. */
  private round = 0;

  constructor() {
    this.refresh();
    // The bell, other windows and the bots change the inbox too.
    const follow = (event: ServerEvent, change: (message: InboxMessage) => void) =>
      this.store.watch<InboxMessage>(event).pipe(takeUntilDestroyed()).subscribe(change);
    follow('created', (message) => this.add(message));
    follow('patched', (message) => this.replace(message));
    follow('removed', ({ _id }) => this.drop(_id));
    this.store
      .watchReconnection()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.catchUp());
  }

  /**
   * The round goes up first, so that loads still under way find themselves outdated. The list must
   * be empty before load runs, because its length is the offset. An outdated load leaves its flag
   * as it is, hence loadingMore is cleared here.
   */
  protected refresh(): void {
    this.round++;
    this.messages.set([]);
    this.total.set(0);
    this.loadingMore.set(false);
    void this.load(this.loading);
  }

  protected loadMore(): void {
    // The end marker can report again while a page is on its way; without these checks the same
    // offset would be asked for twice.
    if (this.hasMore() && !this.loading() && !this.loadingMore()) void this.load(this.loadingMore);
  }

  protected async markAllAsRead(): Promise<void> {
    if (!(await this.inbox.markAllAsRead())) return;
    this.messages.update((messages) => messages.map((message) => ({ ...message, read: true })));
  }

  protected async toggleRead(message: InboxMessage): Promise<void> {
    // Shows the change at once and puts the original message back if the inbox reports no success.
    // The inbox is given the original, not the flipped copy.
    this.replace({ ...message, read: !message.read });
    if (!(await this.inbox.toggleRead(message))) this.replace(message);
  }

  protected async delete(message: InboxMessage): Promise<void> {
    // The removal event may have dropped the message already; the second drop then does nothing.
    if (await this.inbox.delete(message)) this.drop(message._id);
  }

  /**
   * The first match wins, so the order matters: "check-circle" is a success, "x-circle" gets as
   * far as the third test, and a missing icon ends at the neutral tone.
   */
  protected getTypeClass({ icon = '' }: InboxMessage): string {
    if (/check|success/.test(icon)) return 'bg-profit-soft text-profit';
    if (/warning|exclamation/.test(icon)) return 'bg-warning-soft text-warning';
    if (/error|x-circle/.test(icon)) return 'bg-loss-soft text-loss';
    return 'bg-muted text-primary';
  }

  /** Brings what nobody has announced while the connection was away, and leaves the reader in place. */
  private async catchUp(): Promise<void> {
    try {
      const { data = [] } = await this.store.findPage(0, PAGE_SIZE);
      // The page comes newest first and add puts each message on top, so it is walked from the
      // oldest: for C, B, A the calls run A, B, C and leave C first.
      for (const message of data.reverse()) {
        this.add(message);
        // Does the work for messages that were here before, which add skips: they may have been
        // read or changed meanwhile.
        this.replace(message);
      }
    } catch (error) {
      this.logger.error('Could not load the latest messages', error);
    }
  }

  private add(message: InboxMessage): void {
    // Keeps the total right as well: a message that is both announced and caught up on is counted
    // once.
    if (this.messages().some(({ _id }) => _id === message._id)) return;
    this.messages.update((messages) => [message, ...messages]);
    this.total.update((total) => total + 1);
  }

  private replace(message: InboxMessage): void {
    this.messages.update((messages) =>
      messages.map((other) => (other._id === message._id ? message : other)),
    );
  }

  /** The answer to a removal and its announcement both come here, in any order. */
  private drop(id: string): void {
    const left = this.messages().filter(({ _id }) => _id !== id);
    // Nothing was removed, so the total must not go down a second time.
    if (left.length === this.messages().length) return;
    this.messages.set(left);
    this.total.update((total) => Math.max(0, total - 1));
  }

  /**
   * Takes the flag to raise as a signal, so that the first page and later ones share the code but
   * show their waiting separately.
   */
  private async load(busy: typeof this.loading): Promise<void> {
    // Taken before the first await; afterwards this.round may belong to a newer start.
    const { round } = this;
    busy.set(true);
    this.failure.set('');
    try {
      const { data = [], total = 0 } = await this.store.findPage(this.messages().length, PAGE_SIZE);
      // Leaves busy alone on purpose: the newer round has set or cleared the flags for itself.
      if (round !== this.round) return;
      // Messages that came meanwhile have moved others onto this page that are here already.
      const known = new Set(this.messages().map(({ _id }) => _id));
      // With 20 messages here and two new ones created before the server answers, the page from
      // offset 20 begins with two that are known already; 18 of its 20 are appended.
      const older = data.filter(({ _id }) => !known.has(_id));
      this.messages.update((messages) => [...messages, ...older]);
      // A page without anything new is the last one, whatever the count says.
      this.total.set(older.length ? total : this.messages().length);
    } catch (error) {
      this.logger.error('Could not load the messages', error);
      // An outdated failure is logged but not shown, since it says nothing about the present list.
      if (round !== this.round) return;
      this.failure.set(messageOf(error));
    }
    busy.set(false);
  }
}
