/*
 * Checks that prices in money are converted to the user's currency while those in coins keep their
 * own.
 */
import { Money } from '../../core/currency/money';
import { formatPrice, priceScale } from './price';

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
  // For DOGE, 0.16 times 0.5 is 0.08, of size -2, hence 3 + 2 = 5 decimals.
  const { rate, currency } = priceScale(pair, euros);
  expect(formatPrice(price * rate, currency)).toBe(text);
});
