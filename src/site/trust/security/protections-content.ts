/*
 * Supplies the cards and panels of the capital protection page as typed constants, built once when
 * the module loads. The page component imports them as a namespace and gives each list to a
 * section of its own. The last list condenses the earlier ones into stages of a trade, so a
 * feature that is added or dropped above may need a change there as well. Cards carry either an
 * icon or a step, and panels add a label and a list of points.
 */
import type { SiteCard } from '../../page/site-cards.component';
import type { PanelTexts } from '../../page/site-panels.component';
import { ticked } from '../../page/site-points.component';

/**
 * The third card names four safeguards that are added to a strategy, whereas the first two
 * describe exits from a position.
 */
export const SAFEGUARDS: SiteCard[] = [
  {
    icon: 'feather:shield',
    title: 'Stop-Loss Orders',
    text: 'A configurable stop-loss closes a losing position, and limits what any single trade can cost you.',
  },
  {
    icon: 'feather:trending-up',
    title: 'Trailing Stop',
    text: 'The exit level moves up behind a rising price, to keep the gains you have made.',
  },
  {
    icon: 'feather:sliders',
    title: 'Automated Safeguards',
    text: 'Add Stoploss Guard, Cooldown Period, Max Drawdown or Low Profit Pairs to a strategy, and its bots stop or pause trading as soon as a risk limit is crossed.',
  },
];

/**
 * The wording separates advice from action: the copilot recommends or warns, and by the first card
 * entries are held back after the user's approval. Keep that distinction when editing, as it tells
 * traders who decides.
 */
export const MARKET: SiteCard[] = [
  {
    icon: 'feather:activity',
    title: 'Sentiment Filters',
    text: 'The copilot watches the market’s mood, such as the Fear & Greed Index. It can recommend pausing a bot, and new entries are held back once you approve.',
  },
  {
    icon: 'feather:layers',
    title: 'Multi-Signal Gates',
    text: 'Your rules can demand that several independent indicators agree before a bot enters a trade.',
  },
  {
    icon: 'feather:bar-chart-2',
    title: 'Adaptive Position Sizing',
    text: 'The copilot watches volatility, the market’s regime and the risk of your portfolio. It warns you when too much depends on one coin, so that you can stake less in uncertain times.',
  },
];

/**
 * These cards mix two sources: Sharpe and Sortino come from backtests, while drawdown, win rate
 * and profit factor are described as followed live by the copilot.
 */
export const PERFORMANCE: SiteCard[] = [
  {
    icon: 'feather:target',
    title: 'Sharpe Ratio',
    text: 'Each backtest shows the Sharpe ratio of a strategy. If it drops too low, you can change the strategy, pause its bots or replace it.',
  },
  {
    icon: 'feather:alert-triangle',
    title: 'Sortino & Max Drawdown',
    text: 'Backtests show the Sortino ratio, too, and the copilot follows the drawdown of your account. With a limit for it, a strategy that passes the limit stops trading.',
  },
  {
    icon: 'feather:award',
    title: 'Win Rate & Profit Factor',
    text: 'The copilot follows both live, to confirm a positive expectancy. It names the weakest bot for you to review, or to switch off.',
  },
];

/**
 * Points are written as plain strings and passed through ticked, which yields the form that a
 * panel's points need. A bare string array would not go through that step. The key policy of the
 * security page writes its points as objects instead, because it also has negative ones.
 */
export const OVERSIGHT: PanelTexts[] = [
  {
    icon: 'feather:eye',
    label: 'AI Copilot',
    heading: 'Intelligent Portfolio Review',
    text: 'The copilot takes regular snapshots of your account: positions, realised profit and loss, exposure and strategies. It assesses their risk with language models and quantitative analysis.',
    points: ticked([
      'Detects over-concentration in a single asset or sector',
      'Flags unusual drawdowns or volatility spikes',
      'Recommends position adjustments and risk rebalancing',
      'Generates plain-language risk summaries you can act on instantly',
    ]),
  },
  {
    icon: 'feather:compass',
    label: 'Proprietary',
    heading: 'Custom Risk Indexes',
    text: 'We develop indexes of our own for algorithmic crypto trading, which spot threats to the whole market early.',
    points: ticked([
      'Early detection of potential crash scenarios before they unfold',
      'Automatic identification of shifting market regimes to adapt strategy behavior',
      'Detection of abnormal volatility patterns that precede explosive moves',
      'Real-time liquidity monitoring to prevent trading into dangerously thin markets',
    ]),
  },
];

/**
 * Four cards, matching the four columns that the page sets for this list; a fifth would wrap onto
 * a second row. The step is a number for the stages in sequence and the string 'AI' for the last
 * card, which spans them all. Step 1 sums up filters, gates and indexes, step 2 the stops, and
 * step 3 the ratios, so each refers back to lists above.
 */
export const LAYERS: SiteCard[] = [
  {
    step: 1,
    title: 'Pre-Trade',
    text: 'Sentiment, risk indexes and multi-signal gates tell whether it is time to enter.',
  },
  { step: 2, title: 'During Trade', text: 'Stop-losses and trailing stops guard open positions.' },
  {
    step: 3,
    title: 'Post-Trade',
    text: 'Sharpe, Sortino and drawdown show whether a strategy is still sound.',
  },
  { step: 'AI', title: 'Continuous', text: 'The copilot and our risk indexes watch all layers, 24/7.' },
];
