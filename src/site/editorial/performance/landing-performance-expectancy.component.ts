/*
 * Holds the texts of a page on the average result of a trade, the figure that joins how often a
 * strategy wins with how much it wins and loses. The object travels from the field through the
 * template to PerformancePageComponent, the same route the other metric pages take. The class
 * neither reads trades nor computes an average. Its examples are sums written out in prose, and
 * several cards lean on the same formula, so they have to stay consistent with it.
 */
import { Component } from '@angular/core';
import { PerformancePageComponent, type MetricTexts } from './performance-page.component';

/**
 * PerformancePageComponent has to appear in the imports list as a class, not merely as a type,
 * because Angular needs the real component to create the element. MetricTexts serves the compiler
 * alone and leaves no trace at run time. Content that doesn't fit the type therefore stops the
 * build, yet nothing checks it again in the browser.
 */
@Component({
  selector: 'landing-performance-expectancy',
  imports: [PerformancePageComponent],
  template: '<performance-page [metric]="metric" />',
})
export class LandingPerformanceExpectancyComponent {
  /**
   * The win and loss rates have to add up to 1, and the average loss is entered as a positive
   * number because the formula already subtracts it. With the example, 0.55 × 200 = 110 and 0.45 ×
   * 150 = 67.50, which leaves 42.50 per trade. The win rate trap follows the same sum: 75% wins of
   * 1 unit against 25% losses of 4 units gives 0.75 − 1.00 = −0.25, a loss, with break-even at a
   * loss of three units. The other cards multiply and subtract: 50 × 5 = 250 a day, and 42 − 25 =
   * 17 after fees. Recalculate the result when changing an input.
   */
  protected readonly metric: MetricTexts = {
    path: 'expectancy',
    title: 'Expectancy Explained — Average Return Per Trade in Crypto | zentaro',
    description:
      'Expectancy confirms that each trade delivers a positive average return: its formula, its target of 0.3+, and how zentaro uses it to validate every strategy’s statistical edge.',
    keywords:
      'expectancy trading, what is expectancy trading, trade expectancy, expected value trading, trading edge, average trade return, zentaro',
    preview: {
      title: 'Expectancy Explained — Performance Tracking | zentaro',
      description:
        'A complete guide to the metric that validates an edge: its formula, its benchmarks, and how zentaro uses it to confirm that the statistics are on a strategy’s side.',
    },
    heading: 'Expectancy',
    lead: 'The average amount you can expect to make per trade: the single most important number for telling a genuine, statistically sound edge from a lucky streak.',
    target: { value: '0.3+', unit: 'per trade' },
    formula: {
      question: 'What Is Expectancy?',
      text: 'E = (W% × Avg Win) − (L% × Avg Loss)',
      symbols: [
        ['W%', 'the win rate, the percentage of winning trades'],
        ['Avg Win', 'the average profit of a winning trade'],
        ['L%', 'the loss rate, the percentage of losing trades'],
        ['Avg Loss', 'the average loss of a losing trade, as a positive number'],
      ],
      note: 'Example: the win rate is 55%, the average win $200 and the average loss $150. Expectancy = (0.55 × $200) − (0.45 × $150) = $110 − $67.50 = **$42.50 per trade**',
      example: true,
    },
    reason: {
      title: 'Why It Validates Your Edge',
      text: 'Does this strategy make money if you repeat it often enough? Win rate and average win mislead when you look at only one of them. Expectancy joins them and answers the question.',
      quote: 'A casino doesn’t need to win every game. It needs a positive expectancy in each one.',
      closing:
        'A positive expectancy is a mathematical edge, and given enough trades it pays. No trading instinct saves a negative one. Professional traders work it out before they commit any capital.',
    },
    scale: {
      heading: 'What Is a Good Expectancy?',
      lead: 'Expectancy is often stated as a percentage of the average amount at risk in a trade. Positions of different sizes can then be compared.',
      bands: [
        {
          range: '< 0',
          label: 'Negative Edge',
          text: 'On average, each trade loses money. No amount of capital saves such a system over time.',
        },
        {
          range: '0 – 0.3%',
          label: 'Marginal',
          text: 'Positive, but fees or slippage easily erase it. Optimise further before you trade it live.',
        },
        {
          range: '0.3% – 1%',
          label: 'Solid Edge',
          text: 'Survives realistic trading costs: a proven, repeatable edge.',
        },
        {
          range: '1%+',
          label: 'Exceptional',
          text: 'A very strong edge per trade. Test it out of sample to see that it holds beyond the backtest.',
        },
      ],
    },
    depth: {
      heading: 'Mastering Expectancy Analysis',
      cards: [
        {
          icon: 'feather:alert-triangle',
          title: 'High Win Rate Trap',
          text: 'A system that wins 75% of its trades still loses money when its average loss is four times its average win. Many retail traders end up there: they hold their losers and cut their winners early. Expectancy shows the pattern at once, and can’t be faked.',
        },
        {
          icon: 'feather:repeat',
          title: 'Compounding with Expectancy',
          text: 'Expectancy grows with the number of trades. At $50 per trade and 5 trades a day, the expected value is $250 a day. That is how automated systems turn small edges into results.',
        },
        {
          icon: 'feather:dollar-sign',
          title: 'Fee-Adjusted Expectancy',
          text: 'Judge expectancy **after** fees and estimated slippage. If a trade is expected to make $42 and costs $25 in fees to enter and leave, only $17 is yours. zentaro includes configurable fee rates in every calculation.',
        },
      ],
    },
    platform: {
      texts: [
        'Every backtest computes fee-adjusted expectancy with your exchange’s fee rate. The analytics panel shows gross and net expectancy side by side.',
        'The AI research agent uses it as a hard gate. During hyperoptimization it discards every combination of parameters whose net expectancy is negative, so nothing reaches deployment without an edge.',
        'In live trading a rolling expectancy follows the most recent trades. A declining trend shows before it becomes a serious problem.',
      ],
      figures: [
        { value: '0.3%+', label: 'Our Target Per Trade' },
        { value: 'Fee-Adj', label: 'Includes Exchange Fees' },
        { value: 'Gated', label: 'Hard Requirement to Deploy' },
        { value: 'Rolling', label: 'Tracked in Live Trading' },
      ],
    },
  };
}
