import errors from '@feathersjs/errors';
import { DAY, MINUTE } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import type { Query } from '../core/query.ts';
import type { Account } from '../core/rights.ts';
import { balancePoint, performancePoint, type Books } from './bots/report.ts';
import type { TradingRecords } from './trading.ts';

const MOST_POINTS = 1000;

/** How a bot stood over time, calculated from its trades and the prices of then. */
export function timeSeries(
  backend: Backend,
  { traders, bots }: Pick<TradingRecords, 'traders' | 'bots'>,
): void {
  const offer = (path: string, pointAt: (books: Books, time: number) => object) =>
    backend.answer(path, 'accounts', (query, account) => {
      const points = read(query, account!).map(([books, time]) => pointAt(books, time));
      if (query['$chart']) return points;
      return { total: points.length, limit: points.length, skip: 0, data: points };
    });

  function read(query: Query, { _id, role }: Account): [Books, number][] {
    const trader = traders.one(String(query['traderId']), role === 'admin' ? undefined : _id);
    if (!trader) throw new errors.NotFound('There is no such trader');
    const end = numberIn(query['endTime'], Date.now());
    const start = numberIn(query['startTime'], end - DAY);
    const step = numberIn(query['intervalMinutes'], 60) * MINUTE;
    if (!(step > 0) || !(end >= start) || (end - start) / step > MOST_POINTS) {
      throw new errors.BadRequest(`A series has from 1 to ${MOST_POINTS} points`);
    }
    const books = bots.booksOf(trader);
    const first = Math.max(start, trader.since ?? Infinity);
    const times: number[] = [];
    // The last point is that of the end, which is usually now.
    for (let time = end; time >= first && times.length < MOST_POINTS; time -= step) times.unshift(time);
    return times.map((time) => [books, time]);
  }

  offer('series/performance', performancePoint);
  offer('series/balance', balancePoint);
}

/** REST queries carry numbers as texts. */
function numberIn(value: unknown, missing: number): number {
  return value === undefined ? missing : Number(value);
}
