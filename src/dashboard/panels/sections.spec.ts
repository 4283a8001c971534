/*
 * Checks the builders of panel data without rendering a component: trades, traders, market figures
 * in short, and the two market measures. A plain writer stands in for the currency and time
 * services, so the expected texts don't depend on a user's settings. Sections are flattened by
 * tilesOf into one record of texts, which lets a test compare a whole panel at once and notice a
 * tile that should have been left out.
 */
import type { Trader } from '../../records/trader';
import type { GlobalInsights } from '../dashboard.record';
import type { OwnedTrade } from '../lists/trade-figures';
import { formatLargeNumber, formatPercentage } from '../lists/market-figures';
import { fearGreedSection, stressSection } from './market-insights';
import type { TileSection, Writer } from './tile';
import { formatTimeframe, tradeSections } from './trade-sections';
import { traderSections } from './trader-sections';

const write: Writer = {
  money: (amount, currency) => (amount === undefined ? '—' : `${amount} ${currency}`),
  // Takes the day from the ISO text, which is in UTC, so the result is the same in whatever time
  // zone the tests run.
  time: (date) => (date ? new Date(date).toISOString().slice(0, 10) : ''),
};
const known = { strategyName: 'Dips', strategyId: 's1', exchangeId: 'e1' };
const unknown = { strategyName: 'Strabc', strategyId: null, exchangeId: null };

/**
 * The section title is part of the key because labels repeat: a closed trade has a Bot tile under
 * both Context and Exit. Notes, inks and rests are dropped, so they need assertions of their own.
 */
function tilesOf(sections: TileSection[]): Record<string, string> {
  return Object.fromEntries(
    sections.flatMap(({ title, tiles }) =>
      tiles.map(({ label, value, link }) => [`${title}/${label}`, link ? `${value} → ${link}` : value]),
    ),
  );
}

const trade = {
  trade_id: 7,
  pair: 'ETH/USDT',
  open_rate: 3000.12345,
  close_rate: 3100,
  price_precision: 0.01,
  amount_requested: 2,
  stake_amount: 6000,
  leverage: 3,
  strategy: 'Strabc',
  exchange: 'binance',
  timeframe: '5',
  traderId: 't1',
  open_timestamp: Date.parse('2026-01-01T00:00Z'),
  exit_reason: 'trailing_stop_loss',
} as OwnedTrade;

it('shows of a trade what belongs to its kind, and leads to the records that it names', () => {
  const closed = tilesOf(tradeSections(trade, 'closed', known, write));
  // The comparison is exact, so absent tiles count too: without a close timestamp there is no
  // Closed tile and the duration is a dash. With a price precision of 0.01, 3000.12345 becomes
  // 3,000.12, while 3100 gains no decimals.
  expect(closed).toEqual({
    'Prices/Entry Rate': '3,000.12',
    'Prices/Exit Rate': '3,100',
    'Position/Amount': '2 ETH',
    'Position/Stake Amount': '6,000.0000 USDT',
    'Position/Leverage': '3×',
    'Context/Strategy': 'Dips → /strategies/s1',
    'Context/Exchange': 'Binance → /exchanges/e1',
    'Context/Timeframe': '5m',
    'Context/Bot': 't1 → /traders/t1',
    'Timing/Opened': '2026-01-01',
    'Timing/Duration': '—',
    'Exit/Exit Reason': 'Trailing Stop Loss',
    'Exit/Bot': 't1',
  });
  // The trade still carries its close rate and exit reason here; the kind "open" alone has to hide
  // them. A leverage of 1 is hidden as well.
  const open = tilesOf(
    tradeSections({ ...trade, leverage: 1, stoploss_current_dist_pct: -7.5 }, 'open', unknown, write),
  );
  expect(open).toMatchObject({ 'Prices/SL Distance': '-7.50%', 'Context/Strategy': 'Strabc' });
  expect(Object.keys(open).filter((name) => /Leverage|Exit|Closed/.test(name))).toEqual([]);
  expect([undefined, ' 1h ', 15].map(formatTimeframe)).toEqual(['—', '1h', '15m']);
});

it('shows a trader without any reports, and amounts in the currency that it reports in', () => {
  const idle = { _id: 't', name: 'New', which: 'kraken', exchange: {}, dry_run: true } as Trader;
  // Wallet and System are missing from the result since the trader has no data for them. Its
  // exchange has no name, so "kraken" is capitalised instead.
  expect(tilesOf(traderSections(idle, '—', write))).toEqual({
    'Performance/Closed P&L': '0.00%',
    'Performance/All P&L': '0.00%',
    'Performance/Trades': '0',
    'Performance/Win / Loss': '0',
    'Config/Exchange': 'Kraken',
    'Config/Mode': 'Dry Run',
  });
  const busy = { ...idle, fiat_display_currency: 'EUR', performance: { profit_all_fiat: 5 } } as Trader;
  // The second Performance tile is All P&L; its note is read directly because tilesOf leaves notes
  // out.
  expect(traderSections(busy, '—', write)[0].tiles[1].note).toBe('5 EUR');
  const unlimited = { ...idle, max_open_trades: -1 };
  expect(tilesOf(traderSections(unlimited, '—', write))).toHaveProperty('Config/Max Trades', '∞');
});

it('writes figures of the market in short', () => {
  // 950,000 lies below the first shortened step and is written in full.
  expect([2.5e12, 8.5e11, 12_345_678, 950_000].map(formatLargeNumber)).toEqual([
    '2.50T',
    '850B',
    '12M',
    '950000',
  ]);
  expect([0, -1.234].map(formatPercentage)).toEqual(['+0.00%', '-1.23%']);
});

it('tells the bands of mood and stress apart, and does without what is missing', () => {
  const market = { fearGreedValue: 'Fear', stressIndex: 0, stressBand: 'calm' } as GlobalInsights;
  const badge = (fearGreedIndex: number) => fearGreedSection([], { ...market, fearGreedIndex }).badge!.ink;
  expect([60, 40, 39].map(badge)).toEqual([
    'bg-profit-soft text-profit',
    'bg-warning-soft text-warning',
    'bg-loss-soft text-loss',
  ]);
  expect(stressSection([], market).badge?.text).toBe('0 · calm');
  expect(stressSection([], { ...market, stressIndex: undefined }).badge).toBeNull();
  const reading = { timestamp: '2026-01-01T00:00Z', now: { value: 50, valueClassification: 'Neutral' } };
  // Arrays must agree in length even in toMatchObject, so this also proves that there are exactly
  // two earlier figures.
  expect(fearGreedSection([reading], null)).toMatchObject({
    badge: null,
    before: [{ value: '—' }, { value: '—' }],
  });
});
