import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import type { ObjectiveTask } from '../records/objective';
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
  let answer!: (tasks: ObjectiveTask[]) => void;
  const queries = {
    on: (path: string, event: string) => events[`${path} ${event}`] ?? NEVER,
    watchReconnection: () => NEVER,
    readRecords: (path: string) =>
      path === 'objectives'
        ? Promise.resolve([{ _id: 'one' }])
        : new Promise<ObjectiveTask[]>((resolve) => (answer = resolve)),
  };
  TestBed.configureTestingModule({ providers: [{ provide: QueryService, useValue: queries }] });
  const store = TestBed.inject(ObjectivesService);
  store.follow().subscribe();

  const loaded = store.loadObjectives();
  await expect.poll(() => !!answer).toBe(true);
  patched.next(task('a', 'completed', '2'));
  removed.next(task('b', 'created'));
  answer([task('a', 'created'), task('b', 'created')]);
  await loaded;
  let shown: unknown;
  store.objectives$.subscribe(([objective]) => (shown = objective.tasks));
  expect(shown).toEqual([task('a', 'completed', '2')]);
});
