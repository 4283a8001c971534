import { randomUUID } from 'node:crypto';
import errors from '@feathersjs/errors';
import type { ConversationMessageType } from '../../src/records/agent.ts';
import type { ResearchOptions, ResearchSessionEvent, ResearchStrategy } from '../../src/records/research.ts';
import type { Backend, Context } from '../core/backend.ts';
import { isRecord } from '../core/query.ts';
import { numberOf, textOf } from '../core/reading.ts';
import type { Call, Data } from '../core/rights.ts';
import { stakeCurrencyOf } from '../runs/runs.ts';
import type { StoredStrategy } from '../strategies/strategies.ts';
import { RunError } from '../world/engine/apart.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { Researcher } from './researcher.ts';
import { pastSession } from './seed.ts';
import { asOfNow, type StoredSession } from './session.ts';

/** What the researcher says with a change; it is kept in the talk alone. */
export type Said = Pick<ResearchSessionEvent, 'thinking' | 'conclusion' | 'chatResponse'>;

declare module '../core/records.ts' {
  interface Records {
    'strategies/research': StoredSession;
  }
}

const PATH = 'strategies/research';
const AGENT = 'research';
const LONGEST_MESSAGE = 5000;
const INNER = ['talk', 'round', 'answers', 'asked', 'subject'] as const;

/**
 * Research sessions: strategies that are designed, tested and improved from a request in words. There is no language
 * model behind them, but each figure comes from a backtest.
 */
export function research(backend: Backend): void {
  const sessions = backend.collection(PATH, {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    accept: (data, call) => (call.method === 'create' ? readRequest(data, call) : readChange(data, call)),
    present: (session) => asOfNow(backend, session),
    hidden: INNER,
  });
  const strategies = backend.records('strategies');
  const talks = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  const researchers = new Map<string, Researcher>();
  let latest = 0;

  // Pages draw the talk from these events: what hasn't changed would be said again.
  backend.app.service(PATH).publish('patched', (session: StoredSession, { data, params }: Context) => {
    const changed = Object.keys(data).filter((field) => !(INNER as readonly string[]).includes(field));
    const shown: StoredSession = { ...session, ...asOfNow(backend, session) };
    const fields = Object.fromEntries(changed.map((field) => [field, shown[field as keyof StoredSession]]));
    const { _id, updatedAt } = session;
    const said: Said = (params as { said?: Said }).said ?? {};
    return backend.app.channel(`account/${session.userId}`).send({ ...fields, _id, updatedAt, ...said });
  });

  sessions.hooks({
    before: { create: [prepare], patch: [takeMessage] },
    after: { create: [begin], patch: [writeDown], remove: [forget] },
  });
  for (const { _id, status, asked } of sessions.all()) {
    if (!asked && ['waiting', 'completed', 'failed'].includes(status)) continue;
    backend.interrupted.takeUp(_id, {
      goOn: () => void (asked ? researcherOf(_id).hear(asked) : researcherOf(_id).research()),
      giveUp: (reason) => void researcherOf(_id).fail(new RunError(reason)),
    });
  }

  strategies.on('removed', tellOf);
  strategies.on('patched', (strategy: StoredStrategy, { data }: Context) => {
    if ('name' in data) tellOf(strategy);
  });

  backend.app.on('pastRuns', async (userId: string) => {
    const past = pastSession(backend, userId);
    if (past && ![...sessions.all(userId)].length) await sessions.create(past);
  });

  /** The one that leads a session, so that no two work on it at once. */
  function researcherOf(id: string): Researcher {
    const researcher = researchers.get(id) ?? new Researcher(backend, id);
    researchers.set(id, researcher);
    return researcher;
  }

  function readRequest(
    { prompt, traderId, exchangeId, options }: Data,
    { account }: Call<StoredSession>,
  ): Data {
    const wish = textOf(prompt, { missing: 'Please describe what you look for', most: LONGEST_MESSAGE });
    const owner = account!._id;
    if (!backend.records('traders').one(String(traderId), owner))
      throw new errors.BadRequest('Please choose one of your traders');
    if (!backend.records('exchanges').one(String(exchangeId), owner))
      throw new errors.BadRequest('Please choose one of your exchange accounts');
    return { prompt: wish.trim(), traderId, exchangeId, options: readOptions(options) };
  }

  /**
   * A message is for the researcher. Of the strategies, those go that are missing in the list and were archived: pages
   * that send it may not know of the newest ones yet.
   */
  function readChange({ chatMessage, strategies: shown }: Data, { current }: Call<StoredSession>): Data {
    if (!current) throw new errors.NotFound('There is no such session');
    if (typeof chatMessage === 'string') {
      backend.quotas.refuseNew(current.userId); // it is kept, with all that is answered
      return { chatMessage: textOf(chatMessage, { missing: 'The message is empty', most: LONGEST_MESSAGE }) };
    }
    if (!Array.isArray(shown)) throw new errors.BadRequest('Only a message or the strategies can be sent');
    const kept = new Set(shown.map((strategy) => isRecord(strategy) && strategy['strategyId']));
    return { strategies: current.strategies.filter((one) => kept.has(one.strategyId) || !isArchived(one)) };
  }

  /** Its tests are gone, but its record could not be deleted; what has none is no longer shown in any case. */
  function isArchived({ strategyId, backtestId }: ResearchStrategy): boolean {
    if (!strategies.one(strategyId)) return false;
    return !!backtestId && !backend.records('strategies/backtest').where({ strategyId }).length;
  }

  async function prepare(context: Context): Promise<void> {
    const start = { status: 'initializing', strategies: [], round: 1, answers: [] };
    context.data = { ...start, talk: randomUUID(), ...context.data };
  }

  async function takeMessage(context: Context): Promise<void> {
    const { chatMessage, ...data } = context.data;
    context.data = data;
    context.params['chatMessage'] = chatMessage;
  }

  async function begin({ result }: Context): Promise<void> {
    const session = result as StoredSession;
    const { _id, userId, prompt, talk: sessionId } = session;
    const talk = { userId, sessionId, agentId: AGENT, name: `research:${_id}`, prompt };
    await talks.create({ ...talk, status: 'ACTIVE', metadata: {} });
    await say(session, 'user_message', prompt);
    void researcherOf(_id).research();
  }

  async function writeDown({ result, params, data }: Context): Promise<void> {
    const { said = {}, chatMessage } = params as { said?: Said; chatMessage?: string };
    const session = result as StoredSession;
    if (chatMessage) {
      await say(session, 'user_message', chatMessage);
      void researcherOf(session._id).hear(chatMessage);
    }
    await say(session, 'thinking', said.thinking);
    await say(session, 'final_response', data.pendingQuestion || said.conclusion || said.chatResponse);
    await say(session, 'error', data.status === 'failed' ? `Research failed: ${session.error}` : undefined);
  }

  async function say(session: StoredSession, type: ConversationMessageType, text?: string): Promise<void> {
    if (!text) return;
    const { userId, talk: sessionId } = session;
    latest = Math.max(latest + 1, Date.now()); // lists are sorted by time
    const createdAt = new Date(latest).toISOString();
    const role = type === 'user_message' ? 'user' : 'assistant';
    await messages.create({ userId, sessionId, agentId: AGENT, role, type, text, createdAt });
  }

  /** Open pages read a session again when they hear of it. */
  function tellOf({ _id, userId }: StoredStrategy): void {
    for (const session of sessions.all(userId))
      if (session.strategies.some(({ strategyId }) => strategyId === _id)) backend.announce(PATH, session);
  }

  async function forget({ result }: Context): Promise<void> {
    for (const { _id, talk, userId } of [result].flat() as StoredSession[]) {
      researchers.delete(_id);
      await talks.remove(null, { query: { sessionId: talk }, scope: userId });
    }
  }
}

/** An emptied field comes as null, and counts as not given. */
function readOptions(sent: unknown): ResearchOptions {
  const values = isRecord(sent) ? sent : {};
  const whole = (name: string, usual: number, most: number) =>
    Math.round(Math.min(most, Math.max(1, numberOf(values[name] || usual) ?? usual)));
  const amount = (name: string) => {
    const number = numberOf(values[name], (value) => value > 0);
    return number === undefined ? {} : { [name]: number };
  };
  const signs = new Set(String(values['timeframe'] ?? '').split(','));
  const timeframes = [...signs].filter((sign) => Object.hasOwn(TIMEFRAMES, sign));
  const { stakeCurrency } = values;
  return {
    strategyCount: whole('strategyCount', 3, 20),
    days: whole('days', 7, 365),
    maxRounds: whole('maxRounds', 3, 5),
    minReturnPct: numberOf(values['minReturnPct']) ?? 1,
    ...(timeframes.length && { timeframe: timeframes.join(',') }),
    ...(stakeCurrency ? { stakeCurrency: stakeCurrencyOf(stakeCurrency) } : {}),
    ...amount('stakeAmount'),
    ...amount('dryRunWallet'),
    ...amount('maxOpenTrades'),
  };
}
