/*
 * Holds the state and the one action behind the copilot tab. An answer marks its recommendation,
 * sends the new status to the backend, has the affected queries read again, and then removes the
 * mark. The mark is a single id, with the empty text for none.
 */
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { RouterLink } from '@angular/router';
import { QueryService } from '../../core/backend/query.service';
import { share } from '../../core/figures';
import { NoticesService } from '../../core/notices/notices.service';
import { SettlesDirective } from '../../kit/second-press/settles.directive';
import { StateComponent } from '../../kit/state/state.component';
import { statusOfAnswer, type CopilotRecommendation } from '../../records/copilot';
import { PhoneNewsComponent } from './phone-news.component';
import { PhoneSectionComponent } from './phone-section.component';

/**
 * Critical and high look alike on purpose of the table: both use the loss colours. A severity that
 * isn't listed yields undefined.
 */
const SEVERITIES: Readonly<Record<string, string>> = {
  critical: 'bg-loss-soft text-loss',
  high: 'bg-loss-soft text-loss',
  medium: 'bg-warning-soft text-warning',
  low: 'text-secondary',
};

/** What the copilot says at the moment, and the user's answers to its recommendations. */
@Component({
  selector: 'phone-copilot',
  imports: [
    MatButton,
    MatIcon,
    MatProgressSpinner,
    PhoneNewsComponent,
    PhoneSectionComponent,
    RouterLink,
    SettlesDirective,
    StateComponent,
  ],
  templateUrl: './phone-copilot.component.html',
  host: { class: 'block' },
})
export class PhoneCopilotComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);
  private readonly queries = inject(QueryService);
  private readonly notices = inject(NoticesService);

  /** The recommendation whose answer is on its way. */
  protected readonly answered = signal('');

  protected readonly severityInks = SEVERITIES;
  protected readonly share = share;

  protected async answer(advice: CopilotRecommendation, agreed: boolean): Promise<void> {
    this.answered.set(advice._id);
    // The status depends on more than yes or no: a recommendation awaiting approval is told apart
    // from the others.
    const status = statusOfAnswer(advice.status === 'awaiting_approval', agreed);
    try {
      await this.queries.service('copilot/recommendations').patch(advice._id, { status });
      // Not awaited, so reading the decisions again doesn't prolong the mark.
      void this.queries.invalidate('copilot/decisions');
      // Awaited, so the mark stays until the invalidation of the recommendations has settled, not
      // merely until the patch is through.
      await this.queries.invalidate('copilot/recommendations');
    } catch (error) {
      this.notices.failed('Your answer could not be saved', error);
    } finally {
      // Runs after success and failure alike; otherwise a failed answer would leave its
      // recommendation marked.
      this.answered.set('');
    }
  }
}
