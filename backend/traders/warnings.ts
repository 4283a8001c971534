import type { ExchangeAccount } from '../../src/records/exchange.ts';
import { DAY } from '../../src/records/time.ts';
import type { TraderWarning } from '../../src/records/trader.ts';
import { NO_BUY_RULES } from '../world/engine/rules.ts';

export type Problem = Pick<TraderWarning, 'level' | 'message'>;

interface Circumstances {
  account: ExchangeAccount | undefined;
  /** Whether the account lets the bot do nothing. */
  refused: boolean;
  /** The currency of which too little is left for another trade. */
  short: string | undefined;
  pairs: number;
  mostOpen: number;
  /** Whether its strategy ever buys. */
  hasBuyRules: boolean;
  /** Why its rules can't be followed. */
  brokenRules?: string | undefined;
}

/** What keeps a running bot from trading as it should. */
export function problemsOf({
  account,
  refused,
  short,
  pairs,
  mostOpen,
  hasBuyRules,
  brokenRules,
}: Circumstances): Problem[] {
  const problems: Problem[] = [];
  if (!account) problems.push({ level: 'CRITICAL', message: 'The exchange account does not exist any more' });
  else if (refused)
    problems.push({
      level: 'ERROR',
      message: `"${account.name}" refuses the connection, so nothing is bought or sold: check its API keys`,
    });
  if (account && !pairs) problems.push({ level: 'ERROR', message: 'There is no pair on the whitelist' });
  if (!mostOpen)
    problems.push({ level: 'WARNING', message: 'The limit of open trades is 0: nothing is bought' });
  if (!hasBuyRules) problems.push({ level: 'WARNING', message: `${NO_BUY_RULES}: nothing is bought` });
  if (brokenRules)
    problems.push({
      level: 'ERROR',
      message: `${brokenRules}: nothing is bought, and only stops and targets end trades`,
    });
  if (short) problems.push({ level: 'WARNING', message: `Not enough free ${short} for another trade` });
  return problems;
}

const MOST_WARNINGS = 20;

/** The warnings after a look at the bot: those that still hold count on, the others are resolved. */
export function withProblems(
  warnings: readonly TraderWarning[] = [],
  problems: readonly Problem[],
  now: string,
): TraderWarning[] {
  const known = warnings.map((warning): TraderWarning => {
    const holds = problems.some(({ message }) => message === warning.message);
    if (!holds) return warning.resolved ? warning : { ...warning, resolved: true, resolvedAt: now };
    const { resolvedAt, ...rest } = warning;
    return { ...rest, count: warning.count + 1, lastSeen: now, resolved: false };
  });
  const added = problems
    .filter(({ message }) => !warnings.some((warning) => warning.message === message))
    .map((problem): TraderWarning => ({
      ...problem,
      count: 1,
      firstSeen: now,
      lastSeen: now,
      resolved: false,
    }));
  return [...added, ...known].slice(0, MOST_WARNINGS);
}

/** What holds now, and had not held for a day. What was unresolved before has held all the time, also while the server was off. */
export function newWarnings(
  before: readonly TraderWarning[] = [],
  after: readonly TraderWarning[] = [],
): TraderWarning[] {
  const known = new Map(before.map((warning) => [warning.message, warning]));
  return after.filter(({ message, resolved, lastSeen }) => {
    const former = known.get(message);
    if (resolved || !former) return !resolved;
    return former.resolved && Date.parse(lastSeen) - Date.parse(former.lastSeen) > DAY;
  });
}
