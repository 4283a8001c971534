import {
  FormBuilder,
  Validators,
  type AbstractControl,
  type FormArray,
  type FormControl,
  type FormGroup,
  type NonNullableFormBuilder,
  type ValidationErrors,
} from '@angular/forms';
import type {
  HyperoptRange,
  Indicator,
  Logic,
  Protection,
  RoiStep,
  RuleCondition,
  RuleGroup,
  RuleNode,
  Strategy,
} from '../../records/strategy';

const builder = new FormBuilder().nonNullable;
const { required } = Validators;

/** A group of rules; a child with a `logic` is a group itself, any other one a condition. */
export type RuleGroupForm = FormGroup<{ logic: FormControl<Logic>; conditions: FormArray<FormGroup> }>;
export type StrategyForm = ReturnType<typeof buildStrategyForm>;
/** What a save sends: the whole form, and the indicators that the page keeps beside it. */
export type StrategyBody = ReturnType<StrategyForm['getRawValue']> & { indicators: Indicator[] };

/** The form of a strategy, showing what the record holds, or the defaults where it holds nothing. */
export function buildStrategyForm(strategy: Partial<Strategy>) {
  const { trailing, order_types: orders } = strategy;
  return builder.group({
    _id: strategy._id ?? '',
    name: [strategy.name ?? '', required],
    templateId: [strategy.templateId ?? '', required],
    interval: [strategy.interval ?? '', required],
    stoploss: builder.control<number | string>(strategy.stoploss ?? '', [required, numeric]),
    minimal_roi: builder.array((strategy.minimal_roi ?? []).map(roiRow)),
    exit_sell_signal: strategy.exit_sell_signal ?? true,
    exit_profit_only: strategy.exit_profit_only ?? false,
    exit_profit_offset: builder.control<number | string>(strategy.exit_profit_offset ?? '', numeric),
    ignore_roi_if_entry_signal: strategy.ignore_roi_if_entry_signal ?? false,
    max_open_trades: builder.control<number | null>(strategy.max_open_trades ?? -1),
    startup_candle_count: builder.control<number | null>(strategy.startup_candle_count ?? 30),
    can_short: strategy.can_short ?? false,
    trailing: builder.group({
      trailing_stop: trailing?.trailing_stop ?? false,
      trailing_stop_positive: builder.control<number | null>(trailing?.trailing_stop_positive ?? 0),
      trailing_stop_positive_offset: builder.control<number | null>(
        trailing?.trailing_stop_positive_offset ?? 0,
      ),
      trailing_only_offset_is_reached: trailing?.trailing_only_offset_is_reached ?? false,
    }),
    protections: builder.array((strategy.protections ?? []).map(protectionRow)),
    buywhen: rootOf(strategy.buywhen),
    sellwhen: rootOf(strategy.sellwhen),
    order_types: builder.group({
      entry: orders?.entry ?? 'Limit',
      exit: orders?.exit ?? 'Limit',
      emergency_exit: orders?.emergency_exit ?? 'Market',
      force_entry: orders?.force_entry ?? 'Limit',
      force_exit: orders?.force_exit ?? 'Market',
      stoploss: orders?.stoploss ?? 'Market',
      stoploss_on_exchange: orders?.stoploss_on_exchange ?? true,
    }),
    timeinforce: [strategy.timeinforce ?? 'GTC', required],
    file: builder.control<Strategy['file'] | ''>(strategy.file ?? ''),
    code: strategy.code ?? '',
  });
}

/** The form of one stored rule, and of everything below it. */
export function jsonToRuleForm(forms: NonNullableFormBuilder, node: RuleNode): FormGroup {
  if (isGroup(node)) {
    return forms.group({
      logic: node.logic,
      conditions: forms.array(node.conditions.map((child) => jsonToRuleForm(forms, child))),
    });
  }
  const { indicator, condition, compare_to: other } = node as Partial<RuleCondition>;
  return forms.group({
    indicator: [indicator ?? '', required],
    condition: [condition ?? '', required],
    compare_to: forms.group({ type: [other?.type ?? '', required], value: [other?.value ?? '', required] }),
  });
}

export function roiRow({ minutes, profit }: Partial<RoiStep> = {}) {
  return builder.group({
    minutes: builder.control<number | '' | null>(minutes ?? ''),
    profit: builder.control<number | '' | null>(profit ?? ''),
  });
}

/** What a save of the form sends. */
export function readStrategyForm(form: StrategyForm, indicators: readonly Indicator[]): StrategyBody {
  return { ...form.getRawValue(), indicators: indicators.map(withWholeRanges) };
}

/** Rules name indicators: taken from two places, they would no longer fit together. */
const TOGETHER: (keyof StrategyBody)[] = ['indicators', 'buywhen', 'sellwhen'];

/**
 * The user's own edits, and for all else what is stored by now: somebody may have saved the same strategy
 * from another window since the form was filled.
 */
export function mergeEdits(edited: StrategyBody, before: StrategyBody, stored: StrategyBody): StrategyBody {
  const fields = Object.keys(edited) as (keyof StrategyBody)[];
  const touched = new Set(fields.filter((field) => !isSame(edited[field], before[field])));
  if (TOGETHER.some((field) => touched.has(field))) TOGETHER.forEach((field) => touched.add(field));
  const own = Object.fromEntries([...touched].map((field) => [field, edited[field]]));
  return { ...stored, ...own };
}

export function isSame(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}

function isGroup(node: RuleNode): node is RuleGroup {
  return 'logic' in node && !!node.logic && Array.isArray(node.conditions);
}

function rootOf(group?: RuleGroup): RuleGroupForm {
  return jsonToRuleForm(builder, group ?? { logic: 'AND', conditions: [] }) as RuleGroupForm;
}

function protectionRow(protection: Protection) {
  return builder.group({
    enabled: protection.enabled,
    type: protection.type,
    method: protection.method,
    stop_duration_candles: protection.stop_duration_candles,
    stop_duration_in_seconds: protection.stop_duration_in_seconds,
    lookback_period_candles: protection.lookback_period_candles,
    trade_limit: protection.trade_limit,
    only_per_pair: protection.only_per_pair,
    required_profit: protection.required_profit || null,
    max_allowed_drawdown: protection.max_allowed_drawdown,
  });
}

/** A stop-loss typed as "-0,1" would be stored as none at all. */
function numeric({ value }: AbstractControl<unknown>): ValidationErrors | null {
  if (value === '' || value === null || Number.isFinite(value)) return null;
  return typeof value === 'string' && value.trim() && Number.isFinite(Number(value))
    ? null
    : { numeric: true };
}

/** Parameter searches step through whole numbers. */
function withWholeRanges({ hyperopt, ...indicator }: Indicator): Indicator {
  const copy = indicator as Indicator;
  return hyperopt ? { ...copy, hyperopt: hyperopt.map(rounded) } : copy;
}

function rounded(range: HyperoptRange): HyperoptRange {
  const whole = (['min', 'max', 'default'] as const)
    .filter((field) => Number.isFinite(range[field]))
    .map((field) => [field, Math.round(range[field])]);
  return { ...range, ...Object.fromEntries(whole) };
}
