import { expect, it } from 'vitest';
import { rangesFor } from './candles.ts';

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
