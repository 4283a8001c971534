/*
 * Takes the form through its round trip without a component: build it, fill it with a trader, read
 * back what a save would send. Validity is checked on a filled form, since a newly built one lacks
 * the required _id and name.
 */
import type { Trader } from '../../records/trader';
import { buildTraderForm, fillTraderForm, readTraderForm } from './trader-form';

const live: Trader = {
  _id: 'a',
  name: 'Live',
  strategyId: 's',
  dry_run: false,
  stake_currency: 'USDT',
  stake_amount: 600,
  fiat_display_currency: 'CHF',
  plugins: { number_assets: 5 } as Trader['plugins'],
};

it('begins each trader with the usual settings, and nothing of the one before', () => {
  const form = buildTraderForm();
  fillTraderForm(form, live, 'EUR');
  expect(readTraderForm(form)).toMatchObject({
    dry_run: false,
    fiat_display_currency: 'CHF',
    plugins: { number_assets: 5, refresh_period: 3 },
  });

  fillTraderForm(form, { _id: 'b', name: 'New' }, 'EUR');
  // Reading gives strategyId as undefined when none is chosen; the trip through JSON drops such
  // keys, as sending does.
  const sent = JSON.parse(JSON.stringify(readTraderForm(form)));
  expect(sent).toMatchObject({
    _id: 'b',
    dry_run: true,
    dry_run_wallet: 1,
    stake_amount: '0.025',
    fiat_display_currency: 'EUR',
    plugins: { number_assets: 30 },
  });
  expect(sent).not.toHaveProperty('strategyId');
});

// Number('') is 0 and therefore valid, while 'many' becomes NaN and fails the check for a finite
// number.
it.each([
  ['', true, 0],
  ['-1', true, -1],
  ['many', false, NaN],
])('reads "%s" in place of a number', (typed, valid, number) => {
  const form = buildTraderForm();
  fillTraderForm(form, live);
  form.controls.max_open_trades.setValue(typed);
  expect([form.valid, readTraderForm(form).max_open_trades]).toEqual([valid, number]);
});

it.each([
  ['name', ''],
  ['stake_amount', ''],
])('can not be saved with an empty %s', (field, value) => {
  const form = buildTraderForm();
  fillTraderForm(form, live);
  // Proves that the emptied field alone makes the form invalid.
  expect(form.valid).toBe(true);
  form.get(field)!.setValue(value);
  expect(form.valid).toBe(false);
});
