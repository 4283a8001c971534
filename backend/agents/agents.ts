import type { Agent, AgentSession, ConversationMessage } from '../../src/records/agent.ts';
import type { EventType, Trigger } from '../../src/records/trigger.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { Mutex } from '../core/limits/mutex.ts';
import { sourcesOf, takeTurn, type Occasion } from './answers.ts';
import { readAgent, readMessage, readSession, readTrigger } from './reading.ts';
import { initialAgents, seedAgents } from './seed.ts';
import { triggersAtWork } from './triggers.ts';

type StoredAgent = Agent & Stored;
type StoredTrigger = Trigger & Stored;

/** Not an agent of the user's own: it answers by itself. */
export const COPILOT = 'copilot';

/** What its user has said in a talk before a message, the newest last. */
export function askedBefore(
  backend: Backend,
  { _id, userId, sessionId }: ConversationMessage & Stored,
): string[] {
  const asked = backend
    .records('agents/sessions/conversations')
    .where({ sessionId, role: 'user', $sort: { createdAt: 1 } }, userId);
  const place = asked.findIndex((one) => one._id === _id);
  return asked.slice(0, place).map(({ text }) => text);
}

/** Between two records of an agent's turn. */
const PAUSE = 700;
const PREPARATION = 3000;

declare module '../core/records.ts' {
  interface Records {
    agents: StoredAgent;
    'events/types': EventType & Stored;
    'events/triggers': StoredTrigger;
    'agents/sessions': AgentSession;
    'agents/sessions/conversations': ConversationMessage & Stored;
  }
}

/** The users' agents, what makes them act, and their chats. The answers are simulated: agents only read, and may do one thing when an event wakes them, see triggers.ts. */
export function agents(backend: Backend): void {
  const writes = { create: 'accounts', patch: 'accounts', remove: 'accounts' } as const;
  const collection = backend.collection('agents', {
    readers: 'owner',
    staff: true,
    writes,
    whole: true,
    accept: readAgent,
  });
  const types = backend.collection('events/types', { readers: 'accounts' });
  const triggers = backend.collection('events/triggers', {
    readers: 'owner',
    writes,
    accept: (data, call) => readTrigger(data, call, types),
  });
  const sessions = backend.collection('agents/sessions', {
    readers: 'owner',
    staff: true,
    writes,
    belongsTo: { path: 'agents', by: 'agentId' },
    accept: (data, call) => readSession(data, call, sessionOf(call.account?._id, data['sessionId'])),
  });
  const messages = backend.collection('agents/sessions/conversations', {
    readers: 'owner',
    staff: true,
    parent: 'sessionId',
    writes: { create: 'accounts' },
    belongsTo: { path: 'agents/sessions', by: 'sessionId', key: 'sessionId' },
    accept: (data, { account }) => readMessage(data, sessionOf(account?._id, data['sessionId'])),
  });

  collection.hooks({
    after: {
      remove: [
        async ({ result }: Context) => {
          const removed = [result].flat() as StoredAgent[];
          await dropTriggers(removed);
          await leaveOthers(removed);
        },
      ],
    },
  });
  messages.hooks({
    after: {
      create: [
        ({ params, result }: Context) => {
          if (params.provider && result.agentId !== COPILOT)
            void answer(result as ConversationMessage & Stored);
        },
      ],
    },
  });

  const mutex = new Mutex();
  const preparing = new Map<string, Promise<StoredAgent[]>>();
  backend.operation('agents/prepare', 'accounts', async (_data, { _id }) => {
    // Two windows that ask at the same time get the same agents.
    const pending = preparing.get(_id) ?? prepare(_id).finally(() => preparing.delete(_id));
    preparing.set(_id, pending);
    const ready = await pending;
    return { agents: ready.map((agent) => ({ id: agent._id })), message: 'Your agents are ready' };
  });

  seedAgents(backend);
  triggersAtWork(backend, answer);

  /** Nobody could switch off what made agents of an account act. */
  async function dropTriggers(removed: StoredAgent[]): Promise<void> {
    const userId = removed[0]?.userId;
    const used = new Set([...collection.all(userId)].flatMap((agent) => agent.triggers ?? []));
    const unused = removed.flatMap((agent) => agent.triggers ?? []).filter((id) => !used.has(id));
    await triggers.remove(null, { query: { _id: { $in: unused } }, scope: userId });
  }

  /** Those that worked with them have nobody there any more. */
  async function leaveOthers(removed: StoredAgent[]): Promise<void> {
    const gone = new Set(removed.map(({ _id }) => _id));
    for (const { _id, collaboration } of [...collection.all(removed[0]?.userId)]) {
      const left = collaboration?.agents.filter((partner) => !gone.has(partner._id));
      if (left && left.length < collaboration.agents.length)
        await collection.patch(_id, { collaboration: { ...collaboration, agents: left } });
    }
  }

  async function prepare(userId: string): Promise<StoredAgent[]> {
    await backend.clock.wait(PREPARATION);
    if (![...collection.all(userId)].length)
      for (const agent of initialAgents(backend)) await collection.create({ ...agent, userId });
    return [...collection.all(userId)];
  }

  /** What a session was asked in quick succession is answered one after the other, so that it can be read. */
  function answer(question: ConversationMessage & Stored, occasion?: Occasion): Promise<void> {
    return mutex.run(question.sessionId, () => speak(question, occasion));
  }

  /** Announces the agent's turn record by record, as long as the session is there. */
  async function speak(question: ConversationMessage & Stored, occasion?: Occasion): Promise<void> {
    const { userId, sessionId, agentId, text } = question;
    const before = occasion ? [] : askedBefore(backend, question);
    const speaker = collection.one(agentId, userId) ?? { name: 'Copilot' };
    const pause = () => backend.clock.wait(PAUSE);
    await pause(); // the figures that it reads then count what has woken it, such as a sale
    const turn = takeTurn(speaker, text, { ...sourcesOf(backend, userId!), before }, occasion);
    for (const [place, step] of turn.entries()) {
      if (place) await pause();
      if (!sessionOf(userId, sessionId)) return;
      await messages.create({ ...step, userId: userId!, sessionId, agentId, role: 'assistant' });
    }
  }

  function sessionOf(userId: string | undefined, sessionId: unknown): AgentSession | undefined {
    return [...sessions.all(userId ?? '')].find((session) => session.sessionId === sessionId);
  }
}
