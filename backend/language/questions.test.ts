/*
 * Feeds short English sentences to the functions that find names, coins, denials and periods, and
 * compares the results with fixed expectations. Records are bare objects with a name, all that
 * their type asks for. Only the test of periods replaces the clock, and it puts the real one back.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { clockTime } from '../../src/records/calendar.ts';
import { coinsIn, isCoin, takeNames } from './names.ts';
import { hear, isNegated } from './questions.ts';
import { periodsIn } from './times.ts';

it('takes names out, the longest first, and only where they are whole words', () => {
  // Both RSI names fit at the same place, and taking the shorter one would leave a stray 2. The
  // last two try regex characters and a blank name, which must match nothing.
  const records = ['Day trader', 'RSI dip', 'RSI dip 2', 'C++ (old)', ' '].map((name) => ({ name }));
  const { named, rest } = takeNames(
    "Is day trader's week better than RSI dip 2 or C++ (old)? I like RSI dips.",
    records,
  );
  expect(named.map(({ name }) => name)).toEqual(['Day trader', 'RSI dip 2', 'C++ (old)']);
  expect(rest).toBe("Is it's week better than it or it? I like RSI dips.");
});

// The first word of a name, its last or its last two are enough. "Dip buyer" means the Binance
// record, as this longer match is taken before the "buyer" that two records share; "wider stop" is
// in the middle of a name and finds nothing.
it.each([
  ['how is kraken', 'Kraken, for more bitcoin'],
  ["what's kraken's profit", 'Kraken, for more bitcoin'],
  ['and the dip buyer?', 'Binance dip buyer'],
  ['kraken or the scalper', 'Kraken, for more bitcoin + Weekend scalper'],
  ['which one has the wider stop', ''],
  ['what do I make per day', ''],
])('"%s" names %s', (text, expected) => {
  const records = [
    'Binance dip buyer',
    'RSI buyer',
    'Kraken, for more bitcoin',
    'Weekend scalper',
    'Squeeze with a wider stop, more patience',
  ].map((name) => ({ name }));
  const names = hear(text, records).named.map(({ name }) => name);
  expect(names.join(' + ')).toBe(expected);
});

it.each([
  ["Don't add a stop", true],
  ['dont make it safer', true],
  ['A strategy without RSI', true],
  ['Note the knot: another stop', false],
])('"%s" denies something: %s', (text, expected) => {
  expect(isNegated(text)).toBe(expected);
});

// The third and fourth columns are start and end on Berlin clocks. The end is exclusive, so "to
// Dec 5" gives 12-06 00:00; left out, it is now. "This morning" is recognised, but gets no limits.
it.each([
  ['How much did it lose today?', 'today', '12-16 00:00'],
  ['Profit of the last 24 hours', 'last 24 hours', '12-15 12:00'],
  ['How was this week?', 'this week', '12-14 00:00'],
  ['How much this month?', 'this month', '12-01 00:00'],
  ['And last week?', 'last week', '12-07 00:00', '12-14 00:00'],
  ['What came in over the past three months?', 'past three months', '09-16 12:00'],
  ['profit last 30 days pls', 'last 30 days', '11-16 12:00'],
  ['How much yesterday?', 'yesterday', '12-15 00:00', '12-16 00:00'],
  ['How much since yesterday?', 'since yesterday', '12-15 00:00'],
  ['Why did it lose in November?', 'in November', '11-01 00:00', '12-01 00:00'],
  ['Was March good?', 'March', '03-01 00:00', '04-01 00:00'],
  ['And since the 1st of December?', 'since the 1st of December', '12-01 00:00'],
  ['Why did it fall on Friday?', 'on Friday', '12-11 00:00', '12-12 00:00'],
  ['Last weekend', 'Last weekend', '12-12 00:00', '12-14 00:00'],
  ['Its result from Saturday to Sunday', 'Saturday to Sunday', '12-12 00:00', '12-14 00:00'],
  ['What did it make from Dec 1 to Dec 5?', 'Dec 1 to Dec 5', '12-01 00:00', '12-06 00:00'],
  ['How much has it made since it began?', 'since it began', '01-01 01:00'],
  ['How was this morning?', 'this morning', undefined, undefined],
  ['How much does it make per day, at 5%?', undefined],
  ['Will it rise tomorrow or next week?', undefined],
] as [string, string?, string?, string?][])(
  '"%s" speaks of "%s"',
  (text, said, from, to = from && '12-16 12:00') => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-16T12:00+01:00') });
    // Runs even when the expectation fails, so the fixed date can't leak into later tests.
    onTestFinished(() => void vi.useRealTimers());
    const [period] = periodsIn(text, 'Europe/Berlin');
    // Compares with undefined, so that a time of 0 is still shown, as 01-01 01:00 without its
    // year.
    const clock = (time?: number) =>
      time === undefined
        ? time
        : new Date(clockTime(time, 'Europe/Berlin')).toISOString().slice(5, 16).replace('T', ' ');
    expect([period?.said, clock(period?.from), clock(period?.to)]).toEqual([said, from, to]);
  },
);

it.each([
  ['Compare BTC and ethereum', ['BTC', 'ETH']],
  ['which dot is near the link?', []],
  ['NEAR or Cosmos?', ['NEAR', 'ATOM']],
  ['compare btc and eth for a long hold', ['BTC', 'ETH']],
  ['Near the top: sell everything?', []],
  ['Is Near a buy, is there optimism, etc?', ['NEAR']],
  ['should i buy dot now?', ['DOT']],
  ['Sell near the top, buy BTCUSDT', ['BTC']],
  ['The future of renewable energy', []],
])('finds the coins in "%s"', (query, coins) => {
  // Order doesn't count; the expected list is copied because sort changes an array in place.
  expect(coinsIn(query).sort()).toEqual([...coins].sort());
});

it.each([
  ['Solana', true],
  ['Link', true],
  ['Link up', false],
  ['Cash', false],
])('"%s" is called like a coin: %s', (name, expected) => {
  expect(isCoin(name)).toBe(expected);
});

it('takes nothing from what is too long for a question', () => {
  // 99 times 20 characters make 1980, over the limit of 1000, so an empty text is read instead.
  const { named, period } = hear('How is Alpha today? '.repeat(99), [{ name: 'Alpha' }]);
  expect([named, period]).toEqual([[], undefined]);
});
