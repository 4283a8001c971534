/*
 * Prepares what the view of a finished backtest shows: headlines, tiles, outcomes, charts and
 * short tables. The run is reduced to a usable report, from which the figures are read once, and
 * most of the other signals derive from these two. The charts take a separate input, so they can
 * be missing or empty while the figures are there. Everything is computed, so a new run updates
 * the whole view without any call.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { digits, percent, share } from '../../core/figures';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { ChartComponent } from '../../kit/chart/chart.component';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import type { BacktestResults, BacktestRun } from '../../records/run';
import { FigureStripComponent, readReport, TestedRangeComponent } from '../../runs';
import { ResultTableComponent } from '../result/result-table.component';
import { RunBannerComponent } from '../result/run-banner.component';
import { addUp, dailyChart, growthChart } from '../result/run-charts';
import * as figures from './backtest-figures';

/** All that a backtest has found. */
@Component({
  selector: 'backtest-overview',
  imports: [
    ChartComponent,
    CoinIconComponent,
    FigureStripComponent,
    NgTemplateOutlet,
    ResultTableComponent,
    RunBannerComponent,
    StatTileComponent,
    TestedRangeComponent,
  ],
  templateUrl: './backtest-overview.component.html',
  host: { class: '@container flex flex-col gap-8 p-4 sm:p-6' },
})
export class BacktestOverviewComponent {
  private readonly zone = inject(TimezoneService);

  readonly run = input.required<BacktestRun>();
  /** The report that the charts draw. */
  readonly charted = input<BacktestResults>();

  /**
   * Results that carry an error count as no report, so the figures fall back and the pair and
   * trade tables get undefined.
   */
  protected readonly report = computed(() => {
    const { results } = this.run();
    return results?.error ? undefined : results;
  });
  /** All of them are 0 without a report; in one, a ratio that couldn't be formed is missing. */
  private readonly figures = computed(() => {
    // Only these two ratios need an explicit zero, because they are passed to digits without a
    // fallback. The other figures get theirs where they are used.
    const report = this.report();
    return report ? readReport(report) : { sharpeRatio: 0, sortinoRatio: 0 };
  });
  protected readonly headlines = computed(() => figures.headlines(this.figures()));
  protected readonly tiles = computed(() => figures.tiles(this.figures()));
  protected readonly strip = computed(() => figures.strip(this.figures()));

  /**
   * False both for a missing report and for an empty list of days.
   */
  protected readonly drawable = computed(() => !!this.charted()?.daily_profit?.length);
  /**
   * Draws the daily profits after addUp, whereas the daily chart below gets the same list as it
   * is.
   */
  protected readonly summaryChart = computed(() =>
    growthChart(addUp(this.charted()?.daily_profit ?? []), {
      decimals: 3,
      // A ratio shown as a percentage moves the point by two places, so it needs two decimals
      // fewer: 0.125 has three, 12.5% has one.
      label: (value, decimals) => share(value, decimals - 2),
      value: (value) => share(value),
      colour: 'chart-1',
    }),
  );
  protected readonly dailyProfitChart = computed(() =>
    dailyChart(this.charted()?.daily_profit ?? [], (value) => share(value)),
  );

  /**
   * Trades stand apart from the other groups, so the view can place them differently. All three
   * have the same shape of heading, value, caption and lines.
   */
  protected readonly outcomes = computed(() => {
    const read = this.figures();
    return {
      trades: {
        heading: 'Win/Loss Rate',
        value: percent(read.winRate ?? 0, 1),
        caption: 'Winning Trades',
        lines: [
          { label: 'Wins', value: digits(read.wins ?? 0, 0), tone: 'text-profit' },
          { label: 'Losses', value: digits(read.losses ?? 0, 0), tone: 'text-loss' },
        ],
      },
      others: [
        {
          heading: 'Performance (days)',
          value: digits(read.winningDays ?? 0, 0),
          caption: 'Winning Days',
          lines: figures.dayCounts(read),
        },
        {
          heading: 'Risk Metrics',
          value: percent(read.maxDrawdown ?? 0),
          tone: 'text-loss',
          caption: 'Max Drawdown',
          lines: [
            { label: 'Sharpe Ratio', value: digits(read.sharpeRatio, 3), tone: 'text-secondary' },
            { label: 'Sortino Ratio', value: digits(read.sortinoRatio, 3), tone: 'text-secondary' },
          ],
        },
      ],
    };
  });
  /**
   * Returning an empty list from flatMap leaves a missing pair out altogether: with only a best
   * pair there is one entry, without a report there is none.
   */
  protected readonly extremes = computed(() => {
    const { bestPair, worstPair } = this.figures();
    return [
      { heading: 'Best Performance Traded Pair', pair: bestPair },
      { heading: 'Worst Performance Traded Pair', pair: worstPair },
    ].flatMap(({ heading, pair }) =>
      pair
        ? {
            heading,
            figures: [
              { value: pair.key || 'No trades', label: `Profit ${percent(pair.profit_mean_pct ?? 0)}` },
              { value: pair.duration_avg || '0:00', label: 'Avg. Duration' },
              { value: pair.wins || 0, label: 'Winning' },
              { value: pair.losses || 0, label: 'Losing' },
            ],
          }
        : [],
    );
  });
  /**
   * At most ten reasons, in the order in which they were read; undefined if the figures hold no
   * exits.
   */
  protected readonly reasons = computed(() => this.figures().exits?.slice(0, 10));
  /**
   * The rank is the position in the report, starting at 1; nothing is sorted here, so the report's
   * order decides. Copying each pair leaves the run's own data unchanged.
   */
  protected readonly pairs = computed(() =>
    this.report()
      ?.pair_performance?.slice(0, 10)
      .map((pair, place) => ({ ...pair, rank: place + 1 })),
  );
  /**
   * The first 20 trades of the report, not a selection by profit or date.
   */
  protected readonly trades = computed(() => this.report()?.trades?.slice(0, 20));
  protected readonly reasonColumns = figures.REASONS;
  protected readonly pairColumns = figures.PAIRS;
  /**
   * Computed, unlike the two constant column lists above, because the number of decimals depends
   * on the run's stake currency.
   */
  protected readonly tradeColumns = computed(() =>
    figures.tradeColumns(this.figures().stakeCurrency || 'BTC', (time) => this.zone.format(time, 'short')),
  );
}
