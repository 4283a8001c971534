import errors from '@feathersjs/errors';
import type { Backend } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { firstThoughts } from '../seed/copilot.ts';
import type { StoredTrader } from './traders.ts';

export interface Recommendation extends Stored {
  action: 'alert' | 'pause' | 'research' | 'rebalance' | 'hold';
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
  source: string;
}

/** What may follow on each open state of a recommendation. */
const ANSWERS: Readonly<Record<string, readonly string[]>> = {
  awaiting_approval: ['approved', 'rejected'],
  pending: ['acknowledged', 'dismissed'],
};

/** What the copilot thinks of each account's traders. */
export function copilot(backend: Backend, traders: Collection<StoredTrader>): void {
  const recommendations = backend.collection<Recommendation>('copilot/recommendations', {
    readers: 'owner',
    writes: { patch: 'accounts' },
    accept: ({ status }, { current }) => {
      if (!current) return {};
      if (!ANSWERS[current.status]?.includes(String(status)))
        throw new errors.BadRequest('This recommendation has been answered already, or in another way');
      return { status };
    },
  });
  const concerns = backend.collection<Concern>('copilot/concerns', { readers: 'owner' });
  const decisions = backend.collection<Decision>('copilot/decisions', { readers: 'owner' });

  const owners = Map.groupBy(traders.all(), ({ userId }) => userId);
  for (const [userId, own] of owners) {
    const thoughts = firstThoughts(userId, own);
    recommendations.fill(() => thoughts.recommendations, userId);
    concerns.fill(() => thoughts.concerns, userId);
    decisions.fill(() => thoughts.decisions, userId);
  }
}
