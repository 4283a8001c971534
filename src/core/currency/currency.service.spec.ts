import { TestBed } from '@angular/core/testing';
import { leave, provideApp, signIn } from '../../testing/app';
import { QueryService } from '../backend/query.service';
import { environment } from '../environment';
import { UserService } from '../session/user.service';
import { recordsOf } from '../store/queries';
import { ConvertCurrencyPipe } from './convert-currency.pipe';
import { CurrencyService } from './currency.service';

beforeEach(() => provideApp());
afterEach(leave);

const KEY = ['currencies', 'find', { $sort: { timestamp: -1 }, $limit: 1 }];

it('knows a rate of every currency that can be chosen', async () => {
  await signIn();
  const { currenciesQuery } = TestBed.inject(CurrencyService);
  await expect.poll(() => currenciesQuery.data()).toBeTruthy();
  const known = recordsOf(currenciesQuery.data())[0].fiats.map(({ name }) => name);
  expect(known).toEqual(expect.arrayContaining(environment.fiat_display_currency.map((row) => row.currency)));
});

it('converts and writes amounts, and never puts the sign of one currency before an amount of another', async () => {
  const user = await signIn();
  const currencies = TestBed.inject(CurrencyService);
  await expect.poll(() => currencies.currenciesQuery.data()).toBeTruthy();
  TestBed.inject(UserService).user = { ...user, displayCurrency: 'EUR' };
  const fiats = [
    { name: 'EUR', rate: 0.9 },
    { name: 'USD', rate: 1 },
    { name: 'GBP', rate: 0.75 },
  ];
  TestBed.inject(QueryService).setData(KEY, [{ fiats }]);
  await expect.poll(() => [currencies.symbol, currencies.convert(100)]).toEqual(['€', 90]);

  const written: [amount: number, from: string | undefined, text: string][] = [
    [100, undefined, '€90.00'],
    [1234.5, 'EUR', '€1,234.50'],
    [75, 'GBP', '€90.00'],
    [0.004, undefined, '€0.003600'],
    [-0.005, 'EUR', '-€0.005000'],
    [0, undefined, '€0.00'],
    [100, 'JPY', '¥100.00'],
    [12, 'USDT', 'USDT\u00a012.00'],
    [NaN, undefined, '—'],
  ];
  const pipe = TestBed.runInInjectionContext(() => new ConvertCurrencyPipe());
  for (const [amount, from, text] of written) expect(pipe.transform(amount, from)).toBe(text);
  expect([pipe.transform(undefined), currencies.formatLabel(null), currencies.formatLabel(1234.5)]).toEqual([
    '—',
    '',
    '€1,235',
  ]);

  // An answer without rates leaves the known ones.
  TestBed.inject(QueryService).setData(KEY, { data: [{ fiats: [] }] });
  await expect.poll(() => currencies.currenciesQuery.data()).toEqual({ data: [{ fiats: [] }] });
  expect(currencies.format(100)).toBe('€90.00');
});
