import { DAY, MINUTE } from '../../src/records/time.ts';
import { hash } from '../core/random.ts';

/**
 * A random walk that can be asked for any moment, without having to be walked: a long span of time is halved again and
 * again, and each half decides how far its middle strays from the straight line. The same name always walks the same way.
 */

const YEAR = 365 * DAY;

/** Within the shortest span the way is straight. */
const SHORTEST = MINUTE / 8;
/** How often the longest span, of about four years, is halved until the shortest is reached. */
const HALVINGS = 24;

/**
 * How much more of the restlessness the busier half of a span may have. Because halves of halves share what
 * theirs has, quiet and wild times come in clusters, and large moves come more often than chance alone would have it.
 */
const UNEVEN = 0.27;

/**
 * How the second half of a span goes with the first one, by the least length: above 0 trends go on for some weeks, below
 * it moves are partly taken back. On short candles that is just too little to pay for the fees.
 */
const MEMORY: readonly (readonly [length: number, memory: number])[] = [
  [60 * DAY, 0],
  [1.2 * DAY, 0.17],
  [0.2 * DAY, -0.03],
  [8 * MINUTE, -0.07],
  [0, 0],
];

/** Of the spans of one length: how far the middle strays, and what is left for each half, both for a variance of 1. */
const SPANS = Array.from({ length: HALVINGS }, (_, halvings) => {
  const length = SHORTEST * 2 ** (HALVINGS - halvings);
  const [, memory] = MEMORY.find(([least]) => length > least)!;
  const stray = (1 - memory) / (1 + memory);
  return { stray: Math.sqrt(stray), left: (1 + stray) / 2 };
});

export class Walk {
  private readonly seed: number;
  /** The shortest span that was asked for last, and for all spans around it: where they begin and end, and their variance. */
  private last = -1;
  private readonly from = new Float64Array(HALVINGS + 1);
  private readonly to = new Float64Array(HALVINGS + 1);
  private readonly variance = new Float64Array(HALVINGS + 1);

  constructor(name: string) {
    this.seed = hash(name);
  }

  /** Where it stands; within a year it usually gets about 1 away. */
  at(time: number): number {
    const position = time / SHORTEST;
    const span = Math.floor(position);
    if (span !== this.last) {
      // Spans that hold both moments are known already.
      let halvings = HALVINGS - 32 + Math.clz32(span ^ this.last);
      if (halvings < 0) this.begin(span >> HALVINGS);
      for (halvings = Math.max(halvings, 0); halvings < HALVINGS; halvings++) this.halve(halvings, span);
      this.last = span;
    }
    const from = this.from[HALVINGS];
    return from + (this.to[HALVINGS] - from) * (position - span);
  }

  private begin(era: number): void {
    const variance = (SHORTEST * 2 ** HALVINGS) / YEAR;
    const size = Math.sqrt(variance / 2);
    this.from[0] = size * normal(mix(this.seed, era));
    this.to[0] = size * normal(mix(this.seed, era + 1));
    this.variance[0] = variance;
  }

  /** Finds the half of a span that holds the shortest one. */
  private halve(halvings: number, shortest: number): void {
    const { from, to, variance } = this;
    const place = shortest >> (HALVINGS - halvings);
    const chance = mix(this.seed + halvings + 1, place);
    const share = 0.5 + UNEVEN * (2 * fraction(mix(chance, 1)) - 1);
    const { stray, left } = SPANS[halvings];
    const start = from[halvings];
    const end = to[halvings];
    const whole = variance[halvings];
    const middle =
      start + share * (end - start) + stray * Math.sqrt(share * (1 - share) * whole) * normal(chance);
    const isSecond = (shortest >> (HALVINGS - halvings - 1)) & 1;
    from[halvings + 1] = isSecond ? middle : start;
    to[halvings + 1] = isSecond ? end : middle;
    variance[halvings + 1] = whole * left * (isSecond ? 1 - share : share);
  }
}

/** About normal, around 0. */
export function normal(chance: number): number {
  const one = mix(chance, 2);
  const other = mix(chance, 3);
  const sum = (one & 0xffff) + (one >>> 16) + (other & 0xffff) + (other >>> 16);
  return (sum / 65_536 - 2) * Math.sqrt(3);
}

export function mix(seed: number, place: number): number {
  let value = Math.imul(seed ^ Math.imul(place | 0, 0x9e3779b1), 0x85ebca6b);
  value = Math.imul(value ^ (value >>> 13), 0xc2b2ae35);
  return (value ^ (value >>> 16)) >>> 0;
}

function fraction(value: number): number {
  return value / 2 ** 32;
}
