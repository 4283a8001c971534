import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { debounceTime, Subject } from 'rxjs';
import { isSame } from '../../core/store/merge-edits';
import { BacktestService } from '../../runs';
import { LaunchFrameComponent } from '../launch/launch-frame.component';
import { RunLaunch } from '../launch/run-launch';
import {
  BacktestPreflightService,
  type PreflightRequest,
  type PreflightStatus,
} from './backtest-preflight.service';
import { ReadinessPanelComponent } from './readiness-panel.component';

/** Prepares a backtest, tells whether it can run, and starts it. */
@Component({
  selector: 'optimization-backtest-create',
  imports: [LaunchFrameComponent, MatButton, MatIcon, ReadinessPanelComponent],
  template: `
    <launch-frame [launch]="this">
      @if (checkingReadiness() || preflightStatus()) {
        <readiness-panel
          [status]="preflightStatus()"
          [checking]="checkingReadiness() && !fixingIssues()"
          [fixing]="fixingIssues()"
          [outdated]="isOutdated()"
          (refresh)="checkReadiness()"
          (fix)="fixIssues()"
        />
      } @else if (request()) {
        <button belowDates matButton class="mt-2" type="button" (click)="checkReadiness()">
          <mat-icon svgIcon="heroicons_outline:arrow-path" />Refresh status
        </button>
      }
    </launch-frame>
  `,
  host: { class: 'flex min-h-full flex-col' },
})
export class OptimizationBacktestCreateComponent extends RunLaunch {
  private readonly preflight = inject(BacktestPreflightService);

  readonly backtestForm = this.form;
  readonly preflightStatus = signal<PreflightStatus | undefined>(undefined);
  readonly checkingReadiness = signal(false);
  readonly fixingIssues = signal(false);

  /** What a check is about has changed. */
  private readonly changed = new Subject<void>();
  private asked = 0;
  /** What the status tells of. */
  private readonly checked = signal<PreflightRequest | undefined>(undefined);
  /** Dates of the user's own are checked only when the user wants it. */
  protected readonly isOutdated = computed(
    () => this.selectedTimeRange() === 'custom' && !isSame(this.checked(), this.request()),
  );

  constructor() {
    super('backtest', inject(BacktestService));
    this.changed.pipe(debounceTime(500), takeUntilDestroyed()).subscribe(() => void this.checkReadiness());
    // The account comes after its trader: only then there is something to check. What it is about counts, not the
    // records: a trader's changes with each trade.
    const chosen = computed(() => this.exchange() && `${this.selectedStrategy()?._id} ${this.trader()?._id}`);
    effect(() => {
      if (chosen()) this.changed.next();
    });
    effect(() => {
      // Without a trader and its account there is nothing to check, and what is said of others doesn't hold.
      if (!this.trader()?.exchangeId) untracked(() => void this.checkReadiness());
    });
  }

  override setTimeRange(range: string): void {
    super.setTimeRange(range);
    // The first range is set before this class has its members.
    if (range !== 'custom') this.changed?.next();
  }

  async checkReadiness(): Promise<void> {
    const request = this.request();
    const question = ++this.asked;
    if (!request) {
      this.preflightStatus.set(undefined);
      this.checkingReadiness.set(false);
      return;
    }
    this.checkingReadiness.set(true);
    const { ready, issues, dataStatus } = await this.preflight.checkReadiness(request);
    if (question !== this.asked) return; // a later check knows better
    this.checked.set(request);
    this.preflightStatus.set({ ready: ready ?? false, issues: issues ?? [], dataStatus });
    this.checkingReadiness.set(false);
  }

  /** Has missing candles downloaded. */
  async fixIssues(): Promise<void> {
    if (this.fixingIssues()) return;
    if (!this.selectedStrategy() || !this.trader() || !this.exchange()) {
      return this.notices.tell('Missing required configuration', 'error', 3000);
    }
    const request = this.request();
    if (!request) return this.notices.tell('Please select a date range', 'error', 3000);
    this.fixingIssues.set(true);
    const answer = await this.preflight.autoFixIssues(request);
    const { ready, fixedIssues = 0, remainingIssues = 0, message } = answer;
    if (ready) {
      this.notices.tell('All issues resolved! Ready to run backtest.', 'success', 3000);
    } else if (fixedIssues > 0) {
      this.notices.tell(`Fixed ${fixedIssues} issue(s). ${remainingIssues} remaining.`, 'info', 3000);
    } else {
      this.notices.tell(message || 'Unable to auto-fix issues', 'warning', 3000);
    }
    await this.checkReadiness();
    this.fixingIssues.set(false);
  }

  protected request(): PreflightRequest | undefined {
    const [strategy, trader, exchange] = [this.selectedStrategy(), this.trader(), this.exchange()];
    const { start, end } = this.values();
    if (!strategy || !trader || !exchange || !start || !end) return undefined;
    return {
      strategyId: strategy._id,
      traderId: trader._id,
      exchangeId: exchange._id,
      start: start.toJSDate().toISOString(),
      end: end.toJSDate().toISOString(),
    };
  }
}
