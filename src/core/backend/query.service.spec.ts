/*
 * Checks the cached reads and their refreshing against a signed-in test application. Some tests
 * let real writes be announced by the server; others call the socket's listeners directly or hold
 * back answers, to control the order in which changes and readings meet. The expected numbers of
 * reads follow from the throttling in syncService and from the second pass in invalidate.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { leave, provideApp, signIn } from '../../testing/app';
import type { User } from '../../records/user';
import type { Page } from './backend.service';
import { QueryService } from './query.service';

beforeEach(() => provideApp());
afterEach(leave);

const queries = () => TestBed.inject(QueryService);
/**
 * injectQuery needs an injection context, which a test body lacks.
 */
const inContext = <T>(run: () => T): T => TestBed.runInInjectionContext(run);

it('forms keys that begin with the path, and waits for an id', () => {
  inContext(() => {
    expect(queries().find('users')().queryKey).toEqual(['users', 'find', {}]);
    const id = signal('');
    // The signal is read at each call of the options, so the same function gives a new key once
    // the id is set.
    const options = queries().get('users', id);
    expect(options()).toMatchObject({ queryKey: ['users', 'get', ''], enabled: false });
    id.set('a');
    expect(options()).toMatchObject({ queryKey: ['users', 'get', 'a'], enabled: true });
  });
});

it('refreshes a list after a write and after an announced change, but not the lists of paths below', async () => {
  const user = await signIn();
  queries().syncService('users');
  // The repeated call must add no listeners; otherwise one announcement would invalidate twice and
  // the count below would be off.
  queries().syncService('users');
  const list = inContext(() => injectQuery(queries().find<Page<User>>('users')));
  await expect.poll(() => list.data()?.data[0].name).toBe('Tess Test');
  const invalidate = vi.spyOn(queries(), 'invalidate');

  // Written past the mutations, so nothing but the server's announcement can refresh the list.
  await queries().service('users').patch(user._id, { name: 'Announced' });
  await expect.poll(() => list.data()?.data[0].name).toBe('Announced');
  expect(invalidate.mock.calls).toEqual([['users']]);

  // Keys are compared part by part: 'users/access' is another first part than 'users', although
  // the text begins alike.
  queries().setData(['users/access', 'find', {}], 'kept');
  await queries().patchMutation('users')().mutationFn!(
    { id: user._id, data: { name: 'Written' } },
    {} as never,
  );
  await expect.poll(() => list.data()?.data[0].name).toBe('Written');
  expect(queries().queryClient.getQueryState(['users/access', 'find', {}])?.isInvalidated).toBe(false);
});

it('reads the first of many announced changes at once, and all others together', async () => {
  await signIn();
  queries().syncService('users');
  const list = inContext(() => injectQuery(queries().find<Page<User>>('users')));
  await expect.poll(() => list.data()?.data[0].name).toBe('Tess Test');
  // Set up after the first answer has arrived, so that the initial reading isn't counted.
  const find = vi.spyOn(queries().service('users'), 'find');
  const arrive = () =>
    queries()
      .backend.app.io.listeners('users patched')
      .forEach((listener) => listener({}));
  for (let count = 0; count < 10; count++) arrive();
  // The first change is read at once, and the nine behind it share one reading when the pause
  // ends.
  await expect.poll(() => find.mock.calls.length).toBe(2);
});

it('lets a slow answer arrive, however fast further changes are announced', async () => {
  await signIn();
  queries().syncService('users');
  const list = inContext(() => injectQuery(queries().find<Page<User>>('users')));
  await expect.poll(() => list.data()?.data[0].name).toBe('Tess Test');
  // Collects the resolvers, so that the test decides when each reading is answered.
  const answers: ((page: object) => void)[] = [];
  vi.spyOn(queries().service('users'), 'find').mockImplementation(
    () => new Promise((resolve) => answers.push(resolve)),
  );
  const arrive = () =>
    queries()
      .backend.app.io.listeners('users patched')
      .forEach((listener) => listener({}));
  arrive();
  await expect.poll(() => answers.length).toBe(1);
  arrive();
  // Longer than the second for which changes are gathered, yet far below the 10 seconds after
  // which an unanswered reading no longer holds others back.
  await new Promise((resolve) => setTimeout(resolve, 1100)); // by then, further changes would be read
  expect(answers).toHaveLength(1);
  // The answer ends the pause, and the change that was held back starts the second reading.
  answers[0]({ data: [{ name: 'Slow' }] });
  await expect.poll(() => list.data()?.data[0].name).toBe('Slow');
  await expect.poll(() => answers.length).toBe(2);
});

it('reads again what has changed while it was read for the first time', async () => {
  await signIn();
  const answers = ['Old', 'New'].map((name) => ({ data: [{ name }] }));
  const waiting: (() => void)[] = [];
  vi.spyOn(queries().service('users'), 'find').mockImplementation(
    () => new Promise((resolve) => waiting.push(() => resolve(answers.shift()!))),
  );
  const list = inContext(() => injectQuery(queries().find<Page<User>>('users')));
  await expect.poll(() => waiting.length).toBe(1);
  // Not awaited: the promise waits for the reading that is released only on the next line. Since
  // that reading had no data yet, it is let finish and then invalidated once more, which brings
  // 'New'.
  void queries().invalidate('users');
  waiting[0]();
  await expect.poll(() => waiting.length).toBe(2);
  waiting[1]();
  await expect.poll(() => list.data()?.data[0].name).toBe('New');
});

it('hands server events to each subscriber until it leaves', async () => {
  const user = await signIn();
  const names: string[] = [];
  // The listener is attached on subscribing and taken off on unsubscribing.
  const watching = queries()
    .on<User>('users', 'patched')
    .subscribe(({ name }) => names.push(name!));
  await queries().service('users').patch(user._id, { name: 'One' });
  // The event travels apart from the patch's own answer, so it has to be waited for before
  // leaving.
  await expect.poll(() => names).toEqual(['One']);
  watching.unsubscribe();
  await queries().service('users').patch(user._id, { name: 'Two' });
  expect(names).toEqual(['One']);
});
