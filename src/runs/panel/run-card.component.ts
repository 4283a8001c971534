/*
 * Turns a run and its report into the texts and values for the card. The report is read in one
 * computed, from which the profit, the figures, the formatter for a day and the pairs are derived,
 * so a new report renews them all. In this class the run itself only decides how a day's profit is
 * written.
 */
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { digits, percent, share } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import type { BacktestResults, BacktestRun, HyperoptRun } from '../../records/run';
import { readReport } from '../report/read-report';
import { TestedRangeComponent } from '../report/tested-range.component';
import { DailyProfitComponent } from './daily-profit.component';

/** A finished run's figures, its profit by the day, and what it was run on. */
@Component({
  selector: 'run-card',
  imports: [CoinIconComponent, DailyProfitComponent, MatIcon, TestedRangeComponent, TzDatePipe],
  templateUrl: './run-card.component.html',
  host: { class: 'block p-4 [contain-intrinsic-size:auto_420px] [content-visibility:auto]' },
})
export class RunCardComponent {
  readonly run = input.required<BacktestRun | HyperoptRun>();
  readonly report = input.required<BacktestResults>();

  private readonly read = computed(() => readReport(this.report()));
  protected readonly profit = computed(() => this.read().totalReturn ?? 0);
  protected readonly figures = computed(() => {
    const figures = this.read();
    // Missing figures are written as zero, except that the Sharpe and Sortino ratios go to digits
    // as they are. An empty currency or holding time counts as missing, too.
    return [
      { label: 'CAGR', value: percent(figures.growth ?? 0) },
      { label: 'Sharpe', value: digits(figures.sharpeRatio) },
      { label: 'Sortino', value: digits(figures.sortinoRatio) },
      { label: 'Trades', value: `${figures.tradeCount ?? 0}` },
      { label: `Volume (${figures.stakeCurrency || 'BTC'})`, value: digits(figures.totalVolume ?? 0, 3) },
      { label: 'Avg. hodl', value: figures.holdingAvg || '0:00:00', wide: true },
      { label: 'Win rate', value: percent(figures.winRate ?? 0) },
    ];
  });
  /** The engine gives a backtest's profit of a day as a share, and a search's as an amount. */
  protected readonly writeDay = computed(() => {
    // Without a currency the amount stands alone, whereas the volume's label falls back to BTC.
    const { stakeCurrency: currency = '' } = this.read();
    return (profit: number) =>
      'epochs' in this.run() ? `${digits(profit, 2, 8)} ${currency}` : share(profit);
  });
  /**
   * A template reaches only members of its class, so the imported functions are made members.
   */
  protected readonly digits = digits;
  protected readonly percent = percent;
  /**
   * The entry with the key TOTAL is no pair: keys BTC/USDT and TOTAL leave just BTC/USDT. Without
   * results the list is empty.
   */
  protected readonly pairs = computed(() =>
    (this.read().resultsPerPair ?? []).map(({ key }) => key).filter((key) => key !== 'TOTAL'),
  );
}
