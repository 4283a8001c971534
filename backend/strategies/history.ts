/*
 * Keeps a limited history of changes for each strategy. record compares two states, writes the
 * differences as a revision, and adds the backtest figures known before the change. Hooks on the
 * collection then apply to every revision created through it: long values are dropped before
 * storing, and the oldest revisions are removed afterwards.
 */
import type { StrategyHistoryEntry } from '../../src/records/strategy.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { changesBetween, sentenceOn, type Change } from './changes.ts';
import type { StoredStrategy } from './strategies.ts';

/** One change of a strategy, by its user or by an agent. */
export interface StrategyRevision extends Stored, Omit<StrategyHistoryEntry, keyof Stored> {
  source: 'agent' | 'user' | 'manual' | 'auto_refine' | 'generation';
  changes?: Change[];
}

declare module '../core/records.ts' {
  interface Records {
    'strategies/history': StrategyRevision;
  }
}

/** Of each strategy; pages show the newest fifty. */
const MOST_REVISIONS = 100;
/** In characters of JSON. What is longer is told in the words of the revision alone. */
const LONGEST_VALUE = 2000;

export function strategyHistory(backend: Backend) {
  const revisions = backend.collection('strategies/history', {
    readers: 'owner',
    belongsTo: { path: 'strategies', by: 'strategyId' },
  });
  revisions.hooks({
    before: {
      create: [({ data }: Context) => void (data.changes = data.changes?.map(withoutLongValues))],
    },
    after: { create: [({ result }: Context) => forgetOldest(result)] },
  });

  async function forgetOldest({ strategyId, userId }: StrategyRevision): Promise<void> {
    // Newest first, so everything past the first 100 is surplus: with 101 revisions, the oldest
    // goes.
    const newestFirst = revisions.where({ strategyId, $sort: { createdAt: -1 } }, userId);
    for (const { _id } of newestFirst.slice(MOST_REVISIONS)) await revisions.remove(_id);
  }

  return {
    revisions,
    /** Notes down what a user has changed, if anything. */
    async record(before: StoredStrategy, after: StoredStrategy, templateName?: string): Promise<void> {
      const changes = changesBetween(before, after);
      // A start from a template is noted even if no field differs.
      if (!changes.length && !templateName) return;
      // Without room in the quota the revision is skipped silently, and the caller gets no error.
      if (!backend.quotas.hasRoom(after.userId)) return;
      const known = before.last?.backtest;
      // The sentence is made from the full changes here, before the hook drops long values, so it
      // still tells what they were.
      await revisions.create({
        userId: after.userId,
        strategyId: after._id,
        source: 'user',
        context: templateName ? `Started from the template "${templateName}".` : sentenceOn(changes),
        changes,
        ...(known && {
          metricsBefore: {
            totalReturn: known.totalProfit,
            maxDrawdown: known.maxDrawdown,
            winRate: known.winRate,
            tradeCount: known.totalTrades,
          },
        }),
      });
    },
  };
}

function withoutLongValues({ from, to, ...change }: Change): Partial<Change> {
  // One long side removes both, leaving the field and its label. JSON.stringify gives undefined
  // for undefined, which counts as empty.
  const isLong = [from, to].some((value) => (JSON.stringify(value) ?? '').length > LONGEST_VALUE);
  return isLong ? change : { ...change, from, to };
}
