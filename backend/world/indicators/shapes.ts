import { formula, type Formula } from './formula.ts';
import { combine, each, earlier, middleOf, sma, subtract, type Candles } from './series.ts';

/** What a candle looks like, and what those before it usually look like. */
export interface Shape {
  open: number;
  high: number;
  low: number;
  close: number;
  /** 1 for a rising candle, -1 for a falling one, 0 for one that closes where it opened. */
  side: number;
  /** The ends of the body, and its middle. */
  top: number;
  bottom: number;
  middle: number;
  /** The lengths of the body, of the shadows above and below it, and of all three. */
  body: number;
  upper: number;
  lower: number;
  range: number;
  /** The averages of the ten candles before; `shadow` is that of a single one. */
  usual: { body: number; shadow: number; range: number };
  /** The average range of the five candles before. */
  recentRange: number;
}

function shapesOf(candles: Candles): (index: number) => Shape {
  const { open, high, low, close } = candles;
  const before = (lengths: Float64Array, count: number) => earlier(sma(lengths, count), 1);
  const bodies = combine(open, close, (from, to) => Math.abs(to - from));
  const ranges = subtract(high, low);
  const usualBody = before(bodies, 10);
  const usualRange = before(ranges, 10);
  const recentRange = before(ranges, 5);
  const middles = middleOf(open, close);
  return (index) => {
    const [body, range, middle] = [bodies[index], ranges[index], middles[index]];
    const [top, bottom] = [Math.max(open[index], close[index]), Math.min(open[index], close[index])];
    return {
      open: open[index],
      high: high[index],
      low: low[index],
      close: close[index],
      side: Math.sign(close[index] - open[index]),
      top,
      bottom,
      middle,
      body,
      upper: high[index] - top,
      lower: bottom - low[index],
      range,
      usual: {
        body: usualBody[index],
        shadow: (usualRange[index] - usualBody[index]) / 2,
        range: usualRange[index],
      },
      recentRange: recentRange[index],
    };
  };
}

/** 100 where a pattern speaks for rising prices, -100 for falling ones, 0 where there is none. */
export function pattern(
  name: string,
  description: string,
  length: number,
  read: (...shapes: Shape[]) => number | boolean,
): Formula {
  return formula(name, description, {}, (candles) => {
    const shapeAt = shapesOf(candles);
    const latest: Shape[] = [];
    return each(candles.close.length, (index) => {
      latest.push(shapeAt(index));
      if (latest.length > length) latest.shift();
      const complete = latest.length === length && latest.every(({ range }) => range > 0);
      return complete ? 100 * Number(read(...latest)) || 0 : 0;
    });
  });
}
