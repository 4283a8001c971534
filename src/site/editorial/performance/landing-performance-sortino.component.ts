/*
 * Holds the texts of the Sortino ratio page and passes them, unchanged, to the same shared page
 * component that the Sharpe ratio uses. What sets the two pages apart is therefore data, not
 * behaviour: a change to the layout belongs in PerformancePageComponent and reaches both. Control
 * passes from the route to this component and on through one template binding; nothing flows back.
 * Several texts here compare the two ratios, so they have to stay in agreement with the formula
 * and the bands on the Sharpe page.
 */
import { Component } from '@angular/core';
import { PerformancePageComponent, type MetricTexts } from './performance-page.component';

/**
 * Angular's router creates this component from the 'sortino' route, so the selector isn't what
 * brings it onto the screen. The member bound here is protected, which is the narrowest access a
 * template can still read; a private one would fail to compile. The input is required, so leaving
 * out the binding would be a compile error too, not an empty page.
 */
@Component({
  selector: 'landing-performance-sortino',
  imports: [PerformancePageComponent],
  template: '<performance-page [metric]="metric" />',
})
export class LandingPerformanceSortinoComponent {
  /**
   * Index 2 in SUITE makes the next button lead to /performance/calmar. The Sharpe page links here
   * by a literal '/performance/sortino' inside a card text, which the type doesn't check, so
   * renaming the path means editing that string as well. Rf is the target return here, not
   * strictly the risk-free rate. With Rp 12%, Rf 0, σp 12% and σd 6%, Sharpe is 1.0 and Sortino
   * 2.0, the gap that the texts call a good sign. Raising the target to 6% leaves at most 6 ÷ 6 =
   * 1.0. The lead of scale and the eyebrow of depth are optional and left out.
   */
  protected readonly metric: MetricTexts = {
    path: 'sortino',
    title: 'Sortino Ratio Explained — Downside Risk in Crypto Trading | zentaro',
    description:
      'How the Sortino ratio improves on the Sharpe ratio by penalising only downside volatility, what a good value is (0–2), and how zentaro uses it to find strategies that keep drawdowns in mind.',
    keywords:
      'sortino ratio, sortino ratio trading, what is sortino ratio, downside deviation, sortino vs sharpe, drawdown risk, trading performance metric, zentaro',
    preview: {
      title: 'Sortino Ratio Explained — Performance Tracking | zentaro',
      description:
        'A complete guide to the ratio that only counts downside risk: its formula, its benchmarks, and how zentaro uses it to protect against drawdowns.',
    },
    heading: 'Sortino Ratio',
    lead: 'A refinement of the Sharpe ratio that only counts harmful, downside volatility, since large gains should not be held against a strategy.',
    target: { value: '0 – 2+' },
    formula: {
      question: 'What Is the Sortino Ratio?',
      text: 'Sortino Ratio = (Rp − Rf) ÷ σd',
      symbols: [
        ['Rp', 'the return of the portfolio'],
        ['Rf', 'the target, or minimum acceptable return, often 0%'],
        [
          'σd',
          'the **downside deviation**: a standard deviation in which only the returns below the target count',
        ],
      ],
      note: 'When investors speak of risk they mean **losses**, not profits. A strategy that surges upward now and then is not risky in any harmful sense. Only its falls count.',
    },
    reason: {
      title: 'Sortino vs Sharpe',
      text: 'The Sharpe ratio penalises **all** volatility, up and down. The Sortino ratio penalises only the **downside**, so it says more about strategies that wait for a few outsized gains.',
      quote: 'Nobody loses sleep over a spike upward. Losses are what hurt.',
      closing:
        'Crypto prices often explode upward, and the Sortino ratio then judges a strategy more fairly. Don’t dismiss one whose Sortino ratio is high while its Sharpe ratio is only moderate.',
    },
    scale: {
      heading: 'What Is a Good Sortino Ratio?',
      bands: [
        {
          range: '< 0',
          label: 'Negative',
          text: 'The strategy loses money even when only its downside moves count. Do not deploy.',
        },
        {
          range: '0 – 1.0',
          label: 'Acceptable',
          text: 'A positive return with meaningful drawdowns. Watch it closely, and look at other metrics as well.',
        },
        {
          range: '1.0 – 2.0',
          label: 'Strong',
          text: 'Downside risk is well managed: solid returns with little harmful volatility. This is our target zone.',
        },
        {
          range: '2.0+',
          label: 'Exceptional',
          text: 'Strong returns with exceptional control of the downside. Very rare, so check carefully for over-fitting.',
        },
      ],
    },
    depth: {
      heading: 'Using Sortino in Practice',
      cards: [
        {
          icon: 'feather:trending-up',
          title: 'Long-Only vs Short Strategies',
          text: 'The ratio is most useful for long-only strategies in a bull market, where frequent spikes upward would unfairly lower the Sharpe ratio. It rewards good volatility and isolates the real risk: losing money.',
        },
        {
          icon: 'feather:target',
          title: 'Setting the Target Return',
          text: 'The minimum acceptable return (MAR) anchors the calculation. At 0%, every loss counts. Set it to a risk-free rate or to a monthly growth target, and a good score becomes harder to reach.',
        },
        {
          icon: 'feather:git-merge',
          title: 'Combined Use with Sharpe',
          text: 'Look at both. A Sortino ratio well above the Sharpe ratio points to frequent spikes upward and asymmetric returns, which is a good sign. Similar values mean that the swings go both ways.',
        },
      ],
    },
    platform: {
      texts: [
        'Every backtest calculates both ratios, and the analytics summary shows them side by side. You see at a glance whether a strategy’s volatility leans to the upside or is simply risk.',
        'While it discovers strategies, the AI research agent reads the gap between the two as a sign of quality: a Sortino ratio well above the Sharpe ratio counts in a strategy’s favour.',
        'Live bots show their Sortino ratio in real time. It is updated after every closed trade.',
      ],
      figures: [
        { value: 'Downside', label: 'Only Penalizes Bad Volatility' },
        { value: 'Both', label: 'Sortino & Sharpe Displayed' },
        { value: 'AI', label: 'Uses Gap as Quality Signal' },
        { value: 'Live', label: 'Updated After Every Trade' },
      ],
    },
  };
}
