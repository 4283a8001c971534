/*
 * Builds the exchange accounts that the users begin with. Each user gets the plans for their role,
 * and each plan is turned into an account with the help of its exchange, the market there and the
 * most traded pairs. Users, marketplaces and markets must therefore be filled before.
 */
import { DAY } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import { Random } from '../core/random.ts';
import type { Account } from '../core/rights.ts';
import { atExchange, balancesOf, HELD, withCandles, type Holdings, type StoredExchange } from './account.ts';
import { tradedPairs } from './history.ts';
import { marketOf, marketplaceOf } from './marketplaces.ts';

interface Plan {
  which: string;
  name: string;
  /** Connected if there are any. */
  holdings?: Holdings;
  /**
   * Candle sizes to have downloaded. Without them the account has no downloads, and the imports
   * give it no history at startup.
   */
  timeframes?: string[];
  /** How many of the most traded pairs are on the whitelist. */
  pairs?: number;
  /** Days since the account was added. */
  age: number;
}

/**
 * For all users but admins. The ages differ widely, and the last account has no holdings, which
 * leaves it unconnected.
 */
const DEMO: Plan[] = [
  {
    which: 'binance',
    name: 'Binance',
    holdings: { USDT: 8420.55, BTC: 0.1842, ETH: 1.92, SOL: 24.5, BNB: 2.1, LINK: 84, ADA: 1250, XRP: 610 },
    timeframes: ['5m', '15m', '30m', '1h', '2h', '4h', '1d'],
    pairs: 12,
    age: 430,
  },
  {
    which: 'kraken',
    name: 'Kraken long-term',
    holdings: { USD: 2310.4, BTC: 0.0915, ETH: 0.84, DOT: 120 },
    timeframes: ['1h', '4h', '12h', '1d'],
    pairs: 6,
    age: 170,
  },
  {
    which: 'bybit',
    name: 'Bybit',
    holdings: { USDT: 1640, SOL: 3.2 },
    timeframes: ['5m'],
    pairs: 4,
    age: 41,
  },
  { which: 'okx', name: 'OKX', age: 2 },
];
/**
 * The second account is connected but has no candles, a state that the other list lacks.
 */
const ADMIN: Plan[] = [
  {
    which: 'binance',
    name: 'Binance',
    holdings: { USDT: 3015.2, BTC: 0.052 },
    timeframes: ['5m', '1h', '4h', '1d'],
    pairs: 8,
    age: 440,
  },
  { which: 'kucoin', name: 'KuCoin', holdings: { USDT: 512 }, age: 90 },
];

/** The accounts of the demo users: from well used to not connected yet. */
export function demoExchanges(backend: Backend): Partial<StoredExchange>[] {
  return [...backend.records('users').all()].flatMap((user) =>
    (user.role === 'admin' ? ADMIN : DEMO).map((plan) => demoExchange(backend, user, plan)),
  );
}

function demoExchange(backend: Backend, user: Account, plan: Plan): Partial<StoredExchange> {
  const { which, name, holdings, timeframes, pairs = 0, age } = plan;
  // The plan must name an alias from the list of marketplaces; otherwise there is no market to
  // read.
  const market = marketOf(backend, which)!;
  const whitelist = tradedPairs(market, pairs);
  const now = Date.now();
  // Seeded by role and exchange, so users of one role share the second half of the id. The number
  // drawn for it is at least 16 ** 11 and thus has twelve hex digits without padding, just what
  // the imports cut off the end.
  const random = new Random(`${String(user.role)} ${which}`);
  const account = atExchange(marketplaceOf(backend, which)!);
  // The first half of the id and createdAt tell the same age. In updatedAt the days count as
  // seconds: an account of 430 days was updated 430 seconds ago.
  return {
    ...account,
    // What the account did at its exchange goes by the second half of its id: that is the same at every start.
    _id: newId(now - age * DAY).slice(0, 12) + random.whole(16 ** 11, 16 ** 12 - 1).toString(16),
    userId: user._id,
    name,
    createdAt: new Date(now - age * DAY).toISOString(),
    updatedAt: new Date(now - age * 1000).toISOString(), // balances are told from now
    whitelist: whitelist.map(readPair),
    blacklist: holdings ? [{ left: 'SHIB', right: market.quotes[0]! }] : [],
    ...(holdings && {
      ...Object.fromEntries(account.requiredCredentials!.map((key) => [key, HELD])),
      connected: true,
      brought: holdings,
      balances: balancesOf(holdings, String(user['displayCurrency'])),
    }),
    ...(timeframes && {
      downloaded: withCandles(undefined, {
        pairs: whitelist,
        timeframes,
        from: now - 365 * DAY,
        to: Infinity,
      }),
    }),
  };
}

/**
 * Splits "BTC/USDT" into BTC on the left and USDT on the right; a text without a slash leaves the
 * right side empty.
 */
function readPair(pair: string): { left: string; right: string } {
  const [left = '', right = ''] = pair.split('/');
  return { left, right };
}
