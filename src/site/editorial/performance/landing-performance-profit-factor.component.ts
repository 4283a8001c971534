/*
 * Provides the wording of a page on the quotient of total winnings and total losses. The class
 * does no arithmetic: it keeps a single object that its template binds to
 * PerformancePageComponent, where the expectancy, Calmar and CAGR texts go as well. The page's
 * argument moves from the formula to the rating bands and then to cards that rebuild the same
 * quotient from win rate and reward-to-risk ratio. A change to the definition therefore has
 * consequences further down in the object.
 */
import { Component } from '@angular/core';
import { PerformancePageComponent, type MetricTexts } from './performance-page.component';

/**
 * The metric field is protected, which Angular templates may read while code outside the class and
 * its subclasses may not. Making it private would break the binding in the template. The readonly
 * modifier stops the field from being reassigned but doesn't freeze the nested arrays, so code
 * that receives the object shares it and should treat it as fixed.
 */
@Component({
  selector: 'landing-performance-profit-factor',
  imports: [PerformancePageComponent],
  template: '<performance-page [metric]="metric" />',
})
export class LandingPerformanceProfitFactorComponent {
  /**
   * Gross loss is written as a positive number, so the quotient stays positive and 1.0 is
   * break-even: 10,000 ÷ 6,000 = 1.67, in the 1.25 – 2.0 band. The last card derives the factor
   * from win rate and reward-to-risk ratio. At 40% and 3:1 it is (0.4 × 3) / (0.6 × 1) = 2.0; at
   * 70% and 0.5:1 it is 0.35 / 0.30, about 1.17. By the same sum a strategy that wins 80% loses
   * money once its average loss exceeds four times its average win. Neighbouring bands share an
   * edge, so a new bound belongs in both of them.
   */
  protected readonly metric: MetricTexts = {
    path: 'profit-factor',
    title: 'Profit Factor Explained — What It Is, How to Calculate It & Why It Matters | zentaro',
    description:
      'What the profit factor is, how to calculate it, what a good value looks like (1–2+), and how zentaro uses it to validate every strategy’s edge before live deployment.',
    keywords:
      'profit factor, profit factor trading, what is profit factor, profit factor calculation, profit factor strategy, trading performance metric, backtesting profit factor, zentaro',
    preview: {
      title: 'Profit Factor Explained — Performance Tracking | zentaro',
      description:
        'A complete guide to the profit factor: its formula, its benchmarks, and how zentaro uses it to measure every strategy.',
    },
    heading: 'Profit Factor',
    lead: 'Total gross profit divided by total gross loss: the quickest way to see whether a strategy earns more than it loses.',
    target: { value: '1 – 2+' },
    formula: {
      question: 'What Is Profit Factor?',
      text: 'Profit Factor = Gross Profit ÷ Gross Loss',
      symbols: [
        ['Gross Profit', 'the total of all winning trades'],
        ['Gross Loss', 'the total of all losing trades, written as a positive number'],
      ],
      note: 'A strategy made $10,000 on its winners and lost $6,000 on its losers: **10,000 ÷ 6,000 = 1.67**. It brought in $1.67 for every dollar it lost.',
    },
    reason: {
      title: 'Why Traders Use It',
      text: 'One number sums up how efficiently a strategy makes money, whatever its market, its timeframe or the number of its trades.',
      quote: 'For every dollar this strategy loses, how many does it make?',
      closing:
        'Win rate only counts the wins. The profit factor also weighs their **size** against the losses, and that matters: a strategy that wins 80% of its trades can still lose money.',
    },
    scale: {
      heading: 'What Is a Good Profit Factor?',
      lead: 'The scale runs from below 1, a net loss, to 3 and more, which few strategies ever reach. This is how professional traders read it.',
      bands: [
        {
          range: '< 1.0',
          label: 'Losing Strategy',
          text: 'Gross losses exceed gross profits. The strategy loses money and should not be deployed live.',
        },
        {
          range: '1.0 – 1.25',
          label: 'Marginal Edge',
          text: 'Profitable but fragile. Fees, slippage or a small change in the market can erase the edge.',
        },
        {
          range: '1.25 – 2.0',
          label: 'Solid Edge',
          text: 'The range most professional traders aim for: a genuine, repeatable edge that is worth deploying.',
        },
        {
          range: '2.0+',
          label: 'Exceptional Edge',
          text: 'Excellent, but check for data snooping. In a backtest, very high values can mean curve fitting.',
        },
      ],
    },
    depth: {
      heading: 'How to Interpret Profit Factor Correctly',
      cards: [
        {
          icon: 'feather:layers',
          title: 'Context Matters',
          text: 'A profit factor of 1.5 over 1,000 trades is far more reliable than 1.5 over 10. Always read it together with the number of trades: small samples mislead.',
        },
        {
          icon: 'feather:alert-triangle',
          title: 'Overfitting Warning',
          text: 'A backtest with a value above 3.0 has often been fitted to the very dates it was tested on. zentaro validates strategies out of sample to detect this automatically.',
        },
        {
          icon: 'feather:percent',
          title: 'Win Rate vs Profit Factor',
          text: 'Win 40% of your trades at a reward-to-risk ratio of 3:1, and the profit factor is 2.0. Win 70% at 0.5:1, and it is only about 1.17. It joins both dimensions in one score.',
        },
      ],
    },
    platform: {
      texts: [
        'Every backtest and every live run computes the profit factor. The analytics dashboard shows it for each strategy, symbol and timeframe.',
        'The AI research agent uses it as a primary gate: strategies that stay below a minimum during automated hyperoptimization are filtered out before they reach deployment.',
        'It is also broken down by market regime, so you can see whether an edge holds in bull, bear and sideways markets, or only in one of them.',
      ],
      figures: [
        { value: '1–2+', label: 'Our Target Range' },
        { value: 'Auto', label: 'Computed on Every Backtest' },
        { value: 'AI', label: 'Used as Hyperopt Gate' },
        { value: 'Live', label: 'Tracked in Real Time' },
      ],
    },
  };
}
