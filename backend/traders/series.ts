import errors from '@feathersjs/errors';
import { DAY, MINUTE } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import type { Query } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import type { Account } from '../core/rights.ts';
import { sumOf } from '../world/engine/report.ts';
import { balancePoint, performancePoint, type Books } from './bots/report.ts';
import type { TradingRecords } from './trading.ts';

const MOST_POINTS = 1000;

/** How a bot stood over time, calculated from its trades and the prices of then. */
export function timeSeries(
  backend: Backend,
  { traders, bots }: Pick<TradingRecords, 'traders' | 'bots'>,
): void {
  const offer = <Point>(path: string, pointAt: (books: Books, time: number) => Point) =>
    backend.answer(path, 'accounts', (query, account) => {
      const points = read(query, account!, pointAt);
      if (query['$chart']) return points;
      return { total: points.length, limit: points.length, skip: 0, data: points };
    });

  function read<Point>(
    query: Query,
    { _id, role }: Account,
    pointAt: (books: Books, time: number) => Point,
  ): Point[] {
    const trader = traders.one(String(query['traderId']), role === 'admin' ? undefined : _id);
    if (!trader) throw new errors.NotFound('There is no such trader');
    const end = numberIn(query['endTime'], Date.now());
    const start = numberIn(query['startTime'], end - DAY);
    const step = numberIn(query['intervalMinutes'], 60) * MINUTE;
    if (!(step > 0) || !(end >= start) || (end - start) / step > MOST_POINTS) {
      refuse(`A series has from 1 to ${MOST_POINTS} points`);
    }
    const books = bots.booksOf(trader);
    // Of a bot that has had no money yet there is nothing to tell.
    const began = trader.since === undefined || !books.capital ? Infinity : books.began;
    // Nobody knows any more how the trades went that are kept no more.
    const first = Math.max(start, began, books.course?.until ?? 0);
    const points: Point[] = [];
    const goBack = backThrough(books);
    // The last point is that of the end, which is usually now.
    for (let time = end; time >= first && points.length < MOST_POINTS; time -= step)
      points.push(pointAt(goBack(time), time));
    return points.reverse();
  }

  offer('series/performance', performancePoint);
  offer('series/balance', balancePoint);
}

/**
 * Goes back in time through what a bot has traded, and gives its books as they were. Of the sums only number, wins and profit
 * follow: nothing else stands in a series.
 */
function backThrough(books: Books): (time: number) => Books {
  const now = Date.now();
  // What a clock that was ahead has dated into the future counts as now.
  const isLater = (timestamp: number, time: number) => Math.min(timestamp, now) > time;
  let { open, sums } = books;
  let last = books.closed.length;
  return (time) => {
    const end = last;
    while (last && isLater(books.closed[last - 1]!.close_timestamp!, time)) last--;
    const reopened = books.closed.slice(last, end);
    const count = sums.count - reopened.length;
    const wins = sums.wins - reopened.filter((trade) => trade.close_profit_abs > 0).length;
    const profit = sums.profit - sumOf(reopened, (trade) => trade.close_profit_abs);
    sums = { ...sums, count, wins, profit };
    open = [...open, ...reopened].filter(({ open_timestamp }) => !isLater(open_timestamp, time));
    return { ...books, open, sums };
  };
}

/** REST queries carry numbers as texts. */
function numberIn(value: unknown, missing: number): number {
  return value === undefined ? missing : Number(value);
}
