/*
 * Turns the state of one sync job into what its panel shows: icon, tone, a line of text, a count
 * and a percentage. Two inputs feed it: the job gives status and figures, while the import says
 * which kind of history it is and whether syncing is active or paused. Everything is derived
 * through signals, so a new job or import object flows through without any handler. The single
 * piece of state of its own is whether the panel is expanded.
 */
import { DecimalPipe, TitleCasePipe } from '@angular/common';
import { Component, computed, input, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import type { SyncJob } from '../../../records/exchange';
import type { AccountImport } from './account-import';

type Finished = Exclude<SyncJob['status'], 'pending' | 'running'>;

/**
 * Being a full Record, this fails to compile when a status is added to SyncJob without an icon
 * here.
 */
const ICONS: Record<Finished, string> = {
  completed: 'check-circle',
  failed: 'x-circle',
  paused: 'pause-circle',
  cancelled: 'no-symbol',
};
const TONES: Record<SyncJob['status'], string> = {
  pending: 'text-warning',
  running: 'text-primary',
  completed: 'text-profit',
  failed: 'text-loss',
  paused: 'text-warning',
  cancelled: 'text-secondary',
};

/** How far the newest copy of a history is, and what can be done about it. */
@Component({
  selector: 'sync-job-panel',
  imports: [
    DecimalPipe,
    MatButton,
    MatExpansionModule,
    MatIcon,
    MatProgressBar,
    MatProgressSpinner,
    TitleCasePipe,
  ],
  templateUrl: './sync-job-panel.component.html',
  host: { class: '@container block' },
})
export class SyncJobPanelComponent {
  readonly import = input.required<AccountImport<unknown>>();
  readonly job = input.required<SyncJob>();

  /**
   * Taken from the import and not from the job's status. Going from active to paused leaves this
   * true, so expanded isn't reset then and a panel that the user has closed stays closed.
   */
  protected readonly isOpen = computed(() => this.import().isSyncActive() || this.import().isSyncPaused());
  /** Opens and closes with the job, and in between as the user likes. */
  protected readonly expanded = linkedSignal(this.isOpen);
  protected readonly ofTransactions = computed(() => this.import().kind === 'transactions');
  protected readonly count = computed(() => this.job().fetchedCount ?? 0);
  /**
   * The cast only quiets the compiler: for a pending or running job the lookup gives undefined, so
   * the icon is of use for the other four statuses alone.
   */
  protected readonly icon = computed(() => ICONS[this.job().status as Finished]);
  protected readonly tone = computed(() => TONES[this.job().status]);
  protected readonly description = computed(() => {
    const { status } = this.job();
    const counted = `${this.count()} ${this.ofTransactions() ? 'trades' : 'entries'}`;
    return {
      pending: 'Pending…',
      running: `Running — ${counted}`,
      completed: `Completed — ${counted}`,
      failed: 'Failed',
      paused: `Paused — ${counted}`,
      cancelled: 'Cancelled',
    }[status];
  });
  /** In percent, while there is something to walk through. */
  protected readonly progress = computed(() => {
    // With 2 of 8 symbols processed this is 25, and with none reported yet it is 0. A total that
    // is missing or 0 gives undefined, which also keeps the division away from zero.
    const { status, totalSymbols, processedSymbols = 0 } = this.job();
    const shown = this.ofTransactions() && ['running', 'paused'].includes(status) && totalSymbols;
    return shown ? (processedSymbols / totalSymbols) * 100 : undefined;
  });
}
