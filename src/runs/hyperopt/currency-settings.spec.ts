/*
 * Checks how amounts are chosen per currency and that unreadable stored settings give an empty
 * record.
 */
import { readCurrencySettings, stakeOf, valuesFor } from './currency-settings';

it('fills in what was entered last for a currency, else what suits one of its kind', () => {
  // Stake 7 and wallet 9 belong to the former currency and must not carry over; 2 trades and 40
  // epochs do.
  const form = { stake_amount: 7, max_open_trades: 2, dry_run_wallet: 9, epochs: 40 };
  expect(valuesFor('BTC', undefined, form)).toEqual({ ...form, stake_amount: 0.025, dry_run_wallet: 1 });
  expect(valuesFor('USDC', undefined, form)).toEqual({ ...form, stake_amount: 100, dry_run_wallet: 1000 });
  // The stake of 0 is kept as entered, while the null wallet becomes 1.
  const entry = { stake_amount: 0, max_open_trades: 4, dry_run_wallet: null, epochs: 300 };
  expect(valuesFor('ETH', entry, form)).toEqual({ ...entry, dry_run_wallet: 1 });
});

// 350 USDT gives way to 100, and "unlimited" is no number, so 0.025 is used.
it.each([
  ['USDT', 350, 100],
  ['BTC', 0.01, 0.01],
  ['BTC', 'unlimited', 0.025],
])('stakes in %s, for a trader that stakes %s, %s', (currency, stake_amount, stake) => {
  expect(stakeOf({ stake_amount }, currency)).toBe(stake);
});

// The last three are valid JSON but no record of settings.
it.each(['not json', '[1]', 'null', '7'])('starts anew when %s is stored', (text) => {
  localStorage.setItem('research.settingsPerCurrency', text);
  expect(readCurrencySettings()).toEqual({});
  localStorage.clear();
});
