import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { Router, RouterLink } from '@angular/router';
import type { Observable } from 'rxjs';
import { NoticesService } from '../core/notices/notices.service';
import { messageOf } from '../core/backend/failure';
import { MessagesService, type InboxMessage } from '../core/messages/messages.service';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { LoggerService } from '../kit/logger/logger.service';
import { MarkupDirective } from '../kit/markup/markup.directive';
import { StateComponent } from '../kit/state/state.component';
import { StatTileComponent } from '../kit/stat-tile/stat-tile.component';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { ListEndDirective } from './list-end.directive';

const PAGE_SIZE = 20;

/** The whole inbox, newest first; older messages come as the user scrolls. */
@Component({
  selector: 'notifications-page',
  imports: [
    PageHeaderComponent,
    ListEndDirective,
    MarkupDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatTooltip,
    NgTemplateOutlet,
    RouterLink,
    StateComponent,
    StatTileComponent,
    TzDatePipe,
  ],
  templateUrl: './notifications-page.component.html',
  host: { class: 'block' },
})
export class NotificationsPageComponent {
  private readonly store = inject(MessagesService);
  private readonly notices = inject(NoticesService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);

  protected readonly messages = signal<InboxMessage[]>([]);
  protected readonly total = signal(0);
  protected readonly unreadCount = computed(() => this.messages().filter(({ read }) => !read).length);
  protected readonly hasMore = computed(() => this.messages().length < this.total());
  protected readonly loading = signal(false);
  protected readonly loadingMore = signal(false);
  /** Why the last reading has brought nothing. */
  protected readonly failure = signal('');
  /** Each with its route, if it leads to a page of the client; the link may have parameters. */
  protected readonly rows = computed(() =>
    this.messages().map((message) => ({
      message,
      route: message.link && message.useRouter ? this.router.parseUrl(message.link) : undefined,
    })),
  );

  /** For buttons that would only add noise; touch screens have no hovering, and always show them. */
  protected readonly hoverOnly = 'sm:pointer-fine:not-focus-visible:not-group-hover:opacity-0';
  /** Where the next page begins at the back end. */
  private offset = 0;
  /** Counts the fresh starts: what was asked for before the last one comes too late. */
  private round = 0;

  constructor() {
    this.refresh();
  }

  protected refresh(): void {
    this.round++;
    this.offset = 0;
    this.messages.set([]);
    this.total.set(0);
    this.loadingMore.set(false);
    void this.load(this.loading);
  }

  protected loadMore(): void {
    if (this.hasMore() && !this.loading() && !this.loadingMore()) void this.load(this.loadingMore);
  }

  protected markAllAsRead(): void {
    this.send(this.store.markAllAsRead(), 'Your messages are still unread', () =>
      this.messages.update((messages) => messages.map((message) => ({ ...message, read: true }))),
    );
  }

  protected toggleRead(message: InboxMessage): void {
    const { _id } = message;
    const show = (read: boolean) =>
      this.messages.update((messages) =>
        messages.map((other) => (other._id === _id ? { ...other, read } : other)),
      );
    show(!message.read);
    this.send(
      this.store.update(_id, { ...message, read: !message.read }),
      'The message is unchanged',
      () => undefined,
      () => show(message.read),
    );
  }

  protected delete({ _id }: InboxMessage): void {
    this.send(this.store.delete(_id), 'The message is still there', () => {
      this.messages.update((messages) => messages.filter((message) => message._id !== _id));
      this.total.update((total) => Math.max(0, total - 1));
      this.offset = Math.max(0, this.offset - 1); // all later ones have moved up
    });
  }

  protected getTypeClass({ icon = '' }: InboxMessage): string {
    if (/check|success/.test(icon)) return 'bg-profit-soft text-profit';
    if (/warning|exclamation/.test(icon)) return 'bg-warning-soft text-warning';
    if (/error|x-circle/.test(icon)) return 'bg-loss-soft text-loss';
    return 'bg-muted text-primary';
  }

  private async load(busy: typeof this.loading): Promise<void> {
    const { round } = this;
    busy.set(true);
    this.failure.set('');
    try {
      const { data = [], total = 0 } = await this.store.findPage(this.offset, PAGE_SIZE);
      if (round !== this.round) return;
      this.offset += data.length;
      this.total.set(total);
      // Messages that came meanwhile have moved others onto this page that are here already.
      const known = new Set(this.messages().map(({ _id }) => _id));
      this.messages.update((messages) => [...messages, ...data.filter(({ _id }) => !known.has(_id))]);
    } catch (error) {
      this.logger.error('Could not load the messages', error);
      if (round !== this.round) return;
      this.failure.set(messageOf(error));
    }
    busy.set(false);
  }

  private send(
    change: Observable<unknown>,
    failure: string,
    done: () => void,
    undo: () => void = () => undefined,
  ): void {
    change.subscribe({
      next: done,
      error: (error: unknown) => {
        undo();
        this.notices.failed(failure, error);
      },
    });
  }
}
