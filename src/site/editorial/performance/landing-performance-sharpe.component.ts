/*
 * Supplies the wording of the Sharpe ratio page as one constant object and hands it to
 * PerformancePageComponent, which turns it into the page and its description. The component has no
 * inputs, methods or changing state of its own. Data goes one way: the route creates the
 * component, the template binds the object to the required input, and computed signals over there
 * derive the name, the buttons and the bands. The path inside the object is the key to this,
 * because the shared page finds its place in SUITE by it; the titles and headings play no part in
 * that lookup.
 */
import { Component } from '@angular/core';
import { PerformancePageComponent, type MetricTexts } from './performance-page.component';

/**
 * The component is standalone: it imports the shared page itself, so the route can name it without
 * a module that declares it. Without that import the template compiler would reject the
 * performance-page element and its binding. The binding passes the same object reference for as
 * long as the component lives, so the computed signals of the page work out their results once and
 * then keep them.
 */
@Component({
  selector: 'landing-performance-sharpe',
  imports: [PerformancePageComponent],
  template: '<performance-page [metric]="metric" />',
})
export class LandingPerformanceSharpeComponent {
  /**
   * The path 'sharpe' is at index 1 of SUITE, which gives the name 'Sharpe Ratio', the address
   * /performance/sharpe and the button 'Next: Sortino Ratio'. The declared type checks the path
   * against SUITE and makes each symbols entry a pair, not a loose string array. Because scale has
   * bands and no rates, bands() returns this list in the order written and growth() is empty. The
   * ranges are display text, so a changed limit must be changed in the descriptions too. By the
   * formula, Rp 18%, Rf 3% and σp 10% give 15 ÷ 10 = 1.5, within '1.0 – 2.0'.
   */
  protected readonly metric: MetricTexts = {
    path: 'sharpe',
    title: 'Sharpe Ratio Explained — Risk-Adjusted Returns in Crypto Trading | zentaro',
    description:
      'How the Sharpe ratio measures risk-adjusted return, what a good value is (0–2), its formula, and how zentaro uses it to validate consistent strategy quality.',
    keywords:
      'sharpe ratio, sharpe ratio trading, what is sharpe ratio, sharpe ratio calculation, risk-adjusted return, sharpe ratio crypto, trading performance metric, zentaro',
    preview: {
      title: 'Sharpe Ratio Explained — Performance Tracking | zentaro',
      description:
        'A complete guide to the best-known measure of risk-adjusted return: its formula, its benchmarks, and how zentaro uses it to measure strategy quality.',
    },
    heading: 'Sharpe Ratio',
    lead: 'The standard measure of risk-adjusted return: how much you earned on top of the risk-free rate for every unit of volatility you accepted.',
    target: { value: '0 – 2+' },
    formula: {
      question: 'What Is the Sharpe Ratio?',
      text: 'Sharpe Ratio = (Rp − Rf) ÷ σp',
      symbols: [
        ['Rp', 'the return of the portfolio, or of the strategy'],
        ['Rf', 'the risk-free rate, such as a treasury yield; for crypto it is often set to 0'],
        ['σp', 'the standard deviation of the portfolio’s returns'],
      ],
      note: 'Introduced in 1966, the ratio measures return **per unit of risk**. At 1.5, a strategy earned one and a half times its own volatility.',
    },
    reason: {
      title: 'Why It Proves Consistency',
      text: 'Two strategies end the year with the same return. One swung wildly on the way, the other climbed steadily. Their profits look alike; their Sharpe ratios do not.',
      quote: 'A return means nothing without its context. The Sharpe ratio supplies it.',
      closing:
        'A high value means that returns were consistent for the volatility taken: a sign of quality rather than luck. Institutional investors rarely settle for less than 1.0 in a lasting allocation.',
    },
    scale: {
      heading: 'What Is a Good Sharpe Ratio?',
      lead: 'That depends on the asset class. Crypto markets are noisier than most, and these bands allow for it.',
      bands: [
        {
          range: '< 0',
          label: 'Negative',
          text: 'The return stays below the risk-free rate. Each unit of risk costs you money: do not deploy.',
        },
        {
          range: '0 – 1.0',
          label: 'Acceptable',
          text: 'Positive but modest. Acceptable in a volatile market, not ideal for a long-term allocation.',
        },
        {
          range: '1.0 – 2.0',
          label: 'Good to Excellent',
          text: 'The target range of most professional strategies: consistent returns for the risk taken.',
        },
        {
          range: '2.0+',
          label: 'Exceptional',
          text: 'Hedge-fund grade, and rare. Make sure that the result is genuine and not over-fitted.',
        },
      ],
    },
    depth: {
      eyebrow: 'Real-World Context',
      heading: 'Understanding Sharpe in Practice',
      cards: [
        {
          icon: 'feather:award',
          title: 'Industry Benchmarks',
          text: 'A broad index of US shares typically comes to about 0.5. A long-running investment holding company reached about 0.79 over decades. Leading quantitative hedge funds reportedly achieve 2.0 and more. Even a moderately high ratio is impressive.',
        },
        {
          icon: 'feather:activity',
          title: 'The Volatility Double-Edge',
          text: 'The ratio penalises all volatility alike, upward spikes as well as crashes. A strategy with a few very large gains can look riskier than a slow, steady one. The [Sortino ratio](/performance/sortino) only counts the downside.',
        },
        {
          icon: 'feather:calendar',
          title: 'Annualization',
          text: 'The ratio is usually stated per year. Multiply by √252 (trading days) when you start from daily returns, by √52 from weekly ones and by √12 from monthly ones. Strategies on different timeframes can then be compared.',
        },
      ],
    },
    platform: {
      texts: [
        'zentaro computes the annualised Sharpe ratio on every backtest, from the daily equity returns in its trade log. It stands in the performance summary beside drawdown, win rate and the other key metrics.',
        'The hyperoptimization engine can use it as its objective. The AI agent then looks for the parameters with the best risk-adjusted return, not for the highest raw profit.',
        'The live strategy monitor shows it too, and updates it after every closed position.',
      ],
      figures: [
        { value: '1–2+', label: 'Our Target Range' },
        { value: 'Annualized', label: 'Standardized Calculation' },
        { value: 'Hyperopt', label: 'Can Optimize Directly For It' },
        { value: 'Live', label: 'Updated After Every Trade' },
      ],
    },
  };
}
