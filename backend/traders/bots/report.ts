import { dayOf, plusDays, startOf } from '../../../src/records/calendar.ts';
import { leastBalance } from '../../../src/records/least-balance.ts';
import { MINUTE } from '../../../src/records/time.ts';
import type {
  BalancePoint,
  DailyProfit,
  PerformancePoint,
  TraderPerformance,
  Wallet,
} from '../../../src/records/trader.ts';
import { counted } from '../../core/words.ts';
import { dollarPrice, isMoney, priceOf } from '../../world/market.ts';
import { costOf, exact, profitAt, round, type LedgerTrade } from './ledger.ts';

/** All that a bot's figures come from. */
export interface Books {
  stake: string;
  fiat: string;
  /** What it began with, in the stake currency. */
  capital: number;
  /** What of that, or of its profits, it has no more without having lost it. */
  gone: number;
  /** The fraction of the balance that may be traded with. */
  tradable: number;
  /** In the order of opening. */
  trades: readonly LedgerTrade[];
}

/** How the bot stood at some moment: what had ended by then, what was open, and what that came to. */
export interface Standing {
  closed: LedgerTrade[];
  open: LedgerTrade[];
  /** Profit of the closed trades, and of the open ones had they ended then. */
  realized: number;
  unrealized: number;
  /** Not tied up in trades. */
  free: number;
  /** All that it had, coins at their price. */
  total: number;
}

export function standingAt({ capital, gone, trades }: Books, time: number): Standing {
  const begun = trades.filter((trade) => passed(trade.open_timestamp) <= time);
  const closed = begun.filter((trade) => passed(trade.close_timestamp) <= time);
  const open = begun.filter((trade) => passed(trade.close_timestamp) > time);
  const realized = sum(closed, (trade) => trade.close_profit_abs);
  const free = exact(capital - gone + realized - sum(open, costOf));
  return {
    closed,
    open,
    realized,
    unrealized: sum(open, (trade) => profitAt(trade, priceOf(trade.pair, time))),
    free,
    total: exact(free + sum(open, ({ pair, amount }) => amount * priceOf(pair, time))),
  };
}

/** When something has happened; what a clock that was ahead has written down for the future counts as now. */
function passed(timestamp: number | undefined): number {
  return timestamp === undefined ? Infinity : Math.min(timestamp, Date.now());
}

/** The least capital that would have paid for all of these trades. */
export function neededFor(trades: readonly LedgerTrade[]): number {
  const least = leastBalance(
    trades.map((trade) => ({
      opened: trade.open_timestamp,
      closed: trade.close_timestamp,
      paid: costOf(trade),
      profit: trade.close_profit_abs,
    })),
  );
  return exact(least);
}

/** What was paid for those that are still open. */
export function tiedUpIn(trades: readonly LedgerTrade[]): number {
  return sum(trades, (trade) => (trade.is_open ? costOf(trade) : 0));
}

/** Values amounts of the stake currency in the one that the bot reports in, with the decimals that this one has. */
export function valuerOf({ stake, fiat }: Books, time: number): (amount: number) => number {
  const rate = dollarPrice(stake, time) / dollarPrice(fiat, time);
  const digits = isMoney(fiat) ? 2 : 8;
  return (amount) => round(amount * rate, digits);
}

export function walletOf(books: Books, time: number): Wallet {
  const { open, free, total } = standingAt(books, time);
  const valued = valuerOf(books, time);
  const gained = books.capital ? (total + books.gone) / books.capital - 1 : 0;
  return {
    value: valued(total),
    symbol: books.fiat,
    stake: books.stake,
    total,
    currencies: [
      { currency: books.stake, free, used: 0, total: free, est_stake: free },
      ...open.map(({ base_currency: currency, pair, amount }) => {
        const est_stake = exact(amount * priceOf(pair, time));
        return { currency, free: amount, used: 0, total: amount, est_stake };
      }),
    ],
    total_bot: exact(total * books.tradable),
    value_bot: valued(total * books.tradable),
    note: '',
    starting_capital: books.capital,
    starting_capital_ratio: round(gained, 6),
    starting_capital_pct: round(100 * gained, 2),
    starting_capital_fiat: valued(books.capital),
    starting_capital_fiat_ratio: round(gained, 6),
    starting_capital_fiat_pct: round(100 * gained, 2),
    updatedAt: new Date(time).toISOString(),
  };
}

export interface ProfitSummary extends TraderPerformance {
  /** In the stake currency. */
  profit_closed: number;
  profit_all: number;
  first_trade_timestamp: number;
  latest_trade_timestamp: number;
}

export function profitOf(books: Books, time: number): ProfitSummary {
  const { closed, open, realized, unrealized } = standingAt(books, time);
  const valued = valuerOf(books, time);
  const share = (amount: number) => {
    const percent = books.capital ? (100 * amount) / books.capital : 0;
    return round(percent, 2) || round(percent, 4); // a small loss isn't none
  };
  const closedRates = closed.map((trade) => 100 * trade.close_profit!);
  const openRates = open.map((trade) => (100 * profitAt(trade, priceOf(trade.pair, time))) / costOf(trade));
  const winning = closed.filter((trade) => trade.close_profit_abs > 0).length;
  const duration = sum(closed, (trade) => trade.close_timestamp! - trade.open_timestamp);
  const [best] = pairResults(closed);
  const latest = Math.max(0, ...[...closed, ...open].slice(-200).map((trade) => trade.open_timestamp));
  return {
    profit_closed: exact(realized),
    profit_closed_percent: share(realized),
    profit_closed_percent_mean: round(mean(closedRates), 2),
    profit_closed_fiat: valued(realized),
    profit_all: exact(realized + unrealized),
    profit_all_percent: share(realized + unrealized),
    profit_all_percent_mean: round(mean([...closedRates, ...openRates]), 2),
    profit_all_fiat: valued(realized + unrealized),
    winning_trades: winning,
    losing_trades: closed.length - winning,
    winrate: closed.length ? round(winning / closed.length, 4) : 0,
    trade_count: closed.length + open.length,
    closed_trade_count: closed.length,
    // Without fees, as in tests.
    trading_volume: exact(
      sum([...closed, ...open], ({ stake_amount }) => stake_amount) +
        sum(closed, ({ amount, close_rate }) => amount * close_rate!),
    ),
    closed_stake_amount: exact(sum(closed, ({ stake_amount }) => stake_amount)),
    closed_duration_s: Math.round(duration / 1000),
    avg_duration: clockTime(closed.length && duration / closed.length),
    best_pair: best?.pair ?? '',
    best_rate: round(
      closedRates.reduce((top, one) => Math.max(top, one), closed.length ? -100 : 0),
      2,
    ),
    first_trade_timestamp: books.trades[0]?.open_timestamp ?? 0,
    latest_trade_timestamp: latest,
    latest_trade_humanized: latest ? ago(time - latest) : '',
  };
}

export interface PairResult {
  pair: string;
  /** Of what was paid for all trades in the pair, in percent. */
  profit_pct: number;
  profit_abs: number;
  count: number;
}

/** How each pair did, the best first. */
export function pairResults(closed: readonly LedgerTrade[]): PairResult[] {
  const byPair = Map.groupBy(closed, ({ pair }) => pair);
  return [...byPair]
    .map(([pair, trades]) => {
      const profit = sum(trades, (trade) => trade.close_profit_abs);
      return {
        pair,
        profit_pct: round((100 * profit) / sum(trades, costOf), 2),
        profit_abs: exact(profit),
        count: trades.length,
      };
    })
    .sort((a, b) => b.profit_abs - a.profit_abs);
}

/** The last days on a clock in that zone, today first. */
export function dailyOf(
  books: Books,
  time: number,
  { days, zone }: { days: number; zone: string },
): DailyProfit[] {
  const valued = valuerOf(books, time);
  const closed = books.trades.filter(({ close_timestamp }) => passed(close_timestamp) <= time);
  const today = dayOf(time, zone);
  return Array.from({ length: days }, (_, back) => {
    const date = plusDays(today, -back);
    const [start, end] = [date, plusDays(date, 1)].map((day) => startOf(day, zone)) as [number, number];
    const before = sum(
      closed.filter((trade) => passed(trade.close_timestamp) < start),
      (trade) => trade.close_profit_abs,
    );
    const own = closed.filter(({ close_timestamp }) => {
      const ended = passed(close_timestamp);
      return ended >= start && ended < end;
    });
    const profit = exact(sum(own, (trade) => trade.close_profit_abs));
    const balance = exact(books.capital + before);
    return {
      date,
      abs_profit: profit,
      rel_profit: balance ? round(profit / balance, 6) : 0,
      starting_balance: balance,
      fiat_value: valued(profit),
      trade_count: own.length,
    };
  });
}

export function performancePoint(books: Books, time: number): PerformancePoint {
  const summary = profitOf(books, time);
  return {
    timestamp: new Date(time).toISOString(),
    trade_count: summary.trade_count,
    profit_all_percent: summary.profit_all_percent,
    profit_closed_percent: summary.profit_closed_percent,
    winning_trades: summary.winning_trades,
    losing_trades: summary.losing_trades,
  };
}

export function balancePoint(books: Books, time: number): BalancePoint {
  const { total, value, total_bot, value_bot, symbol, stake } = walletOf(books, time) as Wallet &
    BalancePoint;
  return { timestamp: new Date(time).toISOString(), total, total_bot, value, value_bot, symbol, stake };
}

export function sum<T>(list: readonly T[], value: (one: T) => number): number {
  return list.reduce((total, one) => total + value(one), 0);
}

function mean(values: readonly number[]): number {
  return values.length ? sum(values, (value) => value) / values.length : 0;
}

/** Hours, minutes and seconds. */
function clockTime(milliseconds: number): string {
  const seconds = Math.round(milliseconds / 1000);
  const two = (value: number) => String(value).padStart(2, '0');
  return `${Math.floor(seconds / 3600)}:${two(Math.floor(seconds / 60) % 60)}:${two(seconds % 60)}`;
}

function ago(milliseconds: number): string {
  const minutes = Math.floor(milliseconds / MINUTE);
  if (minutes < 1) return 'just now';
  const [count, unit] =
    minutes < 60
      ? [minutes, 'minute']
      : minutes < 48 * 60
        ? [Math.floor(minutes / 60), 'hour']
        : [Math.floor(minutes / 1440), 'day'];
  return `${counted(count, unit)} ago`;
}
