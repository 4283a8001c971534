/*
 * Runs TraderEditor against a stub TraderPage whose trader signal plays the stored record. The
 * editor fills its form in an effect, so TestBed.tick() has to come before edit mode is switched
 * on: an editor in edit mode no longer follows the record. The saving tests replace changeTrader,
 * to decide when an answer comes and on which record the changes are worked out. Every test ends
 * with leave().
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BackendService } from '../../core/backend/backend.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { Money } from '../../core/currency/money';
import { NoticesService } from '../../core/notices/notices.service';
import { TradersService } from '../../core/traders/traders.service';
import { leave, provideApp, signIn } from '../../testing/app';
import type { Trader } from '../../records/trader';
import { TraderEditor } from './trader-editor';
import { TraderPage } from './trader-page';

it('never saves an amount typed during a save for the money that another window has chosen meanwhile', async () => {
  let stored = { _id: 'a', name: 'A', dry_run: true, stake_currency: 'USDT', stake_amount: '100' } as Trader;
  const notices = { done: vi.fn(), refused: vi.fn() };
  provideApp(
    TraderEditor,
    { provide: TraderPage, useValue: { id: 'a', trader: signal(stored) } },
    { provide: NoticesService, useValue: notices },
  );
  const editor = TestBed.inject(TraderEditor);
  // Waits one microtask before calling changesOf, so what the test does right after updateTrader()
  // happens before the changes are worked out, as if another window had been quicker.
  vi.spyOn(TestBed.inject(TradersService), 'changeTrader').mockImplementation(async (_id, changesOf) => {
    await Promise.resolve();
    return (stored = { ...stored, ...changesOf(stored) });
  });
  TestBed.tick();
  editor.toggleEditMode(true);

  const { name, stake_amount: amount } = editor.traderForm.controls;
  name.setValue('B');
  const saving = editor.updateTrader();
  amount.setValue('5000');
  // setValue alone leaves a control pristine; typing by a user makes it dirty too.
  amount.markAsDirty();
  // The first save read the form before this, with the stake still at 100. Its stake is unedited,
  // so it sends no stake and passes, although dry_run is now false in the record.
  stored = { ...stored, dry_run: false };
  await saving;
  expect(stored).toMatchObject({ name: 'B', dry_run: false, stake_amount: '100' });

  // The form now holds 5000 against 100 at the last save, and the record's dry_run is false where
  // the editor last saw true. Both differ, so the save is refused and the amount stays 100.
  await editor.updateTrader();
  expect(notices.refused).toHaveBeenCalledOnce();
  expect(stored).toMatchObject({ dry_run: false, stake_amount: '100' });
  leave();
});

it('keeps what is typed after a double click on the choice of an account', async () => {
  const trader = { _id: 'a', name: 'A' } as Trader;
  const page = { id: 'a', trader: signal(trader), getExchangeByAlias: () => ({ name: 'Kraken' }) };
  provideApp(TraderEditor, { provide: TraderPage, useValue: page });
  const editor = TestBed.inject(TraderEditor);
  const answers: (() => void)[] = [];
  vi.spyOn(TestBed.inject(TradersService), 'changeTrader').mockImplementation(
    (_id, changesOf) =>
      new Promise((resolve) => answers.push(() => resolve({ ...trader, ...changesOf(trader) }))),
  );
  // The second call finds updating set and returns without asking the store, so answers holds a
  // single entry.
  const choices = [editor.selectWhichExchange('k'), editor.selectWhichExchange('k')];
  answers.shift()!();
  await choices[0];
  const { name } = editor.traderForm.controls;
  expect(name.value).toBe('Kraken');
  name.setValue('First steps');
  // Empty as long as the second call is ignored; a second request would be answered here and fill
  // the form with "Kraken" again.
  for (const answer of answers) answer();
  await choices[1];
  expect(name.value).toBe('First steps');
  leave();
});

it('offers the newest strategies and the one in use, and finds all others', async () => {
  const page = { id: 'a', trader: signal({ _id: 'a', name: 'A' } as Trader) };
  provideApp(TraderEditor, { provide: TraderPage, useValue: page });
  await signIn();
  const service = TestBed.inject(BackendService).app.service('strategies');
  const made: { _id: string }[] = [];
  // Created one after the other, so that the highest number is the newest.
  for (let n = 1; n <= 23; n++) made.push(await service.create({ name: `Plan ${n}` }));
  const [first, second] = made;
  page.trader.set({ ...page.trader(), strategyId: first._id, strategy: { _id: first._id, name: 'Plan 1' } });

  const editor = TestBed.inject(TraderEditor);
  const offered = () => editor.getFilteredStrategies().map(({ name }) => name);
  TestBed.tick();
  expect(editor.getSelectedStrategyName()).toBe('Plan 1'); // before any list is there
  await expect.poll(offered).toHaveLength(21);
  // The 20 newest run from Plan 23 down to Plan 4; Plan 1 is the 21st, added because the trader
  // uses it.
  expect([offered().at(0), ...offered().slice(-2)]).toEqual(['Plan 23', 'Plan 4', 'Plan 1']);

  editor.strategySearch.set(' plan 2');
  // The search ignores case and outer spaces, and reaches Plan 2, which is too old for the
  // unsearched list.
  expect(offered()).toEqual(['Plan 23', 'Plan 22', 'Plan 21', 'Plan 20', 'Plan 2']);
  editor.selectStrategy(second._id);
  editor.strategySearch.set('');
  expect(editor.getSelectedStrategyName()).toBe('Plan 2');
  expect(offered().slice(-2)).toEqual(['Plan 2', 'Plan 1']); // the saved one can be taken again
  leave();
});

it('keeps the worth of what is in another currency then, but not of a stake that has just been typed', async () => {
  const stake = { stake_currency: 'USDT', stake_amount: '333.33', dry_run_wallet: 2500 };
  const trader = { _id: 'a', name: 'A', ...stake } as Trader;
  provideApp(TraderEditor, { provide: TraderPage, useValue: { id: 'a', trader: signal(trader) } });
  // Units per dollar: 333.33 / 99,000 gives 0.00336697 BTC, and 2500 / 99,000 gives 0.02525253,
  // both cut to eight decimals.
  const rates = new Map([
    ['USD', 1],
    ['BTC', 1 / 99_000],
  ]);
  vi.spyOn(TestBed.inject(CurrencyService), 'money').mockReturnValue(new Money('EUR', rates));
  const editor = TestBed.inject(TraderEditor);
  TestBed.tick();
  editor.toggleEditMode(true);
  const shown = () => {
    const { stake_currency, stake_amount, dry_run_wallet } = editor.values();
    return { stake_currency, stake_amount, dry_run_wallet };
  };
  // Marks the field dirty as well, because selectStakeCurrency treats pristine and typed amounts
  // differently.
  const type = (field: 'stake_amount' | 'dry_run_wallet', text: string) => {
    editor.traderForm.controls[field].setValue(text);
    editor.traderForm.controls[field].markAsDirty();
  };

  editor.selectStakeCurrency('BTC');
  expect(shown()).toEqual({ stake_currency: 'BTC', stake_amount: 0.00336697, dry_run_wallet: 0.02525253 });
  editor.selectStakeCurrency('XRP'); // without a rate
  editor.selectStakeCurrency('USDT');
  // Pristine amounts are reckoned from what the form was filled with, so the detour over XRP costs
  // nothing and the stake is even the same text again.
  expect(shown()).toEqual(stake);

  type('stake_amount', '0.01');
  editor.selectStakeCurrency('BTC');
  type('dry_run_wallet', '0.5');
  editor.selectStakeCurrency('USDT');
  // The typed stake keeps its 0.01 through both changes. The typed wallet is converted from the
  // currency chosen at that time: 0.5 BTC * 99,000 = 49,500.
  expect(shown()).toEqual({ stake_currency: 'USDT', stake_amount: '0.01', dry_run_wallet: 49_500 });
  editor.selectStakeCurrency('XRP');
  expect(shown()).toEqual({ stake_currency: 'XRP', stake_amount: '0.01', dry_run_wallet: 49_500 });
  leave();
});
