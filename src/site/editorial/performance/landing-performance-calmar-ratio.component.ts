/*
 * Provides the content of a page on the ratio between yearly growth and the deepest fall from a
 * peak. The class keeps the texts in one typed object and the template hands it to
 * PerformancePageComponent, which leaves this component without methods or state that changes. The
 * subject builds on the growth rate explained on the CAGR page, and that page links here by
 * address. Ratios and verdicts are written out by hand, so a changed example has to be worked
 * through again wherever its result appears.
 */
import { Component } from '@angular/core';
import { PerformancePageComponent, type MetricTexts } from './performance-page.component';

/**
 * The selector and the path of the texts both use the short form calmar, while the class name
 * carries the longer one. A search for the class name therefore misses the tag and the address.
 * The link on the CAGR page depends on the address, so shortening or lengthening the path affects
 * more than this component.
 */
@Component({
  selector: 'landing-performance-calmar',
  imports: [PerformancePageComponent],
  template: '<performance-page [metric]="metric" />',
})
export class LandingPerformanceCalmarRatioComponent {
  /**
   * Drawdown enters as a positive percentage, so 40 ÷ 15 = 2.67 comes out positive and lands in
   * the 2.0 – 5.0 band. The bands share their edges at 0.5, 2.0 and 5.0, and the target of 2 – 5+
   * spans the upper two; move an edge and the target, the figures and the description may need the
   * same change. In the drawdown card the fall is measured from the peak before it: (15,000 −
   * 9,000) / 15,000 = 40%. Neither the starting 10,000 nor the later 18,000 counts. Climbing back
   * from 9,000 to 15,000 takes about 67%, which is the recovery arithmetic the closing refers to.
   */
  protected readonly metric: MetricTexts = {
    path: 'calmar',
    title: 'Calmar Ratio Explained — Growth vs Max Drawdown in Crypto Trading | zentaro',
    description:
      'The Calmar ratio measures annual return relative to maximum drawdown: with a target of 2–5+ it demonstrates resilience, and zentaro uses it to ensure strong growth with controlled risk.',
    keywords:
      'calmar ratio, calmar ratio trading, what is calmar ratio, calmar ratio calculation, max drawdown, trading performance metric, annual return drawdown, zentaro',
    preview: {
      title: 'Calmar Ratio Explained — Performance Tracking | zentaro',
      description:
        'A complete guide to the ratio of growth to drawdown: its formula, its benchmarks, and how zentaro uses it to demonstrate resilience.',
    },
    heading: 'Calmar Ratio',
    lead: 'Annual return divided by maximum drawdown: proof that a strategy can grow strongly without catastrophic losses, and of its resilience over time.',
    target: { value: '2 – 5+' },
    formula: {
      question: 'What Is the Calmar Ratio?',
      text: 'Calmar Ratio = CAGR ÷ |Max Drawdown|',
      symbols: [
        ['CAGR', 'the strategy’s compound annual growth rate'],
        ['Max Drawdown', 'the largest decline from a peak to the next trough, as a positive percentage'],
      ],
      note: 'Introduced in 1991 and named after the California Managed Accounts Reports, the ratio is a favourite of hedge funds and managed-futures traders. A strategy returns 40% a year, and its maximum drawdown is 15%: **40 ÷ 15 = 2.67**.',
    },
    reason: {
      title: 'Why It Demonstrates Resilience',
      text: 'Few traders sit through a drawdown of 60%, whatever the return at the end. Most give up, often at the worst moment. The Calmar ratio penalises exactly that.',
      quote: 'The best strategy is the one you can hold through its worst stretch.',
      closing:
        'Strategies with a high Calmar ratio compound while their worst losses stay small. That makes them easier to live with, and the arithmetic is on their side: the smaller the loss, the less it takes to recover.',
    },
    scale: {
      heading: 'What Is a Good Calmar Ratio?',
      lead: 'Unlike the Sharpe and Sortino ratios, the Calmar ratio uses the absolute drawdown. Its benchmarks therefore depend less on how volatile an asset class is.',
      bands: [
        {
          range: '< 0.5',
          label: 'Poor',
          text: 'Little growth for the drawdown suffered. The return does not justify the risk: reconsider the strategy.',
        },
        {
          range: '0.5 – 2.0',
          label: 'Acceptable',
          text: 'Return and drawdown are of the same order. Acceptable, with much room for better risk management.',
        },
        {
          range: '2.0 – 5.0',
          label: 'Strong',
          text: 'An excellent balance of growth and drawdown: resilient, and fit for real capital.',
        },
        {
          range: '5.0+',
          label: 'Elite',
          text: 'Strong compounding with very little drawdown. Extremely rare, so check thoroughly for curve fitting.',
        },
      ],
    },
    depth: {
      heading: 'Calmar Ratio in Context',
      cards: [
        {
          icon: 'feather:calendar',
          title: 'The 3-Year Convention',
          text: 'By tradition the ratio covers a rolling period of three years, so recent drawdowns count and old ones drop out. On zentaro you choose any backtest window instead.',
        },
        {
          icon: 'feather:trending-down',
          title: 'Maximum Drawdown Definition',
          text: 'The worst decline from a peak to a trough. An account grows from $10,000 to $15,000, falls to $9,000 and rises to $18,000: its maximum drawdown is 40%, the fall from $15,000 to $9,000. That is the worst a holder would have lived through.',
        },
        {
          icon: 'feather:shield',
          title: 'Calmar vs Sharpe',
          text: 'The Sharpe ratio tells you how noisy the equity curve was, the Calmar ratio how bad things got. It suits traders who put preserving their capital first, and complements the Sharpe ratio.',
        },
      ],
    },
    platform: {
      texts: [
        'Every backtest shows the Calmar ratio in its performance summary, beside maximum drawdown, Sharpe and Sortino ratio.',
        'When the AI agent searches through thousands of parameter combinations, the Calmar ratio can be its target. The search then favours growth with the smallest worst drawdown, and live results are steadier than when raw returns are optimised.',
        'A strategy has to reach a minimum Calmar ratio before it can be deployed automatically.',
      ],
      figures: [
        { value: '2–5+', label: 'Our Target Range' },
        { value: 'CAGR ÷ DD', label: 'Growth vs Max Drawdown' },
        { value: 'Gated', label: 'Minimum Threshold to Deploy' },
        { value: 'Hyperopt', label: 'Can Optimize Directly For It' },
      ],
    },
  };
}
