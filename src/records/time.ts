/** Lengths of time, in milliseconds. */
export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** Those of candles. */
export const TIMEFRAMES: Readonly<Record<string, number>> = {
  '1m': MINUTE,
  '3m': 3 * MINUTE,
  '5m': 5 * MINUTE,
  '15m': 15 * MINUTE,
  '30m': 30 * MINUTE,
  '1h': HOUR,
  '2h': 2 * HOUR,
  '4h': 4 * HOUR,
  '6h': 6 * HOUR,
  '8h': 8 * HOUR,
  '12h': 12 * HOUR,
  '1d': DAY,
  '3d': 3 * DAY,
  '1w': 7 * DAY,
};

/**
 * Which of the stored candles a run on the given ones uses: those themselves, else the longest of which they can be
 * made; empty where there are none. Six hours are made of single ones, but not of four.
 */
export function sourceOf(stored: Readonly<Record<string, readonly unknown[]>>, timeframe: string): string {
  const usable = Object.keys(stored)
    .filter((one) => stored[one].length && TIMEFRAMES[timeframe] % TIMEFRAMES[one] === 0)
    .sort((one, other) => TIMEFRAMES[other] - TIMEFRAMES[one]);
  return usable[0] ?? '';
}
