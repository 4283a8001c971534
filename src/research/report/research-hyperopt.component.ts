/*
 * Lists the hyperopt runs of the chosen strategy, keeps the list current while runs progress, and
 * starts, cancels or deletes runs. The list is a query keyed to the strategy; events about created
 * or removed runs fetch it again, while patches are merged into the cached rows without a request.
 * The methods that act on a run don't touch the list themselves but leave that to the events. The
 * remaining methods turn one run into the tiles, notes and parameter tables to be displayed.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { merge } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { formatAmount } from '../../core/currency/format-money';
import { percent, share, smallPercent } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import { StateComponent } from '../../kit/state/state.component';
import type { HyperoptResults, HyperoptRun } from '../../records/run';
import { HyperoptService } from '../../runs';
import { ResearchIntroductionComponent } from '../introduction.component';
import { ResearchReport } from '../research-report';

/**
 * How a run's status is drawn: classes for the dot and the badge, and flags for what goes with
 * them.
 */
interface Look {
  dot: string;
  badge: string;
  /** Shows a wheel in place of the dot. */
  turns?: boolean;
  /** Can be stopped. */
  underWay?: boolean;
}

/**
 * One object shared by the three statuses of a working run; the dot has no class because the wheel
 * takes its place.
 */
const BUSY: Look = { dot: '', badge: 'bg-warning-soft text-warning', turns: true, underWay: true };
/**
 * Keyed by the status as the backend writes it, in capitals. A queued run keeps its dot, as
 * nothing turns yet, but it is under way and so can be stopped.
 */
const LOOKS: Readonly<Record<string, Look>> = {
  SUCCEEDED: { dot: 'text-profit', badge: '' },
  FAILED: { dot: 'text-loss', badge: 'bg-loss-soft text-loss' },
  RUNNING: BUSY,
  PENDING: BUSY,
  SUBMITTED: BUSY,
  QUEUED: { dot: 'text-warning', badge: '', underWay: true },
};
/**
 * For a status without an entry above. It lacks underWay, so such a run doesn't count as one that
 * can be stopped.
 */
const OTHER: Look = { dot: 'text-warning', badge: '' };

// prettier-ignore
const INTRODUCTION = [
  { icon: 'cpu-chip', title: 'Hyperparameter Optimization', text: 'Automatically search for the best parameter values — stop-loss, ROI table, trailing stop — by running thousands of backtests with different configurations.' },
  { icon: 'adjustments-horizontal', title: 'Loss Functions', text: 'Choose an objective function — Sharpe ratio, Sortino, max drawdown, or profit — to guide the optimizer toward the metrics that matter most to you.' },
  { icon: 'scale', title: 'Compare Runs', text: 'Review every execution side-by-side — profit, drawdown, trade count and win rate — to pick the parameter set that best fits your risk profile.' },
  { icon: 'rocket-launch', title: 'Apply & Deploy', text: 'Once you find the optimal parameters, apply them to your strategy and deploy directly to live trading with confidence in the tuned settings.' },
];

/** The searches for better parameters of the chosen strategy, and the way to begin one. */
@Component({
  selector: 'research-hyperopt',
  imports: [
    BusyDirective,
    MatButton,
    MatExpansionModule,
    MatIcon,
    MatInputModule,
    MatProgressBar,
    MatProgressSpinner,
    MatTooltip,
    ResearchIntroductionComponent,
    StatTilesComponent,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './research-hyperopt.component.html',
  host: { class: 'block' },
})
export class ResearchHyperoptComponent {
  protected readonly report = inject(ResearchReport);
  private readonly service = inject(HyperoptService);
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  /**
   * Starts at 100. The type admits undefined, which start() passes on unchanged.
   */
  protected readonly epochs = signal<number | undefined>(100);
  protected readonly introduction = INTRODUCTION;
  protected readonly percent = percent;
  protected readonly smallPercent = smallPercent;

  /**
   * A computed of its own, so that the list depends on the id and not on every other change to the
   * strategy record.
   */
  private readonly id = computed(() => this.report.strategy()?.strategyId);
  /**
   * Newest runs first. The parameters are a function, so the query follows the id when another
   * strategy is chosen, and it stays off while there is no id to ask for.
   */
  private readonly list = this.queries.records(
    'strategies/hyperopt',
    () => ({ strategyId: this.id(), $sort: { createdAt: -1 } }),
    { enabled: () => !!this.id() },
  );
  protected readonly runs = injectQuery(this.list);
  /**
   * Empty until the first answer is there, so neither the template nor the patch handler has to
   * deal with undefined.
   */
  protected readonly hyperopts = computed(() => this.runs.data() ?? []);

  constructor() {
    // Runs that come or go change which rows there are, so the list is fetched anew rather than
    // patched. takeUntilDestroyed() without an argument needs an injection context, which is why
    // the subscriptions are made in the constructor.
    merge(this.service.watch<HyperoptRun>('created'), this.service.watch<HyperoptRun>('removed'))
      .pipe(takeUntilDestroyed())
      .subscribe(({ strategyId }) => {
        // The service reports runs of other strategies too; those leave this list alone.
        if (strategyId === this.id()) void this.runs.refetch();
      });
    // Progress comes every other second, and carries all that has changed.
    this.service
      .watch<HyperoptRun>('patched')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        const known = this.hyperopts();
        // Covers patches for other strategies and those that come before the list has loaded: with
        // no such row, there is nothing to merge into.
        if (!known.some(({ _id }) => _id === event._id)) return;
        // Builds a new array and a new object for the changed run, since signals and the query
        // cache tell changes by identity. Fields in the event win, and the others keep their known
        // value.
        this.queries.renew(
          this.list().queryKey,
          known.map((run) => (run._id === event._id ? { ...run, ...event } : run)),
        );
      });
  }

  protected start(): void {
    void this.report.onStartHyperopt({ epochs: this.epochs() });
  }

  protected async cancel({ _id }: HyperoptRun): Promise<void> {
    // A failure ends in the log, so the returned promise doesn't reject. The new status reaches
    // the row through a "patched" event.
    await this.service
      .cancel(_id)
      .catch((error: unknown) => this.logger.error('Failed to cancel hyperopt', error));
  }

  protected async remove({ _id }: HyperoptRun): Promise<void> {
    // The row goes once the "removed" event has made the list load again; after a failure it
    // simply stays.
    await this.service
      .delete(_id)
      .catch((error: unknown) => this.logger.error('Failed to delete hyperopt', error));
  }

  protected lookOf({ status }: HyperoptRun): Look {
    return LOOKS[status] ?? OTHER;
  }

  /**
   * Values are formatted even where the figure is missing, and the filter on "given" then drops
   * those tiles. A run without results therefore has no tiles, while a run with 0 trades keeps its
   * "0", because only undefined is left out.
   */
  protected tilesOf({ results, overrides }: HyperoptRun) {
    const metrics = results?.results_metrics ?? {};
    const currency = overrides.stake_currency ?? '';
    // Only a gain above zero is drawn as profit; exactly 0 takes the colour of a loss.
    const ink = (value?: number) => ((value ?? 0) > 0 ? 'text-profit' : 'text-loss');
    return [
      {
        label: 'Profit',
        hint: 'Return percentage from the hyperopt best epoch.',
        given: metrics.profit_total,
        value: share(metrics.profit_total),
        tone: ink(metrics.profit_total),
      },
      {
        label: 'Trades',
        hint: 'Total number of trades during the optimization period.',
        given: metrics.total_trades,
        value: `${metrics.total_trades}`,
        tone: '',
      },
      {
        label: 'Total Profit',
        hint: 'Absolute profit in stake currency.',
        given: metrics.profit_total_abs,
        value: `${formatAmount(metrics.profit_total_abs, currency)} ${currency}`,
        tone: ink(metrics.profit_total_abs),
      },
      {
        label: 'Max Drawdown',
        hint: 'Largest peak-to-trough decline during the optimization.',
        given: metrics.max_drawdown_abs,
        value: formatAmount(metrics.max_drawdown_abs, currency),
        tone: 'text-loss',
      },
    ].filter(({ given }) => given !== undefined);
  }

  /**
   * Short remarks on a run, without those it has no value for. A run that took 61.6 seconds over
   * 100 epochs gives "Duration: 62s" and "100 epochs"; zero counts as missing here.
   */
  protected notesOf({ results, took, epochs, overrides }: HyperoptRun): string[] {
    const { stake_currency: currency, dry_run_wallet: wallet } = overrides;
    return [
      results?.results_metrics?.timerange ?? '',
      took ? `Duration: ${Math.round(took)}s` : '',
      epochs ? `${epochs} epochs` : '',
      currency ? `${wallet ?? ''} ${currency}` : '',
    ].filter(Boolean);
  }

  /**
   * Makes one table per group and leaves out groups that are null or empty. Groups and rows are
   * sorted by name, so their order doesn't depend on the engine's output. A group
   * "max_open_trades" is titled "MAX OPEN TRADES". The filter doesn't narrow the type, hence the
   * "!" further down.
   */
  protected parameterGroups(details: NonNullable<HyperoptResults['params_details']>) {
    return Object.entries(details)
      .filter(([, group]) => group && Object.keys(group).length)
      .sort(([a], [b]) => (a < b ? -1 : 1))
      .map(([name, group]) => ({
        title: name.replaceAll('_', ' ').toUpperCase(),
        rows: Object.entries(group!).sort(([a], [b]) => (a < b ? -1 : 1)),
      }));
  }
}
