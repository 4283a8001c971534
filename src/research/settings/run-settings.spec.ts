/*
 * Checks how the settings of a run are read from storage, exchanged with currencies and traders,
 * and turned into requests. The main concern is that an amount belongs to its currency: a change
 * of currency must bring remembered or usual amounts, never the old number.
 */
import {
  readOverrides,
  memoryWith,
  researchOptions,
  readOptions,
  searchOverrides,
  withCurrency,
  withFirstTrader,
  withTrader,
} from './run-settings';

/**
 * Reads storage on each call, so with nothing stored it gives the defaults: USDT, five minutes and
 * no amounts.
 */
const usual = () => readOverrides();
// Otherwise settings stored by one test would leak into the defaults of the next.
afterEach(() => localStorage.clear());

// A single text becomes a list of one, while an empty or unreadable value gives way to the
// default.
it.each([
  ['{"timeframe":"1h"}', ['1h']],
  ['{"timeframe":""}', ['5m']],
  ['{"timeframe":["1h","4h"]}', ['1h', '4h']],
  ['not json', ['5m']],
])('reads the intervals of %s', (stored, timeframe) => {
  localStorage.setItem('research.settingsOverrides', stored);
  expect(readOverrides()).toMatchObject({ timeframe, stake_currency: 'USDT' });
});

it('remembers what was set for each currency', () => {
  const dollars = {
    ...usual(),
    stake_amount: 35,
    dry_run_wallet: 500,
    max_open_trades: 4,
    timeframe: ['1h'],
  };
  const memory = memoryWith({}, dollars);
  const coins = withCurrency(dollars, 'BTC', memory);
  // Nothing is remembered for BTC, so its usual amounts stand in. The four open trades and the
  // interval are no amounts of money and carry over.
  expect(coins).toEqual({ ...dollars, stake_currency: 'BTC', stake_amount: 0.025, dry_run_wallet: 1 });
  // Back in USDT the memory decides, so the interval is "1h" again and not the "5m" set meanwhile.
  expect(withCurrency({ ...coins, timeframe: ['5m'] }, 'USDT', memory)).toEqual(dollars);
  // Neither the 35 nor the 500 set for USDT is carried over to another dollar currency.
  expect(withCurrency(dollars, 'usdc', memory)).toMatchObject({ stake_amount: 100, dry_run_wallet: 1000 });
});

it('lets the first trader fill what is empty, and a later one decide', () => {
  const trader = { stake_currency: 'USDT', stake_amount: '20', max_open_trades: 5, dry_run_wallet: 900 };
  // The trader holds its stake as the text "20", which is expected as a number.
  expect(withFirstTrader(usual(), trader, {})).toMatchObject({ stake_amount: 20, dry_run_wallet: 900 });
  expect(withFirstTrader({ ...usual(), stake_amount: 35 }, trader, {})).toMatchObject({ stake_amount: 35 });
  const euros = { ...trader, stake_currency: 'EUR', stake_amount: 'unlimited' };
  // "unlimited" is no number, so the usual 100 for EUR applies, not the 35 set in USDT. The wallet
  // of 900 is the trader's own.
  expect(withTrader({ ...usual(), stake_amount: 35 }, euros, {})).toMatchObject({
    stake_currency: 'EUR',
    stake_amount: 100,
    dry_run_wallet: 900,
  });
});

it('never takes an amount in bitcoin for one in dollars', () => {
  const trader = { stake_currency: 'BTC', stake_amount: '0.0025', dry_run_wallet: 1, max_open_trades: 3 };
  // The number of open trades is a count without a currency, so the 3 is taken even though the
  // amounts are not.
  expect(withFirstTrader(usual(), trader, {})).toMatchObject({
    stake_currency: 'USDT',
    stake_amount: 100,
    dry_run_wallet: 1000,
    max_open_trades: 3,
  });
});

it('asks for a session with what is set alone', () => {
  const { maxOpenTrades, ...options } = researchOptions(readOptions(), { ...usual(), stake_amount: 50 });
  expect(maxOpenTrades).toBeUndefined();
  expect(options).toEqual({
    strategyCount: 3,
    days: 7,
    maxRounds: 3,
    minReturnPct: 1,
    timeframe: '5m',
    stakeCurrency: 'USDT',
    stakeAmount: 50,
  });
});

it('searches with the settings as they are, unless none of the pairs is paid in their currency', () => {
  const settings = { ...usual(), stake_currency: 'BTC', stake_amount: 0.025, max_open_trades: 4 };
  const paidIn = (right: string) => ({ whitelist: [{ left: 'ETH', right }] });
  const asSet = { stake_currency: 'BTC', stake_amount: 0.025, max_open_trades: 4 };
  expect(searchOverrides(settings, paidIn('BTC'))).toEqual(asSet);
  expect(searchOverrides(settings, {})).toEqual(asSet);
  // The pairs are paid in USDT, so the stake of 0.025 set in BTC is dropped and only the count of
  // trades goes along.
  expect(searchOverrides(settings, paidIn('USDT'))).toEqual({ stake_currency: 'USDT', max_open_trades: 4 });
});
