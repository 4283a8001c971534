import { createHash } from 'node:crypto';
import { blankValues, type StrategySummary, type StrategyValues } from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import { Random } from '../core/random.ts';
import type { Account } from '../core/rights.ts';
import type { StoredTemplate } from './catalogue.ts';
import { changesBetween } from './changes.ts';
import type { StrategyRevision } from './history.ts';
import type { StoredStrategy } from './strategies.ts';

interface Plan {
  name: string;
  template: string;
  /** What its user has changed since. */
  edits?: Partial<StrategyValues>;
  /** Days since the last change. */
  age: number;
  untested?: boolean;
}

const DEMO: Plan[] = [
  { name: 'RSI dip buyer', template: 'RSI dip buyer', age: 0.2 },
  { name: 'Momentum breakout 2h', template: 'Momentum breakout', age: 0.9, edits: { max_open_trades: 8 } },
  { name: 'Bollinger mean reversion', template: 'Bollinger mean reversion', age: 2 },
  {
    name: 'Supertrend, large coins only',
    template: 'Supertrend follower',
    age: 3,
    edits: { stoploss: -0.12 },
  },
  {
    name: 'Squeeze breakout with a wider stop-loss, more patience and no trades while the market sleeps',
    template: 'Squeeze breakout',
    age: 5,
    edits: { stoploss: -0.09 },
  },
  { name: 'EMA cross, calm exits', template: 'EMA cross with trend filter', age: 8 },
  { name: 'Weekend scalper', template: 'Uptrend scalper', age: 11, edits: { max_open_trades: 3 } },
  { name: 'Ichimoku for BTC & ETH', template: 'Ichimoku cloud', age: 17 },
  { name: 'ADX trend, first try', template: 'ADX trend starter', age: 24, untested: true },
  { name: 'Donchian 20/10', template: 'Donchian breakout', age: 38 },
  {
    name: 'Night shift (VWAP)',
    template: 'VWAP discount',
    age: 52,
    edits: { exit_profit_only: true, exit_profit_offset: 0 },
  },
  { name: 'Golden cross savings plan', template: 'Golden cross', age: 90 },
];

/** Rules that the accounts have from research, which makes strategies without a template. */
const RESEARCHED = new Set(['Squeeze breakout', 'Ichimoku cloud', 'Golden cross']);

const MANY = 45;
const VARIANTS: [name: string, edits: Partial<StrategyValues>][] = [
  ['tight stop', { stoploss: -0.04 }],
  ['one trade at a time', { max_open_trades: 1 }],
  ['market orders', { order_types: { ...blankValues().order_types, entry: 'Market', exit: 'Market' } }],
  ['never at a loss', { exit_profit_only: true, exit_profit_offset: 0 }],
];

/** One of each template, then variants of the later ones, until there are enough to page through. */
function manyPlans(templates: readonly StoredTemplate[]): Plan[] {
  const offered = templates.filter((template) => template.public);
  return Array.from({ length: MANY }, (_, index): Plan => {
    const plain = offered[index];
    if (plain) return { name: plain.name, template: plain.name, age: 0.5 + index };
    const { name } = offered[offered.length - 1 - (index - offered.length)];
    const [variant, edits] = VARIANTS[index % VARIANTS.length];
    return {
      name: `${name}, ${variant}`,
      template: name,
      edits,
      age: 0.5 + 2 * index,
      untested: index % 3 === 0,
    };
  });
}

const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();

export function seedStrategies(
  accounts: readonly Account[],
  templates: readonly StoredTemplate[],
): Partial<StoredStrategy>[] {
  return accounts.flatMap((account) => {
    const plans = account.role === 'admin' ? manyPlans(templates) : DEMO;
    return plans.map(({ name, template: templateName, edits, age, untested }) => {
      const template = templates.find((one) => one.name === templateName)!;
      return {
        // The same at every start, and different in the first characters.
        _id: createHash('sha256').update(`${account.email} ${name}`).digest('hex').slice(0, 24),
        userId: account._id,
        name,
        ...(RESEARCHED.has(templateName)
          ? { ...template.values, configured: true }
          : { templateId: template._id }),
        ...edits,
        last: untested ? {} : { backtest: summaryOf(template, name, age) },
        createdAt: daysAgo(age + 30),
        updatedAt: daysAgo(age),
      };
    });
  });
}

/** What the template did, with half of the money at stake: the accounts' own runs replace it soon. */
function summaryOf({ origin, confidence }: StoredTemplate, name: string, age: number): StrategySummary {
  const { totalProfit = 0.05, winRate = 0.5, maxDrawdown = -0.1 } = origin?.metrics ?? {};
  const random = new Random(name);
  const percent = (fraction: number) => Number((100 * fraction * random.between(0.8, 1.1)).toFixed(2));
  return {
    totalProfit: percent(totalProfit / 2),
    totalTrades: Math.round((confidence?.totalTrades || 12) * random.between(0.8, 1.1)),
    winRate: percent(winRate),
    maxDrawdown: percent(-maxDrawdown / 2),
    updatedAt: daysAgo(age),
  };
}

type Revision = Pick<StrategyRevision, 'source' | 'context' | 'hypothesis' | 'tags'> & {
  /** What was different before. */
  before(strategy: StoredStrategy): Partial<StrategyValues>;
};

/** How agents came to the present values, oldest first. */
const REVISIONS: Revision[] = [
  {
    source: 'generation',
    context: 'First version, after a look at how the account’s pairs have moved in the last months.',
    hypothesis: 'The rules hold for these pairs as well.',
    tags: ['baseline'],
    before: () => {
      const { indicators, buywhen, sellwhen } = blankValues();
      return { indicators, buywhen, sellwhen };
    },
  },
  {
    source: 'agent',
    context: 'A few large losses have cost more than all small ones together.',
    hypothesis: 'A closer stop-loss gives up some winners and saves more on the losers.',
    tags: ['risk'],
    before: ({ stoploss }) => ({ stoploss: Number((1.5 * stoploss).toFixed(3)) }),
  },
  {
    source: 'agent',
    context: 'Many trades were ahead for hours and still ended with nothing.',
    hypothesis: 'Taking smaller profits after some time frees the money for the next signal.',
    tags: ['exits'],
    before: ({ minimal_roi }) => ({ minimal_roi: minimal_roi.slice(0, 1) }),
  },
  {
    source: 'auto_refine',
    context: 'The deepest drawdown came while ten trades were open at once.',
    hypothesis: 'Fewer trades at a time make the balance steadier at nearly the same profit.',
    tags: ['risk', 'drawdown'],
    before: () => ({ max_open_trades: 10 }),
  },
];

/** Revisions of some strategies, between their making and their last change. */
export function seedHistory(strategies: readonly StoredStrategy[]): Partial<StrategyRevision>[] {
  return strategies.flatMap((strategy, index) => {
    const { _id: strategyId, userId, last, createdAt, updatedAt } = strategy;
    const [from, to] = [Date.parse(createdAt!), Date.parse(updatedAt!)];
    return REVISIONS.slice(0, 4 - (index % 5)).flatMap(({ before, ...told }, round) => {
      const changes = changesBetween({ ...strategy, ...before(strategy) }, strategy);
      const result = last?.backtest;
      // Each round has brought some of the way to the present figures.
      const way = (round + 1) / (REVISIONS.length + 1);
      const metricsBefore = round > 0 &&
        result && {
          totalReturn: Number((result.totalProfit * (2 * way - 0.9)).toFixed(2)),
          sharpeRatio: Number((1.4 * way).toFixed(2)),
          maxDrawdown: Number((result.maxDrawdown * (2 - way)).toFixed(2)),
          winRate: Number((result.winRate * (0.7 + 0.3 * way)).toFixed(1)),
          tradeCount: Math.round(result.totalTrades * (1.5 - 0.5 * way)),
        };
      const createdAt = new Date(from + (to - from) * 0.9 * way).toISOString();
      if (!changes.length) return [];
      return {
        userId,
        strategyId,
        ...told,
        round,
        createdAt,
        changes,
        ...(metricsBefore && { metricsBefore }),
      };
    });
  });
}
