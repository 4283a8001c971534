/*
 * Plays out one schedule on Threads with a faked clock, so that each account's earlier run fixes
 * its place in the next round.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { expect, it, vi } from 'vitest';
import { SLICE, Threads } from './threads.ts';

it('lets those wait whose bots took long, not the others', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const threads = new Threads();
  const ends = new Map<string, () => void>();
  const begin = (userId: string) =>
    void threads.run(userId, () => new Promise<void>((resolve) => ends.set(userId, resolve)));
  const end = async (userId: string, took = 0) => {
    vi.setSystemTime(Date.now() + took);
    ends.get(userId)!();
    ends.delete(userId);
    // Only Date is faked, so this real pause lets pending promises settle and the next work begin.
    await wait(1);
  };
  for (const [userId, took] of [['quick', 10], ['busy', SLICE], ['busier', 2 * SLICE], ['busiest', 9 * SLICE]] as const) {
    begin(userId);
    await wait(1);
    await end(userId, took);
  }
  for (const userId of ['busiest', 'busier', 'busy', 'quick']) begin(userId);
  await wait(1);
  // Busy took 3000 ms, which isn't under SLICE, and two already run, so it waits; quick's 10 ms
  // let it take a third thread.
  expect([...ends.keys()]).toEqual(['busiest', 'busier', 'quick']);
  await end('quick');
  expect([...ends.keys()]).toEqual(['busiest', 'busier']);
  await end('busiest');
  expect([...ends.keys()]).toEqual(['busier', 'busy']);
  vi.useRealTimers();
}); // prettier-ignore
