import { dayOf, plusDays, startOf } from '../../../src/records/calendar.ts';
import { leastBalance } from '../../../src/records/least-balance.ts';
import { profitFactor } from '../../../src/records/ratios.ts';
import { MINUTE } from '../../../src/records/time.ts';
import type {
  BalancePoint,
  DailyProfit,
  PerformancePoint,
  TraderPerformance,
  Wallet,
} from '../../../src/records/trader.ts';
import { counted } from '../../core/words.ts';
import { round, sumOf } from '../../world/engine/report.ts';
import { dollarPrice, isMoney, priceOf } from '../../world/market.ts';
import type { Book } from './books.ts';
import { costOf, exact, moveOf, profitAt } from './ledger.ts';
import { deepestFall, type Sums } from './sums.ts';

/** All that a bot's figures come from. */
export interface Books extends Book {
  stake: string;
  fiat: string;
  /** What it began with, in the stake currency. */
  capital: number;
  /** What of that, or of its profits, it has no more without having lost it. */
  gone: number;
  /** The fraction of the balance that may be traded with. */
  tradable: number;
}

/** How a bot stands, with its open trades at what they would bring if they ended at that time. */
function standingAt(books: Books, time: number) {
  const { open } = books;
  const free = exact(freeIn(books));
  return {
    unrealized: sumOf(open, (trade) => profitAt(trade, priceOf(trade.pair, time))),
    free,
    total: exact(free + sumOf(open, ({ pair, amount }) => amount * priceOf(pair, time))),
  };
}

/** What isn't tied up in trades. */
export function freeIn({
  capital,
  gone,
  sums,
  open,
}: Pick<Books, 'capital' | 'gone' | 'sums' | 'open'>): number {
  return capital - gone + sums.profit - tiedUpIn({ open });
}

/** What was paid for those that are still open. */
export function tiedUpIn({ open }: Pick<Books, 'open'>): number {
  return sumOf(open, costOf);
}

/** The least capital that would have paid for all that a bot has traded. */
export function neededFor({ closed, open, course }: Books): number {
  return exact(leastBalance([...closed, ...open].map(moveOf), course));
}

/** Values amounts of the stake currency in the one that the bot reports in, with the decimals that this one has. */
export function valuerOf({ stake, fiat }: Books, time: number): (amount: number) => number {
  const rate = dollarPrice(stake, time) / dollarPrice(fiat, time);
  const digits = isMoney(fiat) ? 2 : 8;
  return (amount) => round(amount * rate, digits);
}

export function walletOf(books: Books, time: number): Wallet {
  const { open } = books;
  const { free, total } = standingAt(books, time);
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
  const { sums, open } = books;
  const { count, profit: realized } = sums;
  const { unrealized } = standingAt(books, time);
  const valued = valuerOf(books, time);
  const openPercents = sumOf(
    open,
    (trade) => (100 * profitAt(trade, priceOf(trade.pair, time))) / costOf(trade),
  );
  const all = count + open.length;
  const [best] = pairResults(sums.pairs);
  const begun = open.map((trade) => trade.open_timestamp);
  const latest = Math.max(sums.latest, ...begun);
  return {
    profit_closed: exact(realized),
    profit_closed_percent: shareOf(books, realized),
    profit_closed_percent_mean: round(count && sums.percents / count, 2),
    profit_closed_fiat: valued(realized),
    profit_all: exact(realized + unrealized),
    profit_all_percent: shareOf(books, realized + unrealized),
    profit_all_percent_mean: round(all && (sums.percents + openPercents) / all, 2),
    profit_all_fiat: valued(realized + unrealized),
    winning_trades: sums.wins,
    losing_trades: count - sums.wins,
    winrate: count && round(sums.wins / count, 4),
    trade_count: all,
    closed_trade_count: count,
    // Without fees, as in tests.
    trading_volume: exact(sums.stakes + sums.returns + sumOf(open, ({ stake_amount }) => stake_amount)),
    closed_stake_amount: exact(sums.stakes),
    closed_duration_s: Math.round(sums.duration / 1000),
    avg_duration: clockTime(count && sums.duration / count),
    max_drawdown: round(deepestFall(sums, books.capital), 6),
    profit_factor: profitFactor([realized + sums.lost, -sums.lost]),
    best_pair: best?.pair ?? '',
    best_rate: count && round(sums.best, 2),
    first_trade_timestamp: all && Math.min(sums.first || Infinity, ...begun),
    latest_trade_timestamp: latest,
    latest_trade_humanized: latest ? ago(time - latest) : '',
  };
}

/** In percent of what a bot began with. */
function shareOf({ capital }: Books, amount: number): number {
  const percent = capital ? (100 * amount) / capital : 0;
  return round(percent, 2) || round(percent, 4); // a small loss isn't none
}

/** How each pair did, the best first. */
export function pairResults(pairs: Sums['pairs']) {
  return Object.entries(pairs)
    .map(([pair, { profit, paid, count }]) => ({
      pair,
      profit_pct: round((100 * profit) / paid, 2), // of what was paid for all trades in it
      profit_abs: exact(profit),
      count,
    }))
    .sort((a, b) => b.profit_abs - a.profit_abs);
}

/** The last days on a clock in that zone, today first. */
export function dailyOf(
  books: Books,
  time: number,
  { days, zone }: { days: number; zone: string },
): DailyProfit[] {
  const valued = valuerOf(books, time);
  const today = dayOf(time, zone);
  const { quarters, profit: total } = books.sums;
  let end = startOf(plusDays(today, 1), zone);
  // What a clock that was ahead has dated beyond today is of none of these days: it would count again on each to come.
  let later = sumOf(quarters, ([begins, profit]) => (begins >= end ? profit : 0));
  return Array.from({ length: days }, (_, back) => {
    const date = plusDays(today, -back);
    const start = startOf(date, zone);
    const own = quarters.filter(([begins]) => begins >= start && begins < end);
    end = start;
    const gained = sumOf(own, ([, profit]) => profit);
    later += gained;
    const profit = exact(gained);
    const balance = exact(books.capital + total - later);
    return {
      date,
      abs_profit: profit,
      rel_profit: balance ? round(profit / balance, 6) : 0,
      starting_balance: balance,
      fiat_value: valued(profit),
      trade_count: sumOf(own, ([, , count]) => count),
    };
  });
}

export function performancePoint(books: Books, time: number): PerformancePoint {
  const { sums, open } = books;
  return {
    timestamp: new Date(time).toISOString(),
    trade_count: sums.count + open.length,
    profit_all_percent: shareOf(books, sums.profit + standingAt(books, time).unrealized),
    profit_closed_percent: shareOf(books, sums.profit),
    winning_trades: sums.wins,
    losing_trades: sums.count - sums.wins,
  };
}

export function balancePoint(books: Books, time: number): BalancePoint {
  const { total, value, total_bot, value_bot, symbol, stake } = walletOf(books, time) as Wallet &
    BalancePoint;
  return { timestamp: new Date(time).toISOString(), total, total_bot, value, value_bot, symbol, stake };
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
