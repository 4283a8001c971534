import type { Strategy } from '../../../src/records/strategy.ts';
import { DAY } from '../../../src/records/time.ts';
import type { Random } from '../../core/random.ts';
import {
  exitWithin,
  leavesBySignal,
  profitAt,
  type ExitReason,
  type Exits,
  type Position,
} from '../../world/engine/exits.ts';
import { hasRules } from '../../world/engine/rules.ts';
import { priceOf, TIMEFRAMES } from '../../world/market.ts';
import { hash, mix } from '../../world/walk.ts';

/** The strategy of a bot, as far as it says how trades end. */
export type Followed = Exits & Pick<Strategy, '_id' | 'interval' | 'sellwhen'>;

/**
 * After how many of all candles sell rules hold, for trades that are ahead and for those that are behind, and buy rules
 * while a trade is open. Signals come by chance: replaying every strategy on live candles would keep a small machine busy.
 */
const SELLS = { ahead: 0.1, behind: 0.01 };
const BUYS = 0.2;
/** From this profit on a trade is ahead. */
const WORTHWHILE = 0.005;
const FORESIGHT = 6 * DAY;

/** When and why a trade ends between two looks at the market, if it does: by the same rules as in a backtest. */
export function endBetween(
  pair: string,
  position: Position,
  strategy: Followed,
  { from, to }: { from: number; to: number },
): { time: number; reason: ExitReason } | undefined {
  const step = TIMEFRAMES[strategy.interval];
  const candleAt = (time: number) => Math.floor(time / step);
  // The same at every look, and for every bot with that strategy.
  const seed = hash(pair) ^ hash(strategy._id);
  const drawFor = (candle: number) => mix(seed, candle) / 2 ** 32;

  if (strategy.exit_sell_signal && hasRules(strategy.sellwhen)) {
    const begun = candleAt(Math.max(from, position.openTime));
    for (let candle = begun + 1; candle <= candleAt(to); candle++) {
      const drawn = drawFor(candle);
      if (drawn >= SELLS.ahead) continue;
      const time = candle * step;
      const price = priceOf(pair, time);
      const holds = profitAt(position, price) > WORTHWHILE || drawn < SELLS.behind;
      if (holds && leavesBySignal(position, price, strategy)) return { time, reason: 'exit_signal' };
    }
  }
  const price = priceOf(pair, to);
  const now = candleAt(to);
  const buys = () => now === candleAt(position.openTime) || drawFor(now) > 1 - BUYS;
  const exit = exitWithin(position, { open: price, high: price, low: price }, strategy, { time: to, buys });
  return exit && { time: to, reason: exit.reason };
}

/** Whether something that comes so many times an hour comes within that time. */
export function happens(perHour: number, hours: number, random: Random): boolean {
  return random.next() < 1 - Math.exp(-perHour * hours);
}

/**
 * The pair to buy. No rule beats a market of chance, but a strategy that people keep does a little better
 * than chance; so of two pairs, a bot takes the one that will have done better after some hours.
 */
export function choosePair(
  free: readonly string[],
  { interval }: Followed,
  { time, random }: { time: number; random: Random },
): string | undefined {
  if (!free.length) return undefined;
  const [one, other] = [random.pick(free), random.pick(free)];
  // Trades on long candles take longer, but not by as much.
  const later = time + Math.sqrt(TIMEFRAMES[interval] * FORESIGHT);
  const growth = (pair: string) => priceOf(pair, later) / priceOf(pair, time);
  return growth(one) >= growth(other) ? one : other;
}
