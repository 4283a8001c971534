/*
 * Checks the strategies store together with its back end: when it asks for the list, which cached
 * list a further page joins, how search text is matched, and what a write changes in the streams
 * and the list. Each test signs in for itself, the first one only after it has looked at the store
 * without a session.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { leave, provideApp, signIn } from '../../testing/app';
import type { Strategy } from '../../records/strategy';
import { BackendService, type Page } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { recordsOf, type Sort } from '../store/queries';
import { firstPage, StrategiesService } from './strategies.service';

/**
 * This account comes with strategies, which the tests of the list and its pages need. The others
 * sign in without it and count on starting with none.
 */
const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

beforeEach(() => provideApp());
afterEach(leave);

const strategies = () => TestBed.inject(StrategiesService);
async function templates() {
  await strategies().getTemplates();
  return firstValueFrom(strategies().templates$);
}

it('asks for nothing without a session', async () => {
  const store = TestBed.inject(StrategiesService);
  const find = vi.spyOn(TestBed.inject(BackendService).app.service('strategies'), 'find');
  TestBed.tick();
  // Reading a property is what starts the on-demand query, so from here on it exists, but it stays
  // idle while `signedIn` is false.
  expect(store.strategiesQuery.fetchStatus()).toBe('idle');

  await signIn(DEMO);
  await expect.poll(() => store.strategiesList().length).toBeGreaterThan(0);
  // The spy was set before the session began, so a single call also shows that nothing was asked
  // before.
  expect(find).toHaveBeenCalledOnce();
});

it('appends a page to the list that it continues, and to no other', async () => {
  await signIn(DEMO);
  const queries = TestBed.inject(QueryService);
  const sort: Sort = { name: 1 };
  const find = (query: object) => queries.service('strategies').find<Page<Strategy>>({ query });
  const all = await find({ configured: true, $sort: sort });
  expect(all.total).toBeGreaterThan(2);
  // Writes to the cache under the same key that `loadMoreStrategies` builds, so a test can decide
  // what is shown before a page arrives.
  const show = (data: Strategy[], ...list: Parameters<typeof firstPage>) =>
    queries.setData(['strategies', 'find', firstPage(...list)], { ...all, data });
  const shown = (...list: Parameters<typeof firstPage>) =>
    queries.getData<Page<Strategy>>(['strategies', 'find', firstPage(...list)])?.data;

  show(all.data.slice(0, 1), sort);
  show(all.data.slice(0, 1), sort, 'e');
  // One row is shown and one is skipped, so the page fits and row 1 goes behind row 0. The list
  // searched for `e` has another key and keeps its single row.
  expect((await strategies().loadMoreStrategies(1, 1, '', sort)).data).toEqual(all.data.slice(1, 2));
  expect(shown(sort)).toEqual(all.data.slice(0, 2));
  expect(shown(sort, 'e')).toHaveLength(1);

  // The list was cut to its first row while a later page was on its way.
  show(all.data.slice(0, 1), sort);
  // Skipping 2 with one row shown would leave out row 1, so the store asks again with a skip of 1
  // and ends with rows 0 and 1.
  await strategies().loadMoreStrategies(2, 1, '', sort);
  expect(shown(sort)).toEqual(all.data.slice(0, 2));

  await strategies().loadMoreStrategies(1, 1, 'nothing cached');
  expect(shown(undefined, 'nothing cached')).toBeUndefined();
});

it('finds names as they are typed', async () => {
  await signIn();
  const [template] = recordsOf(await templates());
  const { _id } = await firstValueFrom(strategies().createStrategy());
  await firstValueFrom(strategies().updateStrategy(_id, { templateId: template._id }));
  await firstValueFrom(strategies().updateStrategy(_id, { name: 'RSI (fast) 1.5x' }));
  const found = async (text: string) => (await strategies().loadMoreStrategies(0, 20, text)).total;
  // Case makes no difference, and special characters stand for themselves. Unescaped, `(` would be
  // an invalid expression and `.*` would match every name, where 1 and 0 are expected.
  expect(await Promise.all(['rsi (FAST)', '1.5', '1x5', '(', '.*'].map(found))).toEqual([1, 1, 0, 1, 0]);
});

it('saves numbers that a form holds as texts, and loads the list anew', async () => {
  await signIn();
  await expect.poll(() => strategies().strategies()).toBeTruthy();
  const { _id } = await firstValueFrom(strategies().createStrategy());
  const [template] = recordsOf(await templates());
  const changes = { templateId: template._id };
  await firstValueFrom(strategies().updateStrategy(_id, changes));
  await expect.poll(() => strategies().strategiesList()).toMatchObject([{ _id }]);

  const edited = { stoploss: '-0.12', exit_profit_offset: '0.01' } as unknown as Partial<Strategy>;
  const saved = await firstValueFrom(strategies().updateStrategy(_id, edited));
  expect(saved).toMatchObject({ stoploss: -0.12, exit_profit_offset: 0.01 });
  // The stream holds the answer of the PATCH without another load, because `write` publishes it.
  expect(await firstValueFrom(strategies().strategy$)).toEqual(saved);
  expect((await strategies().findHistory(_id)).length).toBeGreaterThan(0);

  await firstValueFrom(strategies().deleteStrategy(_id));
  await expect.poll(() => strategies().strategiesList()).toEqual([]);
  expect(await strategies().getStrategyByIdWithoutObservable(_id)).toBeNull();
  expect(await strategies().getGenerationByStrategyId(_id)).toBeNull();
});
