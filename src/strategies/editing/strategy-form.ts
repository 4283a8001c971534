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
import {
  valuesIn,
  type HyperoptRange,
  type Indicator,
  type Logic,
  type Protection,
  type RoiStep,
  type RuleCondition,
  type RuleGroup,
  type RuleNode,
  type Strategy,
} from '../../records/strategy';

const builder = new FormBuilder().nonNullable;
const { required } = Validators;

/** A group of rules; a child with a `logic` is a group itself, any other one a condition. */
export type RuleGroupForm = FormGroup<{ logic: FormControl<Logic>; conditions: FormArray<FormGroup> }>;
/** A form of one condition, with nothing chosen yet or with all its parts. */
export type ConditionForm = FormGroup<{
  indicator: FormControl<string>;
  condition: FormControl<string>;
  compare_to: FormGroup<{ type: FormControl<string>; value: FormControl<number | string> }>;
}>;
export type StrategyForm = ReturnType<typeof buildStrategyForm>;
/** What a save sends: the whole form, and the indicators that are kept beside it. */
export type StrategyBody = ReturnType<typeof bodyOf>;

/** What a save of an untouched record sends: what it holds, and the usual values where it holds nothing. */
export function bodyOf(record: Partial<Strategy>) {
  const { indicators, ...values } = valuesIn(record);
  return {
    _id: record._id ?? '',
    name: record.name ?? '',
    templateId: record.templateId ?? '',
    ...values,
    interval: values.interval ?? '',
    stoploss: (values.stoploss ?? '') as number | string,
    minimal_roi: values.minimal_roi.map(roiOf),
    exit_profit_offset: values.exit_profit_offset as number | string,
    max_open_trades: values.max_open_trades as number | null,
    startup_candle_count: values.startup_candle_count as number | null,
    protections: values.protections.map(protectionOf),
    buywhen: ruleOf(values.buywhen) as RuleGroup,
    sellwhen: ruleOf(values.sellwhen) as RuleGroup,
    file: record.file ?? '',
    code: record.code ?? '',
    indicators: indicators.map(withWholeRanges),
  };
}

export function buildStrategyForm({ indicators, ...body }: StrategyBody) {
  return builder.group({
    ...body,
    name: [body.name, required],
    templateId: [body.templateId, required],
    interval: [body.interval, required],
    stoploss: builder.control(body.stoploss, [required, numeric]),
    minimal_roi: builder.array(body.minimal_roi.map(roiRow)),
    exit_profit_offset: builder.control(body.exit_profit_offset, numeric),
    trailing: builder.group(body.trailing),
    protections: builder.array(body.protections.map((protection) => builder.group(protection))),
    buywhen: jsonToRuleForm(builder, body.buywhen) as RuleGroupForm,
    sellwhen: jsonToRuleForm(builder, body.sellwhen) as RuleGroupForm,
    order_types: builder.group(body.order_types),
    timeinforce: [body.timeinforce, required],
    file: builder.control(body.file),
  });
}

/** Why a form can't be saved, in words for whoever doesn't see the field; nothing when it can. */
export function whatIsMissing({ controls, valid }: StrategyForm): string {
  if (valid) return '';
  if (controls.buywhen.invalid) return 'A buy rule is not complete yet';
  if (controls.sellwhen.invalid) return 'A sell rule is not complete yet';
  return 'A setting is missing or not right: see Edit';
}

/** What a save of the form sends. */
export function readStrategyForm(form: StrategyForm, indicators: readonly Indicator[]): StrategyBody {
  return { ...form.getRawValue(), indicators: indicators.map(withWholeRanges) } as StrategyBody;
}

/** The form of one stored rule, and of everything below it. */
export function jsonToRuleForm(forms: NonNullableFormBuilder, node: RuleNode): FormGroup {
  if (isGroup(node)) {
    return forms.group({
      logic: node.logic,
      conditions: forms.array(node.conditions.map((child) => jsonToRuleForm(forms, child))),
    });
  }
  const { indicator, condition, compare_to: other } = ruleOf(node) as RuleCondition;
  return forms.group({
    indicator: [indicator, required],
    condition: [condition, required],
    compare_to: forms.group({ type: [other.type, required], value: [other.value, required] }),
  });
}

export function roiRow(step = roiOf({})) {
  return builder.group(step);
}

function roiOf({ minutes, profit }: Partial<RoiStep>) {
  return { minutes: (minutes ?? '') as number | '' | null, profit: (profit ?? '') as number | '' | null };
}

function protectionOf(protection: Protection) {
  return {
    enabled: protection.enabled,
    type: protection.type,
    method: protection.method ?? null,
    stop_duration_candles: protection.stop_duration_candles ?? null,
    stop_duration_in_seconds: protection.stop_duration_in_seconds ?? null,
    lookback_period_candles: protection.lookback_period_candles ?? null,
    trade_limit: protection.trade_limit ?? null,
    only_per_pair: protection.only_per_pair ?? null,
    required_profit: protection.required_profit || null,
    max_allowed_drawdown: protection.max_allowed_drawdown ?? null,
  } satisfies Record<keyof Protection, unknown>;
}

/** A stored rule with all its parts, and no others. */
function ruleOf(node: RuleNode): RuleNode {
  if (isGroup(node)) return { logic: node.logic, conditions: node.conditions.map(ruleOf) };
  const { indicator, condition, compare_to: other } = node as Partial<RuleCondition>;
  return {
    indicator: indicator ?? '',
    condition: condition ?? '',
    compare_to: { type: other?.type ?? '', value: other?.value ?? '' },
  } as RuleCondition;
}

function isGroup(node: RuleNode): node is RuleGroup {
  return 'logic' in node && !!node.logic && Array.isArray(node.conditions);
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
