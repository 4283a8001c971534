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
import { TableComponent } from '../../kit/table/table.component';
import { FigureStripComponent, OutcomeRingComponent, outcomesOf } from '../../runs';
import { StrategyPage } from '../editing/strategy-page';
import { StrategyRuns } from '../editing/strategy-runs';
import { HeadlinesComponent } from './headlines.component';
import { PAIR, PAIRS, REASONS } from './report-columns';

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
  protected readonly report = computed(() => this.runs.activeRun()?.results);
  protected readonly outcomes = computed(() => outcomesOf(this.report()));
  protected readonly balances = computed(() => {
    const report = this.report();
    const currency = report?.stake_currency || 'BTC';
    const pair = (title: string, result = report?.best_pair) => ({
      title,
      coin: result?.key ?? '',
      value: `${(result?.profit_mean_pct ?? 0).toFixed(2)}%`,
      tone: toneOf(result?.profit_mean_pct),
      caption: result?.key ?? 'ALT/BTC',
    });
    return [
      pair('Best Pair'),
      pair('Worst Pair', report?.worst_pair),
      {
        title: 'Stake Amount',
        coin: currency,
        value: `${report?.stake_amount ?? '0.000'}`,
        tone: '',
        caption: `Each trade in ${currency}`,
      },
      {
        title: 'Final Balance',
        coin: currency,
        value: (report?.final_balance ?? 1).toFixed(6),
        tone: '',
        caption: `Starting balance ${(report?.starting_balance ?? 1).toFixed(6)}`,
      },
    ];
  });
  protected readonly days = computed(() => {
    const report = this.report();
    return [
      { label: 'Days', value: report?.backtest_days ?? 0 },
      { label: 'Trades per day', value: report?.trades_per_day ?? 0 },
      { label: 'Winning', value: report?.wins ?? 0 },
      { label: 'Losing', value: report?.losses ?? 0 },
      { label: 'Losing days', value: report?.losing_days ?? 0 },
      { label: 'Winning days', value: report?.winning_days ?? 0 },
      { label: 'Draw days', value: report?.draw_days ?? 0 },
      { label: 'Interval', value: report?.timeframe ?? 0 },
    ];
  });
  protected readonly extremes = computed(() => {
    const report = this.report();
    return [
      { title: 'Best Performance Traded Pair', pair: report?.best_pair },
      { title: 'Worst Performance Traded Pair', pair: report?.worst_pair },
    ].map(({ title, pair }) => ({
      title,
      figures: [
        { value: pair?.key ?? 'No trades', label: `Profit ${(pair?.profit_mean_pct ?? 0).toFixed(2)}%` },
        { value: pair?.duration_avg ?? '0:00', label: 'Avg. duration' },
        { value: pair?.wins ?? 0, label: 'Winning' },
        { value: pair?.losses ?? 0, label: 'Losing' },
        { value: pair?.draws ?? 0, label: 'Draws' },
        { value: pair?.trades ?? 0, label: 'Trades' },
      ],
    }));
  });

  protected reload(event: PullEvent): void {
    void this.runs.reload().finally(() => event.complete());
  }
}
