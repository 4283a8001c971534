import { each, wma, type Series } from './series.ts';

const DEGREES = 180 / Math.PI;

/** The last values of a figure, the latest first. */
const memory = () => [0, 0, 0, 0, 0, 0, 0];
function remember(past: number[], value: number): void {
  past.pop();
  past.unshift(value);
}

/**
 * Looks for the rhythm in which prices swing, as John Ehlers does it with the Hilbert transform: how many candles a
 * swing takes, and at which angle of it each candle stands.
 */
export function cycle(prices: Series): { period: Series; angle: Series } {
  const [smooth, trendless, quarter, inPhase] = [memory(), memory(), memory(), memory()];
  const angle = new Float64Array(prices.length);
  let [period, calm, real, imaginary] = [0, 0, 0, 0];
  let [across, along] = [0, 0];

  const recent = wma(prices, 4);
  const transform = (past: readonly number[]) =>
    (0.0962 * (past[0] - past[6]) + 0.5769 * (past[2] - past[4])) * (0.075 * period + 0.54);

  const periods = each(prices.length, (index) => {
    if (index < 3) return NaN;
    remember(smooth, recent[index]);
    remember(trendless, transform(smooth));
    remember(quarter, transform(trendless));
    remember(inPhase, trendless[3]);
    const [x, y] = [inPhase[0], quarter[0]];
    angle[index] = x ? Math.atan(y / x) * DEGREES : 0;

    const [alongBefore, acrossBefore] = [along, across];
    along = 0.2 * (x - transform(quarter)) + 0.8 * along;
    across = 0.2 * (y + transform(inPhase)) + 0.8 * across;
    real = 0.2 * (along * alongBefore + across * acrossBefore) + 0.8 * real;
    imaginary = 0.2 * (along * acrossBefore - across * alongBefore) + 0.8 * imaginary;

    const turn = real && imaginary ? 360 / (Math.atan(imaginary / real) * DEGREES) : period;
    const likely = Math.max(0.67 * period, Math.min(1.5 * period, turn));
    period = 0.2 * Math.max(6, Math.min(50, likely)) + 0.8 * period;
    calm = 0.33 * period + 0.67 * calm;
    return index < 32 ? NaN : calm;
  });
  return { period: periods, angle };
}
