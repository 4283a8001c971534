/*
 * Checks which chips and facts a report yields, and that settings it doesn't mention are left out.
 */
import { chipsOf, runFacts } from './run-facts';

// Zero days give no chip, but zero trades do. A balance of 999.6 USDT is rounded to 1,000, while
// 0.4 BTC keeps its decimals.
it.each([
  [{ timeframe: '2h', backtest_days: 0, max_open_trades: 0 }, ['2h', '0 trades'], []],
  [
    { backtest_days: 7, starting_balance: 999.6, stake_currency: 'USDT', stake_amount: 100, stoploss: -0.1 },
    ['7d'],
    ['Stake 100 USDT', 'Balance 1,000 USDT', 'Stoploss -10.0%'],
  ],
  [{ starting_balance: 0.4, stake_currency: 'BTC' }, [], ['Stake — BTC', 'Balance 0.4 BTC']],
  [{ enable_protections: false }, [], ['Protections Off']],
  [
    { backtest_start_ts: Date.UTC(2026, 11, 1), backtest_end_ts: Date.UTC(2026, 11, 11) },
    [],
    ['Period 01 Dec 26 – 10 Dec 26'],
  ],
])('says under which settings %j was made', (report, chips, facts) => {
  expect(chipsOf(report)).toEqual(chips);
  expect(runFacts(report).map(({ label, value }) => `${label} ${value}`)).toEqual(facts);
});
