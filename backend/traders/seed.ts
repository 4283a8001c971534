import { DAY } from '../../src/records/time.ts';
import type { TraderSettings, TraderWarning } from '../../src/records/trader.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import type { Account } from '../core/rights.ts';
import { balancesOf, holdingsNow, marketOf } from '../exchanges/exchanges.ts';
import { computeAllApart } from '../world/engine/apart.ts';
import type { Bots, StoredTrader } from './bots/bots.ts';
import type { LedgerTrade } from './bots/ledger.ts';
import { settingsOf, USUAL_SETTINGS } from './bots/settings.ts';
import { lastClose, stretchOf, writtenOf } from './bots/stretch.ts';
import { momentsOf, pastEvents, pastMessages } from './events.ts';
import type { TradingRecords } from './trading.ts';

interface Plan extends Partial<TraderSettings> {
  name: string;
  exchange: string;
  /** A bot without one has never run. */
  strategy?: string;
  /** Days since it was made. */
  age: number;
  /** Days since it was stopped; without, it runs. */
  stopped?: number;
  /** Real money that it began with, in its stake currency. */
  capital?: number;
  warnings?: Pick<TraderWarning, 'level' | 'message' | 'count' | 'resolved'>[];
}

/** What each bot still tells of its past. */
const RECENT_EVENTS = 30;

const largest = (number_assets: number) => ({ plugins: { ...USUAL_SETTINGS.plugins, number_assets } });

/** The oldest first: so they are read when the back end starts anew. */
const DEMO: Plan[] = [
  {
    name: 'Binance dip buyer',
    exchange: 'binance',
    strategy: 'RSI dip buyer',
    age: 425,
    dry_run: false,
    dry_run_wallet: 5000, // for tests of its strategy
    capital: 3003,
    stake_currency: 'USDT',
    stake_amount: 500,
    max_open_trades: 6,
    ...largest(5),
  },
  {
    name: 'Kraken, for more bitcoin',
    exchange: 'kraken',
    strategy: 'Supertrend, large coins only',
    age: 165,
    dry_run: false,
    capital: 0.0869,
    stake_currency: 'BTC',
    // Too much for five trades at a time, which the bot complains about.
    stake_amount: '0.03',
    max_open_trades: 5,
    ...largest(18),
    warnings: [
      {
        level: 'ERROR',
        message: 'An order was refused: the price had moved too far',
        count: 2,
        resolved: true,
      },
    ],
  },
  {
    name: 'Momentum on large coins',
    exchange: 'binance',
    strategy: 'Momentum breakout 2h',
    age: 140,
    dry_run_wallet: 10_000,
    stake_currency: 'USDT',
    stake_amount: 900,
    max_open_trades: 10,
    ...largest(18),
  },
  {
    name: 'Night shift',
    exchange: 'bybit',
    strategy: 'Night shift (VWAP)',
    age: 15,
    stopped: 3,
    dry_run_wallet: 1000,
    stake_currency: 'USDT',
    stake_amount: 150,
    max_open_trades: 5,
  },
  {
    name: 'Weekend scalper',
    exchange: 'bybit',
    strategy: 'Weekend scalper',
    age: 8,
    dry_run_wallet: 2500,
    stake_currency: 'USDT',
    stake_amount: 'unlimited',
    max_open_trades: 4,
  },
  { name: 'OKX', exchange: 'okx', age: 1 },
];

const ADMIN: Plan[] = [
  {
    name: 'House portfolio',
    exchange: 'binance',
    strategy: 'RSI dip buyer',
    age: 425,
    dry_run: false,
    dry_run_wallet: 5000, // for tests of its strategy
    capital: 2000,
    stake_currency: 'USDT',
    stake_amount: 350,
    max_open_trades: 5,
    ...largest(5),
  },
  {
    name: 'Trial at KuCoin',
    exchange: 'kucoin',
    strategy: 'Bollinger mean reversion',
    age: 30,
    stopped: 9,
    dry_run_wallet: 5000,
    stake_currency: 'USDT',
    stake_amount: 500,
    max_open_trades: 5,
    ...largest(20),
  },
];

/**
 * The bots of the demo accounts, with everything that they have traded so far: as if they had run since then. All of it
 * is written at once, so that a start that is broken off leaves nothing half done.
 */
export async function seedTraders(backend: Backend, records: TradingRecords): Promise<void> {
  const { traders, pods, ledger, events, bots } = records;
  if (![traders, ledger].every((kept) => [...kept.all()].length === 0)) return;
  const now = Date.now();
  const made = [...backend.records('users').all()].flatMap((user) =>
    (user.role === 'admin' ? ADMIN : DEMO).map((plan) => ({
      plan,
      trader: makeTrader(backend, plan, user, now),
    })),
  );
  const past = await tradesOf(made, bots);
  const accounts = backend.records('exchanges');
  backend.store.together(() => {
    for (const trade of past.sort((a, b) => a.open_timestamp - b.open_timestamp)) ledger.put(trade);
    for (const { trader } of made) {
      if (trader.running) pods.put(bots.podFor(trader, lastClose(bots.strategyOf(trader)!, now)));
      traders.put({ ...trader, ...bots.reportOf(trader, now) });
      const { open, closed } = bots.booksOf(trader);
      const moments = momentsOf([...closed, ...open]).slice(-RECENT_EVENTS);
      for (const event of pastEvents(trader, moments)) events.put(event);
    }
    for (const { _id } of backend.records('users').all()) {
      for (const message of pastMessages(backend, [...ledger.all(_id)]))
        backend.records('messages').put(message);
    }
    // The accounts have heard of all that their bots have traded.
    for (const account of accounts.where({ balances: { $ne: null } })) {
      const held = holdingsNow(backend, account, marketOf(backend, account.which)!);
      accounts.put({ _id: account._id, balances: balancesOf(held, account.balances!.currency!) });
    }
  });
}

function makeTrader(
  backend: Backend,
  { name, exchange, strategy, age, stopped, capital, warnings, ...settings }: Plan,
  { _id: userId, displayCurrency }: Account,
  now: number,
): StoredTrader {
  // At midnight: its trades can be held against a test of the same days.
  const { pastDays = Infinity } = backend.settings;
  const since = Math.floor(now / DAY - Math.min(age, pastDays)) * DAY;
  const exchangeId = backend.records('exchanges').where({ which: exchange }, userId)[0]?._id;
  const strategyId = strategy && backend.records('strategies').where({ name: strategy }, userId)[0]?._id;
  const trader = {
    _id: newId(since),
    userId,
    name,
    dry_run: true,
    ...(exchangeId && { exchangeId, which: exchange }),
    createdAt: new Date(since).toISOString(),
    updatedAt: new Date(now - (stopped ?? 0) * DAY).toISOString(),
  };
  if (!exchangeId || !strategyId) return trader;
  const all = settingsOf({ ...settings, fiat_display_currency: String(displayCurrency ?? 'USD') });
  const { stake_currency: currency, tradable_balance_ratio: ratio } = all;
  return {
    ...trader,
    ...all,
    strategyId,
    since,
    running: !stopped,
    initial_state: stopped ? 'stopped' : 'running',
    ...(capital && { funds: { [currency]: { given: capital, gone: 0, ratio } } }),
    ...(warnings && { warnings: { messages: warnings.map((warning) => pastWarning(warning, now)) } }),
  };
}

function pastWarning(warning: NonNullable<Plan['warnings']>[number], now: number): TraderWarning {
  const daysAgo = (days: number) => new Date(now - days * DAY).toISOString();
  const seen = { firstSeen: daysAgo(6), lastSeen: daysAgo(0.1) };
  return { ...warning, ...seen, ...(warning.resolved && { resolvedAt: daysAgo(0.05) }) };
}

/** What the bots have traded from their first day on, by the rules that their strategies have today. */
async function tradesOf(made: { plan: Plan; trader: StoredTrader }[], bots: Bots): Promise<LedgerTrade[]> {
  const begun = made.flatMap(({ plan: { stopped = 0 }, trader }) => {
    if (trader.since === undefined) return [];
    const setup = bots.setupOf(trader);
    // The signal of the day before counts, as in a test of the same days.
    const span = { from: trader.since - 1, to: Date.now() - stopped * DAY };
    return { setup, stopped, stretch: stretchOf(setup, [], span) };
  });
  // Side by side, since the first visitor waits for all of them; those of one interval share their candles.
  const intervals = [...Map.groupBy(begun, ({ stretch }) => stretch.timeframe).values()];
  const traded = intervals.map(async (bots) => {
    const answers = await computeAllApart(bots.map(({ stretch }) => stretch));
    return bots.flatMap(({ setup, stopped }, index) => {
      const answer = answers[index];
      if ('reason' in answer) throw new Error(answer.reason);
      return writtenOf(answer.results[0], setup, [])
        .filter((trade) => !stopped || !trade.is_open) // nothing stays open in a bot that has stood still for days
        .map((trade) => ({ ...trade, _id: newId(trade.open_timestamp) }));
    });
  });
  return (await Promise.all(traded)).flat();
}
