import type { ResearchOptions, ResearchSession } from '../../src/records/research.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { planText } from '../strategies/strategies.ts';
import { standingOf } from './words.ts';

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
    /** The strategy that was changed last, or told of alone: "it", as long as no other one is named. */
    subject?: string;
  };

/**
 * What a session says of its strategies by now. It keeps them as they were made, while their user renames, edits and
 * deletes them elsewhere, too.
 */
export function asOfNow(
  backend: Backend,
  { strategies: made, comparison }: StoredSession,
): Pick<StoredSession, 'strategies' | 'comparison' | 'suggestions'> {
  const strategies = made.flatMap((one) => {
    const strategy = backend.records('strategies').one(one.strategyId);
    if (!strategy) return [];
    const { name, interval: timeframe, indicators } = strategy;
    const description = planText(strategy);
    return [
      { ...one, name, description, timeframe, indicators: indicators.map((indicator) => indicator.name) },
    ];
  });
  return { strategies, ...(comparison && standingOf({ strategies })) };
}
