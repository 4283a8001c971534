import { isDeepStrictEqual } from 'node:util';
import errors from '@feathersjs/errors';
import type { ConversationMessage } from '../../src/records/agent.ts';
import type {
  CopilotConcern,
  CopilotDecision,
  CopilotRecommendation,
  CopilotSnapshot,
  KnowledgeEntry,
} from '../../src/records/copilot.ts';
import { HOUR, MINUTE } from '../../src/records/time.ts';
import { whenChoiceChanges, zoneOfAccount } from '../accounts/accounts.ts';
import { askedBefore, COPILOT } from '../agents/agents.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import type { Query } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import {
  answerTo,
  assess,
  factsOf,
  tellState,
  tradersOf,
  type Assessment,
  type Pod,
  type StoredTrader,
} from '../traders/traders.ts';
import { coinsIn } from '../language/names.ts';
import { firstFindings, firstThoughts } from './seed.ts';
import {
  concernsOf,
  decisionOf,
  recommendationsOf,
  SIMULATED,
  stillHolds,
  templateFor,
} from './supervisor.ts';

export type Snapshot = Stored & CopilotSnapshot & Assessment;

const LOOK_EVERY = 4 * HOUR;
/** As many of each kind as pages ask for. */
const MOST_KEPT = 100;
const OPEN = ['awaiting_approval', 'pending'];
/** Nobody has answered while it applied; it opens again when a look finds that it does so once more. */
const EXPIRED = 'expired';

/** What may follow on each open state of a recommendation. */
const ANSWERS: Readonly<Record<string, readonly string[]>> = {
  awaiting_approval: ['approved', 'rejected'],
  pending: ['acknowledged', 'dismissed'],
};

declare module '../core/records.ts' {
  interface Records {
    snapshot: Snapshot;
    'copilot/recommendations': Stored & CopilotRecommendation;
    'copilot/concerns': Stored & CopilotConcern;
    'copilot/decisions': Stored & CopilotDecision;
    knowledges: Stored & KnowledgeEntry;
  }
}

/** What the copilot thinks of each account's traders, and what it answers. */
export function copilot(backend: Backend): void {
  const { clock, settings } = backend;
  const users = backend.records('users');
  const traders = backend.records('traders');
  const pods = backend.records('traders/pods');
  const sessions = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  const snapshots = backend.collection('snapshot', { readers: 'owner' });
  const recommendations = backend.collection('copilot/recommendations', {
    readers: 'owner',
    writes: { patch: 'accounts' },
    accept: ({ status }, { current }) => {
      if (!current) return {};
      if (!ANSWERS[current.status]?.includes(String(status)))
        refuse('This recommendation has been answered already, or applies no more');
      return { status };
    },
  });
  const concerns = backend.collection('copilot/concerns', { readers: 'owner' });
  const decisions = backend.collection('copilot/decisions', { readers: 'owner' });
  backend.collection('knowledges', { readers: 'accounts' }).fill(firstFindings);

  recommendations.hooks({ before: { patch: [pauseIfApproved] } });
  messages.hooks({ before: { create: [refuseWhileOff] } });
  backend.operation('copilot/help', 'accounts', async (_data, { _id, role }) => {
    if (role !== 'admin') throw new errors.Forbidden('Only staff may ask for an assessment');
    clock.after(3000, () => void look(_id, 'requested'));
    return { status: 'started' };
  });
  messages.on('created', (message: ConversationMessage & Stored) => {
    if (message.agentId === COPILOT && message.role === 'user') void reply(message);
  });

  // Of others it has thought nothing before it was switched on.
  for (const { _id: userId } of users.where({ demo: true })) {
    if (latestOf(userId)) continue;
    const thoughts = firstThoughts(userId, [...traders.all(userId)], templateOf(userId));
    snapshots.fill(() => thoughts.snapshots, userId);
    recommendations.fill(() => thoughts.recommendations, userId);
    concerns.fill(() => thoughts.concerns, userId);
    decisions.fill(() => thoughts.decisions, userId);
  }

  // Whoever lets the copilot think hears from it: at once, every few hours, and when other traders run than before.
  whenChoiceChanges(backend, 'supervised', async (userId, supervised) => {
    if (supervised === 'true') await look(userId, 'updated');
    else await expire({}, userId); // nobody would notice when they apply no more
  });
  const lookAgain = (userId: string) => {
    if (!users.one(userId)?.['supervised']) return;
    const latest = latestOf(userId);
    // It may be old because the server was off or the machine slept.
    const age = Date.now() - Date.parse(latest?.timestamp ?? '');
    const isOld = !latest || age > LOOK_EVERY / settings.speed || age < 0; // the clock may have been ahead
    if (isOld) void look(userId, 'scheduled');
    else if (!isOfTheSame(latest, [...traders.all(userId)])) void look(userId, 'updated');
    else void renewConcerns(userId);
  };
  // Before, their figures may be those of hours ago.
  backend.app.on('botsLooked', lookAgain);
  const lookAtOthers = () => {
    for (const { _id } of users.where({ supervised: true }))
      if (![...traders.all(_id)].length) lookAgain(_id);
  };
  lookAtOthers();
  clock.every(MINUTE, lookAtOthers);

  // Nobody can answer for a trader that is gone.
  traders.on('removed', async ({ _id, userId }: StoredTrader) => {
    for (const advice of recommendations.where({ traderId: _id, status: { $in: OPEN } }, userId))
      await recommendations.patch(advice._id, { status: 'dismissed' });
  });
  // Nobody can pause a trader that has stopped, or is paused already.
  const dropPause = ({ _id: traderId, userId }: Pod) => expire({ traderId, action: 'pause' }, userId);
  pods.on('removed', dropPause);
  pods.on('patched', (pod: Pod) => void (pod.paused && dropPause(pod)));

  /** Takes back those open recommendations that the query matches, until a look finds that they apply. */
  async function expire(query: Query, userId: string): Promise<void> {
    for (const { _id } of recommendations.where({ ...query, status: { $in: OPEN } }, userId))
      await recommendations.patch(_id, { status: EXPIRED });
  }

  /** Looks at the account as it is now, and replaces what was thought of it before. */
  async function look(userId: string, type: string): Promise<void> {
    if (!backend.quotas.hasRoom(userId)) return; // each snapshot lists all traders
    const assessment = assess([...traders.all(userId)]);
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

    const advices = recommendationsOf(assessment, templateOf(userId)).filter(isPossible);
    for (const { _id: outdated, message } of recommendations.where({ status: { $in: OPEN } }, userId)) {
      if (!advices.some((advice) => advice.message === message))
        await recommendations.patch(outdated, { status: EXPIRED });
    }
    for (const advice of advices) {
      const { message, reasoning, status } = advice;
      const [unanswered] = recommendations.where({ message, status: { $in: [...OPEN, EXPIRED] } }, userId);
      if (unanswered) await recommendations.patch(unanswered._id, { reasoning, status });
      else if (isNews(advice, userId)) await recommendations.create({ userId, ...advice });
    }

    for (const records of [snapshots, decisions, concerns]) {
      // What it thought while the clock was ahead would go on standing above what it thinks now.
      const ahead = records.where({ createdAt: { $gt: clock.now() } }, userId);
      for (const { _id } of ahead) await records.remove(_id);
      for (const old of records.where({ $sort: { createdAt: -1 } }, userId).slice(MOST_KEPT))
        await records.remove(old._id);
    }
  }

  /** Until the next look nothing new worries it, but nobody is warned of what has been sold. */
  async function renewConcerns(userId: string): Promise<void> {
    const ofLook = concerns.where({ createdAt: { $gte: latestOf(userId)?.createdAt } }, userId);
    if (!ofLook.length) return;
    const now = concernsOf(assess([...traders.all(userId)]));
    for (const concern of ofLook) {
      const wanted = now.find(({ signal }) => signal === concern.signal) ?? { status: 'resolved' };
      if (!isDeepStrictEqual({ ...concern, ...wanted }, concern)) await concerns.patch(concern._id, wanted);
    }
  }

  function latestOf(userId: string): Snapshot | undefined {
    return snapshots.where({ $sort: { timestamp: -1 } }, userId)[0];
  }

  function templateOf(userId: string): string {
    const profile = users.one(userId)?.['profile'] as string | undefined;
    return templateFor(profile, backend.records('strategies/templates').all());
  }

  function isPossible({ action, traderId }: Partial<CopilotRecommendation>): boolean {
    const pod = pods.one(traderId);
    return action !== 'pause' || (!!pod && !pod.paused);
  }

  /** What was answered for a reason that still holds is not proposed again. */
  function isNews({ message, traderId }: Partial<CopilotRecommendation>, userId: string): boolean {
    const [last] = recommendations.where({ message, $sort: { createdAt: -1 } }, userId);
    return !last || !stillHolds(last, traders.one(traderId)!);
  }

  /** An approved pause does what it says; if it can't be done, the recommendation stays open. */
  async function pauseIfApproved({ id, data }: Context): Promise<void> {
    const advice = recommendations.one(String(id));
    if (data.status !== 'approved' || advice?.action !== 'pause' || !advice.traderId) return;
    const pod = pods.one(advice.traderId, advice.userId);
    if (!pod || pod.paused) return;
    await pods.patch(advice.traderId, { paused: true });
    await tellState(backend, advice.traderId, 'paused');
    await decisions.create({
      userId: advice.userId!,
      action: 'pause',
      confidence: 1,
      reasoning: `You have approved: ${advice.message}. The trader's menu lets it trade again.`,
      decidedAt: new Date().toISOString(),
    });
  }

  function refuseWhileOff({ params, data }: Context): void {
    if (!params.provider || data.agentId !== COPILOT || users.one(data.userId)?.['supervised']) return;
    throw new errors.Conflict('The copilot is switched off. Turn on its supervised mode to ask it.');
  }

  async function reply(question: ConversationMessage & Stored): Promise<void> {
    const { sessionId } = question;
    const userId = question.userId!;
    const facts = factsOf(tradersOf(backend, userId), zoneOfAccount(backend, userId));
    const { step, text } = answerTo(question.text, facts, askedBefore(backend, question));
    const latest = latestOf(userId);
    const isOfPrices = !step && coinsIn(question.text).length > 0;
    const prices = isOfPrices ? ['Ask under **Research** for the prices of coins.'] : [];
    const more = latest ? [`[Open the latest snapshot](/copilot/snapshot/${latest._id})`] : [];
    const say = async (type: 'thinking' | 'final_response', words: string) => {
      // The talk may have been deleted meanwhile.
      if (sessions.where({ sessionId }, userId).length)
        await messages.create({ userId, sessionId, agentId: COPILOT, role: 'assistant', type, text: words });
    };
    await clock.wait(700);
    await say('thinking', step ?? 'Reading the question');
    await clock.wait(1500);
    await say('final_response', [text, ...prices, ...more, `*${SIMULATED}*`].join('\n\n'));
  }
}

/** Whether there are still the same traders, and the same of them run. */
function isOfTheSame({ traders }: Snapshot, now: readonly StoredTrader[]): boolean {
  const then = new Map(traders.map(({ traderId, running }) => [traderId, running]));
  return then.size === now.length && now.every(({ _id, running }) => then.get(_id) === (running === true));
}
