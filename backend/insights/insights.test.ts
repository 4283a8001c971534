/*
 * Asks a running backend, as the demo account, for what the pages on the market show. The tests
 * check how records fit together rather than exact figures, because these depend on the time at
 * which the tests run.
 */
import { expect, it } from 'vitest';
import { useBackend } from '../testing.ts';
import { bandOf } from '../world/mood.ts';

const { demo } = useBackend();

const newest = (path: string, $limit: number) =>
  demo.call('find', path, { $limit, $sort: { timestamp: -1 } }).then(({ data }) => data);

it('gives thirty days of moods and stresses that agree with each other, and one state of the market', async () => {
  const [[market], moods, stresses] = await Promise.all([
    newest('insights/global', 30),
    newest('insights/fear-and-greed', 30),
    newest('insights/crypto-stress-index', 30),
  ]);
  expect(market.marketCap).toBeGreaterThan(market.volume);
  // The record bears the start of its five minutes, so it may be nearly that old already; ten
  // leave room for a late refresh.
  expect(Date.now() - Date.parse(market.timestamp)).toBeLessThan(10 * 60_000);
  expect([moods.length, stresses.length]).toEqual([30, 30]);
  for (const [index, before] of moods.slice(1).entries()) {
    // Newest first, `slice(1)` shifts the list by one: `before` is the record of the day before
    // `moods[index]`.
    expect(moods[index].yesterday).toEqual(before.now);
  }
  for (const [index, before] of stresses.slice(1).entries()) {
    expect(stresses[index].previousScore).toBe(before.score);
    expect(before.band).toBe(bandOf(before.score));
  }
});

it('brings ten stories of each kind, the newest first, none from the future', async () => {
  for (const newsType of ['trending', 'latest', 'bullish', 'bearish']) {
    const { data } = await demo.call('find', 'insights/news', {
      newsType,
      $limit: 10,
      $sort: { feedDate: -1 },
    });
    const dates = data.map(({ feedDate }: { feedDate: string }) => feedDate);
    expect(dates).toHaveLength(10);
    // ISO times in UTC sort as text in the order of time, so no parsing is needed.
    expect(dates).toEqual([...dates].sort().reverse());
    expect(dates[0] < new Date().toISOString()).toBe(true);
  }
});

it('knows a rate for every display currency', async () => {
  const { data } = await demo.call('find', 'currencies', { $sort: { timestamp: -1 }, $limit: 1 });
  const rates = Object.fromEntries(
    data[0].fiats.map(({ name, rate }: { name: string; rate: number }) => [name, rate]),
  );
  expect(Object.keys(rates).length).toBeGreaterThanOrEqual(32);
  expect(rates).toMatchObject({ USD: 1 });
});
