import errors from '@feathersjs/errors';
import type {
  BalanceSnapshot,
  DownloadedData,
  DownloadedRange,
  ExchangeAccount,
  Market,
  Marketplace,
} from '../../src/records/exchange.ts';
import type { Backend } from '../core/backend.ts';
import { Random } from '../core/random.ts';
import type { Records } from '../core/records.ts';
import type { Account } from '../core/rights.ts';
import { dollarPrice, TIMEFRAMES } from '../world/market.ts';

export interface StoredExchange extends ExchangeAccount {
  userId: string;
  /** What its user has brought there: what it holds is that, and what bots have bought and sold with it. */
  brought?: Holdings;
}

/** The account, if it is the caller's; a refusal otherwise. */
export function ownAccount(backend: Backend, id: unknown, { _id }: Pick<Account, '_id'>): StoredExchange {
  const account = backend.records('exchanges').one(typeof id === 'string' ? id : undefined, _id);
  if (!account) throw new errors.NotFound('There is no such exchange account');
  return account;
}

/**
 * Stands under the name of a credential that the account holds. As nothing here calls a real exchange, the
 * credential itself isn't kept at all.
 */
export const HELD = 'held';

/** What an account takes over from the exchange where it is. */
export function atExchange({ alias, urls, requiredCredentials }: Marketplace): Partial<ExchangeAccount> {
  return {
    which: alias,
    avatar: urls?.logo,
    requiredCredentials: Object.keys(requiredCredentials ?? {}).filter((key) => requiredCredentials![key]),
    connected: false,
  };
}

/** Amounts by coin. */
export type Holdings = Record<string, number>;

/** What coins are worth at this moment, in any currency. */
export function balancesOf(holdings: Holdings, currency: string): BalanceSnapshot {
  const rate = 1 / dollarPrice(currency);
  const items = Object.entries(holdings)
    .map(([coin, amount]) => ({ symbol: `${coin}/USDT`, amount, fiat: amount * dollarPrice(coin) * rate }))
    .sort((a, b) => b.fiat - a.fiat);
  const sum = items.reduce((total, { fiat }) => total + fiat, 0);
  const total = sum / rate / dollarPrice('BTC');
  return { sum, currency, total, items, updatedAt: new Date().toISOString() };
}

export function heldIn({ items }: BalanceSnapshot): Holdings {
  return Object.fromEntries(items.map(({ symbol, amount }) => [symbol.split('/')[0]!, amount]));
}

/** What an account holds: as it was last told, or something likely where nobody has asked yet. */
export function holdingsOf({ _id, balances }: ExchangeAccount, { bases, quotes }: Market): Holdings {
  if (balances) return heldIn(balances);
  const random = new Random(_id);
  const holdings: Holdings = {};
  const add = (coin: string, dollars: number) => {
    holdings[coin] = Number((dollars / dollarPrice(coin)).toPrecision(6));
  };
  add(quotes[0]!, random.between(500, 6000));
  for (const coin of bases.slice(0, 4)) add(coin, random.between(50, 2500));
  add(random.pick(bases.slice(4, 14)), random.between(20, 400));
  return holdings;
}

/** What an account would hold if no bot had ever traded there. */
export function broughtTo(account: StoredExchange, market: Market): Holdings {
  return account.brought ?? holdingsOf(account, market);
}

/** What an account holds at this moment. */
export function holdingsNow(backend: Backend, account: StoredExchange, market: Market): Holdings {
  const { _id: exchangeId, userId } = account;
  const trades = backend.records('trades').where({ exchangeId, dry_run: false }, userId);
  return withTrades(broughtTo(account, market), trades);
}

/** What holdings have become by trades; by the factor -1 what they would be without them. */
export function withTrades(before: Holdings, trades: readonly Records['trades'][], factor = 1): Holdings {
  const holdings = { ...before };
  const add = (coin: string, amount: number) => {
    holdings[coin] = Number(((holdings[coin] ?? 0) + factor * amount).toFixed(10));
  };
  for (const trade of trades) {
    const { stake_currency: stake, base_currency: coin, amount, stake_amount, fee_open_cost } = trade;
    if (trade.is_open) {
      add(stake, -stake_amount - fee_open_cost);
      add(coin, amount);
    } else add(stake, trade.close_profit_abs);
  }
  return Object.fromEntries(Object.entries(holdings).filter(([, amount]) => amount > 0));
}

export interface CandleWish {
  pairs: string[];
  timeframes: string[];
  /** Milliseconds. */
  from: number;
  /** Candles that are wished for until later than now go on as they close. */
  to: number;
}

interface StoredRange extends DownloadedRange {
  goesOn?: boolean | undefined;
}

const CANDLE_BYTES = 48;

/** The inventory after a download. A range stays one piece: what lies between old and new is fetched too. */
export function withCandles(
  inventory: DownloadedData | undefined,
  { pairs, timeframes, from, to }: CandleWish,
): DownloadedData {
  const now = Date.now();
  const stored: Record<string, StoredRange[]> = { ...inventory?.pairs };
  for (const timeframe of timeframes) {
    const ranges = new Map((stored[timeframe] ?? []).map((range) => [range.key, range]));
    for (const key of pairs) {
      const known = ranges.get(key);
      const first = Math.min(from, known ? Date.parse(known.from) : from);
      const last = Math.max(Math.min(to, now), known ? Date.parse(known.to) : 0);
      const goesOn = known?.goesOn || to > now || undefined;
      ranges.set(key, { key, from: new Date(first).toISOString(), to: new Date(last).toISOString(), goesOn });
    }
    stored[timeframe] = [...ranges.values()];
  }
  return upToDate({ pairs: stored, updatedAt: new Date(now).toISOString() }, now);
}

/** The inventory as it has become since it was written: worked out for whoever reads it, not kept anew all the time. */
export function upToDate({ pairs = {}, updatedAt = '' }: DownloadedData, now = Date.now()): DownloadedData {
  const sizes = new Map<string, number>();
  let newest = updatedAt;
  const grow = (range: StoredRange, step: number): StoredRange => {
    const closed = new Date(now - (now % step)).toISOString();
    const to = range.goesOn && closed > range.to ? closed : range.to;
    if (range.goesOn && to > newest) newest = to;
    const size = Math.ceil((Date.parse(to) - Date.parse(range.from)) / step) * CANDLE_BYTES;
    sizes.set(range.key, (sizes.get(range.key) ?? 0) + size);
    return { ...range, to, size };
  };
  const grown = Object.entries(TIMEFRAMES).flatMap(([key, step]) =>
    pairs[key] ? [[key, pairs[key].map((range) => grow(range, step))]] : [],
  );
  const total = [...sizes.values()].reduce((sum, size) => sum + size, 0);
  return {
    pairs: Object.fromEntries(grown),
    sizes: [...sizes].map(([key, size]) => ({ key, value: megabytes(size) })),
    size: megabytes(total),
    updatedAt: newest,
  };
}

function megabytes(bytes: number): string {
  return `${(bytes / 2 ** 20).toFixed(2)} mb`;
}
