/*
 * Checks CryptoService against a back end that answers: the tests sign in, change traders and look
 * at what the store makes of it. Announcements arrive in their own time, so what depends on them
 * is polled, while what the store does at once is read directly.
 */
import { TestBed } from '@angular/core/testing';
import { BackendService, type Page } from '../core/backend/backend.service';
import { environment } from '../core/environment';
import { leave, newAccount, provideApp, signIn } from '../testing/app';
import type { Trader } from '../records/trader';
import { CryptoService } from './crypto.service';

const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

beforeEach(() => provideApp());
afterEach(leave);

/**
 * Functions rather than constants, because every test gets an app of its own and the services must
 * come from the current one.
 */
const store = () => TestBed.inject(CryptoService);
const service = (path: string) => TestBed.inject(BackendService).app.service(path);

async function load() {
  await signIn(DEMO);
  expect([store().isLoadingSignal('profits')(), store().anyLoading()]).toEqual([true, true]);
  // Fetching alone changes nothing in the store: only onTradersLoaded merges the list, adds it up
  // and ends the loading of the traders' sections.
  store().onTradersLoaded(await store().fetchTraders());
  expect(store().isLoadingSignal('profits')()).toBe(false);
  return store().traders();
}

it("leaves other users' traders out, of which staff hear, too", async () => {
  // Plain requests let a second account act while the app stays signed in as the first.
  const post = async (path: string, body: object, token = '') => {
    const headers = { 'content-type': 'application/json', authorization: token };
    const options = { method: 'POST', headers, body: JSON.stringify(body) };
    return (await fetch(`${environment.api.url}/${path}`, options)).json();
  };
  await signIn({ ...DEMO, email: 'admin@zentaro.local' });
  store().onTradersLoaded(await store().fetchTraders());
  const heard: string[] = [];
  // Listens past the store, to prove that the foreign trader was announced to this connection at
  // all.
  service('traders').on('created', ({ name }: Trader) => heard.push(name));
  const { accessToken } = await post('authentication', { strategy: 'local', ...(await newAccount()) });
  await post('traders', { name: 'Foreign' }, `Bearer ${accessToken}`);
  const { _id } = await service('traders').create<Trader>({ name: 'Own' });
  // 'Own' is created after 'Foreign', so the wait gives the foreign announcement its time. Without
  // it, the last check could pass simply because nothing had arrived yet.
  await expect.poll(() => store().traders().at(-1)?.name).toBe('Own');
  expect(heard).toContain('Foreign');
  expect(
    store()
      .traders()
      .map(({ name }) => name),
  ).not.toContain('Foreign');
  await service('traders').remove(_id);
});

it('takes over what is announced, and keeps traders without news as they are', async () => {
  const [, second] = await load();
  const { total } = store().profits();
  expect(total).toBeGreaterThan(0);
  await expect.poll(() => store().events()['0']?.traderId).toBeTruthy();
  const events = store().events();
  // The events are no longer loading, so this must be ignored; toBe shows that not even the object
  // was replaced.
  store().showFirstEvents([]); // asked for ahead, but late
  expect(store().events()).toBe(events);

  const { _id } = await service('traders').create<Trader>({ name: 'Newcomer' });
  await expect.poll(() => store().traders().at(-1)?.name).toBe('Newcomer');
  await service('traders').patch(_id, { name: 'Known by now' });
  await expect.poll(() => store().traders().at(-1)?.name).toBe('Known by now');
  await service('traders').remove(_id);
  await expect
    .poll(() =>
      store()
        .traders()
        .some((trader) => trader._id === _id),
    )
    .toBe(false);

  // Stopped traders count as before: what they have made stays made.
  await new Promise((resolve) => setTimeout(resolve, 1200));
  // The wait of 1200 ms outlasts the service's pause of 1000 ms, so the sums have been made anew
  // since the removal.
  expect(store().profits().total).toBeGreaterThanOrEqual(total);
  const [kept] = store().traders();
  const changed = { ...second, updatedAt: 'later' };
  // The clone has the same content but another identity: the merge must keep the object already
  // known, which toBe tells apart.
  store().onTradersLoaded([structuredClone(kept), changed]);
  expect(store().traders()[0]).toBe(kept);
  expect(store().traders()[1]).toBe(changed);
  store().onTradersLoaded([kept, second]); // asked for before the change
  expect(store().traders()[1]).toBe(changed);

  // An answer without a data array empties the list but leaves the counted traders alone, so the
  // profits outlast it.
  const profits = store().profits();
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  store().onTradersLoaded({} as Page<Trader>); // nobody knows what such an answer tells
  expect([store().traders(), store().profits()]).toEqual([[], profits]);
  warned.mockRestore();
});

it('puts what is told late where it belongs among the events', async () => {
  const [{ _id: traderId, userId }] = (await load()) as (Trader & { userId: string })[];
  // With three events or more, the late one has neighbours on both sides.
  await expect.poll(() => Object.keys(store().events()).length).toBeGreaterThan(2);
  const times = () => Object.values(store().events()).map(({ createdAt }) => new Date(createdAt).getTime());
  const before = times();
  const late = { _id: 'late', userId, traderId, event: 'entry_fill', createdAt: before[1] };
  const { io } = TestBed.inject(BackendService).app;
  // Calling the socket's listeners directly passes the event in as if it had just been announced.
  const listeners = io.listeners('traders/pods/events created' as never) as ((event: object) => void)[];
  for (const tell of listeners) tell(late);
  // The late event shares its time with the second: from times 9, 7, 5 come 9, 7, 7, 5. The cut to
  // 100 matches the number of events the store keeps.
  expect(times()).toEqual([before[0], before[1], ...before.slice(1)].slice(0, 100));
});

it('knows that an account without traders has no events either', async () => {
  await signIn(DEMO);
  // No ids means no request: the events are cleared and their loading ends at once, so nothing has
  // to be awaited.
  store().onTradersLoaded([]);
  expect([store().isLoadingSignal('events')(), store().events()]).toEqual([false, {}]);
});

it('awaits events until they could be read, and news only until an answer or a failure', async () => {
  await signIn(DEMO);
  const events = service('traders/pods/events');
  const find = vi.spyOn(events, 'find').mockRejectedValue(new Error('Not now'));
  store().onTradersLoaded(await store().fetchTraders());
  await new Promise((resolve) => setTimeout(resolve)); // it has failed
  // The failed read leaves the section loading, since an unknown list must not pass for an empty
  // one.
  expect([find.mock.calls.length, store().isLoadingSignal('events')()]).toEqual([1, true]);
  find.mockRestore();
  // Null stands for a failed read, and four of them still end the loading of the news.
  store().onNewsLoaded({ trending: null, latest: null, bullish: null, bearish: null });
  expect(store().isLoadingSignal('news')()).toBe(false);
  const { io } = TestBed.inject(BackendService).app;
  // Plays a reconnection: as traders are listed, the store reads their events again, now with the
  // real find.
  for (const tell of io.listeners('reconnect' as never) as ((attempt: number) => void)[]) tell(1);
  await expect.poll(() => store().events()['0']?.traderId).toBeTruthy();
  expect(store().isLoadingSignal('events')()).toBe(false);
});

it('follows the market that was asked for last', async () => {
  await load();
  const follow = (pair: string) => store().updateCandleStream('binance', pair, '1h');
  // The three calls overlap, and whichever answer comes last, the market asked for last must win.
  await Promise.all([follow('BTC/USDT'), follow('ETH/USDT'), follow('SOL/USDT')]);
  expect([store().activePair(), store().candlesSig().length]).toEqual(['SOL/USDT', 120]);
  const before = store().lastPrice();
  await expect.poll(() => store().lastPrice()).not.toBe(before);
  // Allows a move of less than a tenth: from 100, a price of 109 passes and 112 fails.
  expect(Math.abs(store().lastPrice()! / before! - 1)).toBeLessThan(0.1);
  expect(store().candlesSig().length).toBeLessThanOrEqual(120);

  store().onGlobalInsightsLoaded(await store().fetchGlobalInsights());
  const known = store().globalInsights();
  // Three failed reads must leave the insights known before in place.
  store().onGlobalInsightsLoaded({ globalRes: null, fearGreedRes: null, stressIndexRes: null });
  expect(store().globalInsights()).toEqual(known);
});
