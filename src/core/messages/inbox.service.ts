import { inject, Service } from '@angular/core';
import { Router, type UrlTree } from '@angular/router';
import { firstValueFrom, type Observable } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import { plainText } from '../../kit/markup/plain-text';
import { SnackBarService } from '../appearance/snack-bar.service';
import { messageOf } from '../backend/failure';
import { MessagesService } from './messages.service';
import type { InboxMessage } from '../../records/message';

export interface InboxRow {
  message: InboxMessage;
  /** The title without markup, to tell the rows' buttons apart. */
  name: string;
  /** Where the message leads, if that is a page of the client. */
  route?: UrlTree;
}

/**
 * Messages as the bell and their own page show them, and what the user does with them. Each write resolves with
 * whether it has been saved; if not, the user has been told.
 */
@Service()
export class InboxService {
  private readonly store = inject(MessagesService);
  private readonly router = inject(Router);
  private readonly logger = inject(LoggerService);
  // The bell comes with the first view: questions, which `NoticesService` can ask too, would make that larger.
  private readonly notices = inject(SnackBarService);

  /** For buttons that would only add noise; touch screens have no hovering, and always show them. */
  readonly hoverOnly = 'sm:pointer-fine:not-focus-visible:not-group-hover:opacity-0';

  rowsOf(messages: InboxMessage[]): InboxRow[] {
    return messages.map((message) => ({
      message,
      name: plainText(message.title),
      // The link may have parameters.
      route: message.link && message.useRouter ? this.router.parseUrl(message.link) : undefined,
    }));
  }

  markAllAsRead(): Promise<boolean> {
    return this.save(this.store.markAllAsRead(), 'Your messages are still unread');
  }

  toggleRead(message: InboxMessage): Promise<boolean> {
    const changed = { ...message, read: !message.read };
    return this.save(this.store.update(message._id, changed), 'The message is unchanged');
  }

  delete({ _id }: InboxMessage): Promise<boolean> {
    return this.save(this.store.delete(_id), 'The message is still there');
  }

  private async save(change: Observable<unknown>, failure: string): Promise<boolean> {
    try {
      await firstValueFrom(change);
      return true;
    } catch (error) {
      this.logger.error(failure, error);
      void this.notices.open(`${failure}. ${messageOf(error)}`, '', 'right', 'bottom', 'snack-error', 5000);
      return false;
    }
  }
}
