import type { Strategy, Trailing } from '../../records/strategy';
import type { HyperoptResults } from '../../records/run';

/** The exits of a strategy, from a search's best parameters; what wasn't searched stays as it is. */
export function exitsFrom(found: NonNullable<HyperoptResults['params_details']>): Partial<Strategy> {
  const { roi, stoploss, trailing } = found;
  return {
    ...(roi && {
      minimal_roi: Object.entries(roi).map(([minutes, profit]) => ({
        minutes: Number(minutes),
        profit: Number((Number(profit) * 100).toFixed(4)),
      })),
    }),
    ...(stoploss && { stoploss: Number(stoploss['stoploss']) }),
    ...(trailing && { trailing: trailing as unknown as Trailing }),
  };
}
