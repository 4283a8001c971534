/*
 * Presents one backtest and lets the user start a hyperopt search from it under the same
 * conditions. RunPage supplies the run, store, router and logger, while this class supplies the
 * ID, the wording and the reactions to a loaded run or a missing ID. A search takes two steps:
 * confirmHyperopt checks the status and asks the user, then startHyperopt sends the request and
 * leads to the hub. The hyperoptLoading signal is true for as long as that request is pending.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { TABS } from '../../kit/tabs/tabs';
import { ActivatedRoute } from '@angular/router';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';
import { StateComponent } from '../../kit/state/state.component';
import { BacktestService, HyperoptService } from '../../runs';
import { isUnderWay, type BacktestRun } from '../../records/run';
import { leadToHub } from '../lead-to-hub';
import { RunHeaderComponent } from '../result/run-header.component';
import { RunPage } from '../result/run-page';
import { BacktestOverviewComponent } from './backtest-overview.component';
import { BacktestRequestComponent } from './backtest-request.component';

/**
 * Used when the run's overrides give no epochs; a count of 0 is replaced too, because the fallback
 * uses ||.
 */
const EPOCHS = 300;

/** The result of one backtest, from which a search for better parameters can start. */
@Component({
  selector: 'optimization-backtest-details',
  imports: [
    BacktestOverviewComponent,
    BacktestRequestComponent,
    BusyDirective,
    MatButton,
    MatIcon,
    MatProgressSpinner,
    TABS,
    RunHeaderComponent,
    StateComponent,
  ],
  templateUrl: './optimization-backtest-details.component.html',
  host: { class: 'flex min-h-full flex-col' },
})
export class OptimizationBacktestDetailsComponent extends RunPage<BacktestRun> {
  private readonly hyperopts = inject(HyperoptService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly notices = inject(NoticesService);
  private readonly route = inject(ActivatedRoute);

  readonly backtestId = input<string | null>(null);

  protected readonly kind = 'backtest';
  /**
   * The input wins over the route, and an empty input falls through to the route as well. The
   * route snapshot is not a signal, so a computed that calls this function reacts to changes of
   * the input alone.
   */
  protected readonly id = () => this.backtestId() || this.route.snapshot.paramMap.get('id');
  protected readonly hyperoptLoading = signal(false);
  protected readonly statusClass = computed(() => this.getStatusClass(this.run()?.status));

  /**
   * The fields of this class get their values after super() returns. Code that runs directly in
   * the base constructor would therefore still find kind and id undefined.
   */
  constructor() {
    super(inject(BacktestService));
  }

  /** Searches for the parameters that would have done best under the same conditions. */
  protected async confirmHyperopt(): Promise<void> {
    // The run is read once and kept across the dialog, so the search starts from the run the user
    // was asked about even if the signal has changed meanwhile.
    const run = this.run();
    // Conditions are taken over from a finished backtest alone; any other status, or no run yet,
    // ends here without a dialog.
    if (run?.status !== 'SUCCEEDED') return;
    // The name goes into a message made of markup, so it is escaped first; otherwise a "<" in a
    // strategy name would be read as a tag.
    const name = escapeMarkup(run.strategyName || run.strategyId || 'this strategy');
    const confirmed = await this.confirmation.ask({
      title: 'Run Hyperparameter Optimization',
      icon: { name: 'heroicons_outline:cpu-chip' },
      message:
        `<p>Hyperopt will automatically search for the optimal parameter values for <b>${name}</b> using the ` +
        'same configuration from this backtest (exchange, time range, and trading parameters).</p><br>' +
        '<p>This process uses advanced algorithms to test hundreds of parameter combinations and can take ' +
        "several minutes to complete. You'll be able to track progress in the optimization list.</p>",
      confirm: { label: 'Start Hyperopt' },
      dismissible: true,
    });
    if (confirmed) await this.startHyperopt(run);
  }

  /**
   * Compares in upper case, so "succeeded" and "SUCCEEDED" both give the profit colours. The tests
   * run from top to bottom and the first match wins; an undefined status becomes an empty word and
   * ends with the neutral text colour.
   */
  protected getStatusClass(status = ''): string {
    const word = status.toUpperCase();
    if (['SUCCEEDED', 'COMPLETED', 'SUCCESS'].includes(word)) return 'bg-profit-soft text-profit';
    if (['FAILED', 'ERROR'].includes(word)) return 'bg-loss-soft text-loss';
    if (isUnderWay({ status: word }) || word === 'IN_PROGRESS') return 'bg-info-soft text-info';
    return word === 'CANCELLED' ? 'bg-warning-soft text-warning' : 'text-secondary';
  }

  protected words() {
    return {
      invalid: 'Invalid execution ID format. This appears to be mock data.',
      missing: 'Backtest not found',
      failed: 'Failed to load backtest data',
    };
  }

  /**
   * Stores a shallow copy with the type added, which leaves the loaded run itself untouched. The
   * type stands after the spread, so it overrides a field of that name in the run.
   */
  protected override loaded(run: BacktestRun): void {
    this.store.setCurrentOptimization({ ...run, type: 'backtest' });
  }

  protected override lackId(): void {
    this.logger.error('No execution ID found in route or input');
    this.goBack();
  }

  /**
   * Takes the trader, exchange, strategy and time range from the backtest. The default overrides
   * apply as a whole when the run has none; a partial set is not filled up from them. Without
   * overrides the request carries max_open_trades 3, dry_run_wallet 1000 and epochs 300, whereas
   * overrides with epochs 50 keep their 50.
   */
  private async startHyperopt(run: BacktestRun): Promise<void> {
    const { traderId, exchangeId, strategyId, start, end } = run;
    const overrides = run.overrides ?? { max_open_trades: 3, dry_run_wallet: 1000 };
    // Set before the first await, so the page shows the pending state at once.
    this.hyperoptLoading.set(true);
    try {
      await this.hyperopts.start(
        traderId,
        exchangeId,
        strategyId,
        { ...overrides, epochs: overrides.epochs || EPOCHS },
        run.options ?? { protections: true, eps: false },
        new Date(start),
        new Date(end),
      );
      // Reached after the start request has succeeded; a rejected request skips both the notice
      // and the way to the hub, and the user stays on this page.
      this.notices.tell('Hyperopt execution started successfully!', 'success', 5000);
      leadToHub(this.router);
    } catch (error) {
      this.notices.tell(messageOf(error, 'Failed to start hyperopt execution'), 'error', 5000);
    } finally {
      // Runs after success and failure alike, so a failed start does not leave the page in its
      // loading state.
      this.hyperoptLoading.set(false);
    }
  }
}
