/*
 * Gives the demo user two objectives with their planned tasks, plus five tasks of the user's own
 * under the first. Descriptions go through the same analyse and tasksFor as typed ones, so the
 * outcome has the same form. Both objectives are made before either collection is filled, because
 * the tasks need their ids.
 */
import type { ObjectiveTask, TaskState } from '../../src/records/objective.ts';
import { DAY, HOUR } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import { analyse, tasksFor } from './plans.ts';

/** Of the demo user's own, so that agents leave them where they are. */
const OWN: [title: string, state: TaskState, more?: Partial<ObjectiveTask>][] = [
  [
    'Ask Sam how he sizes his trades',
    'failed',
    { priority: 'low', description: 'He is travelling until March.' },
  ],
  ['Write down which loss I could live with', 'completed', { priority: 'high' }],
  ['Read the guide on stop losses', 'in_progress', { priority: 'medium' }],
  ['Lower the stake of the largest trader', 'created', { priority: 'urgent' }],
  ['Check the fees of the last month', 'assigned', { priority: 'low' }],
];

/** Two objectives of the demo user: one that agents have begun long ago, and one of yesterday. */
export function seedObjectives(backend: Backend): void {
  // The address alone isn't enough: without the demo flag on the account nothing is seeded.
  const demo = [...backend.records('users').all()].find(({ email }) => email === 'demo@zentaro.local');
  if (!demo?.['demo']) return;
  const userId = demo._id;
  // Id and creation time are made from the same past moment, so they agree.
  const begun = (description: string, days: number) => {
    const time = Date.now() - days * DAY;
    return { ...analyse(description), _id: newId(time), createdAt: new Date(time).toISOString() };
  };
  // "Lose" leads the first to the risk theme, "strategies" the second to the one on returns. Each
  // plans four tasks, which makes 13 with the user's own.
  const objectives = [
    begun(
      'Never lose more than 10% in a month. I sleep badly when the portfolio drops, so returns come second.',
      9,
    ),
    begun(
      'Find out which of my strategies earn the most. I want to run only the best two of them next year.',
      1,
    ),
  ];

  backend.records('tasks').fill(() => {
    const user = { type: 'user', userId, name: String(demo['name']) } as const;
    // An hour apart from eight days ago, so they follow the first objective, which is nine days
    // old. The one in "created" has no assignee, but its author is a user, and so agents pass it
    // by as well.
    const own = OWN.map(([title, state, more], place) => ({
      title,
      state,
      ...more,
      author: user,
      dependencies: [],
      context: {},
      output: {},
      assignees: state === 'created' ? [] : [user],
      objectiveId: objectives[0]!._id,
      createdAt: new Date(Date.now() - 8 * DAY + place * HOUR).toISOString(),
    }));
    // The ids are made for the objective's own time instead of now, in line with the creation date
    // set here.
    const planned = objectives.flatMap((objective) =>
      tasksFor(objective, Date.parse(objective.createdAt)).map((task) => ({
        ...task,
        createdAt: objective.createdAt,
      })),
    );
    return [...planned, ...own].map((task) => ({ ...task, userId }));
  }, userId);
  backend.records('objectives').fill(() => objectives.map((one) => ({ ...one, userId })), userId);
}
