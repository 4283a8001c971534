import { formatAmount } from './format-money';
import { Money } from './money';

const RATES = new Map([
  ['USD', 1],
  ['EUR', 0.9],
  ['JPY', 150],
]);

/** A no-break space stands between a code and its amount. */
const plain = (text: string) => text.replace('\u00a0', ' ');

it.each([
  // For somebody who thinks in euros.
  { in: 'EUR', amount: 100, from: 'USD', text: '€90.00' },
  { in: 'EUR', amount: 1234.5, from: 'EUR', text: '€1,234.50' },
  { in: 'EUR', amount: 15_000, from: 'JPY', text: '€90.00' },
  { in: 'EUR', amount: 0.004, from: 'USD', text: '€0.003600' },
  { in: 'EUR', amount: -0.005, from: 'EUR', text: '-€0.005000' },
  // Stable coins stand for a dollar.
  { in: 'JPY', amount: 12, from: 'USDT', text: '¥1,800.00' },
  // An unknown rate isn't 1: the amount stays what it is, and keeps its own sign.
  { in: 'EUR', amount: 0.0071, from: 'BTC', text: 'BTC 0.0071' },
  { in: 'EUR', amount: 12, from: 'CHF', text: 'CHF 12.00' },
  { in: 'CHF', amount: 12, from: 'USD', text: '$12.00' },
  // Nothing is nothing in every currency.
  { in: 'EUR', amount: 0, from: 'BTC', text: '€0.00' },
  { in: 'BTC', amount: 0.087_04, from: 'BTC', text: 'BTC 0.08704' },
  { in: 'EUR', amount: NaN, from: 'USD', text: '—' },
  { in: 'EUR', amount: undefined, from: 'USD', text: '—' },
])('writes $amount $from as "$text" for a user with $in', ({ in: currency, amount, from, text }) => {
  expect(plain(new Money(currency, RATES).format(amount, from))).toBe(text);
});

it('tells what is worth nothing from what it can not value', () => {
  const money = new Money('EUR', RATES);
  expect([money.worth(10), money.worth(9, 'EUR', 'JPY'), money.worth(0, 'BTC')]).toEqual([9, 1500, 0]);
  expect([money.worth(1, 'BTC'), money.worth(1, 'USD', 'BTC'), money.worth(undefined)]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});

it('learns the rate of a currency from an amount in two, and a fresher one of a coin', () => {
  const money = new Money('EUR', RATES)
    .knowing('BTC', 90_000, 'EUR')
    .knowing('USDT', 0.5, 'LTC') // what a bot tells that stakes dollars and reports in coins
    .knowing('EUR', 7, 'USD'); // the exchange rates know better
  const inDollars = ['BTC', 'LTC', 'EUR'].map((currency) => money.worth(0.9, currency, 'USD')!.toFixed(2));
  expect(inDollars).toEqual(['90000.00', '1.80', '1.00']);
  expect(money.knowing('BTC', 45_000, 'EUR').format(1, 'BTC')).toBe('€45,000.00');
});

it('gives coins the decimals that they need, or as many as a screen has room for', () => {
  expect([
    formatAmount(3500, 'USDT'),
    formatAmount(0.123_456_789, 'BTC'),
    formatAmount(0.123_456_789, 'BTC', 6),
    formatAmount(0.0043, 'USDT', 6),
  ]).toEqual(['3,500.00', '0.12345679', '0.123457', '0.0043']);
});
