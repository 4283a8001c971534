import { isDeepStrictEqual } from 'node:util';
import type { Indicator, RoiStep, RuleGroup } from '../../src/records/strategy.ts';
import { rulesText } from './rules.ts';
import type { StrategyValues } from './values.ts';

export interface Change {
  field: string;
  label: string;
  from: unknown;
  to: unknown;
}

type Edited = StrategyValues & { name: string };

const LABELS: { [Field in keyof Edited]: string } = {
  name: 'Name',
  interval: 'Interval',
  stoploss: 'Stop-loss',
  minimal_roi: 'Minimal ROI',
  exit_sell_signal: 'Use sell signals',
  exit_profit_only: 'Sell profit only',
  exit_profit_offset: 'Sell profit offset',
  ignore_roi_if_entry_signal: 'Ignore ROI if entry signal',
  max_open_trades: 'Max open trades',
  startup_candle_count: 'Startup candle count',
  can_short: 'Can short',
  trailing: 'Trailing stop',
  protections: 'Protections',
  indicators: 'Indicators',
  buywhen: 'Buy rules',
  sellwhen: 'Sell rules',
  order_types: 'Order types',
  timeinforce: 'Time in force',
};

/** What differs between two states of a strategy, in words where the values would tell a person nothing. */
export function changesBetween(before: Edited, after: Edited): Change[] {
  return (Object.keys(LABELS) as (keyof Edited)[])
    .filter((field) => !isDeepStrictEqual(before[field], after[field]))
    .map((field) => {
      return { field, label: LABELS[field], from: shown(before, field), to: shown(after, field) };
    });
}

function shown(strategy: Edited, field: keyof Edited): unknown {
  const value = strategy[field];
  switch (field) {
    case 'buywhen':
    case 'sellwhen':
      return rulesText(value as RuleGroup, strategy.indicators);
    case 'indicators':
      return (value as Indicator[]).map(({ name, optInputs = [] }) => {
        const inputs = optInputs.map(({ defaultValue }) => defaultValue).join(', ');
        return inputs ? `${name} (${inputs})` : name;
      });
    case 'minimal_roi':
      return (value as RoiStep[]).map(({ minutes, profit }) => `${profit}% after ${minutes} min`);
    default:
      return value;
  }
}

/** One sentence on a set of changes: with the values for a single simple one, else with the names. */
export function sentenceOn(changes: readonly Change[]): string {
  const names = changes.map(({ label }) => label.charAt(0).toLowerCase() + label.slice(1));
  const [{ from, to }] = changes;
  if (changes.length === 1 && typeof from !== 'object' && `${from}${to}`.length < 80) {
    return `Changed ${names[0]} from ${valueText(from)} to ${valueText(to)}.`;
  }
  const last = names.pop();
  return `Changed ${names.length ? `${names.join(', ')} and ` : ''}${last}.`;
}

function valueText(value: unknown): string {
  if (typeof value === 'boolean') return value ? 'on' : 'off';
  return typeof value === 'string' ? `"${value}"` : String(value);
}
