/*
 * Checks the search at two levels: `findMatches` on fixed lists, and `SearchService` against the
 * test app's back end. The service tests sign in first, create the records they look for, and call
 * `leave` at the end. They cover a store that fails, the reuse of loaded lists, and which
 * strategies count.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { BackendService } from '../../../core/backend/backend.service';
import { leave, provideApp, signIn } from '../../../testing/app';
import { findMatches, type SearchLists } from './search-results';
import { SearchService } from './search.service';

const lists = {
  traders: [
    { _id: 't1', name: 'Night shift', which: 'binance', exchange: { name: 'My Binance' }, running: true },
    { _id: 't2', name: 'Robin', which: 'kraken' },
    { _id: 't3', name: 'Fresh' },
  ],
  strategies: [{ _id: 's1', name: 'Combined' }],
  exchanges: [{ _id: 'e1', name: 'My Binance' }, { _id: 'e2' }],
} as unknown as SearchLists;

// "BIN" is found inside "Robin" and "Combined" too, whatever the case. "my b" finds e1 alone: t1
// shows "My Binance" as its subtitle but is not matched by it, and answers to "BIN" through
// `which`.
it.each([
  { term: 'BIN', found: ['t1 My Binance', 't2 kraken', 's1', 'e1'] },
  { term: 'kra', found: ['t2 kraken'] },
  { term: 'my b', found: ['e1'] },
  { term: 'nothing', found: [] },
])('finds $found for "$term"', ({ term, found }) => {
  const results = findMatches(lists, term).flatMap((group) => group.results);
  expect(results.map(({ id, subtitle }) => [id, subtitle].filter(Boolean).join(' '))).toEqual(found);
});

it('searches what is there while a store can not load, and loads anew only until all could', async () => {
  provideApp();
  await signIn();
  const { app } = TestBed.inject(BackendService);
  const account = await app.service('exchanges').create<{ _id: string }>({});
  await app.service('exchanges').patch(account._id, { name: 'Savings' });
  const find = vi.spyOn(app.service('traders'), 'find').mockRejectedValue(new Error('Not today'));

  const search = (term: string) => firstValueFrom(TestBed.inject(SearchService).search(term));
  expect((await search('sav')).map(({ id }) => id)).toEqual(['exchanges']);
  await expect(search('zzz')).rejects.toThrow('Not today'); // among the traders there may be one
  find.mockRestore();
  // The failure has emptied the cache, so this search loads all lists again. Only after it can
  // "ving" be answered from the cache, which the spy on `find` then proves.
  await search('sav');
  const loading = vi.spyOn(app.service('traders'), 'find');
  expect((await search('ving')).map(({ id }) => id)).toEqual(['exchanges']);
  expect(loading).not.toHaveBeenCalled();
  leave();
});

it('finds what no list shows any more, and nothing that still has to be set up', async () => {
  provideApp();
  await signIn();
  const strategies = TestBed.inject(BackendService).app.service('strategies');
  const { data: templates } = await TestBed.inject(BackendService)
    .app.service('strategies/templates')
    .find<{ data: { _id: string }[] }>({ query: { $limit: 1 } });
  // Its name matches the term, but it has no template. A count of 21 instead of 22 shows that it
  // was left out.
  await strategies.create({ name: 'Bare plan' });
  for (let n = 1; n <= 21; n++) await strategies.create({ name: `Plan ${n}`, templateId: templates[0]._id });
  const [group] = await firstValueFrom(TestBed.inject(SearchService).search('plan'));
  expect(group.results).toHaveLength(21);
  leave();
});
