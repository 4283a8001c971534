import { createHash } from 'node:crypto';
import type { Indicator } from '../../src/records/strategy.ts';
import { AVERAGES } from './indicators/averages.ts';
import { FORMATIONS } from './indicators/formations.ts';
import { INPUTS, type Formula, type Formulas, type InputName } from './indicators/formula.ts';
import { MOMENTUM } from './indicators/momentum.ts';
import { PATTERNS } from './indicators/patterns.ts';
import { columns, type Candles } from './indicators/series.ts';
import { TREND } from './indicators/trend.ts';
import { VOLATILITY } from './indicators/volatility.ts';
import { VOLUME } from './indicators/volume.ts';
import type { Candle } from './market.ts';

/** By family. The first one is added to every strategy that is made from a template, so it is one that most use. */
const FAMILIES: Readonly<Record<string, Formulas>> = {
  Momentum: MOMENTUM,
  'Moving averages': AVERAGES,
  Trend: TREND,
  Volatility: VOLATILITY,
  Volume: VOLUME,
  'Candle patterns': { ...PATTERNS, ...FORMATIONS },
};

const formulas = new Map(Object.values(FAMILIES).flatMap((family) => Object.entries(family)));

/** All indicators that strategies can use, as the service answers them. */
export const INDICATORS: readonly Indicator[] = Object.entries(FAMILIES).flatMap(([group, family]) =>
  Object.entries(family).map(([alias, formula]) => recordOf(alias, formula, group)),
);

const records = new Map(INDICATORS.map((indicator) => [indicator.alias, indicator]));

export function indicatorOf(alias: string): Indicator {
  const indicator = records.get(alias);
  if (!indicator) throw new RangeError(`There is no indicator "${alias}"`);
  return indicator;
}

/** Whether it says 100, -100 or 0, and nothing between. */
export const isPattern = (alias: string): boolean => records.get(alias)?.['group'] === 'Candle patterns';

const HIGHEST_INPUT = 1000;

/** Whether a parameter may have that value, which people may have typed as text. */
export function isInput(name: string, value: unknown): boolean {
  const number = value === '' || value === null ? NaN : Number(value);
  const whole = INPUTS[name as InputName]?.whole;
  return number > 0 && number <= HIGHEST_INPUT && (!whole || Number.isInteger(number));
}

/**
 * The indicator's value at each candle, NaN where there are too few before it. The parameters are those of
 * the record; what can't be one counts as the usual value.
 */
export function compute(
  indicator: Pick<Indicator, 'alias' | 'optInputs'>,
  candles: readonly Candle[],
): Float64Array {
  return computeOn(indicator, columns(candles));
}

/** The same for whoever needs many indicators of the same candles. */
export function computeOn(
  { alias, optInputs }: Pick<Indicator, 'alias' | 'optInputs'>,
  candles: Candles,
): Float64Array {
  const formula = formulas.get(alias);
  if (!formula) throw new RangeError(`There is no indicator "${alias}"`);
  if (!candles.close.length) return new Float64Array();
  const inputs = { ...formula.inputs };
  for (const { name, defaultValue } of optInputs ?? []) {
    if (Object.hasOwn(inputs, name) && isInput(name, defaultValue)) {
      inputs[name as InputName] = Number(defaultValue);
    }
  }
  return formula.run(candles, inputs);
}

function recordOf(alias: string, { name, description, inputs }: Formula, group: string): Indicator {
  const entries = Object.entries(inputs) as [InputName, number][];
  return {
    // Strategies refer to it for ever, so it hangs on nothing that may change.
    _id: createHash('sha256').update(`indicator ${alias}`).digest('hex').slice(0, 24),
    name,
    alias,
    group,
    description,
    optInputs: entries.map(([input, defaultValue]) => ({
      name: input,
      displayName: INPUTS[input].title,
      defaultValue,
      type: INPUTS[input].whole ? 'integer_range' : 'real_range',
    })),
    // Searches try whole numbers only.
    hyperopt: entries
      .filter(([input]) => INPUTS[input].whole)
      .map(([input, usual]) => ({
        name: input,
        min: Math.max(1, Math.round(usual / 2)),
        max: Math.max(3, usual * 2),
        default: usual,
      })),
  };
}
