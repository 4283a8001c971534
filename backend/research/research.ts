import { randomUUID } from 'node:crypto';
import errors from '@feathersjs/errors';
import type { ConversationMessageType } from '../../src/records/agent.ts';
import type {
  ResearchOptions,
  ResearchSession,
  ResearchSessionEvent,
  ResearchStrategy,
} from '../../src/records/research.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { isRecord } from '../core/query.ts';
import { numberOf, textOf } from '../core/reading.ts';
import type { Call, Data } from '../core/rights.ts';
import { stakeCurrencyOf } from '../runs/runs.ts';
import { RunError } from '../world/engine/apart.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { Researcher } from './researcher.ts';
import { pastSession } from './seed.ts';
import { conclusionOn } from './words.ts';

/** What the researcher says with a change; it is kept in the talk alone. */
export type Said = Pick<ResearchSessionEvent, 'thinking' | 'conclusion' | 'chatResponse'>;

export type StoredSession = ResearchSession &
  Stored & {
    userId: string;
    options: ResearchOptions;
    /** The key of its talk. */
    talk: string;
    /** Rounds of tests that are behind it. */
    round: number;
    /** What the user has said about the prompt since. */
    answers: string[];
    /** What still waits for a reply. */
    asked?: string;
  };

declare module '../core/records.ts' {
  interface Records {
    'strategies/research': StoredSession;
  }
}

const PATH = 'strategies/research';
const AGENT = 'research';
const LONGEST_MESSAGE = 5000;
const INNER = ['talk', 'round', 'answers', 'asked'] as const;

/**
 * Research sessions: strategies that are designed, tested and improved from a request in words. There is no language
 * model behind them, but each figure comes from a backtest.
 */
export function research(backend: Backend): void {
  const sessions = backend.collection(PATH, {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    accept: (data, call) => (call.method === 'create' ? readRequest(data, call) : readChange(data, call)),
    hidden: INNER,
  });
  const talks = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  const researcher = new Researcher(backend, sessions);
  let latest = 0;

  // Pages draw the talk from these events: what hasn't changed would be said again.
  backend.app.service(PATH).publish('patched', (session: StoredSession, { data, params }: Context) => {
    const changed = Object.keys(data).filter((field) => !(INNER as readonly string[]).includes(field));
    const fields = Object.fromEntries(changed.map((field) => [field, session[field as keyof StoredSession]]));
    const { _id, updatedAt } = session;
    const said: Said = (params as { said?: Said }).said ?? {};
    return backend.app.channel(`account/${session.userId}`).send({ ...fields, _id, updatedAt, ...said });
  });

  sessions.hooks({
    before: { patch: [takeMessage] },
    after: { create: [begin], patch: [writeDown], remove: [forget] },
  });
  for (const { _id, status, asked } of sessions.all()) {
    if (!asked && ['waiting', 'completed', 'failed'].includes(status)) continue;
    backend.interrupted.takeUp(_id, {
      goOn: () => void (asked ? researcher.hear(_id, asked) : researcher.research(_id)),
      giveUp: (reason) => void researcher.fail(_id, new RunError(reason)),
    });
  }

  backend.app.on('pastRuns', async (userId: string) => {
    const session = pastSession(backend, userId);
    if (!session || [...sessions.all(userId)].length) return;
    sessions.fill(() => [session], userId);
    await openTalk(session);
    await say(session, 'final_response', conclusionOn(session));
  });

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
    return {
      prompt: wish.trim(),
      traderId,
      exchangeId,
      options: readOptions(options),
      status: 'initializing',
      strategies: [],
      talk: randomUUID(),
      round: 1,
      answers: [],
    };
  }

  /**
   * A message is for the researcher. Of the strategies, those go that are missing in the list and were archived: pages
   * that send it may not know of the newest ones yet.
   */
  function readChange({ chatMessage, strategies }: Data, { current }: Call<StoredSession>): Data {
    if (!current) throw new errors.NotFound('There is no such session');
    if (typeof chatMessage === 'string')
      return { chatMessage: textOf(chatMessage, { missing: 'The message is empty', most: LONGEST_MESSAGE }) };
    if (!Array.isArray(strategies))
      throw new errors.BadRequest('Only a message or the strategies can be sent');
    const kept = new Set(strategies.map((strategy) => isRecord(strategy) && strategy['strategyId']));
    return {
      strategies: current.strategies.filter((one) => kept.has(one.strategyId) || !isArchived(one)),
    };
  }

  /** Its record is gone, or at least its tests are. */
  function isArchived({ strategyId, backtestId }: ResearchStrategy): boolean {
    if (!backend.records('strategies').one(strategyId)) return true;
    return !!backtestId && !backend.records('strategies/backtest').where({ strategyId }).length;
  }

  async function takeMessage(context: Context): Promise<void> {
    const { chatMessage, ...data } = context.data;
    context.data = data;
    context.params['chatMessage'] = chatMessage;
  }

  async function begin({ result }: Context): Promise<void> {
    await openTalk(result as StoredSession);
    void researcher.research(result._id);
  }

  async function openTalk(session: StoredSession): Promise<void> {
    const { _id, userId, prompt, talk: sessionId } = session;
    const talk = { userId, sessionId, agentId: AGENT, name: `research:${_id}`, prompt };
    await talks.create({ ...talk, status: 'ACTIVE', metadata: {} });
    await say(session, 'user_message', prompt);
  }

  async function writeDown({ result, params, data }: Context): Promise<void> {
    const { said = {}, chatMessage } = params as { said?: Said; chatMessage?: string };
    const session = result as StoredSession;
    if (chatMessage) {
      await say(session, 'user_message', chatMessage);
      void researcher.hear(session._id, chatMessage);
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

  async function forget({ result }: Context): Promise<void> {
    for (const { talk, userId } of [result].flat() as StoredSession[]) {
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
