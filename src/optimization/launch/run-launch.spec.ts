/*
 * Tests the launch amounts as plain functions, and what RunLaunch does through the form for a new
 * backtest. The form tests sign in, wait for the accounts to load and hand in strategies and
 * traders as inputs, so that the traders point to accounts that exist. Spies on the services show
 * what the form sends, or hold an answer back. Spies and stored preferences that matter while the
 * form is being created have to be set up before open().
 */
import { TestBed } from '@angular/core/testing';
import { DateTime } from 'luxon';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { BacktestService } from '../../runs';
import type { BacktestRun } from '../../records/run';
import type { Strategy } from '../../records/strategy';
import { DATE_FORMATS } from '../../kit/date/date-formats';
import { leave, provideApp, signIn } from '../../testing/app';
import type { Trader } from '../../records/trader';
import { BacktestPreflightService, type PreflightStatus } from '../new-backtest/backtest-preflight.service';
import { OptimizationBacktestCreateComponent } from '../new-backtest/optimization-backtest-create.component';
import { valuesFor, valuesOf } from './launch-amounts';

describe('amounts', () => {
  // BTC isn't a stable currency and gets 0.1 and 0.01. In the second row 0 open trades count as
  // none given and become 3, and 'usdc' is recognised despite its small letters. 'unlimited' is
  // not a number and gives way to 100, while the wallet of 50 stays. For ETH the saved stake of 7
  // goes before the trader's 3.
  it.each([
    [{ stake_currency: 'BTC' }, { max_open_trades: 3, dry_run_wallet: 0.1, stake_amount: 0.01 }],
    [
      { stake_currency: 'usdc', max_open_trades: 0 },
      { max_open_trades: 3, dry_run_wallet: 1000 },
    ],
    [
      { stake_amount: 'unlimited', dry_run_wallet: 50 },
      { stake_currency: 'USDT', stake_amount: 100, dry_run_wallet: 50 },
    ],
    [
      { stake_currency: 'ETH', stake_amount: 3 },
      { stake_amount: 7, fee: 0.2 },
    ],
  ])('of a trader with %o begin as %o', (trader, values) => {
    const saved = (currency: string) => (currency === 'ETH' ? { stake_amount: 7, fee: 0.2 } : undefined);
    expect(valuesOf(trader as Trader, saved)).toMatchObject(values);
  });

  it('change with the currency unless the user has typed them', () => {
    const usual = { dry_run_wallet: 0.1, stake_amount: 0.01 };
    // 100 is the usual stake of a stable currency, so it counts as untouched and becomes 0.01;
    // 5000 is no usual amount and stays.
    expect(valuesFor('ETH', { dry_run_wallet: 5000, stake_amount: 100 }, {})).toEqual({
      ...usual,
      dry_run_wallet: 5000,
    });
    // The trader's own amounts count as untouched too: 2500 and 350 give way to the usual ones in
    // ETH, and return with USDT, the trader's currency.
    const given = { dry_run_wallet: 2500, stake_amount: 350, stake_currency: 'USDT' };
    expect(valuesFor('ETH', given, { given })).toEqual(usual);
    expect(valuesFor('USDT', usual, { given })).toEqual({ dry_run_wallet: 2500, stake_amount: 350 });
  });
});

describe('the form of a new backtest', () => {
  beforeEach(() => provideApp(DATE_FORMATS));
  afterEach(leave);

  // The older one stands first, so that choosing 'new' at the start proves the sorting.
  const strategies = [
    { _id: 'old', name: 'Old', interval: '1h', updatedAt: '2026-01-01T00:00:00.000Z' },
    { _id: 'new', name: 'New', interval: '1h', updatedAt: '2026-02-01T00:00:00.000Z' },
  ] as Strategy[];

  async function open() {
    await signIn({ email: 'demo@zentaro.local', password: 'demo-Passw0rd' });
    const accounts = TestBed.inject(ExchangesService);
    TestBed.tick();
    // Two accounts are needed, since trader c has to use another one than a and b.
    await expect.poll(() => accounts.exchangesList().length).toBeGreaterThan(1);
    const [one, other] = accounts.exchangesList();
    const traders = [
      { _id: 'a', strategyId: 'new', exchangeId: one._id },
      { _id: 'b', strategyId: 'old', exchangeId: one._id },
      { _id: 'c', strategyId: 'old', exchangeId: other._id },
    ] as Trader[];
    const fixture = TestBed.createComponent(OptimizationBacktestCreateComponent);
    // Ticks after each input, so that the effects that follow from it have run before the next
    // step.
    const put = (input: string, value: unknown) => {
      fixture.componentRef.setInput(input, value);
      TestBed.tick();
    };
    put('strategies', strategies);
    put('traders', traders);
    return { fixture, form: fixture.componentInstance, put, traders, other };
  }

  it('keeps what was chosen when the lists change, and uses the account of that trader alone', async () => {
    const { form, put, traders, other } = await open();
    expect([form.selectedStrategy()?._id, form.trader()?._id]).toEqual(['new', 'a']);
    form.onStrategyChange('old');
    // Place 1 counts among the traders of 'old' only, which makes it c.
    form.selectWhichTrader(1);
    // Saves the amounts for USDT at once. The effect that fills in trader c runs later and finds
    // them there, so 42 outlasts it.
    form.form.controls.overrides.controls.stake_amount.setValue(42);
    const start = vi.spyOn(TestBed.inject(BacktestService), 'start').mockResolvedValue({} as BacktestRun);
    await form.start();
    // The account of c isn't there yet, and the form must wait for it instead of using that of the
    // earlier trader.
    expect(start).not.toHaveBeenCalled();

    // New objects with the same ids, so the choice can only be kept by id, not by identity.
    put(
      'traders',
      traders.map((trader) => ({ ...trader, running: true })),
    );
    put(
      'strategies',
      strategies.map((strategy) => ({ ...strategy, connected: true })),
    );
    await expect.poll(() => form.exchange()?._id).toBe(other._id);
    const tell = vi.spyOn(TestBed.inject(SnackBarService), 'open').mockResolvedValue({} as never);
    await form.start();
    // Leaves out the options and the dates; the latter depend on the present day.
    expect(start.mock.lastCall!.slice(0, 4)).toMatchObject([
      'c',
      other._id,
      'old',
      { stake_amount: 42, fee: 0.1 },
    ]);
    // The run has been started already, so this call must end before it reaches the service: one
    // call and one notice in all.
    await form.start();
    expect(start).toHaveBeenCalledOnce();
    expect(tell.mock.calls.map(([notice]) => notice)).toEqual(['Backtest execution started successfully!']);
  });

  it('checks what was chosen once, however often the trader trades', async () => {
    const check = vi.spyOn(TestBed.inject(BacktestPreflightService), 'checkReadiness');
    const { put, traders } = await open();
    await expect.poll(() => check.mock.calls.length).toBe(1);
    // Each trader is a new object but keeps its id, strategy and account, so there is nothing new
    // to check.
    put(
      'traders',
      traders.map((trader) => ({ ...trader, updatedAt: 'now' })),
    );
    await new Promise((resolve) => setTimeout(resolve, 600)); // a check waits for half a second
    expect(check).toHaveBeenCalledOnce();
  });

  it('checks dates of the user’s own when it is asked to', async () => {
    // Has to be stored before open(), because the constructor of RunLaunch reads it. The dates
    // then begin empty.
    localStorage.setItem('backtest_global_preferences', '{"timeRange":"custom"}');
    const check = vi.spyOn(TestBed.inject(BacktestPreflightService), 'checkReadiness');
    const { fixture, form } = await open();
    // Draws the page again and looks for the button anew each time, since it comes and goes;
    // undefined means that it isn't shown.
    const refresh = () => {
      fixture.detectChanges();
      const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
      return buttons.find((button) => button.textContent.includes('Refresh status'));
    };
    await expect.poll(() => form.exchange()).toBeTruthy();
    expect(refresh()).toBeUndefined();
    // The zone is fixed, so that the end of the day is 23:59:59.999 in UTC on any machine.
    const day = DateTime.fromISO('2026-12-01', { zone: 'utc' });
    form.form.patchValue({ start: day, end: day.endOf('day') });
    refresh()!.click();
    expect(check.mock.lastCall![0]).toMatchObject({ end: '2026-12-01T23:59:59.999Z' });
    await expect.poll(() => form.preflightStatus()).toBeTruthy();
    expect(refresh()).toBeUndefined(); // the panel has its own
  });

  it.each([
    ['strategy has no trader', []],
    ['trader has no account', [{ _id: 'd', strategyId: 'new' }]],
  ])('tells nothing of an earlier check when the %s', async (_case, others) => {
    // Taken out of the promise, so that the test decides when the check answers. It is assigned at
    // once, as a promise runs its function while it is being created.
    let answer!: (status: PreflightStatus) => void;
    const check = vi
      .spyOn(TestBed.inject(BacktestPreflightService), 'checkReadiness')
      .mockReturnValue(new Promise((resolve) => (answer = resolve)));
    const { form, put } = await open();
    await expect.poll(() => check.mock.calls.length).toBe(1);
    // Takes the chosen trader away while its check is still under way; the answer below then comes
    // too late.
    put('traders', others);
    answer({ ready: true, issues: [] });
    // Lets the waiting promise callbacks run first, so an answer that was kept by mistake would
    // show by now.
    await new Promise((resolve) => setTimeout(resolve));
    expect([form.checkingReadiness(), form.preflightStatus()]).toEqual([false, undefined]);
  });
});
