import errors from '@feathersjs/errors';
import {
  CANDLE_FIELDS,
  PROTECTION_LIMITS,
  PROTECTION_TITLES,
  type Indicator,
  type OrderTypes,
  type Protection,
  type RoiStep,
  type RuleGroup,
  type RuleNode,
  type RuleOperand,
  type StrategyValues,
  type Trailing,
} from '../../src/records/strategy.ts';
import { isRecord } from '../core/query.ts';
import { choiceOf, isEmpty, nameOf, numberOf, refuse, switchOf } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import { INDICATORS, isInput } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';
import type { Edited } from './changes.ts';
import { indicatorsIn } from './rules.ts';

const OPERATORS = ['>', '>=', '<', '<=', '==', '!=', 'crossed_above', 'crossed_below'];
const DEEPEST_GROUP = 20;
const MOST_RULES = 500;
const MOST_INDICATORS = 50;
const MOST_LINES = 100;

/** How each field that people edit is read; whatever else is sent is the server's own business. */
const READERS: { [Field in keyof Edited]: (value: unknown, current: StrategyValues) => Edited[Field] } = {
  name: (value) => nameOf(value, 'A strategy'),
  interval: (value) => {
    if (typeof value !== 'string' || !Object.hasOwn(TIMEFRAMES, value)) refuse('Please choose an interval');
    return value;
  },
  stoploss: (value) =>
    numberOf(value, (ratio) => ratio < 0 && ratio >= -1) ??
    refuse('The stop-loss is a ratio between -1 and 0: -0.1 closes a trade at a loss of 10%'),
  minimal_roi: (value, current) => {
    const steps = linesOf(value, 'minimal ROI', current.minimal_roi)
      .flatMap(readStep)
      .sort((a, b) => a.minutes - b.minutes);
    const double = steps.find(({ minutes }, place) => minutes === steps[place - 1]?.minutes);
    if (double)
      refuse(`The minimal ROI has two lines for ${double.minutes} minutes. Please keep one of them`);
    return steps;
  },
  exit_sell_signal: (value) => switchOf(value, 'Use sell signals'),
  exit_profit_only: (value) => switchOf(value, 'Sell profit only'),
  exit_profit_offset: (value) =>
    value === '' ? '' : (numberOf(value) ?? refuse('The offset of "Sell profit only" must be a number')),
  ignore_roi_if_entry_signal: (value) => switchOf(value, 'Ignore ROI if entry signal'),
  max_open_trades: (value) =>
    numberOf(value, (count) => Number.isInteger(count) && count >= -1) ??
    refuse('Max open trades must be a whole number, or -1 for no limit'),
  startup_candle_count: (value) =>
    numberOf(value, (count) => Number.isInteger(count) && count >= 0 && count <= 2000) ??
    refuse('The startup candle count must be a whole number up to 2,000'),
  can_short: (value) => switchOf(value, 'Can short'),
  trailing: readTrailing,
  protections: (value, current) => linesOf(value, 'protections', current.protections).map(readProtection),
  indicators: readIndicators,
  buywhen: (value) => readRules(value, 'buy'),
  sellwhen: (value) => readRules(value, 'sell'),
  order_types: readOrderTypes,
  timeinforce: (value) => choiceOf(value, 'Time in force', 'GTC', 'FOK', 'IOC'),
};

/**
 * Reads what was sent for a strategy that now has the `current` values. Refuses it as a whole, with every
 * reason, when a part makes no sense: a strategy that was half saved would trade.
 */
export function readEdits(sent: Data, current: StrategyValues): Partial<Edited> {
  const edits: Data = {};
  const problems: Record<string, string> = {};
  for (const [field, read] of Object.entries(READERS)) {
    if (!Object.hasOwn(sent, field)) continue;
    try {
      edits[field] = read(sent[field], current);
    } catch (error) {
      if (!(error instanceof errors.BadRequest)) throw error;
      problems[field] = error.message;
    }
  }
  if (!Object.keys(problems).length) {
    const { indicators, buywhen, sellwhen } = { ...current, ...edits } as StrategyValues;
    const missing = findMissing({ buywhen, sellwhen }, indicators);
    if (missing) problems[missing.field] = missing.message;
  }
  const [first, ...others] = Object.values(problems);
  if (first) throw new errors.BadRequest(first, others.length ? { errors: problems } : {});
  return edits as Partial<Edited>;
}

function listOf(value: unknown, name: string): Data[] {
  return Array.isArray(value) && value.every(isRecord) ? value : refuse(`The ${name} can't be read`);
}

/** Who has stored more lines than are taken now can still change them, and remove some. */
function linesOf(value: unknown, name: string, stored: readonly unknown[]): Data[] {
  const list = listOf(value, name);
  if (list.length > Math.max(MOST_LINES, stored.length))
    refuse(`The ${name} can have ${MOST_LINES} lines at most`);
  return list;
}

/** A line that was added and left empty says nothing. */
function readStep({ minutes, profit }: Data): RoiStep[] {
  if (isEmpty(minutes) && isEmpty(profit)) return [];
  const step = { minutes: numberOf(minutes, (count) => count >= 0), profit: numberOf(profit) };
  if (step.minutes === undefined || step.profit === undefined) {
    refuse('Each line of the minimal ROI needs a profit and the minutes after which it counts');
  }
  return [step as RoiStep];
}

function readTrailing(value: unknown): Trailing {
  if (!isRecord(value)) refuse("The trailing stop can't be read");
  const ratio = (field: string) =>
    isEmpty(value[field])
      ? 0
      : (numberOf(value[field], (number) => number >= 0 && number < 1) ??
        refuse('The values of the trailing stop are ratios: 0.01 is 1%'));
  return {
    trailing_stop: switchOf(value['trailing_stop'], 'Enable trailing stop'),
    trailing_stop_positive: ratio('trailing_stop_positive'),
    trailing_stop_positive_offset: ratio('trailing_stop_positive_offset'),
    trailing_only_offset_is_reached: switchOf(
      value['trailing_only_offset_is_reached'],
      'Only offset is reached',
    ),
  };
}

/** Members that are empty are left out, so that a save without an edit changes nothing. */
function readProtection({ enabled, type, method, only_per_pair, ...sent }: Data): Protection {
  if (typeof type !== 'string' || !Object.hasOwn(PROTECTION_TITLES, type))
    refuse('There is no such protection');
  const title = PROTECTION_TITLES[type as Protection['type']];
  // A duration that is no number arrives as null, and would switch the protection off unseen.
  if (sent['stop_duration_candles'] === null) refuse(`${title}: the duration must be a number`);
  const numbers = Object.keys(PROTECTION_LIMITS)
    .filter((field) => !isEmpty(sent[field]))
    .map((field) => {
      const value = numberOf(sent[field], (number) => number >= 0 || field === 'required_profit');
      return [field, value ?? refuse(`${title}: "${String(sent[field])}" is not a number that it can use`)];
    });
  return {
    enabled: switchOf(enabled, title),
    type: type as Protection['type'],
    ...(typeof method === 'string' && { method }),
    ...(typeof only_per_pair === 'boolean' && { only_per_pair }),
    stop_duration_candles: 0,
    ...Object.fromEntries(numbers),
  };
}

const catalogue = new Map(INDICATORS.map((indicator) => [indicator._id, indicator]));

/** The indicator under the name that it has in the catalogue now. */
export function named(indicator: Indicator): Indicator {
  const { name, alias, description } = catalogue.get(indicator._id) ?? indicator;
  return { ...indicator, name, alias, description };
}

/** The catalogue's records with the parameters that were chosen. */
function readIndicators(value: unknown): Indicator[] {
  const list = listOf(value, 'indicators');
  if (list.length > MOST_INDICATORS) refuse(`A strategy can use ${MOST_INDICATORS} indicators at most`);
  const chosen = new Map<string, Indicator>();
  for (const sent of list) {
    const known = catalogue.get(String(sent['_id'])) ?? refuse('There is no such indicator');
    const inputs = Array.isArray(sent['optInputs']) ? sent['optInputs'].filter(isRecord) : [];
    const optInputs = known.optInputs?.map((input) => {
      const typed = inputs.find((one) => one['name'] === input.name);
      if (!typed) return input;
      if (!isInput(input.name, typed['defaultValue'])) {
        refuse(`${known.name}: "${String(typed['defaultValue'] ?? '')}" can't be its ${input.displayName}`);
      }
      return { ...input, defaultValue: Number(typed['defaultValue']) };
    });
    chosen.set(known._id, named({ ...sent, _id: known._id, optInputs } as Indicator));
  }
  return [...chosen.values()];
}

function readRules(value: unknown, side: 'buy' | 'sell'): RuleGroup {
  let left = MOST_RULES;

  function readNode(node: unknown, depth: number): RuleNode {
    if (!isRecord(node)) refuse(`The ${side} rules can't be read`);
    if (--left < 0 || depth > DEEPEST_GROUP) refuse(`There are too many ${side} rules to follow`);
    const { logic, conditions, indicator, condition, compare_to } = node;
    if (Array.isArray(conditions)) {
      if (logic !== 'AND' && logic !== 'OR') refuse(`The ${side} rules can only be joined with AND or OR`);
      return { logic, conditions: conditions.map((child) => readNode(child, depth + 1)) };
    }
    const complete = typeof indicator === 'string' && indicator && OPERATORS.includes(String(condition));
    const other = isRecord(compare_to) ? readOperand(compare_to) : undefined;
    if (!complete || !other) refuse(`One of the ${side} rules is not complete`);
    return { indicator, condition, compare_to: other } as RuleNode;
  }

  const root = readNode(value, 0);
  return 'conditions' in root ? root : refuse(`The ${side} rules can't be read`);
}

function readOperand({ type, value }: Data): RuleOperand | undefined {
  if (type === 'indicator') return typeof value === 'string' && value ? { type, value } : undefined;
  const number = type === 'number' ? numberOf(value) : undefined;
  return number === undefined ? undefined : { type: 'number', value: number };
}

function readOrderTypes(value: unknown): OrderTypes {
  if (!isRecord(value)) refuse("The order types can't be read");
  const actions = ['entry', 'exit', 'emergency_exit', 'force_entry', 'force_exit', 'stoploss'];
  const orders = actions.map((action) => [action, choiceOf(value[action], 'Order types', 'Limit', 'Market')]);
  const onExchange = switchOf(value['stoploss_on_exchange'], 'Stop-loss on exchange');
  return { ...Object.fromEntries(orders), stoploss_on_exchange: onExchange } as OrderTypes;
}

/** A rule on an indicator that the strategy doesn't use could never be worked out. */
function findMissing(rules: Pick<StrategyValues, 'buywhen' | 'sellwhen'>, indicators: readonly Indicator[]) {
  const used = new Set(indicators.map(({ _id }) => _id));
  for (const [field, group] of Object.entries(rules)) {
    const missing = indicatorsIn(group).find((id) => !used.has(id) && !Object.hasOwn(CANDLE_FIELDS, id));
    if (missing === undefined) continue;
    const name = catalogue.get(missing)?.name ?? missing;
    const side = field === 'buywhen' ? 'buy' : 'sell';
    const message = `A ${side} rule compares with "${name}", which is not among the strategy's indicators. Pick the indicator, or remove the rule.`;
    return { field, message };
  }
  return undefined;
}
