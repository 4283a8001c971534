import { expect, it } from 'vitest';
import { rangesFor, wholeDays } from './candles.ts';

it.each([
  ['Auckland in summer', '+13:00'],
  ['Tokyo', '+09:00'],
  ['London in winter', 'Z'],
  ['New York', '-05:00'],
  ['Honolulu', '-10:00'],
])('tests the days that were chosen in %s', (_, zone) => {
  const chosen = { start: `2026-12-01T00:00:00.000${zone}`, end: `2026-12-02T23:59:59.999${zone}` };
  expect(wholeDays(chosen)).toEqual({ from: Date.UTC(2026, 11, 1), to: Date.UTC(2026, 11, 3) });
});

it('tests no pair that the account excludes', () => {
  const [from, to] = ['2026-12-01T00:00:00.000Z', '2026-12-03T00:00:00.000Z'];
  const pairOf = (left: string) => ({ left, right: 'USDT' });
  const coins = ['BTC', 'ETH'];
  const exchange = {
    _id: '',
    whitelist: coins.map(pairOf),
    blacklist: [pairOf('ETH')],
    downloaded: { pairs: { '1h': coins.map((coin) => ({ key: `${coin}/USDT`, from, to })) } },
  };
  const wish = { from: Date.parse(from), to: Date.parse(to), timeframe: '1h' };
  const pairs = (currency: string) => [...rangesFor(exchange, { ...wish, currency }).keys()];
  expect([pairs('USDT'), pairs('EUR')]).toEqual([['BTC/USDT'], ['BTC/EUR', 'ETH/EUR']]);
});
