/*
 * Runs a backend twice on one folder to check that a bot's figures survive when its oldest
 * simulated trades go. The first run fills its books with trades a minute apart and notes the
 * figures; the second finds fewer trades, yet has to report the same. Charts, a smaller wallet and
 * the limit for all accounts together follow. The steps build on the same ledger and clock, so
 * their order matters.
 */
import { expect, it, vi } from 'vitest';
import { deepestFall, profitFactor } from '../../../src/records/ratios.ts';
import { DAY, MINUTE } from '../../../src/records/time.ts';
import { ADMIN, connect, DEMO, invest, newFolder, startBackend } from '../../testing.ts';
import { assess } from '../assessment.ts';
import type { StoredTrader } from './bots.ts';
import { Bookkeeping } from './books.ts';
import { closeTrade, type LedgerTrade } from './ledger.ts';

/**
 * Has to reach 10,500, the limit plus its margin in `Bookkeeping`, or nothing would be let go.
 */
const MADE = 12_000;
/**
 * Has to equal `MOST_PLAYED` in `books.ts`, which isn't exported.
 */
const KEPT = 10_000;

it('keeps the newest simulated trades of an account, and in the figures of its bots what all have brought', async () => {
  const folder = newFolder();
  // With just `Date` faked, time stands still between the two runs and figures can be compared
  // exactly, while real timers still serve the backend.
  vi.useFakeTimers({ toFake: ['Date'] });
  const start = async () => {
    const { backend, port, stop } = await startBackend({ folder, speed: 0.001, pastDays: 20 });
    backend.clock.stop(); // nothing trades meanwhile
    const [traders, ledger] = [backend.records('traders'), backend.records('trades')];
    const [{ _id, userId }] = traders.where({ name: 'Momentum on large coins' }) as [StoredTrader];
    const change = async (changes: Partial<StoredTrader>) => {
      const trader = (await traders.patch(_id, changes)) as StoredTrader;
      const { performance, wallet, daily, results } = trader;
      return { performance, wallet, daily, results };
    };
    const others = () => ledger.where({ traderId: { $ne: _id } }, userId).length;
    return { backend, port, stop, traders, ledger, _id, userId, change, others };
  };
  try {
    const first = await start();
    const { backend, ledger, _id } = first;
    // The first one takes more than all later ones, and ends before they begin.
    const begun = Date.now() - 9 * DAY;
    // 12,000 minutes are about 8.3 days, so the last trade closes before the nine days are over.
    first.traders.put({ _id, since: begun, dry_run_wallet: 5000 });
    await ledger.remove(null, { query: { traderId: _id } });
    const { _id: open, ...held } = await invest(backend, _id, 'BTC/USDT', 10);
    backend.store.together(() => {
      for (let index = 0; index < MADE; index++) {
        const open_timestamp = begun + index * MINUTE;
        // The first trade stakes 400 and pays a fee of 0.4, the later ones stake 10 each.
        const size = index ? 1 : 40;
        const amounts = { amount: size * held.amount, stake_amount: size * 10, fee_open_cost: size * 0.01 };
        const trade = { ...held, ...amounts, open_timestamp, trade_id: index + 2 };
        // A hundred trades that lose a fifth of 10 take about 200 from a wallet of 5000: some 4 %,
        // all of it among the oldest trades.
        const hasFallen = index > 0 && index <= 100;
        const rate = held.open_rate * (hasFallen ? 0.8 : 1.0021 + Math.sin(index) / 100);
        ledger.put({
          ...trade,
          ...closeTrade(trade, { time: open_timestamp + MINUTE, rate, reason: 'roi' }),
        });
      }
    });
    const [figures, others] = [await first.change({}), first.others()];
    const profits = ledger
      .where({ traderId: _id, is_open: false, $sort: { close_timestamp: 1 } })
      .map(({ close_profit_abs }) => close_profit_abs);
    const { account, traders } = assess([first.traders.one(_id)!]);
    const { drawdown } = traders[0]!;
    expect(drawdown.maxDrawdown).toBeCloseTo(100 * deepestFall(5000, profits).ratio, 2);
    expect(drawdown.profitFactor).toBeCloseTo(profitFactor(profits)!, 2);
    expect(account.combinedDrawdownPct).toBeGreaterThan(3); // what was lost before the newest trades counts
    expect(figures.performance).toMatchObject({ trade_count: MADE + 1, closed_trade_count: MADE });
    await first.stop();

    const second = await start();
    const kept = second.ledger.where({ traderId: _id, is_open: false }, second.userId);
    const played = second.ledger.where({ dry_run: true, is_open: false }, second.userId);
    expect(played).toHaveLength(KEPT);
    // `keepNewest` serves the bots with the fewest trades first, so the cut falls on the busiest.
    expect(second.others()).toBe(others); // whoever trades less loses nothing
    expect(second.ledger.one(open)).toBeTruthy();
    expect(await second.change({})).toEqual(figures);

    const client = await connect(second.port);
    await client.signIn(DEMO);
    const { simulatedSince } = await client.call('find', 'trades', { $limit: 1 });
    const oldest = Math.min(...kept.map(({ close_timestamp }: LedgerTrade) => close_timestamp!));
    // Trades close a minute apart, so the last one to go closed a minute before the oldest kept.
    expect(Date.parse(simulatedSince)).toBe(oldest - MINUTE);
    const query = { traderId: _id, startTime: begun, intervalMinutes: 12 * 60 };
    const { data } = await client.call('find', 'series/performance', query);
    expect(Date.parse(data[0].timestamp)).toBeGreaterThanOrEqual(oldest - MINUTE);
    // Trades that are gone still count: 2,880 minutes after the beginning, 2,881 have been opened.
    expect(data[0].trade_count).toBe(1 + Math.floor((Date.parse(data[0].timestamp) - begun) / MINUTE));

    // It knows what its first trade has taken, and that a smaller wallet could not have paid for it.
    vi.setSystemTime(Date.now() + MINUTE);
    const counts = async (dry_run_wallet: number) =>
      (await second.change({ dry_run_wallet })).performance!.trade_count;
    // The first trade cost 400.4, which 401 covers and 400 doesn't. The larger wallet has to be
    // tried first, as the smaller one empties the books.
    expect([await counts(401), await counts(400)]).toEqual([MADE + 1, 0]);
    // With the smaller one it begins anew, and so does its chart.
    await client.signIn(DEMO);
    const balances = await client.call('find', 'series/balance', query);
    expect(balances.data).toMatchObject([{ timestamp: new Date().toISOString(), stake: 'USDT' }]);
    client.socket.close();

    // Where all accounts together have too many, the busiest one makes room.
    const admin = second.backend.records('users').where({ email: ADMIN.email })[0]!._id;
    const countOf = (userId: string) => second.ledger.where({ dry_run: true, is_open: false }, userId).length;
    const ofAdmin = countOf(admin);
    // Called for the admin, yet the other account has the most trades and loses half of its
    // 10,000.
    new Bookkeeping(second.backend, second.ledger, KEPT).makeRoom(admin);
    expect([countOf(second.userId), countOf(admin)]).toEqual([KEPT / 2, ofAdmin]);
    await second.stop();
  } finally {
    // Also after a failure, so that no later test inherits the frozen date.
    vi.useRealTimers();
  }
});
