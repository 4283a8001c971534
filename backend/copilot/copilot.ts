import errors from '@feathersjs/errors';
import type { ConversationMessage } from '../../src/records/agent.ts';
import { COPILOT } from '../agents/agents.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import type { Account } from '../core/rights.ts';
import { answerTo } from './answers.ts';
import { assess, type Assessment } from './assessment.ts';
import { firstFindings, firstThoughts } from './seed.ts';
import { concernsOf, decisionOf, recommendationsOf, SIMULATED } from './supervisor.ts';

export interface Snapshot extends Stored, Assessment {
  type: string;
  decision?: Pick<Decision, 'action' | 'confidence' | 'reasoning'>;
}

export interface Recommendation extends Stored {
  action: 'alert' | 'pause' | 'research' | 'rebalance' | 'hold';
  /** Whom it is about. */
  traderId?: string;
  message: string;
  /** The message again, as the dashboard reads it. */
  text: string;
  icon: string;
  reasoning?: string;
  status: string;
}

export interface Concern extends Stored {
  /** What in the account gave rise to it. */
  signal: string;
  title: string;
  description: string;
  severity: 'critical' | 'high' | 'medium' | 'low';
  status: 'active' | 'resolved';
}

export interface Decision extends Stored {
  action: string;
  /** From 0 to 1. */
  confidence: number;
  reasoning: string;
  message?: string;
  snapshotId?: string;
  source: string;
  decidedAt?: string;
}

/** What agents have learned, for everybody. */
export interface Knowledge extends Stored {
  id: string;
  title: string;
  insight: string;
  category: string;
  status: string;
  sentiment: string;
  /** From 0 to 1. */
  confidence: number;
  vote_count: number;
  contradictions: string[];
  proposed_by: string;
  updated_at: string;
}

const DAY = 24 * 3_600_000;
const LOOK_EVERY = 4 * 3_600_000;
/** As many as pages ask for. */
const MOST_SNAPSHOTS = 100;
const OPEN = ['awaiting_approval', 'pending'];

/** What may follow on each open state of a recommendation. */
const ANSWERS: Readonly<Record<string, readonly string[]>> = {
  awaiting_approval: ['approved', 'rejected'],
  pending: ['acknowledged', 'dismissed'],
};

declare module '../core/records.ts' {
  interface Records {
    snapshot: Snapshot;
    'copilot/recommendations': Recommendation;
    'copilot/concerns': Concern;
    'copilot/decisions': Decision;
    knowledges: Knowledge;
  }
}

/** What the copilot thinks of each account's traders, and what it answers. */
export function copilot(backend: Backend): void {
  const { clock } = backend;
  const users = backend.records('users');
  const traders = backend.records('traders');
  const sessions = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  const snapshots = backend.collection('snapshot', { readers: 'owner' });
  const recommendations = backend.collection('copilot/recommendations', {
    readers: 'owner',
    writes: { patch: 'accounts' },
    accept: ({ status }, { current }) => {
      if (!current) return {};
      if (!ANSWERS[current.status]?.includes(String(status)))
        throw new errors.BadRequest('This recommendation has been answered already, or in another way');
      return { status };
    },
  });
  const concerns = backend.collection('copilot/concerns', { readers: 'owner' });
  const decisions = backend.collection('copilot/decisions', { readers: 'owner' });
  backend.collection('knowledges', { readers: 'accounts' }).fill(firstFindings);

  recommendations.hooks({ before: { patch: [pauseIfApproved] } });
  backend.operation('copilot/help', 'accounts', async (_data, { _id, role }) => {
    if (role !== 'admin') throw new errors.Forbidden('Only staff may ask for an assessment');
    clock.after(3000, () => void look(_id, 'requested'));
    return { status: 'started' };
  });
  messages.on('created', ({ agentId, role, text, userId, sessionId }: ConversationMessage & Stored) => {
    if (agentId === COPILOT && role === 'user') void reply(text, userId!, sessionId);
  });

  const owners = Map.groupBy(traders.all(), ({ userId }) => userId);
  for (const [userId, own] of owners) {
    const thoughts = firstThoughts(userId, own);
    snapshots.fill(() => thoughts.snapshots, userId);
    recommendations.fill(() => thoughts.recommendations, userId);
    concerns.fill(() => thoughts.concerns, userId);
    decisions.fill(() => thoughts.decisions, userId);
  }

  // Whoever lets the copilot think hears from it: at once, and every few hours.
  users.on('patched', ({ _id, supervised }: Account) => {
    if (supervised && ![...snapshots.all(_id)].length) void look(_id, 'first');
  });
  clock.every(LOOK_EVERY, () => {
    for (const { _id, supervised } of users.all()) if (supervised) void look(_id, 'scheduled');
  });

  /** Looks at the account as it is now, and replaces what was thought of it before. */
  async function look(userId: string, type: string): Promise<void> {
    const own = [...traders.all(userId)];
    if (!own.length && type !== 'requested') return;
    const assessment = assess(own);
    const decision = decisionOf(assessment);
    const { _id } = await snapshots.create({ userId, type, ...assessment, decision });
    await decisions.create({
      userId,
      ...decision,
      message: SIMULATED,
      snapshotId: _id,
      source: type,
      decidedAt: assessment.timestamp,
    });

    for (const old of concerns.where({ status: 'active' }, userId))
      await concerns.patch(old._id, { status: 'resolved' });
    for (const concern of concernsOf(assessment)) await concerns.create({ userId, ...concern });

    const known = new Set(
      recommendations.where({ status: { $in: OPEN } }, userId).map(({ message }) => message),
    );
    for (const advice of recommendationsOf(assessment))
      if (!known.has(advice.message!)) await recommendations.create({ userId, ...advice });

    for (const old of snapshots.where({ $sort: { timestamp: -1 } }, userId).slice(MOST_SNAPSHOTS))
      await snapshots.remove(old._id);
  }

  /** An approved pause does what it says; if it can't be done, the recommendation stays open. */
  async function pauseIfApproved({ id, data }: Context): Promise<void> {
    const advice = recommendations.one(String(id));
    if (data.status !== 'approved' || advice?.action !== 'pause' || !advice.traderId) return;
    const pods = backend.records('traders/pods');
    if (pods.one(advice.traderId, advice.userId)) await pods.patch(advice.traderId, { paused: true });
  }

  async function reply(question: string, userId: string, sessionId: string): Promise<void> {
    const own = [...traders.all(userId)];
    const [latest] = snapshots.where({ $sort: { timestamp: -1 } }, userId);
    const facts = { now: assess(own), weekAgo: assess(own, Date.now() - 7 * DAY), snapshotId: latest?._id };
    const { steps, text } = answerTo(question, facts);
    const say = async (type: 'thinking' | 'final_response', words: string) => {
      // The talk may have been deleted meanwhile.
      if (sessions.where({ sessionId }, userId).length)
        await messages.create({ userId, sessionId, agentId: COPILOT, role: 'assistant', type, text: words });
    };
    for (const step of steps) {
      await clock.wait(700);
      await say('thinking', step);
    }
    await clock.wait(1500);
    await say('final_response', text);
  }
}
