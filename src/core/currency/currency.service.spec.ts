/*
 * Checks that the rates cover the currencies on offer, and that amounts already shown follow both
 * the user's choice and later rates. Rates are put straight into the query cache, so the expected
 * sums are known.
 */
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { leave, provideApp, signIn } from '../../testing/app';
import { QueryService } from '../backend/query.service';
import { environment } from '../environment';
import { UserService } from '../session/user.service';
import { ConvertCurrencyPipe } from './convert-currency.pipe';
import { CurrencyService } from './currency.service';

beforeEach(() => provideApp());
afterEach(leave);

/**
 * Has to equal the key of the service's own query, or setData would fill an entry that the service
 * doesn't read.
 */
const KEY = ['currencies', 'find', { $sort: { timestamp: -1 }, $limit: 1 }];

it('knows a rate of every currency that can be chosen', async () => {
  await signIn();
  const { currenciesQuery } = TestBed.inject(CurrencyService);
  await expect.poll(() => currenciesQuery.data()).toBeTruthy();
  const offered = [...environment.fiat_display_currency.map(({ currency }) => currency), 'BTC', 'ETH'];
  const known = currenciesQuery.data()![0].fiats.map(({ name }) => name);
  expect(known).toEqual(expect.arrayContaining(offered));
});

it('follows the choice of the user and the rates that come after the amounts', async () => {
  const currencies = TestBed.inject(CurrencyService);
  const shown = computed(() => currencies.money().format(100));
  const pipe = TestBed.runInInjectionContext(() => new ConvertCurrencyPipe());
  // Nobody is signed in and no rates are known, so dollars at rate 1 apply.
  expect([shown(), currencies.symbol]).toEqual(['$100.00', '$']);

  const { _id } = await signIn();
  await TestBed.inject(UserService).update({ _id, displayCurrency: 'EUR' });
  // Waits for the first answer, which could otherwise replace the rates set below.
  await expect.poll(() => currencies.currenciesQuery.data()).toBeTruthy();
  const fiats = [
    { name: 'EUR', rate: 0.9 },
    { name: 'USD', rate: 1 },
  ];
  TestBed.inject(QueryService).setData(KEY, [{ fiats }]);
  await expect.poll(shown).toBe('€90.00');
  // 100 dollars * 0.9 / 1 = 90 euros.
  expect([currencies.symbol, currencies.convert(100), pipe.transform(100)]).toEqual(['€', 90, '€90.00']);
  // Labels convert nothing: 1234.5 is taken as euros already and only rounded.
  expect([currencies.formatLabel(null), currencies.formatLabel(1234.5)]).toEqual(['', '€1,235']);

  // An answer without rates leaves the known ones.
  TestBed.inject(QueryService).setData(KEY, { data: [{ fiats: [] }] });
  // The cache holds the bare list without its wrapper; once it is there, the empty rates have
  // arrived.
  await expect.poll(() => currencies.currenciesQuery.data()).toEqual([{ fiats: [] }]);
  expect(shown()).toBe('€90.00');
});
