import { DisplayCurrencies, findCurrencies } from './currencies';

it.each([
  ['kr', ['DKK', 'KRW', 'NOK', 'PKR', 'SEK']], // by name or code, not by symbol: no CZK
  ['Dollar', ['AUD', 'CAD', 'HKD', 'NZD', 'SGD', 'TWD', 'USD']],
  ['new z', ['NZD']],
  ['', DisplayCurrencies.map(({ code }) => code)],
])('finds by "%s"', (text, codes) => {
  expect(findCurrencies(text).map(({ code }) => code)).toEqual(codes);
});
