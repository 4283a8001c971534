import { DecimalPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { digits, share } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import type { BacktestResults, BacktestRun, HyperoptRun } from '../../records/run';
import { DailyProfitComponent } from './daily-profit.component';

/** A finished run's figures, its profit by the day, and what it was run on. */
@Component({
  selector: 'run-card',
  imports: [CoinIconComponent, DailyProfitComponent, DecimalPipe, MatIcon, TzDatePipe],
  templateUrl: './run-card.component.html',
  host: { class: 'block p-4 [contain-intrinsic-size:auto_420px] [content-visibility:auto]' },
})
export class RunCardComponent {
  readonly run = input.required<BacktestRun | HyperoptRun>();
  readonly report = input.required<BacktestResults>();

  protected readonly profit = computed(() => (this.report().profit_total ?? 0) * 100);
  protected readonly figures = computed(() => {
    const report = this.report();
    return [
      { label: 'CAGR', value: share(report.cagr ?? 0) },
      { label: 'Sharpe', value: digits(report.sharpe) },
      { label: 'Sortino', value: digits(report.sortino) },
      { label: 'Trades', value: `${report.total_trades ?? 0}` },
      { label: `Volume (${report.stake_currency || 'BTC'})`, value: digits(report.total_volume ?? 0, 3) },
      { label: 'Avg. hodl', value: report.holding_avg || '0:00:00', wide: true },
      { label: 'Win rate', value: share(report.winrate ?? 0) },
    ];
  });
  /** The engine gives a backtest's profit of a day as a share, and a search's as an amount. */
  protected readonly writeDay = computed(() => {
    const { stake_currency: currency = '' } = this.report();
    return (profit: number) =>
      'epochs' in this.run() ? `${digits(profit, 2, 8)} ${currency}` : share(profit);
  });
  protected readonly pairs = computed(() =>
    (this.report().results_per_pair ?? []).map(({ key }) => key).filter((key) => key !== 'TOTAL'),
  );
}
