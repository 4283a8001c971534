/*
 * Lists the latest mails to the signed-in user's address, with an icon and colours for their
 * status. The query takes the address from the user signal and waits until there is a user; the
 * template gets the rows through `emails` and their looks through `lookOf`.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { UserService } from '../../core/session/user.service';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';

/** A mail that the service has sent, or tried to. */
interface EmailLogEntry {
  _id: string;
  subject: string;
  template: string;
  to: string;
  status: 'sent' | 'failed' | 'pending';
  createdAt: string;
  sentAt?: string;
  error?: string;
}

/**
 * Merges into the `Paths` interface, so that the name "emails" stands for entries of this type. It
 * adds nothing at run time.
 */
declare module '../../records/paths' {
  interface Paths {
    emails: EmailLogEntry;
  }
}

const LOOKS: Record<string, { icon: string; text: string; badge: string }> = {
  sent: { icon: 'check-circle', text: 'text-profit', badge: 'bg-profit-soft text-profit' },
  failed: { icon: 'x-circle', text: 'text-loss', badge: 'bg-loss-soft text-loss' },
  pending: { icon: 'clock', text: 'text-warning', badge: 'bg-warning-soft text-warning' },
};

/** The mails that have lately gone to the user's address. */
@Component({
  selector: 'email-history',
  imports: [
    MatButton,
    MatExpansionModule,
    MatIcon,
    MatProgressSpinner,
    RelativeTimePipe,
    SettingsSectionComponent,
    TzDatePipe,
  ],
  templateUrl: './email-history.component.html',
  host: { class: 'block' },
})
export class EmailHistoryComponent {
  private readonly user = inject(UserService)._userSignal;

  /**
   * Newest first, 50 at most. Both the filter and `enabled` are functions, so they read the user
   * when called and not just once at construction. Without the check the address could be
   * undefined.
   */
  protected readonly query = injectQuery(
    inject(QueryService).records(
      'emails',
      () => ({ to: this.user()?.email, $sort: { createdAt: -1 }, $limit: 50 }),
      { enabled: () => !!this.user() },
    ),
  );
  /**
   * An empty list until the first answer, so readers needn't handle undefined.
   */
  protected readonly emails = computed(() => this.query.data() ?? []);

  protected lookOf(status: string) {
    // A status that isn't in the table looks like a pending one.
    return LOOKS[status] ?? LOOKS['pending'];
  }
}
