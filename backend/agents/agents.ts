import { randomUUID } from 'node:crypto';
import errors from '@feathersjs/errors';
import type { Agent, AgentSession, ConversationMessage } from '../../src/records/agent.ts';
import { MINUTE } from '../../src/records/time.ts';
import type { EventType, Trigger } from '../../src/records/trigger.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { isRecord } from '../core/query.ts';
import { textOf } from '../core/reading.ts';
import { only, type Call, type Data } from '../core/rights.ts';
import { takeTurn, type Facts } from './answers.ts';
import { demoTriggers, EVENT_TYPES, initialAgents } from './seed.ts';

type StoredAgent = Agent & Stored;
type StoredTrigger = Trigger & Stored;

/** Not an agent of the user's own: it answers by itself. */
export const COPILOT = 'copilot';

const LONGEST_MESSAGE = 20_000;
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

/** The users' agents, what makes them act, and their chats. The answers are simulated: agents only read. */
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
  types.fill(() => EVENT_TYPES);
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
    accept: readSession,
  });
  const messages = backend.collection('agents/sessions/conversations', {
    readers: 'owner',
    staff: true,
    parent: 'sessionId',
    writes: { create: 'accounts' },
    belongsTo: { path: 'agents/sessions', by: 'sessionId', key: 'sessionId' },
    accept: readMessage,
  });

  // Nobody could switch off what made it act.
  collection.hooks({
    after: {
      remove: [
        async ({ result }: Context) => {
          for (const { userId, triggers: own = [] } of [result].flat() as StoredAgent[]) {
            const used = [...collection.all(userId)].flatMap((agent) => agent.triggers ?? []);
            const unused = own.filter((id) => !used.includes(id));
            await triggers.remove(null, { query: { _id: { $in: unused } }, scope: userId });
          }
        },
      ],
    },
  });
  messages.hooks({
    after: {
      create: [
        ({ params, result }: Context) => {
          if (params.provider && result.agentId !== COPILOT) answer(result as ConversationMessage & Stored);
        },
      ],
    },
  });

  const preparing = new Map<string, Promise<StoredAgent[]>>();
  backend.operation('agents/prepare', 'accounts', async (_data, { _id }) => {
    // Two windows that ask at the same time get the same agents.
    const pending = preparing.get(_id) ?? prepare(_id).finally(() => preparing.delete(_id));
    preparing.set(_id, pending);
    const ready = await pending;
    return { agents: ready.map((agent) => ({ id: agent._id })), message: 'Your agents are ready' };
  });

  for (const account of backend.records('users').all())
    if (account.email.startsWith('demo@') && account['demo']) seed(account._id);

  async function prepare(userId: string): Promise<StoredAgent[]> {
    await backend.clock.wait(PREPARATION);
    if (![...collection.all(userId)].length)
      for (const agent of initialAgents(actionsOf)) await collection.create({ ...agent, userId });
    return [...collection.all(userId)];
  }

  /** Announces the agent's turn record by record, as long as the session is there. */
  function answer({ userId, sessionId, agentId, text }: ConversationMessage & Stored): void {
    const speaker = collection.one(agentId, userId) ?? { name: 'Copilot' };
    takeTurn(speaker, text, factsOf(userId!)).forEach((step, place) =>
      backend.clock.after((place + 1) * PAUSE, () => {
        if (!sessionOf(userId, sessionId)) return;
        void messages.create({ ...step, userId: userId!, sessionId, agentId, role: 'assistant' });
      }),
    );
  }

  function readMessage(data: Data, { account }: Call<ConversationMessage>): Data {
    const { sessionId, agentId } = data;
    const text = textOf(data['text'], { missing: 'The message is empty', most: LONGEST_MESSAGE });
    const session = sessionOf(account?._id, sessionId);
    if (!session) throw new errors.NotFound('This session does not exist any more');
    if (agentId !== undefined && agentId !== session.agentId)
      throw new errors.BadRequest('This session belongs to another agent');
    return { text, role: 'user', type: 'user_message', sessionId, agentId: session.agentId };
  }

  function readSession(data: Data, { account, method }: Call<AgentSession>): Data {
    const metadata = isRecord(data['metadata'])
      ? Object.fromEntries(Object.entries(data['metadata']).map(([key, value]) => [key, String(value)]))
      : undefined;
    const fields = { ...only('status', 'name')(data), ...(metadata && { metadata }) };
    if (method !== 'create') return fields;
    const { agentId, prompt, sessionId = randomUUID() } = data;
    if (typeof agentId !== 'string' || typeof sessionId !== 'string' || !sessionId)
      throw new errors.BadRequest('A session needs an agent');
    if (sessionOf(account?._id, sessionId)) throw new errors.Conflict('This session exists already');
    return { metadata: {}, status: 'ACTIVE', ...fields, sessionId, agentId, ...(prompt ? { prompt } : {}) };
  }

  function sessionOf(userId: string | undefined, sessionId: unknown): AgentSession | undefined {
    return [...sessions.all(userId ?? '')].find((session) => session.sessionId === sessionId);
  }

  function factsOf(userId: string): Facts {
    return {
      time: Date.now(),
      traders: [...backend.records('traders').all(userId)].map(({ name, running, performance, dry_run }) => ({
        name: dry_run ? `${name} (dry run)` : name,
        running: !!running,
        profit: performance?.profit_closed_percent,
      })),
      strategies: [...backend.records('strategies').all(userId)].map(({ name }) => name),
    };
  }

  function actionsOf(...groups: string[]): string[] {
    const abilities = backend.records('extensions').where({ type: 'actions', group: { $in: groups } });
    return abilities.map(({ _id }) => _id);
  }

  function seed(userId: string): void {
    const typeOf = (name: string) =>
      [...types.all()].find(({ service, event }) => `${service}.${event}` === name)!._id;
    triggers.fill(() => demoTriggers(typeOf).map((trigger) => ({ ...trigger, userId })), userId);
    collection.fill(
      () =>
        initialAgents(actionsOf).map((agent) => ({
          ...agent,
          userId,
          ...(agent.name === 'Market Analyst' && {
            autonomously: true,
            triggers: [...triggers.all(userId)].map(({ _id }) => _id),
          }),
        })),
      userId,
    );
    const [manager] = collection.all(userId);
    if (!manager || [...sessions.all(userId)].length) return;
    const facts = factsOf(userId);
    const chats = [
      { minutes: 40 * 24 * 60, question: 'Which strategy should I test next?', status: 'EXPIRED' as const },
      { minutes: 6 * 24 * 60, question: 'How much risk is in the market?', status: 'ENDED' as const },
      { minutes: 26 * 60, question: 'How is the market doing?', status: 'ACTIVE' as const },
      { minutes: 45, question: 'How are my traders doing?', status: 'ACTIVE' as const },
    ].map((chat) => ({ ...chat, shared: { sessionId: randomUUID(), agentId: manager._id, userId } }));
    const at = (minutes: number, seconds = 0) =>
      new Date(Date.now() - minutes * MINUTE + seconds * 1000).toISOString();
    messages.fill(
      () =>
        chats.flatMap(({ minutes, question, shared }) => [
          { ...shared, role: 'user', type: 'user_message', text: question, createdAt: at(minutes) },
          ...takeTurn(manager, question, { ...facts, time: Date.now() - minutes * MINUTE }).map(
            (step, place) => ({ ...shared, ...step, role: 'assistant', createdAt: at(minutes, place + 1) }),
          ),
        ]),
      userId,
    );
    sessions.fill(
      () =>
        chats.map(({ minutes, question, status, shared }) => ({
          ...shared,
          status,
          metadata: {
            purpose: 'chat-conversation',
            createdFrom: 'frontend',
            createdBy: 'frontend',
            lastMessage: question,
          },
          createdAt: at(minutes),
          updatedAt: at(minutes),
        })),
      userId,
    );
  }
}

const AGENT_TEXTS = ['name', 'role', 'description', 'instruction'];

function readAgent(data: Data, { method }: Call<Agent>): Data {
  const read: Data = {};
  for (const field of AGENT_TEXTS) if (data[field] !== undefined) read[field] = String(data[field]);
  for (const field of ['memory', 'coding', 'autonomously'])
    if (data[field] !== undefined) read[field] = data[field] === true;
  for (const field of ['actions', 'triggers']) {
    const ids = data[field];
    if (ids === undefined) continue;
    if (!Array.isArray(ids) || !ids.every((id) => typeof id === 'string'))
      throw new errors.BadRequest(`${field} must be a list of ids`);
    read[field] = ids;
  }
  const { collaboration } = data;
  if (collaboration !== undefined) {
    if (!isRecord(collaboration) || !Array.isArray(collaboration['agents']))
      throw new errors.BadRequest('collaboration must name its agents');
    read['collaboration'] = { enabled: collaboration['enabled'] === true, agents: collaboration['agents'] };
  }
  if (method === 'create' && !read['name']) throw new errors.BadRequest('The agent needs a name');
  return read;
}

function readTrigger(data: Data, { method }: Call<Trigger>, types: Collection<EventType & Stored>): Data {
  const fields = only('name', 'description', 'prompt', 'eventTypeId', 'enabled', 'conditions')(data);
  if (method !== 'create') return fields;
  if (!fields['name'] || !fields['prompt'])
    throw new errors.BadRequest('A trigger needs a name and a prompt');
  if (!types.one(String(fields['eventTypeId'])))
    throw new errors.BadRequest('This kind of event does not exist');
  const rule = `trigger-${randomUUID().slice(0, 8)}`;
  return {
    enabled: true,
    conditions: [],
    ...fields,
    eventBridgeRuleName: rule,
    eventBridgeRuleArn: `arn:local:events:rule/${rule}`,
  };
}
