/*
 * Stores the known event types and fills demo accounts with triggers, agents and past chats. The
 * order of the steps matters: triggers need the ids of stored event types, the Market Analyst
 * needs the ids of the stored triggers, and the chats need an agent to belong to. The answers in
 * those chats come from takeTurn instead of fixed text. initialAgents can be called by itself and
 * returns agents without an owner; seed adds the userId.
 */
import { randomUUID } from 'node:crypto';
import type { Agent } from '../../src/records/agent.ts';
import { MINUTE } from '../../src/records/time.ts';
import type { Trigger } from '../../src/records/trigger.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import { sourcesOf, takeTurn } from './answers.ts';
import { EVENT_TYPES } from './events.ts';

/** The kinds of events that there are; and in the demo account agents, triggers, and chats of the last weeks. */
export function seedAgents(backend: Backend): void {
  const types = backend.records('events/types');
  types.fill(() => EVENT_TYPES);
  // Those that are newer than the stored ones.
  for (const type of EVENT_TYPES)
    if (!types.where({ service: type.service, event: type.event }).length) void types.create(type);
  // Both the address prefix and the demo flag are needed; an account with just one of them is left
  // alone.
  for (const account of backend.records('users').all())
    if (account.email.startsWith('demo@') && account['demo']) seed(backend, account._id);
}

function seed(backend: Backend, userId: string): void {
  const agents = backend.records('agents');
  const types = backend.records('events/types');
  const triggers = backend.records('events/triggers');
  const sessions = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  // Takes "service.event", such as "market.stress". An unknown name throws here, so the event
  // types must be stored first.
  const typeOf = (name: string) =>
    [...types.all()].find(({ service, event }) => `${service}.${event}` === name)!._id;
  triggers.fill(() => demoTriggers(typeOf).map((trigger) => ({ ...trigger, userId })), userId);
  // Must follow the triggers, whose ids are read here. For the other agents the condition is
  // false, and spreading false adds nothing, so they stay without triggers.
  agents.fill(
    () =>
      initialAgents(backend).map((agent) => ({
        ...agent,
        userId,
        ...(agent.name === 'Market Analyst' && {
          autonomously: true,
          triggers: [...triggers.all(userId)].map(({ _id }) => _id),
        }),
      })),
    userId,
  );
  // Relies on initialAgents listing the manager first.
  const [manager] = agents.all(userId);
  // An account that has any session keeps its chats as they are.
  if (!manager || [...sessions.all(userId)].length) return;
  const sources = sourcesOf(backend, userId);
  // Ages in minutes: 40 days, 6 days, 26 hours and 45 minutes. The sessionId is drawn once per
  // chat, so that messages and session below carry the same one.
  const chats = [
    { minutes: 40 * 24 * 60, question: 'Which strategies do I have?', status: 'EXPIRED' as const },
    { minutes: 6 * 24 * 60, question: 'How much risk is in the market?', status: 'ENDED' as const },
    { minutes: 26 * 60, question: 'How is the market doing?', status: 'ACTIVE' as const },
    { minutes: 45, question: 'How are my traders doing?', status: 'ACTIVE' as const },
  ].map((chat) => ({ ...chat, shared: { sessionId: randomUUID(), agentId: manager._id, userId } }));
  // The seconds count forward from the chat's start: at(45, 2) lies 44 minutes and 58 seconds
  // back.
  const at = (minutes: number, seconds = 0) =>
    new Date(Date.now() - minutes * MINUTE + seconds * 1000).toISOString();
  // The answer is worked out as of the chat's own time, which overrides any time in sources. Each
  // step is stamped one second after the one before, which keeps question and steps in order.
  messages.fill(
    () =>
      chats.flatMap(({ minutes, question, shared }) => [
        { ...shared, role: 'user', type: 'user_message', text: question, createdAt: at(minutes) },
        ...takeTurn(manager, question, { ...sources, time: Date.now() - minutes * MINUTE }).map(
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

/** The agents that a new user is given, one of them in charge of the others. */
export function initialAgents(backend: Backend): Agent[] {
  const extensions = backend.records('extensions');
  // Looks the ids up when called, so extensions stored later are not added to agents made before.
  const actionsOf = (...groups: string[]) =>
    extensions.where({ type: 'actions', group: { $in: groups } }).map(({ _id }) => _id);
  const none = { enabled: false, agents: [] };
  // Defaults, to be spread first so that an agent's own fields win. The copies are shallow:
  // collaboration and triggers are the same objects in several agents, so replace them, don't
  // change them in place.
  const own = { memory: true, coding: false, autonomously: false, collaboration: none, triggers: [] };
  const manager = newId();
  const researcher: Agent = {
    ...own,
    _id: newId(),
    name: 'Strategy Researcher',
    role: 'Researcher',
    description: 'Compares strategies and says what to test next',
    instruction: 'Compare the strategies of the account and suggest backtests that would tell them apart.',
    coding: true,
    actions: actionsOf('data', 'trading'),
  };
  // seed finds this agent by its name to give it the demo triggers.
  const market: Agent = {
    ...own,
    _id: newId(),
    name: 'Market Analyst',
    role: 'Researcher',
    description: 'Reads prices and the mood of the market',
    instruction: 'Sum up how the market moved, with figures, and name what would change your mind.',
    actions: actionsOf('data'),
  };
  const risk: Agent = {
    ...own,
    _id: newId(),
    name: 'Risk Analyst',
    role: 'Criticizer',
    description: 'Looks for what could go wrong',
    instruction:
      'Point out where the running traders depend on the same coins, and where a stop loss is missing.',
    actions: actionsOf('portfolio'),
  };
  // The manager stays first because seed takes the first agent for its chats. Names and
  // descriptions of the others are copied into its collaboration.
  return [
    {
      ...own,
      _id: manager,
      name: 'Financial Manager',
      role: 'Assistant',
      description: 'Answers questions about your account, with the help of the others',
      instruction: 'Answer questions about the account in plain words. Ask the other agents for details.',
      collaboration: {
        enabled: true,
        agents: [researcher, market, risk].map(({ _id, name, description }) => ({
          _id,
          name,
          instructions: `${description}.`,
          memoryType: 'shared',
        })),
      },
      actions: actionsOf('exchanges', 'portfolio'),
    },
    researcher,
    market,
    risk,
  ];
}

/** Two triggers for the demo account's analyst, the second one switched off. */
function demoTriggers(typeOf: (name: string) => string): Omit<Trigger, '_id'>[] {
  // All conditions of a trigger must hold. The comparisons are strict: a score of 65 or a profit
  // of -5 isn't enough, while -5.1 is. An event that doesn't tell dryRun passes not_equals.
  return [
    {
      name: 'Market under stress',
      description: 'When the stress index leaves its usual range',
      prompt: 'How has the market moved?',
      eventTypeId: typeOf('market.stress'),
      enabled: true,
      conditions: [{ id: 'stress', field: 'score', type: 'number', operator: 'greater_than', value: '65' }],
    },
    {
      name: 'Large loss',
      description: 'When a trade with real money has lost more than 5%',
      prompt: 'How has the market moved today?',
      eventTypeId: typeOf('trades.closed'),
      enabled: false,
      conditions: [
        { id: 'loss', field: 'profit', type: 'number', operator: 'less_than', value: '-5' },
        { id: 'live', field: 'dryRun', type: 'boolean', operator: 'not_equals', value: true },
      ],
    },
  ];
}
