import { expect, it } from 'vitest';
import { coinsIn, hear, isCoin, isNegated, periodIn, takeNames } from './hearing.ts';

it('takes names out, the longest first, and only where they are whole words', () => {
  const records = ['Day trader', 'RSI dip', 'RSI dip 2', 'C++ (old)', ' '].map((name) => ({ name }));
  const { named, rest } = takeNames(
    "Is day trader's week better than RSI dip 2 or C++ (old)? I like RSI dips.",
    records,
  );
  expect(named.map(({ name }) => name)).toEqual(['Day trader', 'RSI dip 2', 'C++ (old)']);
  expect(rest).toBe("Is it's week better than it or it? I like RSI dips.");
});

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

it.each([
  ['How much did it lose today?', 1],
  ['Profit of the last 24 hours', 1],
  ['How was this week?', 7],
  ['What came in over the past three months?', 90],
  ['profit last 30 days pls', 30],
  ['How much has it made since it began?', Infinity],
  ['How much yesterday?', 'yesterday'],
  ['Why did it lose in November?', 'in November'],
  ['Why did it fall last Monday?', 'last Monday'],
  ['What was my profit 2 days ago?', '2 days ago'],
  ['How much since yesterday?', undefined],
  ['How much does it make per day?', undefined],
])('"%s" speaks of %s', (text, expected) => {
  const period = periodIn(text);
  expect(period?.days ?? period?.said).toBe(expected);
});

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
  const { named, period } = hear('How is Alpha today? '.repeat(99), [{ name: 'Alpha' }]);
  expect([named, period]).toEqual([[], undefined]);
});
