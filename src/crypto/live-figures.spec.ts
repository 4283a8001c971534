/*
 * Checks on faked time when LiveFigures asks pods and which answers it shows. A proxy replaces
 * TradersService: it records commands, and two subjects play the events that the pods' answers
 * arrive by. Tests drive the class through follow, events and the clock, then look at the commands
 * sent or at what of returns.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { TradersService } from '../core/traders/traders.service';
import type { PodAction, PodApiRecord, Trader, TraderPerformance } from '../records/trader';
import { LiveFigures } from './live-figures';

const trader = (_id: string, running: boolean) => ({ _id, name: _id, running }) as Trader;

/** On pods that take every command at once; a list names those that they refuse. */
function open(refused: string[] = []) {
  const sent: string[] = [];
  const events = new Subject<Partial<PodApiRecord>>();
  const patched = new Subject<Partial<PodApiRecord>>();
  // Only watch is real; whatever other name is read becomes an async command. So refreshDaily and
  // the rest need no list here, and a new command is recorded as well.
  const store = new Proxy(
    { watch: (event: string) => (event === 'patched' ? patched : events) },
    {
      get: (own, name: string) =>
        Reflect.get(own, name) ??
        (async (id: string) => {
          // Recorded before the refusal, so a refused command counts as sent.
          sent.push(`${id} ${name}`);
          if (refused.includes(name)) throw new Error('The pod is gone');
        }),
    },
  );
  TestBed.configureTestingModule({
    providers: [LiveFigures, { provide: TradersService, useValue: store }],
  });
  const figures = TestBed.inject(LiveFigures);
  // Each run begins with refreshDaily, so counting it counts the runs.
  const runs = (id: string) => sent.filter((line) => line === `${id} refreshDaily`).length;
  return { figures, events, patched, sent, runs };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('asks each running trader for nine things in every period, whatever its answers set off', async () => {
  const { figures, events, sent, runs } = open();
  const traders = [trader('a', true), trader('b', false), trader('c', true)];
  figures.follow(traders);
  // The clock stops at 58,000 ms. A trader may be asked again from 58,500 ms on, so neither the
  // events nor the new lists start a second run, and the nine commands with their pauses are over
  // after about 9 seconds.
  for (let second = 0; second < 58; second++) {
    events.next({ traderId: 'a', action: 'profit', result: null });
    figures.follow(traders); // a command changes its trader, and the list is loaded anew
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect(sent.filter((line) => line.startsWith('a'))).toHaveLength(9);
  expect([runs('a'), runs('b'), runs('c')]).toEqual([1, 0, 1]);

  // At 59,000 ms the interval fires, and the second run begins.
  await vi.advanceTimersByTimeAsync(1000);
  expect([runs('a'), runs('b'), runs('c')]).toEqual([2, 0, 2]);

  // Stopping makes the class forget when it last asked, but doesn't break off the run under way.
  // That takes 9 × 1001 ms; without the 10 seconds it would still block the new one.
  figures.follow([trader('a', false)]);
  await vi.advanceTimersByTimeAsync(10_000);
  figures.follow([trader('a', true)]);
  expect(runs('a'), 'one that has just been started is asked at once').toBe(3);
});

it('ends a run at what it cannot do without, and asks nobody once the page is closed', async () => {
  const { figures, sent, runs } = open(['refreshBalances']);
  figures.follow([trader('a', true)]);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(sent).toEqual(['a refreshDaily', 'a refreshProfit', 'a refreshBalances']);
  expect(figures.of(trader('a', true)), 'what does not come is not waited for').toMatchObject({ status: [] });

  // Destroys the injector, which cancels the interval; the next two periods must then pass without
  // a command.
  TestBed.resetTestingModule();
  await vi.advanceTimersByTimeAsync(120_000);
  expect(runs('a')).toBe(1);
});

it('shows the newest answers of a running trader, and else no more than the profits that it has reported', () => {
  const { figures, events } = open();
  const filters = { whitelist: ['BTC/USDT'] };
  const a = { ...trader('a', true), performance: { trade_count: 3 }, filters } as Trader;
  const reported = { profit: { trade_count: 3 } };
  const nothing = { whitelist: [], status: [] };
  figures.follow([a]);
  // toEqual ignores undefined fields, so this also holds while whitelist and status are undefined.
  expect(figures.of(a), 'whose answers are still to come').toEqual(reported);

  // Nobody follows "somebody", so the 99 must be dropped.
  for (const traderId of ['a', 'somebody'])
    events.next({ traderId, action: 'profit', result: { trade_count: traderId === 'a' ? 7 : 99 } });
  events.next({ traderId: 'a', action: 'whitelist', result: filters });
  events.next({ traderId: 'a', action: 'status', result: [{ trade_id: 1 }] });
  expect(figures.of(a)).toEqual({ profit: { trade_count: 7 }, ...filters, status: [{ trade_id: 1 }] });

  const stopped = { ...a, running: false };
  figures.follow([stopped]);
  expect(figures.of(stopped)).toEqual({ ...reported, ...nothing });
});

it('takes an answer that is filled in after its command, also after the run', async () => {
  const { figures, events, patched } = open();
  const a = { ...trader('a', true), updatedAt: '2026-12-24T10:00:01.000Z' };
  figures.follow([a]);
  const command = { traderId: 'a', action: 'status', createdAt: '2026-12-24T10:00:00.000Z' } as const;
  events.next({ ...command, result: null });
  // Longer than a run, at whose end an unanswered status becomes an empty list.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(figures.of(a).status).toEqual([]);
  // The command, made at 10:00:00, is older than the trader's record of 10:00:01. The answer
  // counts only because updatedAt, 10:00:11, goes before createdAt.
  patched.next({ ...command, result: [{ trade_id: 1 }], updatedAt: '2026-12-24T10:00:11.000Z' });
  expect(figures.of(a).status).toEqual([{ trade_id: 1 }]);
});

it('shows what a trader has reported since its pod has answered: that may be in another currency', () => {
  const { figures, events } = open();
  const performance = { profit_closed_fiat: 77_513 } as TraderPerformance;
  const before = { ...trader('a', true), performance, updatedAt: '2026-12-24T10:00:00.000Z' };
  figures.follow([before]);
  const answers = { profit: performance, whitelist: { whitelist: ['BTC/USDT'] }, status: [{ trade_id: 1 }] };
  // Without updatedAt the time of creation decides: 10:00:01 is later than the record's 10:00:00,
  // so the answers hold.
  for (const [action, result] of Object.entries(answers) as [PodAction, object][])
    events.next({ traderId: 'a', action, result, createdAt: '2026-12-24T10:00:01.000Z' });
  expect(figures.of(before)).toMatchObject({ profit: performance, status: [{ trade_id: 1 }] });

  const reported = { profit_closed_fiat: 501.08 } as TraderPerformance;
  const filters = { whitelist: ['ETH/USDT'] };
  // One second newer than the answers, so the record wins in all three: 501.08 replaces 77,513,
  // and the open trade is gone.
  const after = {
    ...before,
    performance: reported,
    filters,
    trades: {},
    updatedAt: '2026-12-24T10:00:02.000Z',
  };
  expect(figures.of(after)).toEqual({ profit: reported, whitelist: ['ETH/USDT'], status: [] });
});
