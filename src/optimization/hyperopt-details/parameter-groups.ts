/*
 * Turns the parameters that a search found into groups of facts for display. The groups and their
 * order are the same whatever was found; a part that is absent leaves its group without blocks,
 * and the group still carries the two sentences to show instead.
 */
import { share } from '../../core/figures';
import type { HyperoptResults } from '../../records/run';
import { factsOf, returnsOf, type Fact } from '../result/fact-rows.component';

export interface ParameterGroup {
  heading: string;
  blocks: { title?: string; facts: Fact[] }[];
  /** While the run goes on, and after it. */
  empty: [string, string];
}

const ratio = (value: unknown) => share(Number(value));

/**
 * The exact key has to be tested first: it also contains 'trailing_stop', so the second test would
 * turn true into the number 1 and show it as a share. A key such as trailing_stop_positive with
 * 0.02 does go that way.
 */
function showTrailing(value: unknown, key: string): string {
  if (key === 'trailing_stop') return value ? 'Enabled' : 'Disabled';
  if (key.includes('trailing_stop')) return ratio(value);
  if (key.includes('trailing_only_offset_is_reached')) return value ? 'Yes' : 'No';
  return '';
}

/** The best parameters of a search, by what they steer. */
export function parameterGroups(found: HyperoptResults['params_details'] = {}): ParameterGroup[] {
  const { buy, sell, roi, protection, stoploss, trailing, max_open_trades: trades } = found;
  const group = (heading: string, name: string, blocks: ParameterGroup['blocks']): ParameterGroup => ({
    heading,
    blocks,
    empty: [`Optimized ${name} parameters will appear here`, `No ${name} parameters available`],
  });
  // What counts is whether the record is there: an empty object still yields a block, undefined
  // yields none. The result is an array so that two of them can be spread into one group.
  const block = (record: object | undefined, facts: Fact[], title?: string) =>
    record ? [{ title, facts }] : [];
  return [
    group('Buy Parameters', 'buy', block(buy, factsOf(buy))),
    group('Sell Parameters', 'sell', block(sell, factsOf(sell))),
    group('ROI Parameters', 'ROI', block(roi, returnsOf(roi))),
    group('Protection Parameters', 'protection', block(protection, factsOf(protection))),
    group('Stoploss & Trailing', 'stoploss', [
      ...block(stoploss, factsOf(stoploss, ratio), 'Stoploss'),
      ...block(trailing, factsOf(trailing, showTrailing), 'Trailing Stop'),
    ]),
    {
      heading: 'Trade Management',
      blocks: block(
        trades,
        factsOf(trades, (value) => (value === -1 ? 'Unlimited' : value)),
      ),
      empty: ['Trade management parameters will appear here', 'No trade management parameters available'],
    },
  ];
}
