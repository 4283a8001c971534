/*
 * Builds the recommendations, concerns and decisions that an account starts with, from the
 * performance and open trades of its running traders. firstThoughts ranks these traders by closed
 * profit, takes both ends of the ranking and the day's market stress, and writes its texts around
 * those figures. sharedCoins looks through the open trades and adds a concern if several traders
 * hold the same coin. The decisions are fixed texts that don't depend on the traders. Each
 * creation time is counted back from now.
 */
import type { Trade } from '../../src/traders/trader.record.ts';
import type { Concern, Decision, Recommendation } from '../services/copilot.ts';
import type { StoredTrader } from '../services/traders.ts';
import { stress } from '../simulation/market-mood.ts';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

interface Thoughts {
  recommendations: Partial<Recommendation>[];
  concerns: Partial<Concern>[];
  decisions: Partial<Decision>[];
}

/** What a look at the account's running traders gives at the first start. */
export function firstThoughts(userId: string, traders: readonly StoredTrader[]): Thoughts {
  // The test for performance is what allows the `!` in profitOf. The early return below it
  // guarantees that the ranking has a first and a last entry.
  const running = traders.filter((trader) => trader.running && trader.performance);
  if (!running.length) return { recommendations: [], concerns: [], decisions: [] };
  const profitOf = (trader: StoredTrader) => trader.performance!.profit_closed_percent;
  // Sorts from the lowest profit to the highest. toSorted makes a copy, so `running` keeps its
  // order for sharedCoins.
  const ranked = running.toSorted((a, b) => profitOf(a) - profitOf(b));
  const [weakest, strongest] = [ranked[0]!, ranked.at(-1)!];
  // The reading of the day, which the dashboard shows too.
  const market = stress(Math.floor(Date.now() / DAY) * DAY);
  // Spread into every record to give it an owner and a time. The decisions use 1 + 4 * place, so
  // the four are 1, 5, 9 and 13 hours old.
  const at = (hours: number) => ({
    userId,
    createdAt: new Date(Date.now() - hours * HOUR).toISOString(),
  });

  const pause = `Pause "${weakest.name}" until the market is calmer`;
  const research = `Look for a better strategy for "${weakest.name}"`;
  return {
    recommendations: [
      {
        ...at(1),
        action: 'pause',
        status: 'awaiting_approval',
        message: pause,
        text: pause,
        icon: 'heroicons_outline:pause',
        reasoning: `It has gained ${percent(profitOf(weakest))}, the least of your running traders, and the stress index stands at ${market.score}.`,
      },
      {
        ...at(5),
        action: 'research',
        status: 'pending',
        message: research,
        text: research,
        icon: 'heroicons_outline:beaker',
        reasoning: `"${strongest.name}" has gained ${percent(profitOf(strongest))} in the same market.`,
      },
    ],
    concerns: [
      ...sharedCoins(running).map(([coin, names]) => ({
        ...at(2),
        signal: 'capitalAtRisk',
        title: `${names.length} traders hold ${coin}`,
        description: `${names.join(' and ')} would lose together if it falls.`,
        severity: 'medium' as const,
        status: 'active' as const,
      })),
      {
        ...at(3),
        signal: 'underperforming',
        title: `"${weakest.name}" is behind the others`,
        description: `It has gained ${percent(profitOf(weakest))} so far.`,
        severity: 'low',
        status: 'active',
      },
    ],
    decisions: DECISIONS.map(([action, confidence, reasoning], place) => ({
      ...at(1 + 4 * place),
      action,
      confidence,
      reasoning,
      source: 'copilot',
    })),
  };
}

const DECISIONS: readonly [action: string, confidence: number, reasoning: string][] = [
  ['hold', 0.7, 'The market gives no reason to change what is running.'],
  ['hold', 0.69, 'Prices move within their usual range.'],
  ['alert', 0.4, 'Stress has risen, but volume has not.'],
  [
    'rebalance',
    0.39,
    'Several traders bought the same coins; it is too early to tell whether that will last.',
  ],
];

/** The coin that most traders hold at the same time, if there is one. */
function sharedCoins(traders: readonly StoredTrader[]): [coin: string, names: string[]][] {
  // Sets of names, so a trader with several open trades in one coin counts once.
  const holders = new Map<string, Set<string>>();
  for (const { name, trades } of traders) {
    for (const trade of (trades?.open ?? []) as Trade[]) {
      // The part before the slash: a pair such as "BTC/USDT" counts for "BTC", whatever it is
      // traded against.
      const coin = trade.pair.split('/')[0]!;
      holders.set(coin, (holders.get(coin) ?? new Set()).add(name));
    }
  }
  // An empty list means that no coin has two holders, and then the caller adds no concern. Among
  // equals, the coin met first wins, because the sort is stable.
  return [...holders]
    .map(([coin, names]): [string, string[]] => [coin, [...names]])
    .filter(([, names]) => names.length > 1)
    .sort((a, b) => b[1].length - a[1].length)
    .slice(0, 1);
}

/**
 * Expects a value that is already in percent: 1.5 becomes "1.50%".
 */
function percent(value: number): string {
  return `${value.toFixed(2)}%`;
}
