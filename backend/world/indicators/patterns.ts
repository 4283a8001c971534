/*
 * Recognises candlestick patterns by comparing the proportions of one to three neighbouring
 * candles. Each entry in `PATTERNS` hands `pattern` a test, which builds on the small predicates
 * below and answers with a boolean or a signed number for the direction. The tests keep no state
 * and see no candles but those they are handed, so a longer trend before a pattern plays no part.
 */
import { pattern, type Shape } from './shapes.ts';

// These measure a candle by its own range, those in `formations.ts` by the candles before it. Strategies and the figures
// of templates rest on either, so neither changes.
const isSmall = (shape: Shape) => shape.body < 0.3 * shape.range;
/**
 * With a range of 10, a body below 3 is small and one above 6 is large; from 3 to 6 it is neither.
 * Without any range, both are false.
 */
const isLarge = (shape: Shape) => shape.body > 0.6 * shape.range;
/**
 * Includes the limit, so a candle whose body and range are both 0 still counts as a doji. The
 * dragonfly and the gravestone compare strictly and leave it out.
 */
const isDoji = (shape: Shape) => shape.body <= 0.1 * shape.range;
/**
 * A side of 0 neither rises nor falls, so such a candle fails both tests.
 */
const rises = ({ side }: Shape) => side > 0;
const falls = ({ side }: Shape) => side < 0;

/**
 * The number before each test is how many candles it takes, the oldest first, and has to match its
 * parameters. In falling patterns `-1` must stay the last operand, because a chain of `&&` that
 * holds yields its last value. The pause in both stars is measured by the first candle's body, not
 * by its own range.
 */
export const PATTERNS = {
  cdldoji: pattern(
    'Doji',
    'A candle that closes where it opened: neither side has won. 100 when there is one, else 0.',
    1,
    isDoji,
  ),
  cdldragonflydoji: pattern(
    'Dragonfly Doji',
    'Sellers pushed the price down, and buyers brought all of it back. 100 when there is one, else 0.',
    1,
    (candle) => isDoji(candle) && candle.upper < 0.1 * candle.range,
  ),
  cdlgravestonedoji: pattern(
    'Gravestone Doji',
    'Buyers pushed the price up, and sellers took all of it back. -100 when there is one, else 0.',
    1,
    (candle) => isDoji(candle) && candle.lower < 0.1 * candle.range && -1,
  ),
  cdlmarubozu: pattern(
    'Marubozu',
    'A candle that is nearly all body: one side led all the time. 100 for buyers, -100 for sellers.',
    1,
    (candle) => (candle.body > 0.95 * candle.range ? candle.side : 0),
  ),
  cdlhammer: pattern(
    'Hammer',
    'A small body above a long shadow: a fall was bought back. 100 when there is one, else 0.',
    1,
    (candle) => isSmall(candle) && candle.lower > 2 * candle.body && candle.upper < 0.1 * candle.range,
  ),
  cdlinvertedhammer: pattern(
    'Inverted Hammer',
    'After a fall, a small body below a long shadow: buyers try. 100 when there is one, else 0.',
    2,
    (before, candle) =>
      falls(before) && isSmall(candle) && candle.upper > 2 * candle.body && candle.lower < 0.1 * candle.range,
  ),
  cdlshootingstar: pattern(
    'Shooting Star',
    'After a rise, a small body below a long shadow: it was sold. -100 when there is one, else 0.',
    2,
    (before, candle) =>
      rises(before) &&
      isSmall(candle) &&
      candle.upper > 2 * candle.body &&
      candle.lower < 0.1 * candle.range &&
      -1,
  ),
  cdlengulfing: pattern(
    'Engulfing',
    'A body that covers the one before, the other way round. 100 when it rises, -100 when it falls.',
    2,
    (before, candle) => {
      // Edges may touch, so the larger body is what rules out two equal ones. A fall from 100 to
      // 96 is covered by a rise from 95 to 101.
      const covers = candle.top >= before.top && candle.bottom <= before.bottom && candle.body > before.body;
      // The product is negative for opposite sides only; a side of 0 makes it 0 and rules the
      // pattern out.
      return covers && before.side * candle.side < 0 ? candle.side : 0;
    },
  ),
  cdlharami: pattern(
    'Harami',
    'A small body inside the large one before, the other way round. 100 when it rises, -100 when it falls.',
    2,
    (before, candle) => {
      const inside = candle.top <= before.top && candle.bottom >= before.bottom;
      // After a large body of 10, the next has to stay below 5.
      const smaller = isLarge(before) && candle.body < 0.5 * before.body;
      return inside && smaller && before.side * candle.side < 0 ? candle.side : 0;
    },
  ),
  cdlpiercing: pattern(
    'Piercing Line',
    'A rise that wins back more than half of the large fall before it. 100 when there is one, else 0.',
    2,
    (before, candle) =>
      falls(before) &&
      isLarge(before) &&
      rises(candle) &&
      candle.top > before.middle &&
      candle.top < before.top,
  ),
  cdldarkcloudcover: pattern(
    'Dark Cloud Cover',
    'A fall that takes back more than half of the large rise before it. -100 when there is one, else 0.',
    2,
    (before, candle) =>
      rises(before) &&
      isLarge(before) &&
      falls(candle) &&
      candle.bottom < before.middle &&
      candle.bottom > before.bottom &&
      -1,
  ),
  cdlmorningstar: pattern(
    'Morning Star',
    'A large fall, a pause, and a rise that wins back half of the fall. 100 when it is complete, else 0.',
    3,
    (first, pause, last) =>
      falls(first) &&
      isLarge(first) &&
      pause.body < 0.3 * first.body &&
      rises(last) &&
      last.top > first.middle,
  ),
  cdleveningstar: pattern(
    'Evening Star',
    'A large rise, a pause, and a fall that takes back half of the rise. -100 when it is complete, else 0.',
    3,
    (first, pause, last) =>
      rises(first) &&
      isLarge(first) &&
      pause.body < 0.3 * first.body &&
      falls(last) &&
      last.bottom < first.middle &&
      -1,
  ),
  cdl3whitesoldiers: pattern(
    'Three White Soldiers',
    'Three large rising candles, each closing higher. 100 when they are complete, else 0.',
    3,
    (...candles) =>
      candles.every((candle, index) => {
        // The first candle has none before it to compare with, and reading one would throw. A
        // rising candle closes at its top, so tops compare the closes.
        return rises(candle) && isLarge(candle) && (!index || candle.top > candles[index - 1].top);
      }),
  ),
  cdl3blackcrows: pattern(
    'Three Black Crows',
    'Three large falling candles, each closing lower. -100 when they are complete, else 0.',
    3,
    (...candles) =>
      candles.every((candle, index) => {
        // A falling candle closes at its bottom. `every` yields only true or false, so the sign is
        // added after it.
        return falls(candle) && isLarge(candle) && (!index || candle.bottom < candles[index - 1].bottom);
      }) && -1,
  ),
};
