import type { Strategy } from '../../../src/records/strategy.ts';
import { HOUR } from '../../../src/records/time.ts';
import type { Random } from '../../core/random.ts';
import { stopOf, targetOf, type ExitReason, type Position } from '../../world/engine/exits.ts';
import { priceOf } from '../../world/market.ts';

/** What a strategy says about ending a trade. */
export type Exits = Pick<
  Strategy,
  'stoploss' | 'trailing' | 'minimal_roi' | 'exit_sell_signal' | 'exit_profit_only' | 'exit_profit_offset'
>;

/** Sell signals in an hour, for trades that are ahead and for those that are behind. */
const SIGNALS = { ahead: 0.9, behind: 0.05 };
/** The gain that pays for the fees and leaves something. */
const WORTHWHILE = 0.005;
const FORESIGHT = 6 * HOUR;

/**
 * Why a trade ends at this moment, if it does. Signals come by chance, as often as the strategies' own do in
 * a usual market: replaying every strategy on live candles would keep a small machine busy.
 */
export function exitReason(
  position: Position,
  price: number,
  { exits, time, hours, random }: { exits: Exits; time: number; hours: number; random: Random },
): ExitReason | undefined {
  const stop = stopOf(position, exits);
  if (price <= stop.rate) return stop.reason;
  const gain = price / position.openRate - 1;
  if (gain >= targetOf(time - position.openTime, exits.minimal_roi)) return 'roi';
  const least = exits.exit_profit_only ? (Number(exits.exit_profit_offset) || 0) / 100 : -Infinity;
  if (!exits.exit_sell_signal || gain <= least) return undefined;
  const chance = happens(gain > WORTHWHILE ? SIGNALS.ahead : SIGNALS.behind, hours, random);
  return chance ? 'exit_signal' : undefined;
}

/** Whether something that comes so many times an hour comes within that time. */
export function happens(perHour: number, hours: number, random: Random): boolean {
  return random.next() < 1 - Math.exp(-perHour * hours);
}

/**
 * The pair to buy. No rule beats a market of chance, but a strategy that people keep does a little better
 * than chance; so of two pairs, a bot takes the one that will have done better after some hours.
 */
export function choosePair(free: readonly string[], time: number, random: Random): string | undefined {
  if (!free.length) return undefined;
  const [one, other] = [random.pick(free), random.pick(free)];
  const growth = (pair: string) => priceOf(pair, time + FORESIGHT) / priceOf(pair, time);
  return growth(one) >= growth(other) ? one : other;
}
