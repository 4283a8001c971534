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
  /** Short name, which also leads to the indicator's public page. */
  alias: string;
  name: string;
  description: string;
  /** The usual values. */
  inputs: Partial<Record<InputName, number>>;
  run(candles: Candles, inputs: Partial<Record<InputName, number>>): Series;
}

/** Ties the parameters of the calculation to those that the entry names. */
export function formula<Name extends InputName = never>(entry: {
  alias: string;
  name: string;
  description: string;
  inputs?: Record<Name, number>;
  run(candles: Candles, inputs: Record<Name, number>): Series;
}): Formula {
  return { inputs: {}, ...entry } as Formula;
}
