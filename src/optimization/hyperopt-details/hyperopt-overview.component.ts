/*
 * Prepares what the overview of a hyperopt run displays: cards, tiles, tables and three charts.
 * Two inputs feed it separately: the run supplies the figures and tables, and charted supplies the
 * results that the charts draw. The run's report is read once into a figures signal, from which
 * the currency and most other values are computed. Each chart turns undefined when its data is
 * missing, and a pair of texts stands ready for that case.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { formatAmount } from '../../core/currency/format-money';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { ChartComponent } from '../../kit/chart/chart.component';
import { StateComponent } from '../../kit/state/state.component';
import { isUnderWay, type HyperoptResults, type HyperoptRun } from '../../records/run';
import { outcomesOf, readReport, ringChart } from '../../runs';
import { ResultTableComponent } from '../result/result-table.component';
import { RunBannerComponent } from '../result/run-banner.component';
import { addUp, growthChart, performanceChart } from '../result/run-charts';
import * as figures from './hyperopt-figures';
import { ResultsSummaryComponent } from './results-summary.component';

/** What a search's best parameters would have brought. */
@Component({
  selector: 'hyperopt-overview',
  imports: [
    ChartComponent,
    CoinIconComponent,
    MatIcon,
    ResultsSummaryComponent,
    ResultTableComponent,
    RunBannerComponent,
    StateComponent,
  ],
  templateUrl: './hyperopt-overview.component.html',
  host: { class: '@container flex flex-col gap-8 p-4 sm:p-6' },
})
export class HyperoptOverviewComponent {
  private readonly zone = inject(TimezoneService);

  readonly run = input.required<HyperoptRun>();
  /** The results that the charts draw. */
  readonly charted = input<HyperoptResults>();

  /**
   * Also runs without a report, in which case readReport receives undefined; hasReport tells the
   * template whether real figures stand behind the result.
   */
  private readonly figures = computed(() => readReport(this.run().results?.results_metrics));
  /**
   * Falls back to USDT for an empty code as well as for a missing one.
   */
  private readonly currency = computed(() => this.figures().stakeCurrency || 'USDT');
  protected readonly hasReport = computed(() => !!this.run().results?.results_metrics);
  protected readonly underWay = computed(() => isUnderWay(this.run()));

  /**
   * Two things share a name here: figures is the imported module with the formatting functions,
   * this.figures the signal with the report's values.
   */
  protected readonly cards = computed(() => figures.cards(this.figures(), this.currency()));
  protected readonly tiles = computed(() => figures.tiles(this.figures(), this.currency()));
  protected readonly extremes = computed(() => figures.extremes(this.figures(), this.currency()));
  protected readonly reasons = computed(() => this.figures().exits);
  protected readonly pairs = computed(() => this.figures().resultsPerPair);
  protected readonly locks = computed(() => this.run().results?.results_metrics?.locks);
  protected readonly reasonColumns = computed(() => figures.reasonColumns(this.currency()));
  protected readonly pairColumns = computed(() => figures.pairColumns(this.currency()));
  /**
   * Built once, unlike the other columns, since nothing in it depends on the currency. The arrow
   * function asks the time-zone service whenever a cell is formatted.
   */
  protected readonly lockColumns = figures.lockColumns((time) => this.zone.format(time, 'short'));

  /**
   * The currency is read from the charted report and not from this.currency, because the two
   * inputs may hold different results and the amounts must match their own code.
   */
  private readonly profitChart = computed(() => {
    const report = this.charted()?.results_metrics;
    if (!report?.daily_profit) return undefined;
    const currency = readReport(report).stakeCurrency || 'USDT';
    return growthChart(addUp(report.daily_profit), {
      value: (value) => `${formatAmount(value, currency)} ${currency}`,
      colour: 'chart-profit',
    });
  });
  /**
   * Passes undefined on when there is no summary, so that performanceChart is called with real
   * data alone.
   */
  private readonly performanceChart = computed(() => {
    const summary = this.charted()?.performance_summary;
    return summary && performanceChart(summary);
  });
  /**
   * An empty list stands for a missing report, which lets the code below test the length without a
   * further check.
   */
  private readonly exitReasons = computed(() => {
    const report = this.charted()?.results_metrics;
    return report ? outcomesOf(report).reasons : [];
  });
  /**
   * Computed signals are lazy, and charts() reads this one only if there is at least one reason,
   * so no ring is built from an empty list.
   */
  private readonly exitReasonsChart = computed(() => ringChart(this.exitReasons()));

  /**
   * Each entry has its own options and its two texts for an empty chart, the one for a running
   * search first. The exit reasons also hand over their parts, the same list from which the ring
   * is drawn.
   */
  protected readonly charts = computed(() => [
    {
      title: 'Daily Profit Performance',
      icon: 'heroicons_outline:presentation-chart-line',
      options: this.profitChart(),
      /** While the run goes on, and after it. */
      empty: ['Chart will appear here when execution completes', 'No daily profit data available'],
    },
    {
      title: 'Trade Performance Distribution',
      icon: 'heroicons_outline:chart-pie',
      options: this.performanceChart(),
      empty: [
        'Distribution chart will appear here when execution completes',
        'No performance data available',
      ],
    },
    {
      title: 'Exit Reasons',
      icon: 'heroicons_outline:arrow-right-on-rectangle',
      options: this.exitReasons().length ? this.exitReasonsChart() : undefined,
      empty: [
        'Exit reasons chart will appear here when execution completes',
        'No exit reason data available',
      ],
      parts: this.exitReasons(),
    },
  ]);
}
