import { Money } from '../../core/currency/money';
import type { TaggedTrade } from '../dashboard.record';
import { formatPrice, priceScale } from './price';
import { tradeMarkers } from './trade-markers';

const euros = new Money(
  'EUR',
  new Map([
    ['EUR', 0.5],
    ['USD', 1],
  ]),
);

it.each([
  ['BTC/USDT', 90_000.5, '€45,000.25'],
  ['DOGE/USDT', 0.16, '€0.08000'],
  ['BTC/EUR', 45_000, '€45,000.00'],
  // Not money, and so not to be converted.
  ['ETH/BTC', 0.0312, 'BTC\u00a00.03120'],
])('writes the price of %s as people pay it', (pair, price, text) => {
  const { rate, currency } = priceScale(pair, euros);
  expect(formatPrice(price * rate, currency)).toBe(text);
});

it('marks where trades in the pair began and ended since the first candle', () => {
  const trade = { pair: 'BTC/USDT', open_timestamp: 5, open_rate: 100 } as TaggedTrade;
  const trades = [
    trade,
    { ...trade, open_timestamp: 1, close_timestamp: 6, close_rate: 110 },
    { ...trade, pair: 'btc/usdt' },
  ] as TaggedTrade[];
  expect(tradeMarkers(trades, 'BTC/USDT', 2)).toEqual([
    { x: 5, y: 100, side: 'buy' },
    { x: 6, y: 110, side: 'sell' },
  ]);
});
