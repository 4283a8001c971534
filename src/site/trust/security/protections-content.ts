import type { SiteCard } from '../../page/site-cards.component';
import type { SitePoint } from '../../page/site-points.component';

const yes = (texts: string[]): SitePoint[] => texts.map((text) => ({ yes: text }));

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
    text: 'Stoploss Guard, Cooldown Period, Max Drawdown and Low Profit Pairs stop or pause trading as soon as a risk limit is crossed.',
  },
];

export const MARKET: SiteCard[] = [
  {
    icon: 'feather:activity',
    title: 'Sentiment Filters',
    text: 'Signals of the market’s mood, such as the Fear & Greed Index, reduce exposure or hold back entries at extremes.',
  },
  {
    icon: 'feather:layers',
    title: 'Multi-Signal Gates',
    text: 'A bot only enters a trade when several independent indicators agree.',
  },
  {
    icon: 'feather:bar-chart-2',
    title: 'Adaptive Position Sizing',
    text: 'Position sizes follow volatility, market regime and portfolio risk: smaller in uncertain times, larger in favourable ones.',
  },
];

export const PERFORMANCE: SiteCard[] = [
  {
    icon: 'feather:target',
    title: 'Sharpe Ratio',
    text: 'The Sharpe ratio of each strategy is watched. If it drops too low, the strategy is flagged, paused or swapped out.',
  },
  {
    icon: 'feather:alert-triangle',
    title: 'Sortino & Max Drawdown',
    text: 'We follow the Sortino ratio and drawdown limits, too. A strategy whose drawdown passes its limit stops trading.',
  },
  {
    icon: 'feather:award',
    title: 'Win Rate & Profit Factor',
    text: 'Both are followed live to confirm a positive expectancy. Weak strategies are put up for review, or switched off.',
  },
];

export const REVIEW = yes([
  'Detects over-concentration in a single asset or sector',
  'Flags unusual drawdowns or volatility spikes',
  'Recommends position adjustments and risk rebalancing',
  'Generates plain-language risk summaries you can act on instantly',
]);

export const INDEXES = yes([
  'Early detection of potential crash scenarios before they unfold',
  'Automatic identification of shifting market regimes to adapt strategy behavior',
  'Detection of abnormal volatility patterns that precede explosive moves',
  'Real-time liquidity monitoring to prevent trading into dangerously thin markets',
]);

export const LAYERS = [
  {
    badge: '1',
    title: 'Pre-Trade',
    text: 'Sentiment filters, risk indexes and multi-signal gates check every entry.',
  },
  { badge: '2', title: 'During Trade', text: 'Stop-losses and trailing stops guard open positions.' },
  {
    badge: '3',
    title: 'Post-Trade',
    text: 'Sharpe, Sortino and drawdown show whether a strategy is still sound.',
  },
  { badge: 'AI', title: 'Continuous', text: 'The copilot and our risk indexes watch all layers, 24/7.' },
];
