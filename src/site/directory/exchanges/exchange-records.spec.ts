/*
 * Checks the texts and lists made from a back end record at their edges: versions with and without
 * a "v", emulated and null capabilities, fees of zero, and keys that cannot be limited.
 */
import type { Marketplace } from '../../../records/exchange';
import { capabilitiesOf, humanizeCap, pageOf, questionsOf } from './exchange-records';

/**
 * Fills what the type requires, so that a case names only what it tests; fields come last and
 * override.
 */
const market = (fields: Partial<Marketplace>): Marketplace => ({
  _id: '1',
  alias: 'x',
  name: 'X',
  urls: {},
  ...fields,
});

it.each([
  ['v5', 'API v5'],
  ['5', 'API v5'],
  [undefined, '—'],
])('shows version %s as %s', (version, text) => {
  expect(pageOf(market({ version })).founded).toBe(text);
});

it('sorts what an exchange can do into there and missing', () => {
  const { supportedCapabilities, unsupportedCapabilities, tradingFeatures } = capabilitiesOf(
    market({ has: { fetchTicker: 'emulated', fetchTrades: false, fetchOHLCV: true, spot: null } }),
  );
  expect(supportedCapabilities).toEqual(['fetchOHLCV', 'fetchTicker']);
  // The 15 key capabilities less the two above; fetchTrades counts here because it is false.
  expect(unsupportedCapabilities).toHaveLength(13);
  // The null of spot is neither a boolean nor "emulated", so it is left out, and the false entry
  // comes last.
  expect(tradingFeatures.map(({ label }) => label)).toEqual([
    'Fetch O H L C V',
    'Fetch Ticker',
    'Fetch Trades',
  ]);
  expect(humanizeCap('createOrder')).toBe('Create Order');
});

it.each([
  [{ maker: 0.001, taker: 0.002 }, 'Maker fee: 0.10%, Taker fee: 0.20%.'],
  [{ maker: 0, taker: 0 }, 'Maker fee: 0.00%, Taker fee: 0.00%.'],
  [undefined, 'Please check the exchange website'],
])('answers the question about fees of %o', (trading, answer) => {
  // Answers are picked by position, here and in the next test, so reordering the questions breaks
  // both.
  expect(questionsOf(pageOf(market({ fees: { trading } })))[2].answer).toContain(answer);
});

it.each([
  [{ apiKey: true, secret: true }, /never to withdraw\. Then/],
  [{ apiKey: true, login: true }, /never to withdraw\..*login and password/],
  [{ privateKey: true }, /^X asks for a private key/],
])('promises no limits that keys of %o lack', (requiredCredentials, answer) => {
  expect(questionsOf(pageOf(market({ requiredCredentials })))[3].answer).toMatch(answer);
});
