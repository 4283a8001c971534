import { isMoney } from '../core/currency/format-money';
import type { DayTotals } from './dashboard.record';

/** Of the drawing, in its own units. */
const WIDTH = 100;
const HEIGHT = 44;
const MARGIN = 2;
const MIDDLE = HEIGHT / 2;
const LONGEST_BAR = 19.8;
const DAYS = 7;

/** How the profit has grown day by day, before bars for the last days; nothing to draw before the second day. */
export function profitSparkline(daily: ReadonlyMap<string, DayTotals>) {
  if (daily.size < 2) return null;
  const days = [...daily].sort(([a], [b]) => (a < b ? -1 : 1));
  let sum = 0;
  const course = days.map(([, { abs_profit }]) => (sum += abs_profit || 0));
  const [low, high] = [Math.min(0, ...course), Math.max(0, ...course)];
  const points = course.map((value, place) => {
    const x = (place / (course.length - 1)) * WIDTH;
    const y = HEIGHT - MARGIN - ((value - low) / (high - low || 1)) * (HEIGHT - 2 * MARGIN);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  });
  const linePath = `M ${points.join(' L ')}`;
  return {
    linePath,
    areaPath: `${linePath} L ${WIDTH.toFixed(1)} ${HEIGHT} L 0.0 ${HEIGHT} Z`,
    isPositive: sum >= 0,
    bars: barsOf(days.slice(-DAYS)),
  };
}

function barsOf(days: [string, DayTotals][]) {
  const values = days.map(([, { fiat_value, abs_profit }]) => fiat_value || abs_profit || 0);
  // Little money stays little; coins are worth more.
  const least = isMoney(days[0][1].fiat_display_currency || 'USD') ? 1 : 1e-8;
  const scale = Math.max(least, ...values.map(Math.abs));
  const slot = WIDTH / days.length;
  return days.map(([date, { trade_count }], place) => {
    const value = values[place];
    const h = (Math.abs(value) / scale) * LONGEST_BAR;
    return {
      x: (place + 0.15) * slot,
      y: value >= 0 ? MIDDLE - h : MIDDLE,
      w: 0.7 * slot,
      h,
      positive: value >= 0,
      date,
      trades: trade_count || 0,
      value,
    };
  });
}
