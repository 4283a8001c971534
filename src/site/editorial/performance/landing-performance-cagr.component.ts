/*
 * Supplies the texts of a page about the yearly growth rate that turns a starting value into an
 * end value with compounding included. One object goes from the class through the template into
 * the metric input of PerformancePageComponent, the counterpart of the insight page for
 * performance figures. Unlike the Calmar, expectancy and profit factor pages, this one gives
 * sample rates in place of rating bands and an invitation in place of a target. The formula is
 * display text, and this class evaluates nothing.
 */
import { Component } from '@angular/core';
import { PerformancePageComponent, type MetricTexts } from './performance-page.component';

/**
 * The binding name metric has to match both the input of PerformancePageComponent and the field
 * below. Renaming one of them alone breaks the template at compile time. The component adds no
 * styles or providers, so what the visitor sees is decided by the shared page and the texts it is
 * given.
 */
@Component({
  selector: 'landing-performance-cagr',
  imports: [PerformancePageComponent],
  template: '<performance-page [metric]="metric" />',
})
export class LandingPerformanceCagrComponent {
  /**
   * The example traces as 21,589 / 10,000 = 2.1589, whose fourth root is about 1.212, hence 21.2%
   * a year. The case against simple return runs 10,000 to 20,000 to 10,000: the yearly average is
   * +25%, the real growth 0%. The entries under rates hold whole percentages, not fractions, so 20
   * means a factor of 1.2 a year and takes 10,000 to 12,000, then to 14,400. The Calmar link
   * inside a card is plain text to the compiler, so its address must be kept in step by hand with
   * the calmar path of that page's texts.
   */
  protected readonly metric: MetricTexts = {
    path: 'cagr',
    title: 'CAGR Explained — Compound Annual Growth Rate in Crypto Strategy | zentaro',
    description:
      'CAGR captures the long-term compounding power of a trading strategy: how to calculate it, and how zentaro uses it to illustrate sustained growth across all strategies.',
    keywords:
      'CAGR trading, compound annual growth rate, what is CAGR, CAGR crypto, trading performance metric, compounding returns, annual return crypto bot, zentaro',
    preview: {
      title: 'CAGR (Compound Annual Growth Rate) Explained | zentaro',
      description:
        'A complete guide to the compound annual growth rate: its formula, its benchmarks, and how zentaro uses it to illustrate the true long-term power of compounding.',
    },
    heading: 'CAGR — Compound Annual Growth Rate',
    lead: 'The most honest measure of a strategy’s long-term return: whenever the gains were made, CAGR expresses them as one smooth annual rate, compounding included.',
    invitation: 'Track your long-term compounding power, and see it illustrated in every backtest.',
    formula: {
      question: 'What Is CAGR?',
      text: 'CAGR = (End / Start)^(1/Years) − 1',
      symbols: [
        ['End', 'the portfolio’s value at the end'],
        ['Start', 'the portfolio’s value at the start'],
        ['Years', 'the number of years in the period'],
      ],
      note: 'Example: $10,000 grew to $21,589 over 4 years. CAGR = (21,589 / 10,000)^(1/4) − 1 = 2.1589^0.25 − 1 = **21.2% per year**',
      example: true,
    },
    reason: {
      title: 'Why CAGR Beats Simple Return',
      text: 'Simple return treats all years alike. Gain 100% in the first and lose 50% in the second, and the average is +25% a year, yet you are back where you started: 0%. CAGR accounts for compounding, and gives the rate that was really earned year over year.',
      quote: 'Compound interest needs two things: a rate you can keep, and time.',
      by: 'zentaro Team',
      closing:
        'CAGR smooths uneven years into one representative rate. Strategies, periods and asset classes can then be compared with each other.',
    },
    scale: {
      eyebrow: 'The Power of Compounding',
      heading: 'What Different CAGRs Mean for $10,000',
      lead: 'Small differences in the annual rate become enormous over time. That is why it is worth tracking.',
      rates: [
        { rate: 10, caption: 'Approximate S&P 500 long-term average' },
        { rate: 20, caption: 'Strong systematic strategy target' },
        { rate: 40, caption: 'Top-performing crypto bot target' },
        { rate: 80, caption: 'Exceptional — requires verification' },
      ],
    },
    depth: {
      heading: 'CAGR in Practice',
      cards: [
        {
          icon: 'feather:trending-down',
          title: 'CAGR vs Drawdown',
          text: 'CAGR doesn’t tell you what you had to endure. Hardly anybody can live with 50% a year and a drawdown of 70%: most quit before the recovery. The [Calmar ratio](/performance/calmar) divides CAGR by the maximum drawdown. Use the two together.',
        },
        {
          icon: 'feather:bar-chart-2',
          title: 'Benchmarking Against Buy-and-Hold',
          text: 'From 2010 to 2020 Bitcoin itself had a CAGR of about 220%, with drawdowns of over 80% along the way. A systematic strategy that reaches 40–60% with a maximum drawdown of 20–30% beats buy-and-hold on a **risk-adjusted** basis, and that is the comparison that counts.',
        },
        {
          icon: 'feather:dollar-sign',
          title: 'Tax & Fee Implications',
          text: 'Work out CAGR **after** taxes and trading fees. A strategy that posts 60% gross through thousands of taxable events may net only 35–40%. zentaro shows fee-adjusted returns explicitly.',
        },
      ],
    },
    platform: {
      texts: [
        'Every backtest shows CAGR prominently, right beneath the total return. It turns a raw result into an annual rate that can be compared across time windows.',
        'The analytics dashboard draws a trend line of CAGR across all your strategies. When the AI research agent ranks and recommends strategies for deployment, it looks at CAGR together with maximum drawdown, as the Calmar ratio.',
        'In live trading CAGR is updated daily. A bot that falls behind the projection of its backtest is flagged, because its strategy may have lost its edge.',
      ],
      figures: [
        { value: 'Annual', label: 'Standardized Growth Rate' },
        { value: 'Fee-Adj', label: 'After Trading Costs' },
        { value: 'Calmar', label: 'CAGR / Max DD Combined' },
        { value: 'Daily', label: 'Updated in Live Trading' },
      ],
    },
  };
}
