import type { Agent } from '../../src/records/agent.ts';
import type { ObjectiveTask, TaskAssignee } from '../../src/records/objective.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { doWork, SPECIALISTS, workOf } from './work.ts';

type Task = ObjectiveTask & Stored & { userId: string };

/** How long an agent takes before each step, by the state that the task is in. */
const PACE = { created: 2500, assigned: 2500, in_progress: 5000 };

/**
 * Lets agents take on what they have planned themselves and what is assigned to them, once all that it depends on
 * is done. Each step begins with the task as it was left: whoever changes it meanwhile goes before them.
 */
export function agentsAtWork(backend: Backend): void {
  const tasks = backend.records('tasks');
  const comments = backend.records('tasks/comments');
  const agents = backend.records('agents');
  const planned = new WeakSet<Task>();
  const looking = new Set<string>();

  tasks.on('created', plan);
  tasks.on('patched', (task: Task) => {
    plan(task);
    if (task.state === 'completed') planOthers(task);
  });
  for (const task of tasks.all()) {
    if (!isForAgents(task) || !isReady(task)) continue;
    backend.interrupted.takeUp(task._id, {
      goOn: () => plan(task),
      giveUp: (summary) => void tasks.patch(task._id, { state: 'failed', output: { summary } }),
    });
  }

  function plan(changed: Task): void {
    const task = tasks.one(changed._id);
    if (!task || planned.has(task) || !isForAgents(task) || !isReady(task)) return;
    planned.add(task);
    const pace = PACE[task.state as keyof typeof PACE];
    backend.clock.after(pace, () => {
      if (tasks.one(task._id) === task) void goOn(task);
    });
  }

  /** Others may have waited for it: once for all that are done at the same time. */
  function planOthers({ userId }: Task): void {
    if (!looking.has(userId))
      setImmediate(() => {
        looking.delete(userId);
        for (const task of tasks.all(userId)) plan(task);
      });
    looking.add(userId);
  }

  function isForAgents({ state, author, assignees = [] }: Task): boolean {
    if (!(state in PACE)) return false;
    if (assignees.length) return assignees.some(({ type }) => type === 'agent');
    return state === 'created' && author?.type === 'agent';
  }

  function isReady({ userId, dependencies = [] }: Task): boolean {
    return dependencies.every((id) => (tasks.one(id, userId)?.state ?? 'completed') === 'completed');
  }

  async function goOn(task: Task): Promise<void> {
    const { _id, userId, state, assignees = [] } = task;
    const own = assignees.find(({ type, agentId }) => type === 'agent' && agents.one(agentId, userId));
    if (assignees.length && !own) {
      const summary =
        'The agent that this was assigned to has been deleted. Please assign it to another one.';
      await tasks.patch(_id, { state: 'failed', output: { summary } });
    } else if (state === 'created') {
      const taken = own ? assignees : [await choose(task)];
      if (tasks.one(_id) === task) await tasks.patch(_id, { state: 'assigned', assignees: taken });
    } else if (state === 'assigned') {
      await tasks.patch(_id, { state: 'in_progress' });
    } else {
      const { state: next, text } = doWork(backend, userId, task);
      await tasks.patch(_id, { state: next, output: { summary: text } });
      // Tasks can be given back for ever.
      if (!backend.quotas.hasRoom(userId)) return;
      const author = { type: 'agent', agentId: own!.agentId! } as const;
      await comments.create({ userId, taskId: _id, content: text, author });
    }
  }

  /** The agent that knows most of it, or else the first one. New users are given theirs now. */
  async function choose(task: Task): Promise<TaskAssignee> {
    const { userId } = task;
    if (!hasAgents(userId)) {
      const account = backend.records('users').one(userId);
      await backend.app.service('agents/prepare').create({}, { account });
    }
    const own: Agent[] = [...agents.all(userId)];
    const specialist = SPECIALISTS[workOf(task) ?? 'decision'];
    const agent = own.find(({ name }) => specialist.test(name)) ?? own[0]!;
    return { type: 'agent', agentId: agent._id, name: agent.name };
  }

  function hasAgents(userId: string): boolean {
    return [...agents.all(userId)].length > 0;
  }
}
