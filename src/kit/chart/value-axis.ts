import { axis, type Palette } from './chart-options';

interface Marks {
  /** How many decimals they have, unless fewer than two would be left: then they have as many as they need. */
  decimals?: number;
  write?(value: number, decimals: number): string;
  /** The most gaps that there are between them, from the lowest value to the highest. */
  gaps?: number;
  /** Where the axis ends, when its values don't decide that: a mark would hardly fit there. */
  ends?: { min: number; max: number };
}

/** An axis for these values. It begins near the lowest: bars, and what is counted, need a 0 among them. */
export function valueAxis(color: Palette, values: readonly number[], marks: Marks = {}) {
  const { write = written, ends } = marks;
  const { min, max, gap, decimals } = measure(values, marks);
  const [first, last] = [min, max].map((end) => !ends && isMultiple(end, gap));
  const base = axis(color);
  return {
    type: 'value',
    ...base,
    min,
    max,
    minInterval: gap,
    maxInterval: gap,
    axisLabel: {
      ...base.axisLabel,
      formatter: (value: number) => write(value, decimals),
      showMinLabel: first,
      showMaxLabel: last,
    },
    splitLine: { ...base.splitLine, showMinLine: first, showMaxLine: last },
  };
}

/** From where to where an axis goes, and how far apart its marks are, so that no two of them read the same. */
function measure(values: readonly number[], { decimals = 0, gaps = 5, ends }: Marks) {
  const least = 10 ** -decimals;
  const [low, high] = withRoom(values, least);
  const near = round((ends ? ends.max - ends.min : high - low) / gaps);
  const isEnough = (gap: number) => Math.floor(high / gap) > Math.ceil(low / gap);
  let gap = near < least && isEnough(least) ? least : near;
  while (!isEnough(gap)) gap = round(gap / 2.5);
  return {
    min: ends?.min ?? exact(Math.floor(low / near) * near),
    max: ends?.max ?? exact(Math.ceil(high / near) * near),
    gap,
    decimals: Math.max(decimals, -Math.floor(Math.log10(gap) + 1e-9)),
  };
}

/** Equal values lie in the middle, and nothing at the foot. */
function withRoom(values: readonly number[], least: number): [number, number] {
  const known = values.filter((value) => Number.isFinite(value));
  const [low, high] = [Math.min(...known), Math.max(...known)];
  if (!known.length || (!low && !high)) return [0, least];
  // Sums of binary fractions are hardly ever equal.
  const room = high - low > 1e-9 * Math.abs(high) ? 0 : Math.abs(high) / 10;
  return [low - room, high + room];
}

/** At least that length, and easy to count in: 1, 2 or 5, or that many tens, tenths and so on. */
function round(length: number): number {
  const exponent = Math.floor(Math.log10(length));
  const digit = [1, 2, 5].find((easy) => length <= 1.001 * easy * 10 ** exponent) ?? 10;
  return Number(`${digit}e${exponent}`);
}

const isMultiple = (value: number, gap: number) => Math.abs(value / gap - Math.round(value / gap)) < 1e-6;

/** Without the dust of binary fractions. */
const exact = (value: number) => Number(value.toPrecision(12));

const written = (value: number, decimals: number) =>
  value.toLocaleString('en-US', { minimumFractionDigits: decimals, maximumFractionDigits: decimals });
