/*
 * Runs the exchange page against a signed-in demo user, through the services behind it rather than
 * by clicks. The helper openAccount sets up the app, opens the page for one account and hands back
 * the objects that the tests drive. Two lifetimes matter here: the page component and its filters
 * and download choice outlive a change of account, while the editor, imports and downloads are
 * fetched anew for each one. Answers arrive asynchronously, so the tests poll for a state before
 * they compare.
 */
import { DeferBlockBehavior, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { DateTime } from 'luxon';
import { QueryService } from '../../core/backend/query.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { UserService } from '../../core/session/user.service';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { leave, provideApp, signIn } from '../../testing/app';
import { ExchangeDetailsComponent } from './exchange-details.component';
import { ExchangeEditor } from './exchange-editor';
import { CandleDownloads } from './historical-data/candle-downloads';
import { DownloadChoice } from './historical-data/download-choice';
import { ExchangeImports } from './imports/exchange-imports';
import { LedgerFilters } from './imports/ledger-filters';
import { OpenExchangeComponent } from './open-exchange.component';

/** Opens the demo user's accounts by their names. */
async function openAccount(first: string) {
  // The page injects the list drawer when it is created, so something has to be provided; an empty
  // object does as long as no test closes the drawer.
  provideApp(provideRouter([{ path: ':id', component: ExchangeDetailsComponent }]), {
    provide: ListDrawerComponent,
    useValue: {},
  });
  // Deferred blocks stay at their placeholders, so the tabs after the first one render no content,
  // and the tests reach their state through the injector.
  TestBed.configureTestingModule({ deferBlockBehavior: DeferBlockBehavior.Manual }); // no charts
  await signIn({ email: 'demo@zentaro.local', password: 'demo-Passw0rd' });
  const store = TestBed.inject(ExchangesService);
  // Accounts are looked up by name below, and a list that is still empty would make that lookup
  // throw.
  await expect.poll(() => store.exchangesList().length).toBeGreaterThan(0);
  const harness = await RouterTestingHarness.create();
  const open = async (name: string) => {
    const { _id } = store.exchangesList().find((account) => account.name === name)!;
    await harness.navigateByUrl(_id);
    // Looked up after each navigation, because the page builds a new child for each account id; an
    // injector kept from before would still lead to the previous account.
    const { injector } = harness.fixture.debugElement.query(By.directive(OpenExchangeComponent));
    const editor = injector.get(ExchangeEditor);
    await expect.poll(() => editor.exchange()?.name).toBe(name);
    return { editor, imports: injector.get(ExchangeImports), downloads: injector.get(CandleDownloads) };
  };
  const opened = await open(first);
  const page = harness.fixture.debugElement.query(By.directive(ExchangeDetailsComponent));
  return { store, open, page, ...opened };
}

afterEach(leave);

it('forgets what was typed for one account when another one is opened', async () => {
  const { editor: first, open } = await openAccount('Binance');
  first.toggleEditMode(true);
  first.exchangeForm()!.patchValue({ name: 'Half typed', secret: 'half a secret' });
  const { editor } = await open('Bybit');
  expect(editor.editMode()).toBe(false);
  editor.toggleEditMode(true);
  expect(editor.exchangeForm()!.value).toMatchObject({ name: 'Bybit', which: 'bybit', secret: '' });
});

it('keeps what was typed after a cancel, also when a write has answered with the account', async () => {
  const { editor } = await openAccount('Binance');
  // Passes a copy of the account, as a write would answer with one. The editor compares the time
  // of the last change, not the object, so the second opening doesn't refill the fields.
  editor.toggleEditMode(true, { ...editor.exchange()! });
  editor.exchangeForm()!.patchValue({ secret: 'half a secret' });
  editor.toggleEditMode(false);
  editor.toggleEditMode(true);
  expect(editor.exchangeForm()!.value).toMatchObject({ secret: 'half a secret' });
});

it('follows the currency that another window chooses, with amounts that stay right', async () => {
  const { editor, page } = await openAccount('Binance');
  const [queries, users] = [TestBed.inject(QueryService), TestBed.inject(UserService)];
  // Gives NaN until the amount carries the wanted sign. NaN passes neither comparison below, so
  // polling goes on until the new currency is on the screen.
  const balance = (sign: string) => {
    TestBed.tick();
    const text: string = page.nativeElement.querySelector('exchange-overview dd').textContent;
    return text.trim().startsWith(sign) ? Number(text.replace(/[^\d.]/g, '')) : NaN;
  };
  const dollars = balance('$');
  const choose = async (displayCurrency: string) => {
    // Writes to the user record directly, not through this window's own currency setting, as a
    // choice made elsewhere would arrive.
    await queries.service('users').patch(users.user!._id, { displayCurrency });
    await queries.refetch('exchanges');
    await expect.poll(() => editor.exchange()!.balances!.currency).toBe(displayCurrency);
  };
  await choose('JPY');
  // The ratio proves that the amount was converted: if only the sign had changed, it would be 1.
  await expect.poll(() => balance('¥') / dollars).toBeGreaterThan(50);
  await choose('USD');
  await expect.poll(() => balance('$') / dollars).toBeCloseTo(1, 1);
});

it('finds the entries of the ledger that the filters ask for', async () => {
  const { open, page, imports } = await openAccount('Binance');
  const filters = page.injector.get(LedgerFilters);
  const { ledger } = imports;
  // The tick passes changed filters on before the state is polled; otherwise the rows of the
  // previous question could be taken for the answer. Values come back distinct and sorted, so the
  // order of rows doesn't matter.
  const shown = async (field: 'type' | 'currency' | 'direction') => {
    TestBed.tick();
    await expect.poll(() => ledger.loading() || ledger.outdated()).toBe(false);
    return [...new Set(ledger.data().map((entry) => entry[field]))].sort();
  };
  await shown('type');
  const all = ledger.total();

  // Page indexes start at 0, so this asks for entries 21 to 30.
  imports.onLedgerPageChange({ pageIndex: 2, pageSize: 10, length: all });
  await shown('type');
  expect(ledger.data()).toHaveLength(10);
  const [newest] = ledger.data();
  imports.onLedgerSortChange({ active: 'amount', direction: 'asc' });
  expect(imports.ledgerPageIndex()).toBe(2);
  imports.onLedgerSortChange({ active: 'datetime', direction: 'asc' });
  await shown('type');
  expect(ledger.data()[0].timestamp).toBeLessThan(newest.timestamp);

  filters.ledgerTypeFilter.set(['fee']);
  expect(await shown('type')).toEqual(['fee']);
  filters.ledgerTypeFilter.set(['fee', 'deposit']);
  // With ten rows to a page, one of the two types could fill it alone; a hundred leave room for
  // both.
  imports.onLedgerPageChange({ pageIndex: 0, pageSize: 100, length: all });
  expect(await shown('type')).toEqual(['deposit', 'fee']);
  filters.ledgerDirectionFilter.set('in');
  filters.ledgerCurrencyFilter.set('bt');
  expect(await shown('currency')).toEqual(['BTC']);
  // As a regular expression, a dot would match every currency; the empty result shows that it is
  // taken literally.
  filters.ledgerCurrencyFilter.set('.');
  expect(await shown('currency')).toEqual([]);
  imports.clearLedgerFilters();
  await shown('type');
  expect(ledger.total()).toBe(all);

  imports.onLedgerPageChange({ pageIndex: 5, pageSize: 25, length: all });
  expect((await open('Bybit')).imports.ledgerPageIndex()).toBe(0);
});

it('asks for the candles that are chosen, and says why there are none', async () => {
  const { store, page, downloads } = await openAccount('Kraken long-term');
  const choice = page.injector.get(DownloadChoice);
  // The spy only records and still calls the real method, so the download does take place.
  const asked = vi.spyOn(store, 'dataDownload');
  choice.toggleTimeframe('3d');
  choice.toggleTimeframe('1m');
  await downloads.dataDownload();
  // The default choice without 1m, which was toggled off, and with 3d at the end, since a newly
  // chosen timeframe is appended.
  const timeframes = ['5m', '30m', '2h', '6h', '12h', '1d', '1w', '3d'];
  expect(asked.mock.lastCall![2]).toEqual({ overrides: { timeframes } });
  expect(downloads.error()).toBe('');
  await expect.poll(() => downloads.downloads().at(0)?.finished).toBe(true);

  timeframes.forEach((timeframe) => choice.toggleTimeframe(timeframe));
  choice.onDateRangePresetChange('30', DateTime.now());
  // Switching to custom keeps the days that the 30-day preset has set, which the start date below
  // relies on.
  choice.onDateRangePresetChange('custom', DateTime.now());
  choice.downloadTimerangeEnd.set(null);
  const start = choice.downloadTimerangeStart()!;
  expect(Math.round(-start.diffNow('days').days)).toBe(30);
  // Thirty days ago plus a year lies about eleven months ahead, where no candles can exist.
  choice.downloadTimerangeStart.set(start.plus({ years: 1 }));
  await downloads.dataDownload();
  const timerange = `${start.plus({ years: 1 }).toFormat('yyyyMMdd')}-`;
  expect(asked.mock.lastCall![2]).toEqual({ overrides: { timerange } });
  expect(downloads.error()).toContain('no candles');
  expect(downloads.isDownloading()).toBe(false);

  choice.onDateRangePresetChange('', DateTime.now());
  // Needs no await: the method runs up to its request before it first yields, so the spy already
  // has the call.
  void downloads.dataDownload();
  expect(asked.mock.lastCall![2]).toEqual({});
});
