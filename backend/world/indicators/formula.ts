import type { Candles, Series } from './series.ts';

/** What a parameter is called on screen, and whether it takes whole numbers only. */
export const INPUTS = {
  timeperiod: { title: 'Time Period', whole: true },
  fastperiod: { title: 'Fast Period', whole: true },
  slowperiod: { title: 'Slow Period', whole: true },
  signalperiod: { title: 'Signal Period', whole: true },
  smoothing: { title: 'Smoothing', whole: true },
  shortperiod: { title: 'Short Period', whole: true },
  mediumperiod: { title: 'Medium Period', whole: true },
  longperiod: { title: 'Long Period', whole: true },
  displacement: { title: 'Displacement', whole: true },
  deviations: { title: 'Deviations', whole: false },
  multiplier: { title: 'Multiplier', whole: false },
  acceleration: { title: 'Acceleration', whole: false },
  maximum: { title: 'Maximum', whole: false },
  fastlimit: { title: 'Fast Limit', whole: false },
  slowlimit: { title: 'Slow Limit', whole: false },
} as const;

export type InputName = keyof typeof INPUTS;

/** One series that a rule can compare with. */
export interface Formula {
  name: string;
  description: string;
  /** The usual values. */
  inputs: Partial<Record<InputName, number>>;
  run(candles: Candles, inputs: Partial<Record<InputName, number>>): Series;
}

/** By their aliases: short names, which also lead to the indicators' public pages. */
export type Formulas = Readonly<Record<string, Formula>>;

/** Ties the parameters of the calculation to the usual values that are named for them. */
export function formula<Name extends InputName>(
  name: string,
  description: string,
  inputs: Record<Name, number>,
  run: (candles: Candles, inputs: Record<Name, number>) => Series,
): Formula {
  return { name, description, inputs, run } as Formula;
}
