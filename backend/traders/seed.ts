import { DAY } from '../../src/records/time.ts';
import type { TraderSettings, TraderWarning } from '../../src/records/trader.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import { Random } from '../core/random.ts';
import type { Account } from '../core/rights.ts';
import { balancesOf, holdingsNow, marketOf } from '../exchanges/exchanges.ts';
import type { Bots, StoredTrader } from './bots.ts';
import { tradeThrough, type Draft } from './bots/desk.ts';
import type { LedgerTrade } from './bots/ledger.ts';
import { settingsOf } from './bots/settings.ts';
import { pastEvents, pastMessages } from './events.ts';
import type { Floor } from './floor.ts';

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

/** Which of their possible pasts the bots have had: one with gains and losses. */
const PAST = 2;

/** The oldest first: so they are read when the back end starts anew. */
const DEMO: Plan[] = [
  {
    name: 'Binance dip buyer',
    exchange: 'binance',
    strategy: 'RSI dip buyer',
    age: 425,
    dry_run: false,
    dry_run_wallet: 5000, // for tests of its strategy
    capital: 3000,
    stake_currency: 'USDT',
    stake_amount: 500,
    max_open_trades: 8,
  },
  {
    name: 'Kraken, for more bitcoin',
    exchange: 'kraken',
    strategy: 'Supertrend, large coins only',
    age: 165,
    dry_run: false,
    capital: 0.08,
    stake_currency: 'BTC',
    // Too much for five trades at a time, which the bot complains about.
    stake_amount: '0.03',
    max_open_trades: 5,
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
    handling: 'StaticPairList',
  },
  {
    name: 'Night shift',
    exchange: 'bybit',
    strategy: 'Night shift (VWAP)',
    age: 40,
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
    age: 12,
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
    age: 400,
    dry_run: false,
    dry_run_wallet: 5000, // for tests of its strategy
    capital: 2000,
    stake_currency: 'USDT',
    stake_amount: 350,
    max_open_trades: 5,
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
  },
];

/** The bots of the demo accounts, with everything that they have traded so far. */
export async function seedTraders(
  backend: Backend,
  { traders, pods, ledger, events, bots }: Floor,
): Promise<void> {
  if (![traders, ledger].every((records) => [...records.all()].length === 0)) return;
  const now = Date.now();
  const made = [...backend.records('users').all()].flatMap((user) =>
    (user.role === 'admin' ? ADMIN : DEMO).map((plan) => ({
      plan,
      trader: makeTrader(backend, plan, user, now),
    })),
  );
  const history = made.flatMap(({ plan, trader }) => pastTrades(plan, trader, bots, now));

  pods.fill(() => made.filter(({ trader }) => trader.running).map(({ trader }) => bots.podFor(trader)));
  ledger.fill(() => history.sort((a, b) => a.open_timestamp - b.open_timestamp).map(withId));
  traders.fill(() => made.map(({ trader }) => ({ ...trader, ...bots.reportOf(trader, now) })));
  events.fill(() => made.flatMap(({ trader }) => pastEvents(trader, bots.booksOf(trader).trades)));
  for (const { _id } of backend.records('users').all()) {
    backend.records('messages').fill(() => pastMessages(backend, [...ledger.all(_id)]), _id);
  }
  await tellBalances(backend);
}

/** The demo accounts have heard of all that their bots have traded. */
async function tellBalances(backend: Backend): Promise<void> {
  const accounts = backend.records('exchanges');
  for (const account of accounts.where({ balances: { $ne: null } })) {
    const held = holdingsNow(backend, account, marketOf(backend, account.which)!);
    const { updatedAt, balances } = account;
    await accounts.patch(account._id, { balances: balancesOf(held, balances!.currency!), updatedAt });
  }
}

function makeTrader(
  backend: Backend,
  { name, exchange, strategy, age, stopped, capital, warnings, ...settings }: Plan,
  { _id: userId, displayCurrency }: Account,
  now: number,
): StoredTrader {
  const since = now - age * DAY;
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
  return {
    ...trader,
    ...all,
    strategyId,
    since,
    running: !stopped,
    initial_state: stopped ? 'stopped' : 'running',
    ...(capital && { capital: { currency: all.stake_currency, amount: capital } }),
    ...(warnings && { warnings: { messages: warnings.map((warning) => pastWarning(warning, now)) } }),
  };
}

function pastWarning(warning: NonNullable<Plan['warnings']>[number], now: number): TraderWarning {
  const daysAgo = (days: number) => new Date(now - days * DAY).toISOString();
  const seen = { firstSeen: daysAgo(6), lastSeen: daysAgo(0.1) };
  return { ...warning, ...seen, ...(warning.resolved && { resolvedAt: daysAgo(0.05) }) };
}

function pastTrades({ name, stopped = 0 }: Plan, trader: StoredTrader, bots: Bots, now: number): Draft[] {
  if (trader.since === undefined) return [];
  const range = { from: trader.since, to: now - stopped * DAY };
  for (let chance = `${name} ${PAST}`; ; chance += "'") {
    const trades = tradeThrough(bots.deskOf(trader), [], { ...range, random: new Random(chance) });
    const closed = trades.filter((trade) => !trade.is_open);
    // Nothing stays open in a bot that has stood still for days.
    if (stopped) return closed;
    // Whoever looks at one that runs finds it in the market, at any time of any day.
    if (trades.length - closed.length > 1) return trades;
  }
}

function withId(trade: Draft): LedgerTrade {
  return { ...trade, _id: newId(trade.open_timestamp) };
}
