import type { RoiStep, Strategy } from '../../../src/records/strategy.ts';
import { MINUTE } from '../../../src/records/time.ts';

export type ExitReason = 'roi' | 'stop_loss' | 'trailing_stop_loss' | 'exit_signal' | 'force_exit';

export interface Exit {
  rate: number;
  reason: ExitReason;
}

export interface Position {
  openTime: number;
  openRate: number;
  /** The highest price since the entry, which a trailing stop follows. */
  highest: number;
}

/** The price that ends a position at a loss, or once the stop has moved, at what is left of a gain. */
export function stopOf(
  { openRate, highest }: Position,
  { stoploss, trailing }: Pick<Strategy, 'stoploss' | 'trailing'>,
): Exit {
  const first: Exit = { rate: openRate * (1 + stoploss), reason: 'stop_loss' };
  if (!trailing?.trailing_stop) return first;
  const { trailing_stop_positive: closer, trailing_stop_positive_offset: offset } = trailing;
  const gained = highest >= openRate * (1 + Number(offset));
  if (trailing.trailing_only_offset_is_reached && !gained) return first;
  const rate = highest * (1 - (gained && Number(closer) > 0 ? Number(closer) : -stoploss));
  return rate > first.rate ? { rate, reason: 'trailing_stop_loss' } : first;
}

/** The profit, as a fraction, that is enough at that age; Infinity while no step has begun. */
export function targetOf(age: number, steps: readonly RoiStep[]): number {
  let target = Infinity;
  let latest = -1;
  for (const { minutes, profit } of steps) {
    const begins = Number(minutes);
    if (begins * MINUTE > age || begins <= latest) continue;
    latest = begins;
    target = Number(profit) / 100;
  }
  return target;
}
