import { expect, it, vi } from 'vitest';
import { DAY } from '../../src/records/time.ts';
import type { Trader } from '../../src/records/trader.ts';
import { withCandles } from '../exchanges/exchanges.ts';
import { jobOf, readRequest, type Run } from '../runs/runs.ts';
import { haveCaughtUp, newFolder, PATIENCE, startBackend, type Server } from '../testing.ts';
import { readHistory } from '../world/engine/history.ts';
import { replay } from '../world/engine/replay.ts';
import { TIMEFRAMES } from '../world/market.ts';
import type { StoredTrader } from './bots/bots.ts';
import { lastClose } from './bots/stretch.ts';

/** What a trade tells that mustn't differ: pair, entry, the candle, the reason and the price of its end, and the stake. */
type Told = [pair: string, entry: number, end: number, reason: string, rate: string, stake: number];

/** What a test with the bot's own settings, days and pairs has traded. */
function tested({ backend }: Server, trader: StoredTrader): Told[] {
  const strategy = backend.records('strategies').one(trader.strategyId)!;
  const account = backend.records('exchanges').one(trader.exchangeId)!;
  const span = { from: trader.since!, to: Date.now() };
  const pairs = trader.filters!.whitelist!;
  const downloaded = withCandles(undefined, { pairs, timeframes: [strategy.interval], ...span });
  const parts = { strategy, exchange: { ...account, whitelist: [], downloaded }, trader: trader as Trader };
  const overrides = { dry_run_wallet: trader.wallet!['starting_capital'] };
  // The last day is asked for as a whole: in the morning "now" would mean the midnight before it.
  const end = Math.ceil(span.to / DAY) * DAY - 1;
  const asked = { start: span.from, end, overrides, options: { protections: true } };
  const job = jobOf(readRequest('backtest', asked, parts) as Run, parts);
  return replay(job.strategy, readHistory(job), job)
    .trades.filter(({ reason }) => reason !== 'force_exit') // what the test has ended itself
    .map(({ pair, openTime, closeTime, reason, closeRate, openRate, amount }) => [
      pair,
      openTime,
      closeTime,
      reason,
      closeRate.toPrecision(8),
      openRate * amount,
    ]);
}

function traded({ backend }: Server, { _id, userId, strategyId }: StoredTrader): Told[] {
  const { interval } = backend.records('strategies').one(strategyId)!;
  const step = TIMEFRAMES[interval];
  // A test ends with its last candle, whatever that has said.
  const close_timestamp = { $lt: lastClose({ interval }, Date.now()) };
  const closed = backend.records('trades').where({ traderId: _id, close_timestamp }, userId);
  return closed.map(({ pair, open_timestamp, close_timestamp, exit_reason, close_rate, stake_amount }) => [
    pair,
    open_timestamp,
    Math.ceil(close_timestamp! / step) * step,
    exit_reason!,
    close_rate!.toPrecision(8),
    stake_amount,
  ]);
}

const inOrder = (trades: Told[]) =>
  trades.sort(([pair, entry], [other, another]) => pair.localeCompare(other) || entry - another);

it('trades as a test of the same days does: in the past, while the server was off, and while it runs', async () => {
  const folder = newFolder();
  vi.useFakeTimers({ toFake: ['Date'] });
  const expectTheSame = (server: Server) => {
    let count = 0;
    for (const trader of server.backend.records('traders').where({ running: true })) {
      const trades = inOrder(traded(server, trader));
      const expected = inOrder(tested(server, trader));
      expect(trades, trader.name).toEqual(
        expected.map(([...told]) => [...told.slice(0, -1), expect.closeTo(told.at(-1) as number, 1)]),
      );
      count += trades.length;
    }
    return count;
  };
  try {
    const first = await startBackend({ folder, pastDays: 20 });
    const before = expectTheSame(first);
    expect(before).toBeGreaterThan(20);
    await first.stop();

    // So long that they catch up in several steps; this one ends after the first of them.
    vi.setSystemTime(Date.now() + 20 * DAY);
    const broken = await startBackend({ folder, speed: 600 });
    const { clock } = broken.backend;
    broken.backend.records('traders/pods').follow(() => clock.stop());
    await vi.waitFor(() => expect(clock.isStopped).toBe(true), PATIENCE);
    await broken.stop();

    const second = await startBackend({ folder, speed: 600 });
    await haveCaughtUp(second.backend);
    expect(expectTheSame(second)).toBeGreaterThan(before);
    await second.stop();
  } finally {
    vi.useRealTimers();
  }
});
