/*
 * Tries the stores of runs and the hyperopt panel within the app that `provideApp` sets up. Tests
 * that need records sign in with the demo account; spies stand in where an answer has to be late,
 * fail or start no real run. The panel's tests share `open`, which hands over a panel whose first
 * trader and account are settled. Much arrives asynchronously, so they poll for a state before
 * they go on, and tick or detect changes after setting inputs.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import { StrategiesService } from '../core/strategies/strategies.service';
import { TradersService } from '../core/traders/traders.service';
import { DATE_FORMATS } from '../kit/date/date-formats';
import { leave, provideApp, signIn } from '../testing/app';
import { BacktestService } from './backtest.service';
import { HyperoptPanelComponent } from './hyperopt/hyperopt-panel.component';
import { HyperoptService } from './hyperopt.service';
import type { ExchangeAccount } from '../records/exchange';
import type { HyperoptRun } from '../records/run';

const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

beforeEach(() => provideApp(DATE_FORMATS));
afterEach(leave);

it('asks for a search with its epochs apart from what is overridden', async () => {
  const service = TestBed.inject(QueryService).service('strategies/hyperopt');
  const create = vi.spyOn(service, 'create').mockResolvedValue({});
  const [start, end] = [new Date(0), new Date(1)];
  // Each pair holds the epochs given and those sent: 0 and a missing number both come to 100,
  // while 300 stays.
  for (const [given, epochs] of [
    [300, 300],
    [0, 100],
    [undefined, 100],
  ]) {
    const overrides = { stake_amount: 5, epochs: given };
    await TestBed.inject(HyperoptService).start('t', 'e', 's', overrides, { eps: true }, start, end);
    expect(create).toHaveBeenLastCalledWith({
      traderId: 't',
      exchangeId: 'e',
      strategyId: 's',
      overrides: { stake_amount: 5 },
      options: { eps: true },
      epochs,
      function: 'SharpeHyperOptLoss',
      start,
      end,
      nonce: expect.any(String),
    });
  }
});

// Two loads overlap: the former is held open until the latter has published its runs, and only
// then fails. `getAll` calls `expect` before it waits, so the outcome of a load that was overtaken
// can be passed over.
it('tells nothing of a late failure once the runs of another strategy are there', async () => {
  const store = TestBed.inject(HyperoptService);
  let fail!: (reason: Error) => void;
  const find = vi.spyOn(store, 'findByStrategyId');
  // Hands the rejection out, so that the test decides when this load fails.
  find.mockReturnValueOnce(new Promise((_resolve, reject) => (fail = reject)));
  const late = store.getAll('former');
  find.mockResolvedValueOnce([]);
  await store.getAll('present');
  fail(new Error('Not today'));
  await late;
  expect(store.failure()).toBeFalsy();
});

it('shows no runs rather than those of another strategy when they cannot be loaded', async () => {
  await signIn(DEMO);
  const store = TestBed.inject(BacktestService);
  // The first run found names a strategy that has runs. The list is thus filled before the
  // failure; otherwise an empty one afterwards would prove nothing.
  const [{ _id }] = (await store.findByStrategyId('')).map(({ strategyId }) => ({ _id: strategyId }));
  expect(await firstValueFrom(await store.getAll(_id))).not.toEqual([]);
  vi.spyOn(TestBed.inject(QueryService).service('strategies/backtest'), 'find').mockRejectedValue(
    new Error('gone'),
  );
  expect(await firstValueFrom(await store.getAll('another'))).toEqual([]);
});

// `getById` turns only a 404 into undefined and throws any other failure, which would fail this
// test.
it('finds nothing where a run was deleted', async () => {
  await signIn(DEMO);
  expect(await TestBed.inject(BacktestService).getById('0'.repeat(24))).toBeUndefined();
});

describe('a panel for runs', () => {
  async function open() {
    await signIn(DEMO);
    const strategies = await TestBed.inject(StrategiesService).getAllStrategies();
    const traders = TestBed.inject(TradersService);
    TestBed.tick();
    // Tests switch to a second trader, so one alone would not do.
    await expect.poll(() => traders.tradersList().length).toBeGreaterThan(1);
    const fixture = TestBed.createComponent(HyperoptPanelComponent);
    const accounts = new Set<string>();
    // Keeps the first trader of each account and drops those without one. Any change of trader
    // then changes the account's id as well, which is how the tests notice that the new account
    // has come.
    const chosen = traders.tradersList().filter(({ exchangeId }) => {
      const isNew = !!exchangeId && !accounts.has(exchangeId);
      accounts.add(exchangeId!);
      return isNew;
    });
    fixture.componentRef.setInput('strategy', strategies[0]);
    fixture.componentRef.setInput('traders', chosen);
    const panel = fixture.componentInstance;
    panel.openPanel();
    await expect.poll(() => panel.exchange()?._id).toBe(chosen[0].exchangeId);
    return { fixture, panel, strategies, traders: chosen };
  }

  it('starts each run with the account of the trader that was chosen', async () => {
    const { panel, traders, strategies } = await open();
    const start = vi.spyOn(TestBed.inject(HyperoptService), 'start').mockResolvedValue({} as HyperoptRun);
    // The account of the second trader is still loading when the panel is first told to start, so
    // that call must come to nothing rather than use the former account.
    panel.selectWhichTrader({ value: 1 });
    await panel.start();
    expect(start).not.toHaveBeenCalled();
    await expect.poll(() => panel.exchange()?._id).toBe(traders[1].exchangeId);
    // Both calls are made before either has finished, and one run may come of them.
    await Promise.all([panel.start(), panel.start()]);
    expect(start).toHaveBeenCalledOnce(); // pressed twice
    expect(start.mock.lastCall!.slice(0, 3)).toEqual([
      traders[1]._id,
      traders[1].exchangeId,
      strategies[0]._id,
    ]);
  });

  it('offers a range that can be asked for, also where an account has no candles', async () => {
    const { panel, traders } = await open();
    const { start, end } = panel.hyperoptForm.controls;
    // Cuts the date off and leaves the time: "2024-05-01T00:00:00.000Z" becomes "T00:00:00.000Z".
    // A range has to run from the first to the last millisecond of its days in UTC.
    const times = () => [start, end].map(({ value }) => value?.toJSDate().toISOString().slice(10));
    const wholeDays = ['T00:00:00.000Z', 'T23:59:59.999Z'];
    panel.onTimeRangeChange('custom');
    expect(times()).toEqual(wholeDays);
    for (const [place, { exchangeId }] of traders.entries()) {
      // Emptied first, so that a start found later was set by the change of trader and isn't left
      // over.
      start.reset();
      panel.selectWhichTrader({ value: place });
      await expect.poll(() => panel.exchange()?._id).toBe(exchangeId);
      TestBed.tick();
      // `open` has chosen the first trader already; the checks begin with the first real change.
      if (!place) continue;
      expect(start.value?.toMillis()).toBeLessThan(end.value!.toMillis());
      expect(times()).toEqual(wholeDays);
    }
    expect(traders.length).toBeGreaterThan(1);
  });

  it('begins an own range with the candles of which those of the strategy are made', async () => {
    const { fixture, panel, strategies } = await open();
    panel.onTimeRangeChange('custom');
    // No candles are listed for 6h, so the start has to come from the 1h candles of the account.
    fixture.componentRef.setInput('strategy', { ...strategies[1], interval: '6h' });
    TestBed.tick();
    const first = panel.exchange()!.downloaded!.pairs!['1h'][0].from;
    expect(panel.candles()).toEqual([]);
    await expect.poll(() => panel.hyperoptForm.controls.start.value?.toISODate()).toBe(first.slice(0, 10));
  });

  it('begins an own range with the first candles, also where they come after their account', async () => {
    const accounts = TestBed.inject(QueryService).service('exchanges');
    const get = accounts.get.bind(accounts);
    const read = vi.spyOn(accounts, 'get');
    read.mockImplementation(async (id) => ({ ...(await get<ExchangeAccount>(id)), downloaded: undefined }));
    const { panel } = await open();
    panel.onTimeRangeChange('custom');
    // The real read has to be back before the account is asked for again, or its candles would be
    // missing once more.
    read.mockRestore();
    await TestBed.inject(QueryService).invalidate('exchanges');
    await expect.poll(() => panel.candles().length).toBeGreaterThan(0);
    TestBed.tick();
    const { start } = panel.hyperoptForm.getRawValue();
    expect(start?.toISODate()).toBe(panel.candles()[0].from.slice(0, 10));
  });

  it('tells that there are no runs only once it knows', async () => {
    const { fixture, panel } = await open();
    // Collects the means to answer each request, so that the list stays unknown until the test
    // gives one.
    const answers: ((runs: HyperoptRun[]) => void)[] = [];
    vi.spyOn(TestBed.inject(HyperoptService), 'findByStrategyId').mockImplementation(
      () => new Promise((resolve) => answers.push(resolve)),
    );
    panel.changeMode('history');
    fixture.detectChanges();
    expect(document.body.textContent).toContain('Results');
    expect(document.body.textContent).not.toContain('No executions yet');
    answers[0]([]);
    await expect.poll(() => document.body.textContent).toContain('No executions yet');
  });

  it.each([
    { mode: 'unfinished', read: 'getUnfinishedExecutions' },
    { mode: 'history', read: 'findByStrategyId' },
  ] as const)('says when its $mode could not be read, and reads it when asked again', async (sample) => {
    // Set on the prototype before the panel exists, so it holds for whichever instance the panel
    // is given.
    const find = vi.spyOn(HyperoptService.prototype, sample.read);
    find.mockRejectedValue(new Error('Not today'));
    const { fixture, panel } = await open();
    // Draws before it reads, so that each poll sees the present state.
    const text = () => (fixture.detectChanges(), document.body.textContent);
    panel.changeMode(sample.mode);
    await expect.poll(text).toContain('Not today');
    // Restored before the click, as the second attempt would fail like the first.
    find.mockRestore();
    [...document.querySelectorAll('button')]
      .find((button) => button.textContent.includes('Try again'))!
      .click();
    await expect.poll(text).not.toContain('Not today');
  });

  // Checked at once, without polling: an empty account id leaves nothing to wait for.
  it('says that a trader has lost its account, rather than wait for that', async () => {
    const { fixture, traders } = await open();
    fixture.componentRef.setInput('traders', [{ ...traders[0], exchangeId: '' }]);
    fixture.detectChanges();
    expect(document.body.textContent).toContain('This trader has no exchange account');
  });

  it('chooses anew for another strategy', async () => {
    const { fixture, panel, strategies, traders } = await open();
    panel.selectWhichTrader({ value: 1 });
    // While the panel is closed, another strategy leaves no trader chosen; opening it again takes
    // the first of the present list.
    panel.closePanel();
    fixture.componentRef.setInput('strategy', strategies[1]);
    fixture.componentRef.setInput('traders', [traders[0]]);
    TestBed.tick();
    expect(panel.trader()).toBeUndefined();
    panel.openPanel();
    TestBed.tick();
    expect(panel.trader()).toBe(traders[0]);
  });

  it('begins with what the trader has, not with what stood there before one was chosen', async () => {
    const { strategies, traders } = await open();
    // Forgets what the first panel may have stored, so that the second begins without remembered
    // entries.
    localStorage.clear();
    const fixture = TestBed.createComponent(HyperoptPanelComponent);
    fixture.componentRef.setInput('strategy', strategies[0]);
    const { overrides } = fixture.componentInstance.hyperoptForm.controls;
    // Entered before there are traders: the wallet and the number of open trades must then come
    // from the trader, while the epochs, which it doesn't set, stay at 200.
    overrides.patchValue({ epochs: 200 });
    fixture.componentRef.setInput('traders', traders);
    fixture.componentInstance.openPanel();
    TestBed.tick();
    const { dry_run_wallet, max_open_trades } = traders[0];
    expect(overrides.getRawValue()).toMatchObject({ dry_run_wallet, max_open_trades, epochs: 200 });
  });

  it('remembers what was entered for each stake currency', async () => {
    const { panel } = await open();
    const { overrides } = panel.hyperoptForm.controls;
    overrides.patchValue({ stake_amount: 250, epochs: 40 });
    const usdt = overrides.getRawValue();
    panel.onStakeCurrencyChange('BTC');
    // The amount of 250 isn't carried over to the other currency, but the 40 epochs are; going
    // back restores every entry.
    expect(overrides.getRawValue()).toMatchObject({ stake_currency: 'BTC', stake_amount: 0.025, epochs: 40 });
    panel.onStakeCurrencyChange('USDT');
    expect(overrides.getRawValue()).toEqual(usdt);
  });
});
