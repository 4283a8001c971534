/*
 * Decides at each candle whether the last few form a certain pattern. An entry tells `pattern` how
 * many candles it needs and gives it a test, which receives that many shapes, the oldest first.
 * The test answers false, or true or a sign, and that becomes 0, 100 or -100. The small functions
 * above the table are the measures that the tests share; they judge a shape by what was usual at
 * that candle, so it matters which shape is passed. `indicators.ts` merges the table into one
 * family with `PATTERNS`, where an alias used in both would keep the entry from here.
 */
import { pattern, type Shape } from './shapes.ts';

// The measures are those of TA-Lib, with its usual settings. It was made for markets that close at night. Those of coins
// never do, and a candle opens where the one before has closed: so bodies that touch count as a gap between them, and
// a body that begins at the edge of another one as inside of it.

const isLong = ({ body, usual }: Shape) => body > usual.body;
/**
 * Strict like `isLong`, so a body of exactly the usual size is neither long nor short.
 */
const isShort = ({ body, usual }: Shape) => body < usual.body;
/**
 * Measured by the usual range and not by the candle's own: where ranges are usually 2, a body of
 * up to 0.2 will do. The limit itself counts, so a flat candle is a doji even in a market that
 * stands still.
 */
const isDoji = ({ body, usual }: Shape) => body <= 0.1 * usual.range;
/**
 * A little shadow is allowed, less than 0.2 where ranges are usually 2. In a market without ranges
 * the limit is 0 and the test fails even for a candle without shadows.
 */
const hasNo = (shadow: 'upper' | 'lower', shape: Shape) => shape[shadow] < 0.1 * shape.usual.range;
const hasShort = (shadow: 'upper' | 'lower', shape: Shape) => shape[shadow] < shape.usual.shadow;
/**
 * This and the next two are distances in price, to be added to a price or compared with a
 * difference. For a recent range of 2 they are 0.4, 1.2 and 0.1.
 */
const nearTo = ({ recentRange }: Shape) => 0.2 * recentRange;
const farFrom = ({ recentRange }: Shape) => 0.6 * recentRange;
const equalTo = ({ recentRange }: Shape) => 0.05 * recentRange;

/**
 * The outer shape comes first. `cdl3outside` passes the later candle as the outer one, while the
 * Harami patterns pass the earlier one. For a fall from 100 to 96 a body from 96 to 96.1 is
 * inside, one from 95.9 to 96 isn't.
 */
const isInside = (outer: Shape, { top, bottom }: Shape) => top <= outer.top && bottom >= outer.bottom;
/** Whether the body lies beyond the one before, in the direction of `side`. */
const isBeyond = (before: Shape, { top, bottom }: Shape, side: number) =>
  side > 0 ? bottom >= before.top : top <= before.bottom;
/** Whether all go the same way, each closing beyond the one before. */
const goOn = (side: number, ...shapes: Shape[]) =>
  shapes.every((shape, index) => {
    // The first shape has none before it, so just its direction is checked. Multiplying by the
    // side lets one comparison serve both ways: for closes of 17 and 14 in a fall, -1 * (14 - 17)
    // is 3 and passes. An equal close gives 0 and fails.
    return shape.side === side && (!index || side * (shape.close - shapes[index - 1].close) > 0);
  });
/** Whether a candle opens within the body before it, or near to it. */
const opensAt = (before: Shape, { open }: Shape) =>
  open >= before.bottom - nearTo(before) && open <= before.top + nearTo(before);
/**
 * For a rising candle before it. After a body from 100 to 103 with a recent range of 2, the next
 * one has to open above 100 and at 103.4 at most.
 */
const climbsTo = (before: Shape, candle: Shape) => candle.open > before.open && opensAt(before, candle);
/** Whether a third candle wins back enough of a first one: TA-Lib asks for 30 %. */
const winsBack = (first: Shape, { side, body, usual, close }: Shape) =>
  side === -first.side && body > usual.body && side * (close - first.close) > 0.3 * first.body;

/**
 * The conditions are joined by `&&` with the sign at the end, so that the sign is what comes out
 * when they hold. It has to stay last: behind it, a further condition would turn -1 into true, and
 * so -100 into 100. Tests that end in a comparison can give 100 or 0 but not -100. The keys are
 * the aliases from which the lasting ids are made.
 */
export const FORMATIONS = {
  cdlbelthold: pattern(
    'Belt Hold',
    'A long body that begins at the very end of its candle. 100 when it rises, -100 when it falls.',
    1,
    (candle) => isLong(candle) && hasNo(candle.side > 0 ? 'lower' : 'upper', candle) && candle.side,
  ),
  cdlclosingmarubozu: pattern(
    'Closing Marubozu',
    'A long body that closes at the very end of its candle. 100 when it rises, -100 when it falls.',
    1,
    (candle) => isLong(candle) && hasNo(candle.side > 0 ? 'upper' : 'lower', candle) && candle.side,
  ),
  cdllongline: pattern(
    'Long Line Candle',
    'A body longer than usual between short shadows. 100 when it rises, -100 when it falls.',
    1,
    (candle) => isLong(candle) && hasShort('upper', candle) && hasShort('lower', candle) && candle.side,
  ),
  cdlshortline: pattern(
    'Short Line Candle',
    'A body shorter than usual between short shadows. 100 when it rises, -100 when it falls.',
    1,
    (candle) => isShort(candle) && hasShort('upper', candle) && hasShort('lower', candle) && candle.side,
  ),
  cdlspinningtop: pattern(
    'Spinning Top',
    'A short body between two shadows longer than it. 100 when it rises, -100 when it falls.',
    1,
    (candle) => isShort(candle) && candle.upper > candle.body && candle.lower > candle.body && candle.side,
  ),
  cdlhighwave: pattern(
    'High Wave',
    'A short body between two shadows twice as long. 100 when it rises, -100 when it falls.',
    1,
    (candle) =>
      isShort(candle) && candle.upper > 2 * candle.body && candle.lower > 2 * candle.body && candle.side,
  ),
  cdllongleggeddoji: pattern(
    'Long Legged Doji',
    'A candle that closes where it opened, with a long shadow. 100 when there is one, else 0.',
    1,
    (candle) => isDoji(candle) && Math.max(candle.upper, candle.lower) > candle.body,
  ),
  cdlrickshawman: pattern(
    'Rickshaw Man',
    'A candle that closes where it opened, amid its range. 100 when there is one, else 0.',
    1,
    (candle) => {
      const center = (candle.high + candle.low) / 2;
      // The body needn't contain the center, it just has to reach into the band around it. With a
      // high of 100.5, a low of 97 and a recent range of 2 the center is 98.75 and the band ends
      // at 99.15, so a body at 100 lies too high.
      const isCentered = candle.bottom <= center + nearTo(candle) && candle.top >= center - nearTo(candle);
      // The smaller shadow has to be longer than the body, so both are. `cdllongleggeddoji` takes
      // the larger one, and there a single long shadow is enough.
      return isDoji(candle) && Math.min(candle.upper, candle.lower) > candle.body && isCentered;
    },
  ),
  cdltakuri: pattern(
    'Takuri Line',
    'A candle that closes where it opened, atop a very long shadow. 100 when there is one, else 0.',
    1,
    (candle) => isDoji(candle) && hasNo('upper', candle) && candle.lower > 2 * candle.body,
  ),
  cdlhangingman: pattern(
    'Hanging Man',
    'A small body on a long shadow, near the high before it. -100 when there is one, else 0.',
    2,
    (before, candle) =>
      isShort(candle) &&
      candle.lower > candle.body &&
      hasNo('upper', candle) &&
      candle.bottom >= before.high - nearTo(before) &&
      -1,
  ),
  cdldojistar: pattern(
    'Doji Star',
    'A long body, and beyond its end a doji: the move pauses. 100 after a fall, -100 after a rise.',
    2,
    (before, star) => isLong(before) && isDoji(star) && isBeyond(before, star, before.side) && -before.side,
  ),
  cdlharamicross: pattern(
    'Harami Cross',
    'A long body, and inside of it a doji: the move pauses. 100 after a fall, -100 after a rise.',
    2,
    (before, cross) => isLong(before) && isDoji(cross) && isInside(before, cross) && -before.side,
  ),
  cdlmatchinglow: pattern(
    'Matching Low',
    'Two falling candles that close at the same price, which may hold. 100 when there are two, else 0.',
    2,
    (before, candle) =>
      before.side < 0 && candle.side < 0 && Math.abs(candle.close - before.close) <= equalTo(before),
  ),
  cdlinneck: pattern(
    'In-Neck',
    'After a long fall, a rising candle that gets nowhere. -100 when there is one, else 0.',
    2,
    (before, candle) =>
      before.side < 0 &&
      isLong(before) &&
      candle.side > 0 &&
      candle.open <= before.close &&
      candle.close <= before.close + equalTo(before) &&
      -1,
  ),
  cdlthrusting: pattern(
    'Thrusting',
    'After a long fall, a rise that wins back less than half of it. -100 when there is one, else 0.',
    2,
    (before, candle) =>
      before.side < 0 &&
      isLong(before) &&
      candle.side > 0 &&
      candle.open <= before.close &&
      candle.close > before.close + equalTo(before) &&
      candle.close <= before.middle &&
      -1,
  ),
  cdl3inside: pattern(
    'Three Inside',
    'A Harami, and a third candle that confirms the turn. 100 for one upwards, -100 for one downwards.',
    3,
    (first, second, third) =>
      isLong(first) &&
      isShort(second) &&
      isInside(first, second) &&
      third.side === -first.side &&
      third.side * (third.close - first.open) > 0 &&
      third.side,
  ),
  cdl3outside: pattern(
    'Three Outside',
    'An Engulfing, and a third candle that goes on. 100 for a turn upwards, -100 for one downwards.',
    3,
    (first, second, third) =>
      second.side === -first.side &&
      isInside(second, first) &&
      second.body > first.body &&
      second.side * (third.close - second.close) > 0 &&
      second.side,
  ),
  cdlmorningdojistar: pattern(
    'Morning Doji Star',
    'A long fall, a doji, and a rise that wins back much of the fall. 100 when it is complete, else 0.',
    3,
    (first, star, last) =>
      first.side < 0 && isLong(first) && isDoji(star) && isBeyond(first, star, -1) && winsBack(first, last),
  ),
  cdleveningdojistar: pattern(
    'Evening Doji Star',
    'A long rise, a doji, and a fall that takes back much of it. -100 when it is complete, else 0.',
    3,
    (first, star, last) =>
      first.side > 0 &&
      isLong(first) &&
      isDoji(star) &&
      isBeyond(first, star, 1) &&
      winsBack(first, last) &&
      -1,
  ),
  cdlsticksandwich: pattern(
    'Stick Sandwich',
    'A rising candle between two falling ones with the same close. 100 when it is complete, else 0.',
    3,
    (first, second, third) =>
      first.side < 0 &&
      second.side > 0 &&
      third.side < 0 &&
      second.low >= first.close &&
      Math.abs(third.close - first.close) <= equalTo(first),
  ),
  cdladvanceblock: pattern(
    'Advance Block',
    'Three rising candles that lose their strength one by one. -100 when they are complete, else 0.',
    3,
    (first, second, third) => {
      // Both steps have to go down: bodies of 3, 2 and 1 shrink, those of 3, 1 and 2 don't.
      const shrinks = third.body < second.body && second.body < first.body;
      // One of the four signs is enough: a second body far smaller than the first with no real
      // recovery after it, a third one far smaller than the second, shrinking bodies with an upper
      // shadow that isn't short on one of the last two, or a smaller third body under a shadow
      // longer than itself. The third may even be a bit larger than the second: with a recent
      // range of 2, bodies of 3, 1.5 and 1.8 pass by the first sign, as 1.5 is below 1.8 and 1.8
      // below 1.9.
      const isWeaker =
        (second.body < first.body - farFrom(first) && third.body < second.body + nearTo(second)) ||
        third.body < second.body - farFrom(second) ||
        (shrinks && !(hasShort('upper', second) && hasShort('upper', third))) ||
        (third.body < second.body && third.upper > third.body);
      // Weakness counts only within a rise that still goes on and has begun with strength. Without
      // these conditions a falling or ragged row of candles would be reported as well.
      return (
        goOn(1, first, second, third) &&
        climbsTo(first, second) &&
        climbsTo(second, third) &&
        isLong(first) &&
        hasShort('upper', first) &&
        isWeaker &&
        -1
      );
    },
  ),
  cdlstalledpattern: pattern(
    'Stalled Pattern',
    'Two long rising candles, and a short one at their top. -100 when it is complete, else 0.',
    3,
    (first, second, third) =>
      goOn(1, first, second, third) &&
      isLong(first) &&
      isLong(second) &&
      hasNo('upper', second) &&
      climbsTo(first, second) &&
      isShort(third) &&
      third.open >= second.close - third.body - nearTo(second) &&
      -1,
  ),
  cdlidentical3crows: pattern(
    'Identical Three Crows',
    'Three falling candles that all close at their lows. -100 when they are complete, else 0.',
    3,
    (...crows) =>
      goOn(-1, ...crows) &&
      crows.every((crow, index) => {
        // Undefined for the first crow, which is therefore asked for its close at the low and not
        // for where it opens.
        const before = crows[index - 1];
        // The distance is measured by the earlier crow. With a recent range of 2 before it, a crow
        // may open up to 0.1 above or below the last close.
        return hasNo('lower', crow) && (!before || Math.abs(crow.open - before.close) <= equalTo(before));
      }) &&
      -1,
  ),
  cdl3linestrike: pattern(
    'Three Line Strike',
    'Three candles one way, and a fourth that takes all of it back. 100 after a rise, -100 after a fall.',
    4,
    (first, second, third, strike) =>
      goOn(first.side, first, second, third) &&
      opensAt(first, second) &&
      opensAt(second, third) &&
      strike.side === -first.side &&
      first.side * (strike.open - third.close) >= 0 &&
      first.side * (strike.close - first.open) < 0 &&
      first.side,
  ),
  cdlrisefall3methods: pattern(
    'Rising and Falling Three Methods',
    'A long candle, three short ones against it, and a long one that goes on. 100 up, -100 down.',
    5,
    (first, second, third, fourth, last) => {
      // The pause: three candles against the first one, each closing further back than the one
      // before, as `goOn` with the opposite side demands.
      const rests = [second, third, fourth];
      // The bodies of the pause have to overlap the range of the first candle, not lie within it.
      // The last candle must open no further back than the pause has ended, and close beyond the
      // first. After a rise from 100 to 106 a close at 107.5 completes it and one at 105.5
      // doesn't. Multiplying by the side of the first candle turns both comparisons round for a
      // fall.
      return (
        isLong(first) &&
        isLong(last) &&
        last.side === first.side &&
        goOn(-first.side, ...rests) &&
        rests.every((rest) => isShort(rest) && rest.bottom < first.high && rest.top > first.low) &&
        first.side * (last.open - fourth.close) >= 0 &&
        first.side * (last.close - first.close) > 0 &&
        first.side
      );
    },
  ),
};
