/*
 * Derives what the backtest tab shows from the results of the active run. The results pass through
 * readReport, and the figures it returns are split further into pair rows, a total, tiles, day
 * counts and the two extremes, so choosing another run recomputes them. The selection itself lives
 * in the injected runs object, which also does the reloading when the user pulls the page down.
 * Figures that are missing get fallbacks, so the tiles and strips keep their shape without a run.
 */
import { Component, computed, inject } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatSelectModule } from '@angular/material/select';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { toneOf } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { PullToRefreshComponent, type PullEvent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { CellDirective } from '../../kit/table/cell.directive';
import { ToComeComponent } from '../../kit/state/to-come.component';
import { TableComponent } from '../../kit/table/table.component';
import {
  FigureStripComponent,
  OutcomeRingComponent,
  outcomesOf,
  readReport,
  whyNothingWasBought,
} from '../../runs';
import type { PairResult } from '../../records/run';
import { StrategyPage } from '../editing/strategy-page';
import { StrategyRuns } from '../editing/strategy-runs';
import { HeadlinesComponent } from './headlines.component';
import { PAIR, PAIRS, plainPercent, REASONS } from './report-columns';

/** The key of the sum over all pairs. */
const TOTAL = 'TOTAL';

/** The report of one of the strategy's backtests. */
@Component({
  selector: 'backtests-tab',
  imports: [
    AlertComponent,
    CellDirective,
    CoinIconComponent,
    FigureStripComponent,
    HeadlinesComponent,
    MatFormFieldModule,
    MatIcon,
    MatSelectModule,
    OutcomeRingComponent,
    PullToRefreshComponent,
    StatTileComponent,
    TableComponent,
    ToComeComponent,
    TzDatePipe,
  ],
  templateUrl: './backtests-tab.component.html',
})
export class BacktestsTabComponent {
  protected readonly page = inject(StrategyPage);
  protected readonly runs = inject(StrategyRuns);

  protected readonly reasonColumns = REASONS;
  protected readonly pairColumns = PAIRS;
  protected readonly pair = PAIR;
  /**
   * Undefined while no run is active. It is handed on in that state, so readReport and outcomesOf
   * have to cope with it.
   */
  protected readonly report = computed(() => this.runs.activeRun()?.results);
  protected readonly figures = computed(() => readReport(this.report()));
  protected readonly lull = computed(() => whyNothingWasBought(this.figures()));
  /**
   * Holds the real pairs and the summary row in one list, told apart by key alone: with rows
   * ETH/BTC and TOTAL, pairs keeps the first and total finds the second. Without a list, pairs is
   * empty and total is undefined.
   */
  private readonly perPair = computed(() => this.figures().resultsPerPair ?? []);
  protected readonly pairs = computed(() => this.perPair().filter(({ key }) => key !== TOTAL));
  protected readonly total = computed(() => this.perPair().find(({ key }) => key === TOTAL));
  protected readonly outcomes = computed(() => outcomesOf(this.report()));
  protected readonly balances = computed(() => {
    const figures = this.figures();
    // Uses || and not ??, so that an empty currency falls back as well as a missing one.
    const currency = figures.stakeCurrency || 'BTC';
    // Shapes a pair like the other tiles. Without a result the coin is empty, the value is the
    // percentage for 0 and the caption reads ALT/BTC.
    const pair = (title: string, result?: PairResult) => ({
      title,
      coin: result?.key ?? '',
      value: plainPercent(result?.profit_mean_pct),
      tone: toneOf(result?.profit_mean_pct),
      caption: result?.key ?? 'ALT/BTC',
    });
    return [
      pair('Best Pair', figures.bestPair),
      pair('Worst Pair', figures.worstPair),
      {
        title: 'Stake Amount',
        coin: currency,
        value: figures.stakeAmount ?? '0.000',
        tone: '',
        caption: `Each trade in ${currency}`,
      },
      {
        title: 'Final Balance',
        coin: currency,
        value: (figures.finalBalance ?? 1).toFixed(6),
        tone: '',
        caption: `Starting balance ${(figures.startingBalance ?? 1).toFixed(6)}`,
      },
    ];
  });
  /**
   * A count the report lacks is shown as 0, so the number of entries stays the same for each run.
   */
  protected readonly days = computed(() => {
    const figures = this.figures();
    return [
      { label: 'Days', value: figures.backtestDays ?? 0 },
      { label: 'Trades per day', value: figures.tradesPerDay ?? 0 },
      { label: 'Winning', value: figures.wins ?? 0 },
      { label: 'Losing', value: figures.losses ?? 0 },
      { label: 'Losing days', value: figures.losingDays ?? 0 },
      { label: 'Winning days', value: figures.winningDays ?? 0 },
      { label: 'Draw days', value: figures.drawDays ?? 0 },
      { label: 'Interval', value: figures.timeframe ?? 0 },
    ];
  });
  /**
   * Both pairs go through the same mapping and so get the same six cells. If there was no best
   * pair, its row reads "No trades", an average duration of 0:00 and zeros for the counts.
   */
  protected readonly extremes = computed(() => {
    const { bestPair, worstPair } = this.figures();
    return [
      { title: 'Best Performance Traded Pair', pair: bestPair },
      { title: 'Worst Performance Traded Pair', pair: worstPair },
    ].map(({ title, pair }) => ({
      title,
      figures: [
        { value: pair?.key ?? 'No trades', label: `Profit ${plainPercent(pair?.profit_mean_pct)}` },
        { value: pair?.duration_avg ?? '0:00', label: 'Avg. duration' },
        { value: pair?.wins ?? 0, label: 'Winning' },
        { value: pair?.losses ?? 0, label: 'Losing' },
        { value: pair?.draws ?? 0, label: 'Draws' },
        { value: pair?.trades ?? 0, label: 'Trades' },
      ],
    }));
  });

  protected reload(event: PullEvent): void {
    // Completing in finally ends the pull gesture whether the reload succeeds or fails; otherwise
    // a failed request would leave it waiting.
    void this.runs.reload().finally(() => event.complete());
  }
}
