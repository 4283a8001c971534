/*
 * Compares two states of a strategy and puts the differences into words. changesBetween goes
 * through the labelled fields and keeps a readable form of both sides; sentenceOn later makes one
 * line of text from each such change. Because the second step works on the readable forms, two
 * values that differ can look alike there, and are then just called changed.
 */
import { isDeepStrictEqual } from 'node:util';
import {
  PROTECTION_LIMITS,
  PROTECTION_TITLES,
  type Indicator,
  type Protection,
  type RoiStep,
  type RuleGroup,
  type Strategy,
  type StrategyValues,
  type Trailing,
} from '../../src/records/strategy.ts';
import { rulesText } from './rules.ts';

/** What the user edits. */
export type Edited = StrategyValues & Pick<Strategy, 'name'>;

/**
 * The values are the readable forms from shown, not always the stored ones: a stop-loss of -0.08
 * is kept as "-8%".
 */
export interface Change {
  field: string;
  label: string;
  from: unknown;
  to: unknown;
}

const LONGEST = 300;
/** How much is repeated before a difference, so that it can be understood. */
const LEAD = 60;

/**
 * The mapped type demands a label for every editable field, so a new field can't be forgotten
 * here. The order of the keys is also the order in which changes are told.
 */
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
  // Compares by content, so equal lists or groups in separate objects are no change.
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
      // Each state is told with its own indicators, because the rules refer to them by id and the
      // other state may lack some.
      return rulesText(value as RuleGroup, strategy.indicators);
    case 'indicators':
      return (value as Indicator[]).map(({ name, optInputs = [] }) => {
        const inputs = optInputs.map(({ defaultValue }) => defaultValue).join(', ');
        return inputs ? `${name} (${inputs})` : name;
      });
    case 'stoploss':
      return percentOf(Number(value));
    case 'exit_profit_offset':
      // An empty string means that no offset is set; Number would turn it into 0.
      return value === '' ? 'none' : `${Number(value)}%`;
    case 'trailing':
      return trailingText(value as Trailing);
    case 'protections':
      return (value as Protection[]).flatMap((protection) => {
        const name = PROTECTION_TITLES[protection.type] ?? protection.type;
        const limits = Object.entries(PROTECTION_LIMITS).flatMap(([limit, { label }]) => {
          // Limits that are missing or 0 are left out.
          const value = protection[limit as keyof Protection];
          return value ? `${name}: ${label.toLowerCase()} ${value}` : [];
        });
        // One entry for the switch and one for each limit, so that a later comparison of the parts
        // names just what differs.
        return [`${name} ${protection.enabled ? 'on' : 'off'}`, ...limits];
      });
    case 'minimal_roi':
      return (value as RoiStep[]).map(({ minutes, profit }) => `${profit}% after ${minutes} min`);
    default:
      return value;
  }
}

function trailingText(trailing: Trailing): string {
  const { trailing_stop_positive: positive, trailing_stop_positive_offset: offset } = trailing;
  // Unset or zero ratios leave falsy entries, which the filter below drops.
  const parts = [
    valueText(trailing.trailing_stop),
    positive && `positive ${percentOf(positive)}`,
    offset && `offset ${percentOf(offset)}`,
    trailing.trailing_only_offset_is_reached && 'only offset is reached',
  ];
  return parts.filter(Boolean).join(', ');
}

/**
 * Rounding to four places removes floating-point noise, and Number the trailing zeros: 0.07
 * becomes 7% although 100 * 0.07 is 7.000000000000001.
 */
const percentOf = (ratio: number) => `${Number((100 * ratio).toFixed(4))}%`;

/** A set of changes in words, each on a line of its own. */
export function sentenceOn(changes: readonly Change[]): string {
  return changes.map(({ label, from, to }) => `${label}: ${differenceText(from, to)}`).join('\n');
}

function differenceText(from: unknown, to: unknown): string {
  if (from === to) return 'changed'; // such as by an empty group, which rules leave out
  if (typeof from !== 'object' && typeof to !== 'object') {
    // The new value comes first, as in "-10% (before: -8%)".
    const texts = [valueText(to), valueText(from)] as const;
    const start = startOfDifference(...texts);
    const [now, before] = texts.map((text) => clipped(start ? `…${text.slice(start)}` : text));
    return `${now} (before: ${before})`;
  }
  // Lists are compared as sets of parts: RSI (14) turned into RSI (21) reads "now with RSI (21);
  // no longer with RSI (14)". A mere change of order leaves both sides empty and ends as
  // "changed".
  const [before, after] = [from, to].map((value) => new Set(partsOf(value)));
  const added = [...after].filter((part) => !before.has(part));
  const removed = [...before].filter((part) => !after.has(part));
  const parts = [
    added.length && `now with ${added.join(', ')}`,
    removed.length && `no longer with ${removed.join(', ')}`,
  ];
  return clipped(parts.filter(Boolean).join('; ') || 'changed');
}

/** What a list or a set of switches holds, each part in words. */
function partsOf(value: unknown): string[] {
  if (Array.isArray(value)) return value.filter((part) => typeof part === 'string');
  return Object.entries(value ?? {}).map(([key, part]) => `${key.replaceAll('_', ' ')} ${valueText(part)}`);
}

function valueText(value: unknown): string {
  if (typeof value === 'boolean') return value ? 'on' : 'off';
  return String(value ?? 'none');
}

/** Where to begin, so that two texts too long to be told whole don't look the same. */
function startOfDifference(one: string, other: string): number {
  if (Math.max(one.length, other.length) <= LONGEST) return 0;
  // Texts of 400 characters that first differ at 250 are shown from 190 on; a difference within
  // the first 60 keeps the beginning.
  let same = 0;
  while (same < one.length && one[same] === other[same]) same++;
  return Math.max(0, same - LEAD);
}

/** Rules can be very long. */
function clipped(text: string): string {
  return text.length > LONGEST ? `${text.slice(0, LONGEST).trimEnd()}…` : text;
}
