/*
 * Checks two promises of the store against a query service made by hand: changes announced during
 * a reading survive it, and an empty answer is told from a failed one. The first test holds back
 * the tasks until the events have been sent; the second changes what the reading does halfway.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import type { Objective, ObjectiveTask } from '../records/objective';
import { provideApp } from '../testing/app';
import { ObjectivesService } from './objectives.service';

it('keeps what was announced while a list was on its way', async () => {
  const task = (_id: string, state: string, updatedAt = '1') =>
    ({ _id, objectiveId: 'one', state, updatedAt }) as ObjectiveTask;
  const patched = new Subject<ObjectiveTask>();
  const removed = new Subject<ObjectiveTask>();
  const events: Record<string, Subject<ObjectiveTask>> = {
    'tasks patched': patched,
    'tasks removed': removed,
  };
  // Set once the store asks for tasks, so calling it decides when they arrive.
  let answer!: (tasks: ObjectiveTask[]) => void;
  const queries = {
    on: (path: string, event: string) => events[`${path} ${event}`] ?? NEVER,
    watchReconnection: () => NEVER,
    readRecords: (path: string) =>
      path === 'objectives'
        ? Promise.resolve([{ _id: 'one' }])
        : new Promise<ObjectiveTask[]>((resolve) => (answer = resolve)),
  };
  provideApp({ provide: QueryService, useValue: queries });
  const store = TestBed.inject(ObjectivesService);
  store.follow().subscribe();

  const loaded = store.loadObjectives();
  // The tasks are asked for only after the objectives have come, hence the wait.
  await expect.poll(() => !!answer).toBe(true);
  // Nothing is listed yet, so both events have no effect now and count only when repeated after
  // the answer.
  patched.next(task('a', 'completed', '2'));
  removed.next(task('b', 'created'));
  // The answer is out of date: it has the older a, and b, which is gone.
  answer([task('a', 'created'), task('b', 'created')]);
  await loaded;
  let shown: unknown;
  store.objectives$.subscribe(([objective]) => (shown = objective.tasks));
  expect(shown).toEqual([task('a', 'completed', '2')]);
});

it('tells an objective without tasks from one whose tasks could not be read', async () => {
  const readRecords = vi.fn(async (path: string) => (path === 'objectives' ? [{ _id: 'one' }] : []));
  provideApp({ provide: QueryService, useValue: { readRecords } });
  const store = TestBed.inject(ObjectivesService);
  await store.refresh();
  expect(store.isListed()).toBe(true);
  readRecords.mockImplementation(async (path) => {
    if (path === 'tasks') throw new Error('Refused');
    return [{ _id: 'one' }];
  });
  // The call still resolves, with an empty list in place of the tasks; only the flag tells of the
  // failure.
  expect(await store.loadObjectives()).toEqual([{ _id: 'one', tasks: [] }]);
  expect(store.isListed()).toBe(false);
  await store.selectObjective({ _id: 'one' } as Objective).catch(() => undefined);
  expect(store.isBoardRead()).toBe(false);
});
