/*
 * Lists the stops of the guided tour in the order in which they are shown; TradersListComponent
 * passes the whole array to TourService.start. The first four point at the list and its tools, the
 * next six at the header and overview of an open trader, and the last five at its tabs. The order
 * carries meaning: the step titled Tabs announces a walk through the views, and the four after it
 * are that walk. Some texts hold bold tags, so they are written as HTML, and a literal angle
 * bracket or ampersand in them needs escaping.
 */
import type { TourStep } from '../../kit/tour/tour.service';

/**
 * Five steps share this target, so the tour keeps pointing at the tab header while the text moves
 * on from Wallet to Trades, Activity and Filters and Health. It names the header inside the tabs'
 * element, not the tab contents. These steps describe the views without opening them, so nothing
 * here depends on which tab is selected. When a tab is renamed or gains a sub-view, its text here
 * has to be changed by hand.
 */
const TABS = 'walk-trader-tabs mat-tab-header';

/** Through the list, then through the trader that is open beside it. */
export const tourSteps: readonly TourStep[] = [
  {
    target: 'walk-traders-header',
    title: 'Traders Page',
    text: 'Welcome to the Traders page. Here you can manage all your trading bots: search, sort, add new ones, or select multiple for bulk actions.',
  },
  {
    target: 'walk-traders-list',
    side: 'right',
    title: 'Your Traders',
    text: 'The list of all your traders. Each card shows the name, exchange, running status (Live / Dry Run), real-time CPU and RAM usage, health, and closed profit percentage.',
  },
  {
    target: 'walk-sort',
    title: 'Sort',
    text: 'Toggle between newest-first and oldest-first. The current sort order is persisted so it stays the same next time you visit.',
  },
  {
    target: 'add',
    title: 'Add Trader',
    text: 'Click here to create a new trader. You can also use the keyboard shortcut <b>Ctrl+/</b> (or <b>Cmd+/</b> on Mac).',
  },
  {
    target: 'walk-trader-header',
    title: 'Trader Header',
    text: 'The header displays the trader name, breadcrumb navigation, and a kebab menu with quick actions like resume/pause trading, refresh whitelist, and force-sync trades.',
  },
  {
    target: 'walk-start',
    title: 'Start / Stop',
    text: 'Start the trading pod to begin live or dry-run trading. Once running, a Stop button appears to gracefully shut down the bot.',
  },
  {
    target: 'edit',
    title: 'Edit',
    text: 'Opens edit mode where you can change the strategy, exchange, stake amount, max open trades, and other configuration settings.',
  },
  {
    target: 'walk-overview-cards',
    title: 'Overview Cards',
    text: 'Key metrics at a glance: <b>Closed/Open performance</b> percentage and fiat value, <b>portfolio value</b> (fiat or crypto), the <b>active strategy</b> with timeframe and indicators, and the <b>account balance</b> with stake amount.',
  },
  {
    target: 'walk-trading-stats',
    title: 'Trading Stats',
    text: 'Detailed statistics: open/total/max trades, win/loss count, average duration, trading volume, best pair, best trade %, average profit, and latest trade time.',
  },
  {
    target: 'walk-overview-charts',
    side: 'top',
    title: 'Weekly Report and Hourly Performance',
    text: 'Two chart panels: the <b>Weekly Report</b> shows daily trades and profit over the last 7 days, and the <b>Hourly Performance</b> reveals which hours your strategy performs best.',
  },
  {
    target: TABS,
    title: 'Tabs',
    text: "Navigate between different views. Let's walk through them.",
  },
  {
    target: TABS,
    title: 'Wallet',
    text: 'The <b>Wallet</b> tab shows your account balance, fiat value, crypto total, stake currency, and a 24-hour balance history chart. Each trader has its own isolated wallet.',
  },
  {
    target: TABS,
    title: 'Trades',
    text: 'The <b>Trades</b> tab has three sub-views: <b>Open Trades</b> (current positions), <b>Closed Trades</b> (history), and <b>Performance</b> (per-pair breakdown). Each uses an interactive data grid.',
  },
  {
    target: TABS,
    title: 'Activity',
    text: 'The <b>Activity</b> tab is a real-time timeline of everything the trader does: trade opens, closes, errors, and system events. Pull down to refresh.',
  },
  {
    target: TABS,
    title: 'Filters and Health',
    text: 'The <b>Filters and Health</b> tab shows warnings (critical, error, warning), active pair locks, and your whitelist/blacklist configuration. Keep an eye on the badge count for issues.',
  },
];
