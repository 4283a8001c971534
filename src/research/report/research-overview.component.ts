/*
 * Computes what the overview tab shows from two sources in ResearchReport: the strategy with its
 * detail, and the active backtest. The run passes through one computed that hides failed runs, and
 * the scores, the tested period and the last figures all start from there. Configuration, rules
 * and ROI steps come from the strategy's detail and don't depend on a run. Each part copes with
 * missing data by itself, since strategy, detail and run can each be absent.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { digits, percent, share, smallPercent } from '../../core/figures';
import { formatDays } from '../../core/timezone/format-date';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import { readReport } from '../../runs';
import { ResearchIntroductionComponent } from '../introduction.component';
import { ResearchReport } from '../research-report';
import { MetricsReportComponent } from './metrics-report.component';
import { formatMinimalRoi, formatRuleTree } from './rule-text';
import { ScoreRadarComponent } from './score-radar.component';
import { scoresOf } from './scores';

// prettier-ignore
const INTRODUCTION = [
  { icon: 'chat-bubble-left-right', title: 'Natural Language Strategy Design', text: 'Describe your trading idea in plain English — timeframe, indicators, risk appetite. The AI turns your prompt into a fully-coded Freqtrade strategy in seconds.' },
  { icon: 'adjustments-horizontal', title: 'Indicators & Configuration Details', text: 'Select a strategy to inspect its indicators, entry & exit logic, stoploss, minimal ROI table, trailing stop and protection rules — all in one place.' },
  { icon: 'chart-bar', title: 'Backtest Results & Hyperopt', text: 'Review profit curves, win rate, Sharpe ratio and drawdown across every backtest run. Not satisfied? Trigger a deep-thinking hyperopt to auto-tune the parameters.' },
  { icon: 'rocket-launch', title: 'Deploy Strategies Live', text: 'Once a strategy proves itself in backtesting, push it directly to your live traders with a single click — no manual file transfers required.' },
];

/** What the chosen strategy does, and how it did last. */
@Component({
  selector: 'research-overview',
  imports: [
    MatIcon,
    MatProgressSpinner,
    MatTooltip,
    MetricsReportComponent,
    ResearchIntroductionComponent,
    ScoreRadarComponent,
    StatTilesComponent,
  ],
  templateUrl: './research-overview.component.html',
  host: { class: 'block' },
})
export class ResearchOverviewComponent {
  protected readonly report = inject(ResearchReport);

  protected readonly introduction = INTRODUCTION;
  /**
   * Undefined both when there is no run and when the run failed, so those who read it need to tell
   * only one case apart.
   */
  protected readonly results = computed(() => {
    const results = this.report.activeBacktest()?.results;
    return results?.error ? undefined : results; // a failed run has no scores, and no figures
  });
  /**
   * The period the run covers, for instance "01 Dec 26 – 10 Dec 26" for candles from midnight UTC
   * on 1 December to midnight on the 11th: the end itself is not part of it.
   */
  protected readonly tested = computed(() => {
    const { backtest_start_ts: from, backtest_end_ts: to } = this.results() ?? {};
    // Without both ends the value is falsy instead of half a period.
    return from && to && formatDays({ from, to }, 'dd MMM yy');
  });
  /**
   * Has five entries even without a run, because scoresOf puts 50 wherever no score can be formed.
   */
  protected readonly scores = computed(() => scoresOf(this.results()));

  /**
   * The four tiles are there even before the detail is. Until then the timeframe comes from the
   * strategy record, or is a dash if that has none either, and both switches read "No".
   */
  protected readonly configuration = computed(() => {
    const detail = this.report.strategyDetail();
    return [
      {
        label: 'Stoploss',
        hint: 'Maximum loss percentage allowed before a trade is automatically closed.',
        value: share(detail?.stoploss, 1),
        tone: 'text-loss',
      },
      {
        label: 'Timeframe',
        hint: 'Candlestick timeframe used for technical analysis.',
        value: detail?.interval || this.report.strategy()?.timeframe || '—',
      },
      {
        label: 'Exit on Signal',
        hint: 'Use exit signals produced by the strategy in addition to minimal ROI.',
        value: detail?.exit_sell_signal ? 'Yes' : 'No',
      },
      {
        label: 'Trailing Stop',
        hint: 'Dynamically adjusts the stoploss upward as the price increases to lock in profits.',
        value: detail?.trailing?.trailing_stop ? 'Yes' : 'No',
      },
    ];
  });

  protected readonly percent = percent;
  /**
   * Keeps all four tiles whatever the run holds, unlike ownFigures, which leaves out what is
   * missing.
   */
  protected readonly lastBacktest = computed(() => {
    // Goes through results() rather than the run itself, so the figures of a failed run don't get
    // here.
    const { totalReturn, tradeCount, winRate, maxDrawdown } = readReport(this.results());
    return [
      {
        label: 'Profit',
        hint: 'Total profit percentage from the backtest execution.',
        value: smallPercent(totalReturn),
        tone: totalReturn === undefined ? '' : inkOf(totalReturn),
      },
      {
        label: 'Trades',
        hint: 'Total number of trades executed during the backtest.',
        value: digits(tradeCount, 0),
      },
      {
        label: 'Win Rate',
        hint: 'Percentage of trades that closed in profit.',
        value: percent(winRate, 0, 1),
      },
      {
        label: 'Max Drawdown',
        hint: 'Largest peak-to-trough decline during the backtest period.',
        value: smallPercent(maxDrawdown, 1),
        tone: 'text-loss',
      },
    ];
  });

  /** The strategy's own figures, as long as no run is there to tell them. */
  protected readonly ownFigures = computed(() => {
    // These come with the strategy record and not from a run, so they can be shown before anything
    // has been tested.
    const { totalReturn, winRate, maxDrawdown, sharpeRatio } = this.report.strategy()?.metrics ?? {};
    // Drawdown or Sharpe ratio alone aren't enough: without a return and a win rate there are no
    // figures at all.
    if (totalReturn === undefined && winRate === undefined) return [];
    // The plus is put in front by hand, and only above zero; a return of 0 gets none.
    const sign = (totalReturn ?? 0) > 0 ? '+' : '';
    return [
      {
        label: 'Total Return',
        given: totalReturn,
        value: sign + smallPercent(totalReturn, 1, 2),
        tone: inkOf(totalReturn),
      },
      { label: 'Win Rate', given: winRate, value: percent(winRate, 0, 1) },
      { label: 'Max Drawdown', given: maxDrawdown, value: smallPercent(maxDrawdown, 1), tone: 'text-loss' },
      { label: 'Sharpe Ratio', given: sharpeRatio, value: digits(sharpeRatio) },
    ].filter(({ given }) => given !== undefined);
  });

  /**
   * Each card carries its lines and the text to show without them; lines is undefined while the
   * strategy has no such rules. Two comparisons joined by AND become three rows: the first
   * comparison, "AND", the second, all with indent 0. A group nested among them has its rows at
   * indent 1. The indicators are passed along so that ids can be replaced by names.
   */
  protected readonly ruleCards = computed(() => {
    const { buywhen, sellwhen, indicators } = this.report.strategyDetail() ?? {};
    return [
      {
        title: 'Entry Rules',
        icon: 'arrow-trending-up',
        tone: 'text-profit',
        lines: buywhen && formatRuleTree(buywhen, indicators),
        missing: 'No entry rules configured',
      },
      {
        title: 'Exit Rules',
        icon: 'arrow-trending-down',
        tone: 'text-loss',
        lines: sellwhen && formatRuleTree(sellwhen, indicators),
        missing: 'No exit rules configured',
      },
    ];
  });
  /**
   * Both ways of holding the steps end up as one sorted list: { "30": 0.02, "0": 0.05 } becomes 5
   * percent at minute 0, then 2 percent at minute 30. Without a detail the list is empty.
   */
  protected readonly roi = computed(() => formatMinimalRoi(this.report.strategyDetail()?.minimal_roi));
}

/**
 * A missing profit counts as 0 and so gets the colour of a loss. Callers that may have none must
 * deal with it first: lastBacktest asks for undefined, and ownFigures drops the row.
 */
function inkOf(profit = 0): string {
  return profit > 0 ? 'text-profit' : 'text-loss';
}
