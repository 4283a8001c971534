import type { TourStep } from '../../kit/tour/tour.service';

/** An entry of the main menu, which stands before the page; the page itself where there is no menu. */
const menu = (path: string) => `walk-main-content, a[href="${path}"]`;

/** Through the page, then to where things are set up. */
export const tourSteps: readonly TourStep[] = [
  {
    target: 'walk-main-content',
    side: 'left',
    title: 'Your Dashboard',
    text: 'Welcome! This is your aggregated dashboard view — a single pane of glass across all your active trading bots, real-time charts, and performance metrics.',
  },
  {
    target: 'walk-traders-list',
    side: 'right',
    title: 'Active Traders',
    text: 'Your active traders at a glance. Each card shows real-time P&L, wallet balance, and computing metrics — CPU, RAM, health status, and latency.',
  },
  {
    target: 'walk-profit-strip',
    side: 'bottom',
    title: 'Performance Summary',
    text: 'Your closed profit, win/loss ratio, total trades, trading volume, and average trade duration — all aggregated across every running bot.',
  },
  {
    target: 'walk-chart',
    side: 'bottom',
    title: 'Candlestick Chart',
    text: "Live candlestick data streamed in real-time. In the future, your trades will be plotted directly on the chart so you can visualise whether you're buying low and selling high.",
  },
  {
    target: 'walk-trades-column',
    side: 'right',
    title: 'Open Trades',
    text: 'Your currently open positions across all bots. Monitor entry price, current profit, and duration for every active trade.',
  },
  {
    target: 'walk-events-column',
    side: 'left',
    title: 'Events Timeline',
    text: 'A real-time timeline of everything happening across your traders — trade opens, closes, errors, and system events all in one feed.',
  },
  {
    target: 'walk-last7',
    side: 'top',
    title: 'Last 7 Days',
    text: "A detailed performance breakdown of the last 7 days — daily P&L, trade count, and insights to track your bots' consistency.",
  },
  {
    target: 'walk-indicators',
    side: 'top',
    title: 'Market Indicators',
    text: 'Live market indicators we monitor for you — Fear & Greed index, 24h trading volume, total market cap, and BTC dominance. Use these to gauge overall market sentiment at a glance.',
  },
  {
    target: menu('/exchanges'),
    side: 'right',
    title: 'Exchanges',
    text: 'Manage your exchange connections — add API keys, download historical data, and configure each exchange.',
  },
  {
    target: menu('/traders'),
    side: 'right',
    title: 'Traders',
    text: 'Manage your trading bots — create new ones, edit configurations, start, stop, or delete them.',
  },
  {
    target: menu('/strategies'),
    side: 'right',
    title: 'Strategies',
    text: 'Edit your trading strategies, tweak indicators, and run individual backtests or hyperopt optimisations.',
  },
  {
    target: menu('/optimize'),
    side: 'right',
    title: 'Optimize',
    text: 'Design strategies with AI — let agents run backtests and find profitable configurations based on your prompts.',
  },
];
