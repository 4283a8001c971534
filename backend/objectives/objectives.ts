/*
 * Sets up the collections for objectives, their tasks and the comments on these, each belonging to
 * the one before. A new objective is worked out from its description alone, and a hook then plans
 * its tasks. What users write to tasks goes through acceptTask, which gathers the surroundings
 * that readTask checks against. A second hook clears removed tasks out of the dependencies of
 * others, and seeding and the agents come last because they need the collections.
 */
import errors from '@feathersjs/errors';
import type { Objective, ObjectiveTask, TaskComment } from '../../src/records/objective.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { refuse, textOf } from '../core/reading.ts';
import type { Account, Call, Data } from '../core/rights.ts';
import { agentsAtWork } from './agents-at-work.ts';
import { analyse, tasksFor } from './plans.ts';
import { readTask } from './reading.ts';
import { seedObjectives } from './seed.ts';

type Owned<T> = T & Stored & { userId: string };

const LONGEST_DESCRIPTION = 5000;
const LONGEST_COMMENT = 3000;

/**
 * Lets backend.records give back the right type for these three paths.
 */
declare module '../core/records.ts' {
  interface Records {
    objectives: Owned<Objective>;
    tasks: Owned<ObjectiveTask>;
    'tasks/comments': Owned<TaskComment>;
  }
}

/** What users want to reach, the tasks that follow from it, and the agents who work on them. */
export function objectives(backend: Backend): void {
  const writes = { create: 'accounts', patch: 'accounts', remove: 'accounts' } as const;
  const collection = backend.collection('objectives', {
    readers: 'owner',
    writes,
    whole: true,
    // Only the description is taken from the client; title, icon and objective follow from it. A
    // patch works them out anew, but the tasks already planned stay, since the hook below runs on
    // creation only.
    accept: ({ description }) => {
      const wish = { missing: 'Please describe your objective', most: LONGEST_DESCRIPTION };
      return { ...analyse(textOf(description, wish).trim()) };
    },
  });
  const tasks = backend.collection('tasks', {
    readers: 'owner',
    writes,
    whole: true,
    belongsTo: { path: 'objectives', by: 'objectiveId' },
    accept: acceptTask,
  });
  backend.collection('tasks/comments', {
    readers: 'owner',
    writes: { create: 'accounts', remove: 'accounts' },
    whole: true,
    belongsTo: { path: 'tasks', by: 'taskId' },
    // The task is looked up with the caller's id, so one of another account counts as missing. The
    // author is taken from the account, whatever the client sends.
    accept: ({ taskId, content }, { account }) => {
      if (!tasks.one(taskId as string, account!._id))
        throw new errors.NotFound('This task does not exist any more');
      // Spaces are a comment, too.
      if (typeof content !== 'string' || !content) refuse('The comment is empty');
      if (content.length > LONGEST_COMMENT) refuse(`A comment has ${LONGEST_COMMENT} characters at most`);
      return { taskId, content, author: { type: 'user', userId: account!._id } };
    },
  });

  // The tasks are there before the objective is answered: whoever has asked for it reads them next.
  collection.hooks({
    after: {
      create: [
        async ({ result }: Context) => {
          const { userId } = result;
          for (const task of tasksFor(result)) await tasks.create({ ...task, userId });
        },
      ],
    },
  });

  // What has waited for a task that is gone waits for it no more.
  tasks.hooks({
    after: {
      remove: [
        async ({ result }: Context) => {
          // A removal may answer with one record or with a list; flat makes a list of both.
          const removed = [result].flat() as Owned<ObjectiveTask>[];
          const gone = new Set(removed.map(({ _id }) => _id));
          const waiting = tasks.where({ dependencies: { $in: [...gone] } }, removed[0]?.userId);
          // With "a" gone, ["a", "b"] becomes ["b"]. The patch matters beyond tidiness: agents
          // look at tasks when these are created or patched, not when others are removed.
          for (const { _id, dependencies = [] } of waiting)
            await tasks.patch(_id, { dependencies: dependencies.filter((id) => !gone.has(id)) });
        },
      ],
    },
  });

  // Seeding goes first, as agentsAtWork walks through the stored tasks once when it starts.
  seedObjectives(backend);
  agentsAtWork(backend);

  function acceptTask(data: Data, { account, method, current }: Call<Owned<ObjectiveTask>>): Data {
    if (method !== 'create' && !current) throw new errors.NotFound('This task does not exist any more');
    const { _id: userId, name, email } = account as Account & { name?: string };
    // An existing task keeps its objective whatever the data says. Only a new one names it, and it
    // must be the caller's own.
    const objectiveId = current?.objectiveId ?? (data['objectiveId'] as string);
    if (!current && !collection.one(objectiveId, userId))
      throw new errors.NotFound('This objective does not exist any more');
    const read = readTask(data, {
      current,
      siblings: [...tasks.all(userId)].filter((task) => task.objectiveId === objectiveId),
      // Users can assign themselves and their own agents, nobody else.
      isKnown: ({ type, userId: id, agentId }) =>
        type === 'user' ? id === userId : !!backend.records('agents').one(agentId, userId),
    });
    if (current) return read;
    const author = { type: 'user', userId, name: name || email };
    // The defaults stand before what was read and give way to it; objective and author stand after
    // it, so the client can't set them.
    return { state: 'created', assignees: [], dependencies: [], ...read, objectiveId, author };
  }
}
