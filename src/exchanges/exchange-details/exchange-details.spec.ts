import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { DateTime } from 'luxon';
import { BehaviorSubject } from 'rxjs';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { leave, provideApp, signIn } from '../../testing/app';
import { ExchangeEditor } from './exchange-editor';
import { CandleDownloads } from './historical-data/candle-downloads';
import { ExchangeImports } from './imports/exchange-imports';

/** Opens the demo user's accounts by their names. */
async function openAccount(first: string) {
  const route = new BehaviorSubject(convertToParamMap({}));
  provideApp(ExchangeEditor, ExchangeImports, CandleDownloads, {
    provide: ActivatedRoute,
    useValue: { paramMap: route },
  });
  await signIn({ email: 'demo@zentaro.local', password: 'demo-Passw0rd' });
  const editor = TestBed.inject(ExchangeEditor);
  const store = TestBed.inject(ExchangesService);
  await expect.poll(() => store.exchangesList().length).toBeGreaterThan(0);
  const open = async (name: string) => {
    const { _id: id } = store.exchangesList().find((account) => account.name === name)!;
    route.next(convertToParamMap({ id }));
    await expect.poll(() => editor.exchange()?.name).toBe(name);
  };
  await open(first);
  return { editor, store, open };
}

afterEach(leave);

it('forgets what was typed for one account when another one is opened', async () => {
  const { editor, open } = await openAccount('Binance');
  editor.toggleEditMode(true);
  editor.exchangeForm()!.patchValue({ name: 'Half typed', secret: 'half a secret' });
  await open('Bybit');
  expect(editor.editMode()).toBe(false);
  editor.toggleEditMode(true);
  expect(editor.exchangeForm()!.value).toMatchObject({ name: 'Bybit', which: 'bybit', secret: '' });
});

it('finds the entries of the ledger that the filters ask for', async () => {
  const { open } = await openAccount('Binance');
  const imports = TestBed.inject(ExchangeImports);
  const { ledger } = imports;
  const shown = async (field: 'type' | 'currency' | 'direction') => {
    TestBed.tick();
    await expect.poll(() => ledger.loading() || ledger.outdated()).toBe(false);
    return [...new Set(ledger.data().map((entry) => entry[field]))].sort();
  };
  await shown('type');
  const all = ledger.total();

  imports.onLedgerPageChange({ pageIndex: 2, pageSize: 10, length: all });
  await shown('type');
  expect(ledger.data()).toHaveLength(10);
  const [newest] = ledger.data();
  imports.onLedgerSortChange({ active: 'amount', direction: 'asc' });
  expect(imports.ledgerPageIndex()).toBe(2);
  imports.onLedgerSortChange({ active: 'datetime', direction: 'asc' });
  await shown('type');
  expect(ledger.data()[0].timestamp).toBeLessThan(newest.timestamp);

  imports.ledgerTypeFilter.set(['fee']);
  expect(await shown('type')).toEqual(['fee']);
  imports.ledgerTypeFilter.set(['fee', 'deposit']);
  imports.onLedgerPageChange({ pageIndex: 0, pageSize: 100, length: all });
  expect(await shown('type')).toEqual(['deposit', 'fee']);
  imports.ledgerDirectionFilter.set('in');
  imports.ledgerCurrencyFilter.set('bt');
  expect(await shown('currency')).toEqual(['BTC']);
  imports.ledgerCurrencyFilter.set('.');
  expect(await shown('currency')).toEqual([]);
  imports.clearLedgerFilters();
  await shown('type');
  expect(ledger.total()).toBe(all);

  imports.onLedgerPageChange({ pageIndex: 5, pageSize: 25, length: all });
  await open('Bybit');
  expect(imports.ledgerPageIndex()).toBe(0);
});

it('asks for the candles that are chosen, and says why there are none', async () => {
  const { store } = await openAccount('Kraken long-term');
  const downloads = TestBed.inject(CandleDownloads);
  const asked = vi.spyOn(store, 'dataDownload');
  downloads.toggleTimeframe('3d');
  downloads.toggleTimeframe('1m');
  await downloads.dataDownload();
  const timeframes = ['5m', '30m', '2h', '6h', '12h', '1d', '1w', '3d'];
  expect(asked.mock.lastCall![2]).toEqual({ overrides: { timeframes } });
  expect(downloads.error()).toBe('');
  await expect.poll(() => downloads.downloads().at(0)?.finished).toBe(true);

  timeframes.forEach((timeframe) => downloads.toggleTimeframe(timeframe));
  downloads.onDateRangePresetChange('30', DateTime.now());
  downloads.onDateRangePresetChange('custom', DateTime.now());
  downloads.downloadTimerangeEnd.set(null);
  const start = downloads.downloadTimerangeStart()!;
  expect(Math.round(-start.diffNow('days').days)).toBe(30);
  downloads.downloadTimerangeStart.set(start.plus({ years: 1 }));
  await downloads.dataDownload();
  const timerange = `${start.plus({ years: 1 }).toFormat('yyyyMMdd')}-`;
  expect(asked.mock.lastCall![2]).toEqual({ overrides: { timerange } });
  expect(downloads.error()).toContain('no candles');
  expect(downloads.isDownloading()).toBe(false);

  downloads.onDateRangePresetChange('', DateTime.now());
  void downloads.dataDownload();
  expect(asked.mock.lastCall![2]).toEqual({});
});
