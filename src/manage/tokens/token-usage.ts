/*
 * Turns single usage records into sums, estimated costs and short texts. Both summarize and
 * groupUsage run through addUp, so a total and the groups under it follow the same counting and
 * pricing. Prices are found by looking for a known model name inside the recorded one, with a
 * general price for the rest.
 */
import { addend } from '../../core/figures';
import type { TokenUsage } from '../../records/manage';

interface Price {
  input: number;
  output: number;
}

/** US dollars for a million tokens. */
export const ModelPriceTable: Readonly<Record<string, Price>> = {
  'claude-sonnet-4-20250514': { input: 3, output: 15 },
  'claude-3-5-sonnet': { input: 3, output: 15 },
  'claude-3-haiku': { input: 0.25, output: 1.25 },
  'claude-3-opus': { input: 15, output: 75 },
  'gpt-4o': { input: 2.5, output: 10 },
  'gpt-4o-mini': { input: 0.15, output: 0.6 },
  'gpt-4': { input: 30, output: 60 },
};
/**
 * Also applies to calls that name no model, so their cost is still an estimate and not zero.
 */
const OTHERS: Price = { input: 3, output: 15 };
/** The longest first, since one name may begin another. */
const NAMES = Object.keys(ModelPriceTable).sort((a, b) => b.length - a.length);

export type GroupBy = 'model' | 'user' | 'source';

export interface TokenUsageGroup {
  name: string;
  count: number;
  inputTokens: number;
  outputTokens: number;
  totalTokens: number;
  /** US dollars. */
  cost: number;
}

export function estimateTokenCost(model: string | undefined, input: number, output: number): number {
  // Finds a name anywhere in the model, whatever its case. "openai/gpt-4o-mini-2024" contains
  // three of the names, and the length order lets "gpt-4o-mini" win over "gpt-4o" and "gpt-4".
  const name = NAMES.find((one) => model?.toLowerCase().includes(one));
  const price = name ? ModelPriceTable[name] : OTHERS;
  return (input * price.input + output * price.output) / 1_000_000;
}

export function summarize(calls: readonly TokenUsage[]) {
  const { count, inputTokens, outputTokens, totalTokens, cost } = addUp('', calls);
  // Calls without a time add nothing here but still count in the divisor: 300 ms and two missing
  // times average to 100.
  const time = calls.reduce((sum, { responseTime }) => sum + addend(responseTime), 0);
  return {
    count,
    totalInput: inputTokens,
    totalOutput: outputTokens,
    totalTokens,
    totalCost: cost,
    avgResponseTime: count ? time / count : 0,
    uniqueUsers: new Set(calls.map(({ userId }) => userId)).size,
  };
}

/** Those that used the most first. */
export function groupUsage(calls: readonly TokenUsage[], by: GroupBy): TokenUsageGroup[] {
  // An empty source becomes "unknown" too, because of the || operator; a missing model or user
  // falls into the group with the empty name.
  const nameOf = ({ model, userId, source }: TokenUsage) =>
    ({ model, user: userId, source: source || 'unknown' })[by] ?? '';
  // Groups arise in the order of their first call, and the sort is stable, so equal totals keep
  // that order.
  return [...Map.groupBy(calls, nameOf)]
    .map(([name, group]) => addUp(name, group))
    .sort((a, b) => b.totalTokens - a.totalTokens);
}

function addUp(name: string, calls: readonly TokenUsage[]): TokenUsageGroup {
  const sum = { name, count: calls.length, inputTokens: 0, outputTokens: 0, totalTokens: 0, cost: 0 };
  for (const { model, ...tokens } of calls) {
    const [input, output] = [addend(tokens.inputTokens), addend(tokens.outputTokens)];
    sum.inputTokens += input;
    sum.outputTokens += output;
    sum.totalTokens += addend(tokens.totalTokens);
    // Priced call by call, since a group by user or source may mix models with different prices.
    sum.cost += estimateTokenCost(model, input, output);
  }
  return sum;
}

/** A count of tokens: "1.2M", "3.4K", "999". */
export function formatNumber(count = 0): string {
  if (count >= 1_000_000) return `${(count / 1_000_000).toFixed(1)}M`;
  return count >= 1000 ? `${(count / 1000).toFixed(1)}K` : String(count);
}

export function formatMs(time: number | undefined): string {
  // Zero counts as not measured, so the average of no calls also shows as a dash.
  if (!time) return '—';
  return time >= 1000 ? `${(time / 1000).toFixed(1)}s` : `${Math.round(time)}ms`;
}
