/*
 * Checks which pairs rangesFor picks for a test from the candles that an account has stored. Each
 * test builds a small account, asks with the shared two-day wish and compares the keys of the
 * resulting map, which are the pairs to trade and not those stored.
 */
import { expect, it } from 'vitest';
import type { Trader } from '../../src/records/trader.ts';
import { rangesFor } from './candles.ts';

const [from, to] = ['2026-12-01T00:00:00.000Z', '2026-12-03T00:00:00.000Z'];
const wish = { from: Date.parse(from), to: Date.parse(to), timeframe: '1h' };

it('tests no pair that the account excludes', () => {
  const pairOf = (left: string) => ({ left, right: 'USDT' });
  const coins = ['BTC', 'ETH'];
  const exchange = {
    _id: '',
    whitelist: coins.map(pairOf),
    blacklist: [pairOf('ETH')],
    downloaded: { pairs: { '1h': coins.map((coin) => ({ key: `${coin}/USDT`, from, to })) } },
  };
  const pairs = (currency: string) => [...rangesFor(exchange, { ...wish, currency }).keys()];
  // The exclusion holds for the traded pair: ETH/USDT is on the blacklist, but the same stored
  // candles still serve as ETH/EUR.
  expect([pairs('USDT'), pairs('EUR')]).toEqual([['BTC/USDT'], ['BTC/EUR', 'ETH/EUR']]);
});

it('tests the listed pairs of the currency, though only candles in another one are stored', () => {
  const whitelist = ['DOGE/USDT', 'ETH/USDT', 'ETH/BTC'].map((pair) => {
    const [left = '', right = ''] = pair.split('/');
    return { left, right };
  });
  const stored = ['DOGE/USDT', 'ETH/USDT'].map((key) => ({ key, from, to }));
  const exchange = { _id: '', whitelist, downloaded: { pairs: { '1h': stored } } };
  // Both stored ranges could stand for a pair in BTC, but of DOGE/BTC and ETH/BTC just the second
  // is listed.
  expect([...rangesFor(exchange, { ...wish, currency: 'BTC' }).keys()]).toEqual(['ETH/BTC']);
});

it.each([
  [['BTC', 'USDC', 'PEPE'], ['BTC']],
  [['PEPE'], ['PEPE']],
])('of the stored %j, a trader tests %j: what passes its own filters, if anything does', (stored, tested) => {
  const ranges = stored.map((coin) => ({ key: `${coin}/USDT`, from, to }));
  // Without a whitelist, the trader's filter decides. It drops PEPE beside BTC, but is skipped
  // where PEPE is all there is.
  const exchange = { _id: '', downloaded: { pairs: { '1h': ranges } } };
  const trader = { _id: '', name: '', plugins: { ignoreLowValue: true } } as Trader;
  const pairs = rangesFor(exchange, { ...wish, currency: 'USDT', trader });
  expect([...pairs.keys()]).toEqual(tested.map((coin) => `${coin}/USDT`));
});

it.each([
  ['6h', '1h'],
  ['8h', '4h'],
  ['4h', '4h'],
  ['30m', undefined],
])('makes candles of %s of the stored ones of %s', (timeframe, used) => {
  // Each key names its own interval, so the result shows which list was used. 6h can't be made of
  // 4h candles, hence 1h.
  const pairs = { '1h': [{ key: '1h/USDT', from, to }], '4h': [{ key: '4h/USDT', from, to }], '1d': [] };
  const tested = rangesFor({ _id: '', downloaded: { pairs } }, { ...wish, timeframe, currency: 'USDT' });
  expect([...tested.keys()]).toEqual(used ? [`${used}/USDT`] : []);
});
