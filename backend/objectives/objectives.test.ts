/*
 * Drives objectives, tasks and comments through a running back end with two clients: a newly
 * registered user who owns what the tests create, and the demo user as a stranger to it. The tests
 * share that one account, so each makes its own objective and looks things up by its id. Agents
 * act on timers of their own, which is why their results are waited for instead of read at once.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import type { ObjectiveTask } from '../../src/records/objective.ts';
import { DEMO, PATIENCE, useBackend } from '../testing.ts';

const { server, demo: stranger, visitor: user } = useBackend();

// The account must exist before it can sign in, and the helpers below call as whoever is signed
// in.
beforeAll(async () => {
  const account = { email: 'o@test.anonymous.zentaro.local', password: 'Long-Enough-1' };
  await user.call('create', 'users', { name: 'Olga', agreements: true, ...account }, {});
  await user.signIn(account);
});

const create = (path: string, data: object) => user.call('create', path, data, {});
const patch = (id: string, data: object) => user.call('patch', 'tasks', id, data, {});
/**
 * Sorting by id gives the order in which the tasks were planned, with the decision last; the tests
 * pick tasks by place.
 */
const tasksOf = async (objectiveId: string): Promise<ObjectiveTask[]> =>
  (await user.call('find', 'tasks', { objectiveId, $sort: { _id: 1 } })).data;

it('lets agents work on what a new user has typed, and says what is missing', async () => {
  const description = "I'd like to earn 1.5% a month. Without much work!";
  const objective = await create('objectives', { description });
  expect(objective).toMatchObject({ description, title: 'Earn 1.5% a month' });
  // As they were announced: agents may be at work by now.
  const planned = () => user.events.flatMap(([name, task]) => (name === 'tasks created' ? [task.state] : []));
  await expect.poll(planned).toEqual(Array(4).fill('created'));

  await vi.waitFor(async () => {
    const tasks = await tasksOf(objective._id);
    // Without traders and strategies the first two tasks fail, while the market can be read. The
    // decision stays in "created" because it starts only when everything it depends on is
    // completed, and a failed task doesn't count as that.
    expect(tasks.map(({ state }) => state)).toEqual(['failed', 'failed', 'completed', 'created']);
  }, PATIENCE);
  const [results, strategies] = await tasksOf(objective._id);
  expect(results.assignees).toMatchObject([{ type: 'agent', name: 'Financial Manager' }]);
  const comments = await user.call('find', 'tasks/comments', { taskId: results._id });
  expect(comments.data).toMatchObject([
    { author: { type: 'agent' }, content: expect.stringContaining('no trader yet') },
  ]);

  // What was missing isn't needed after all: the last task goes on with what was found.
  const { _id: userId } = (await user.call('find', 'users', {})).data[0];
  for (const { _id } of [results, strategies]) {
    // Handing the task to a user keeps agents off it: otherwise they would take it up again as
    // soon as it is back in "created".
    await patch(_id, { assignees: [{ type: 'user', userId }] });
    // There is no direct move from "failed" to "completed", so each state on the way is passed.
    // Completing the second task makes the decision ready.
    for (const state of ['created', 'assigned', 'in_progress', 'completed']) await patch(_id, { state });
  }
  await vi.waitFor(async () => {
    const last = (await tasksOf(objective._id)).at(-1)!;
    expect(last).toMatchObject({
      state: 'in_review',
      output: { summary: expect.stringContaining('stress') },
    });
  }, PATIENCE);
});

// The agent is removed before its first step is due. That step then finds none of the assignees,
// fails the task with the reason as its output, and writes no comment.
it('leaves work undone whose agent has been deleted, and says so', async () => {
  const { _id: objectiveId } = await create('objectives', { description: 'Something' });
  const agent = await create('agents', { name: 'Owl' });
  const assignees = [{ type: 'agent', agentId: agent._id }];
  const { _id } = await create('tasks', { title: 'Read the market', objectiveId, assignees });
  await user.call('remove', 'agents', agent._id, {});
  const task = () => server.backend.records('tasks').one(_id);
  await vi.waitFor(() => expect(task()!.state).toBe('failed'), PATIENCE);
  expect(task()!.output).toEqual({ summary: expect.stringContaining('has been deleted') });
  expect((await user.call('find', 'tasks/comments', { taskId: _id })).total).toBe(0);
});

// "Before" belongs to a user, so no agent touches it and the other task would wait for good.
// Removing it takes its id out of the dependencies, and that patch makes the agents look at the
// task again.
it('goes on with a task once the last one that it has waited for is deleted', async () => {
  const { _id: objectiveId } = await create('objectives', { description: 'Something' });
  const { _id: userId } = (await user.call('find', 'users', {})).data[0];
  const assignees = [{ type: 'user', userId }];
  const before = await create('tasks', { title: 'Before', objectiveId, assignees });
  const { _id: agentId } = await create('agents', { name: 'Lark' });
  const { _id } = await create('tasks', {
    title: 'Read the market',
    objectiveId,
    assignees: [{ type: 'agent', agentId }],
    dependencies: [before._id],
  });
  await user.call('remove', 'tasks', before._id, {});
  const task = () => server.backend.records('tasks').one(_id)!;
  expect(task().dependencies).toEqual([]);
  await vi.waitFor(() => expect(task().state).toBe('completed'), PATIENCE);
});

// Neither task has an assignee and both have a user as author, so agents leave them in "created"
// and the expected messages hold.
it('refuses moves, dependencies and people that make no sense', async () => {
  const { _id: objectiveId } = await create('objectives', { description: 'Something' });
  const task = (title: string) => create('tasks', { title, objectiveId, state: 'created' });
  const [one, other] = [await task('One'), await task('Other')];
  // From here "One" waits for "Other". Each change below is tried on "Other", so naming "One" as
  // its dependency would close a circle.
  await patch(one._id, { dependencies: [other._id] });
  // This user exists, but people may assign only themselves. Without a name the message falls back
  // on "This assignee".
  const stranger = {
    type: 'user',
    userId: server.backend.records('users').where({ email: DEMO.email })[0]!._id,
  };
  for (const [change, message] of [
    [
      { state: 'completed' },
      "Invalid state transition from 'created' to 'completed'. Valid transitions: assigned, failed",
    ],
    [{ dependencies: [one._id] }, '"One" waits for this task already'],
    [{ dependencies: [other._id] }, 'A task can not wait for itself'],
    [{ assignees: [stranger] }, 'This assignee does not exist'],
    [{ title: '' }, 'A task needs a title'],
  ] as const)
    await expect(patch(other._id, change)).rejects.toMatchObject({ code: 400, message });

  const due = '2027-01-31T00:00:00.000Z';
  expect(await patch(one._id, { expiresAt: due })).toMatchObject({ expiresAt: due });
  // Null clears the due date: the field is gone afterwards, not kept as null.
  expect(await patch(one._id, { expiresAt: null })).not.toHaveProperty('expiresAt');
});

// Strangers get 404, the same answer as for something that doesn't exist. Removal goes down two
// levels, from objective to tasks and from tasks to comments.
it('keeps objectives to their owner, and removes them with all that belongs to them', async () => {
  const { _id } = await create('objectives', { description: 'Mine' });
  const [{ _id: taskId }] = await tasksOf(_id);
  await create('tasks/comments', { taskId, content: 'Note' });
  await expect(stranger.call('get', 'tasks', taskId, {})).rejects.toMatchObject({ code: 404 });
  for (const [path, data] of [
    ['tasks/comments', { taskId, content: 'Hello' }],
    ['tasks', { objectiveId: _id, title: 'Foreign' }],
  ] as const)
    await expect(stranger.call('create', path, data, {})).rejects.toMatchObject({ code: 404 });

  await user.call('remove', 'objectives', _id, {});
  expect(await tasksOf(_id)).toEqual([]);
  expect((await user.call('find', 'tasks/comments', { taskId })).total).toBe(0);
});
