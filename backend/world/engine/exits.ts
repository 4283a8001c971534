import type { RoiStep, Strategy } from '../../../src/records/strategy.ts';
import { MINUTE } from '../../../src/records/time.ts';

export type ExitReason = 'roi' | 'stop_loss' | 'trailing_stop_loss' | 'exit_signal' | 'force_exit';

export interface Exit {
  rate: number;
  reason: ExitReason;
}

/** What a strategy says about ending a trade: tests and bots go by it in the same way. */
export type Exits = Pick<
  Strategy,
  | 'stoploss'
  | 'trailing'
  | 'minimal_roi'
  | 'exit_sell_signal'
  | 'exit_profit_only'
  | 'exit_profit_offset'
  | 'ignore_roi_if_entry_signal'
>;

export interface Position {
  openTime: number;
  openRate: number;
  /** The highest price since the entry, which a trailing stop follows. */
  highest: number;
  /** Fraction of each order's value. */
  fee: number;
}

/** Between which prices the market has moved; at a single moment all three are the same. */
export interface Prices {
  open: number;
  high: number;
  low: number;
}

/** Less than this part of what was paid is no profit, and no loss: it comes from rounded prices and amounts. */
const LEAST = 1e-6;

export function withoutDust(profit: number, paid: number): number {
  return Math.abs(profit) < LEAST * paid ? 0 : profit;
}

/** What a position brings if it ends at that price, after both fees, as a fraction of what was paid. */
export function profitAt({ openRate, fee }: Pick<Position, 'openRate' | 'fee'>, rate: number): number {
  return withoutDust((rate * (1 - fee)) / (openRate * (1 + fee)) - 1, 1);
}

/** The price at which a position brings that profit. */
function rateFor({ openRate, fee }: Position, profit: number): number {
  return (openRate * (1 + fee) * (1 + profit)) / (1 - fee);
}

/** The price that ends a position at a loss, or once the stop has moved, at what is left of a gain. */
export function stopOf(
  { openRate, highest }: Position,
  { stoploss, trailing }: Pick<Exits, 'stoploss' | 'trailing'>,
): Exit {
  const first: Exit = { rate: openRate * (1 + stoploss), reason: 'stop_loss' };
  if (!trailing?.trailing_stop) return first;
  const closer = Number(trailing.trailing_stop_positive);
  const offset = openRate * (1 + Number(trailing.trailing_stop_positive_offset));
  const gained = highest >= offset;
  const distant = (price: number) => price * (1 + stoploss);
  const rate = Math.max(
    // Where it had come before the offset: from there on the other distance counts, which may be the wider one.
    trailing.trailing_only_offset_is_reached ? 0 : distant(Math.min(highest, offset)),
    gained ? (closer > 0 ? highest * (1 - closer) : distant(highest)) : 0,
  );
  return rate > first.rate ? { rate, reason: 'trailing_stop_loss' } : first;
}

/** The profit, as a fraction, that is enough at that age; Infinity while no step has begun. */
function targetOf(age: number, steps: readonly RoiStep[]): number {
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

/** Whether a position ends at that price when the sell rules hold. */
export function leavesBySignal(position: Position, rate: number, exits: Exits): boolean {
  if (!exits.exit_sell_signal) return false;
  if (!exits.exit_profit_only) return true;
  return profitAt(position, rate) > (Number(exits.exit_profit_offset) || 0) / 100;
}

/**
 * How a position ends by its stop or its target, if it does, while prices move; else its stop follows them. When both
 * lie between the same prices, the stop counts: a test must not flatter.
 */
export function exitWithin(
  position: Position,
  { open, high, low }: Prices,
  exits: Exits,
  { time, buys }: { time: number; buys: () => boolean },
): Exit | undefined {
  const stop = stopOf(position, exits);
  if (low <= stop.rate) return { ...stop, rate: Math.min(stop.rate, open) };
  const rate = rateFor(position, targetOf(time - position.openTime, exits.minimal_roi));
  if (high >= rate && !(exits.ignore_roi_if_entry_signal && buys())) {
    return { rate: Math.max(rate, open), reason: 'roi' };
  }
  position.highest = Math.max(position.highest, high);
  return undefined;
}
