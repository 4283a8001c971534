/*
 * Checks how a message about new strategies is read, from the text to the rules that would be
 * stored. madeFor sends a text through wishesOf and ideasFor and prints the first idea for each
 * part, followed by whatever was not understood. The long table compares that print exactly; the
 * later ones look at single fields of the wishes and at how a message is split into several
 * strategies. Another test makes sure that the proposals of the page are understood without a
 * remainder. The tables serve as the description of the language: a change in reading shows up as
 * a changed row.
 */
import { expect, it } from 'vitest';
import { PROMPTS } from '../../src/research/suggestions.ts';
import { rulesText, titleOf } from '../strategies/strategies.ts';
import { ideasFor } from './ideas.ts';
import { wishesOf } from './wishes.ts';

/** What is stored of the first strategy for each part of a wish, and then what was left out. */
function madeFor(text: string): string[] {
  // The whole message is read once. Its parts share the list of what was not understood, which is
  // why that list is taken from here at the end and not from each part.
  const wishes = wishesOf(text);
  // A message that describes one strategy has no separate parts, so the whole stands in as the
  // only one. "RSI 30/70 vs MACD" has two. In the row that begins with "build three", the stop of
  // 4% and the 1h said once at the end turn up in each of the three results, so what is said for
  // all has to reach every part.
  const parts = wishes.each.length ? wishes.each : [wishes];
  const made = parts.map((part) => {
    // Only the first idea is looked at, though a part may allow more. The 1h is there to give
    // ideasFor a timeframe where none was named; it doesn't reach the expected text, since the
    // interval is printed only if the part named one. The last argument is the whole message and
    // not the part, because wishes such as being careful or winning often are said once for
    // everything.
    const [idea] = ideasFor(part, part.timeframes.length ? part.timeframes : ['1h'], wishes);
    // Takes the values as they would be stored. If no idea came out at all, reading from undefined
    // throws and the row fails, rather than passing with an empty text.
    const { buywhen, sellwhen, indicators, stoploss, minimal_roi, trailing, interval } = idea!.values;
    // What was said about exits, as opposed to the values above that were made from it. The
    // distance gets another name because trailing already stands for the stored settings.
    const { stop, target, trailing: distance } = part.reading.exits;
    // The two rules are printed for each part, exits only where the message gave them, so a row
    // doesn't have to repeat the defaults. The numbers come from the stored values and not from
    // the reading, which checks the conversion as well: a stop is a negative ratio, so -0.025
    // prints as "stop 2.5%", and a trailing distance of 0.015 as "trailing 1.5%". Targets are
    // stored in percent already and are joined by commas if there are several steps. An exit that
    // was declined is falsy and prints nothing, as with "no take profit".
    return [
      rulesText(buywhen, indicators, titleOf),
      rulesText(sellwhen, indicators, titleOf),
      ...(stop ? [`stop ${-100 * stoploss}%`] : []),
      ...(target ? [`target ${minimal_roi.map(({ profit }) => profit).join()}%`] : []),
      ...(distance ? [`trailing ${100 * trailing.trailing_stop_positive}%`] : []),
      ...(part.timeframes.length ? [interval] : []),
    ].join(' | ');
  });
  // The first entry holds all strategies, joined by " + "; each piece that was not understood
  // follows as an entry of its own, in the order of the list. "EMA 5, 10, 20, 40 and 80" therefore
  // gives one strategy from the first two lengths and then "20", "40" and "80". A message that was
  // understood whole gives exactly one entry.
  return [made.join(' + '), ...wishes.unheard];
}

// prettier-ignore
it.each([
  ['RSI strategy 1h with 2% stop loss 4% take profit', 'RSI < 30 | RSI > 58 | stop 2% | target 4% | 1h'],
  ['RSI, 5% take profit 2% stop loss', 'RSI < 30 | RSI > 58 | stop 2% | target 5%'],
  ['buy when price is above the 200 EMA, sell when it is below, daily', 'Close > EMA 200 | Close < EMA 200 | 1d'],
  ['buy when EMA9 crosses above EMA21 on 15m', 'EMA 9 crosses above EMA 21 | EMA 9 crosses below EMA 21 | 15m'],
  ['RSI14<30 & close>EMA200', 'RSI < 30 and Close > EMA 200 | RSI > 58'],
  ['sell on RSI 75', 'RSI < 30 | RSI > 75'],
  ['RSI dips, buy every monday', 'RSI < 30 | RSI > 58', 'every monday'],
  ['RSI, close all trades at the end of the day', 'RSI < 30 | RSI > 58', 'close all trades at the end of the day'],
  ['Bollinger, sell at upper band', 'Close < Lower Band of Bollinger Bands | Close > Upper Band of Bollinger Bands'],
  ['RSI dips, but dont buy when RSI is above 70', 'RSI < 30 and RSI <= 70 | RSI > 58'],
  ['buy when RSI is below 30, sell when MACD crosses down', 'RSI < 30 | MACD crosses below MACD Signal'],
  ['RSI < 30 or price below lower bollinger', 'RSI < 30 or Close < Lower Band of Bollinger Bands | RSI > 58'],
  ['RSI 30/70 vs MACD', 'RSI < 30 | RSI > 70 + MACD crosses above MACD Signal | MACD crosses below MACD Signal'],
  ['MACD crossover strategy on 1h', 'MACD crosses above MACD Signal | MACD crosses below MACD Signal | 1h'],
  ['RSI dips only if volume is high', 'RSI < 30 and Volume > Average Volume | RSI > 58'],
  ['RSI moves back above 30', 'RSI crosses above 30 | RSI > 58'],
  ['buy when RSI drops below 30 and then crosses back above 30', 'RSI crosses above 30 | RSI > 58'],
  ['RSI with a daily stop loss of 5%', 'RSI < 30 | RSI > 58', 'daily stop loss of 5%'],
  ['Buy when RSI is below 20 and sell above 80, stop-loss 3%', 'RSI < 20 | RSI > 80 | stop 3%'],
  ['buy rsi 30 sell rsi 70 sl 2,5 percent tp 6%', 'RSI < 30 | RSI > 70 | stop 2.5% | target 6%'],
  ['Buy when RSI is below 30 and the price is above the 200 EMA', 'RSI < 30 and Close > EMA 200 | RSI > 58'],
  ['MACD, sell when the price falls below the 50 EMA', 'MACD crosses above MACD Signal | Close < EMA 50'],
  ['RSI(14) < 25 to buy, > 75 to sell', 'RSI < 25 | RSI > 75'],
  ['Bollinger with RSI below 35 or MFI below 20', 'Close < Lower Band of Bollinger Bands and (RSI < 35 or MFI < 20) | Close > Middle Band of Bollinger Bands'],
  ['MACD, but sell when the RSI crosses below 70', 'MACD crosses above MACD Signal | RSI crosses below 70'],
  ['Generate some RSI momentum variations', 'RSI crosses above 55 | RSI < 45'],
  ['RSI strategies with a win rate above 60, over 30 days', 'RSI < 30 | RSI > 58'],
  ['A strategy without RSI or MACD: Bollinger', 'Close < Lower Band of Bollinger Bands | Close > Middle Band of Bollinger Bands'],
  ["Don't use EMA, buy on Supertrend", 'Close crosses above Supertrend | Close crosses below Supertrend'],
  ['EMA 50/200 crossover', 'EMA 50 crosses above EMA 200 | EMA 50 crosses below EMA 200'],
  ['Where the 10 EMA crosses the 30 EMA', 'EMA 10 crosses above EMA 30 | EMA 10 crosses below EMA 30'],
  ['the 20 and 50 EMA on 4h', 'EMA 20 crosses above EMA 50 | EMA 20 crosses below EMA 50 | 4h'],
  ['price above the 20 and 50 EMA', 'Close > EMA 20 and Close > EMA 50 | Close < EMA 20'],
  ['RSI(7) below 20', 'RSI 7 < 20 | RSI 7 > 58'],
  ['RSI 14 below 20, stop 3%, 2 strategies', 'RSI < 20 | RSI > 58 | stop 3%'],
  ['MACD (8, 21, 5) on H4', 'MACD 8/21 crosses above MACD Signal 8/21/5 | MACD 8/21 crosses below MACD Signal 8/21/5 | 4h'],
  ['buy when rsi(14) < 30 and rsi(7) < 20', 'RSI < 30 | RSI > 58', 'rsi(7) < 20'],
  ['EMA 5, 10, 20, 40 and 80', 'EMA 5 crosses above EMA 10 | EMA 5 crosses below EMA 10', '20', '40', '80'],
  ['buy when 9 ema is above 21 ema, 21 ema above 50 ema, 50 ema above 100 ema and 100 ema above 200 ema', 'EMA 9 > EMA 21 and EMA 21 > EMA 50 and EMA 50 > EMA 100 | EMA 9 < EMA 21', '100 ema above 200 ema'],
  ['if rsi drops under 30 then buy, if it goes over 70 then sell', 'RSI < 30 | RSI > 70'],
  ['RSI < 30 buy RSI > 70 sell', 'RSI < 30 | RSI > 70'],
  ['rsi > 70 sell, rsi < 30 buy', 'RSI < 30 | RSI > 70'],
  ['buy when rsi is between 30 and 40', 'RSI < 40 and RSI > 30 | RSI > 58'],
  ['RSI <30 or MFI <20, and price above EMA 200', '(RSI < 30 or MFI < 20) and Close > EMA 200 | RSI > 58'],
  ['RSI <30 and MFI <20 or price below EMA 200', '(RSI < 30 and MFI < 20) or Close < EMA 200 | RSI > 58'],
  ['MACD crosses the signal line upwards and RSI is not overbought, sell when macd crosses down or rsi is over 80', 'MACD crosses above MACD Signal and RSI <= 70 | MACD crosses below MACD Signal or RSI > 80'],
  ['never buy below the 200 EMA, RSI dips', 'RSI < 30 and Close >= EMA 200 | RSI > 58'],
  ['buy btc when rsi under 30 on the 4h chart and sell at 10% profit or 5% loss', 'RSI < 30 | none | stop 5% | target 10% | 4h'],
  ['RSI, trailing stop 1,5%', 'RSI < 30 | RSI > 58 | trailing 1.5%'],
  ['Buy if RSI<30, MACD>0 and ADX>25; sell if RSI>60; SL 5%; TP 10%', 'RSI < 30 and MACD > 0 and ADX > 25 | RSI > 60 | stop 5% | target 10%'],
  ['buy when volume is above its average and price breaks above the upper band', 'Volume > Average Volume and Close crosses above Upper Band of Bollinger Bands | Close crosses below Middle Band of Bollinger Bands'],
  ['supertrend turns bullish', 'Close crosses above Supertrend | Close crosses below Supertrend'],
  ['+DI above -DI, sell when the stochastic is overbought', '+DI > -DI | Stochastic %K > 80'],
  ['RSI < 30, only buy on full moons, stop 3%', 'RSI < 30 | RSI > 58 | stop 3%', 'full moons'],
  ['buy when the RSI crosses above its moving average, sell at RSI 70', 'RSI < 30 | RSI > 70', 'buy when the RSI crosses above its moving average'],
  ['rsi under 30 buy over 70 sell 1h sl3 tp5', 'RSI < 30 | RSI > 70 | stop 3% | target 5% | 1h'],
  ['ema9 x ema21 15m', 'EMA 9 crosses above EMA 21 | EMA 9 crosses below EMA 21 | 15m'],
  ['bullish macd crossover with rsi below 60', 'MACD crosses above MACD Signal and RSI < 60 | MACD crosses below MACD Signal'],
  ['buy when price touches lower bollinger band and rsi under 35 exit at middle band', 'Close < Lower Band of Bollinger Bands and RSI < 35 | Close > Middle Band of Bollinger Bands'],
  ['price closes below lower bb -> buy. price closes above upper bb -> sell', 'Close < Lower Band of Bollinger Bands | Close > Upper Band of Bollinger Bands'],
  ['keltner channel breakout', 'Close crosses above Upper Line of Keltner Channel | Close crosses below Upper Line of Keltner Channel'],
  ['buy 20 day high sell 10 day low', 'Close > Upper Line of Donchian Channel | Close < Lower Line of Donchian Channel 10'],
  ['death cross exit, golden cross entry', 'SMA 50 crosses above SMA 200 | SMA 50 crosses below SMA 200'],
  ['stoch rsi cross up under 20 sell when over 80', '%K of Stochastic RSI crosses above %D of Stochastic RSI and %K of Stochastic RSI < 20 | %K of Stochastic RSI > 80'],
  ['ichimoku: RSI < 30, price above cloud', 'RSI < 30 | RSI > 58', 'price above cloud', 'ichimoku'],
  ['buy when adx > 25 and +di > -di, sell when adx < 20', 'ADX > 25 and +DI > -DI | ADX < 20'],
  ['buy when rsi crosses 30 from below and sell when rsi crosses 70 from above', 'RSI crosses above 30 | RSI crosses below 70'],
  ['stop loss 2 atr, take profit 3 atr, ema 20/50', 'EMA 20 crosses above EMA 50 | EMA 20 crosses below EMA 50', 'stop loss 2 atr', 'take profit 3 atr'],
  ['ema 20/50 with 2% trailing stop and no take profit', 'EMA 20 crosses above EMA 50 | EMA 20 crosses below EMA 50 | trailing 2%'],
  ['rsi 30 70 stop 5', 'RSI < 30 | RSI > 70 | stop 5%'],
  ['price > ema(50) > ema(200)', 'Close > EMA 50 and EMA 50 > EMA 200 | Close < EMA 50'],
  ['buy when macd histogram turns positive', 'MACD Histogram crosses above 0 | MACD Histogram crosses below 0'],
  ['rsi below 30 on the 1h and above 50 on the 4h', 'RSI < 30 | RSI > 58 | 1h', 'above 50'],
  ['volume > 2x average, rsi > 60', 'RSI > 60 | RSI < 45', 'volume > 2x average'],
  ['rsi 30, take profit 3% after 1 hour', 'RSI < 30 | RSI > 58', 'take profit 3% after 1 hour'],
  ['buy when rsi < 30 unless price is below the 200 ema', 'RSI < 30 and Close >= EMA 200 | RSI > 58'],
  ['buy when RSI is below 30 or above 70', 'RSI < 30 or RSI > 70 | RSI > 58'],
  ['buy at rsi 30, sell at rsi 70, no stop loss', 'RSI < 30 | RSI > 70', 'no stop loss'],
  ['RSI dips, tp1 3% tp2 5%', 'RSI < 30 | RSI > 58 | target 3%', 'tp2 5%'],
  ['vwap strategy', 'Close crosses above VWAP | Close crosses below VWAP'],
  ['stochastic strategy on 1h', 'Stochastic %K < 20 | Stochastic %K > 80 | 1h'],
  ['Bollinger breakout', 'Close crosses above Upper Band of Bollinger Bands | Close crosses below Middle Band of Bollinger Bands'],
  ['supertrend 10,3 with rsi(7) over 50', 'Close crosses above Supertrend and RSI 7 > 50 | Close crosses below Supertrend'],
  ['buy when price is 2% below the lower band, sell at the upper band', 'Close < Lower Band of Bollinger Bands | Close > Upper Band of Bollinger Bands', 'buy when price is 2% below the lower band'],
  ['buy when rsi stays below 30 for 3 candles', 'RSI < 30 | RSI > 58', 'buy when rsi stays below 30 for 3 candles'],
  ['RSI, take profit at the upper bollinger band', 'RSI < 30 | Close > Upper Band of Bollinger Bands'],
  ['RSI 30/70, stop loss at the lower band', 'RSI < 30 | RSI > 70 or Close < Lower Band of Bollinger Bands'],
  ['buy when the 1h rsi is below 30 and the 4h ema 50 is above the 4h ema 200', 'RSI < 30 | RSI > 58 | 1h', 'rsi is below 30', 'ema 50 is above the 4h ema 200'],
  ['MACD, stop loss 3% below the 50 ema', 'MACD crosses above MACD Signal | MACD crosses below MACD Signal', 'stop loss 3% below the 50 ema'],
  ['use macd but skip trades when rsi is over 65', 'MACD crosses above MACD Signal and RSI <= 65 | MACD crosses below MACD Signal'],
  ['RSI < 30, sell 50% at 5% profit', 'RSI < 30 | RSI > 58', 'sell 50% at 5%'],
  ['buy when the ema 50 slope is positive, sell when rsi > 70', 'RSI < 30 | RSI > 70', 'buy when the ema 50 slope is positive'],
  ['RSI<30 AND (MACD>0 OR ADX>20)', 'RSI < 30 and (MACD > 0 or ADX > 20) | RSI > 58'],
  ['enter long: EMA(21) > EMA(55); exit: EMA(21) < EMA(55); SL: 4%; TP: 12%', 'EMA 21 > EMA 55 | EMA 21 < EMA 55 | stop 4% | target 12%'],
  ['ema 9 crosses above 21, sells when it crosses below', 'EMA 9 crosses above EMA 21 | EMA 9 crosses below EMA 21'],
  ['price crosses above ema 50 then buy, stop 1.5% below entry', 'Close crosses above EMA 50 | Close crosses below EMA 50 | stop 1.5%'],
  ['RSI, 3x leverage, short when overbought', 'RSI < 30 | RSI > 58', 'short when overbought'],
  ['buy when price is between the 50 and 200 ema, sell when rsi > 70', 'RSI < 30 | RSI > 70', 'buy when price is between the 50 and 200 ema'],
  ['buy when price < ema 200 * 0.95, stop 3%', 'RSI < 30 | RSI > 58 | stop 3%', 'buy when price < ema 200 * 0.95'],
  ['buy below 25 rsi, sell above 75 rsi', 'RSI < 25 | RSI > 75'],
  ['long when close crosses above EMA-50, close it when price crosses below EMA-50', 'Close crosses above EMA 50 | Close crosses below EMA 50'],
  ['adx over 30 and price over the 100 sma, in. adx under 20, out', 'ADX > 30 and Close > SMA 100 | ADX < 20'],
  ['MACD histogram turns positive = buy, negative = sell', 'MACD Histogram crosses above 0 | MACD Histogram < 0'],
  ['rsi under 28 get in, over 71 get out. 15m', 'RSI < 28 | RSI > 71 | 15m'],
  ['buy rsi < 30, bail when price < ema 20', 'RSI < 30 | Close < EMA 20'],
  ['Buy when CCI comes back above -100, sell when it falls below 100', 'CCI crosses above -100 | CCI crosses below 100'],
  ['short BTC when rsi > 80, buy at rsi < 25', 'RSI < 25 | RSI > 58', 'short BTC when rsi > 80'],
  ['golden cross 20/50 sma', 'SMA 20 crosses above SMA 50 | SMA 20 crosses below SMA 50'],
  ['200 period SMA: buy above, sell below', 'Close > SMA 200 | Close < SMA 200'],
  ["don't buy while ADX is below 22. Buy when EMA 7 is above EMA 25", 'ADX >= 22 and EMA 7 > EMA 25 | +DI crosses below -DI'],
  ['rsi(9)<27 buy rsi(9)>73 sell sl 2.5%', 'RSI 9 < 27 | RSI 9 > 73 | stop 2.5%'],
  ['buy when RSI and MFI are below 25, sell when both are above 70', 'RSI < 25 and MFI < 25 | RSI > 58', 'sell when both are above 70'],
  ['ADX at least 25 and the 10 EMA over the 50 EMA; exit with a 4% trailing stop', 'ADX >= 25 and EMA 10 > EMA 50 | +DI crosses below -DI | trailing 4%'],
  ['buy at minus 90 on williams r, sell at minus 10', 'Williams %R < -90 | Williams %R > -10'],
  ['sar below price, sell when sar goes above price', 'Parabolic SAR < Close | Parabolic SAR > Close'],
  ['buy if a hammer forms at the lower bollinger band', 'Hammer > 0 and Close < Lower Band of Bollinger Bands | Hammer < 0'],
  ['buy macd cross up, sell when the rsi tops 70', 'MACD crosses above MACD Signal | RSI > 70'],
  ['whenever price falls through the bottom bollinger band, buy, and let go at the top band', 'Close < Lower Band of Bollinger Bands | Close > Upper Band of Bollinger Bands'],
  ['Buy when RSI falls below 34 and bitcoin dominance is rising, sell when RSI gets over 61', 'RSI < 34 | RSI > 61', 'dominance is rising'],
  ['accumulate when CCI is beneath -110, exit when CCI goes past 90, candles of one hour', 'CCI < -110 | CCI > 90 | 1h'],
  ['when the money flow index hits 18 buy and when it hits 82 sell', 'MFI < 18 | MFI > 82'],
  ['hedge when rsi > 70, buy when rsi < 30', 'RSI < 30 | RSI > 58', 'hedge when rsi > 70'],
  ["buy when price is above ema 10, bail if I'm down 4%", 'Close > EMA 10 | Close < EMA 10 | stop 4%'],
  ['otherwise buy at rsi < 25 and take 3%', 'RSI < 25 | none | target 3%'],
  ['MFI below 20. Trailing stop 3% after 5% profit', 'MFI < 20 | MFI > 60 | trailing 3%'],
  ['RSI, sell when its 10% up', 'RSI < 30 | RSI > 58 | target 10%'],
  ['RSI sell when up 10% or down 5%', 'RSI < 30 | RSI > 58 | stop 5% | target 10%'],
  ['RSI, sell at +4%, sell at -2%', 'RSI < 30 | RSI > 58 | stop 2% | target 4%'],
  ['build three: rsi 30/70, macd cross, ema 10/30. 1h, sl 4', 'RSI < 30 | RSI > 70 | stop 4% | 1h + MACD crosses above MACD Signal | MACD crosses below MACD Signal | stop 4% | 1h + EMA 10 crosses above EMA 30 | EMA 10 crosses below EMA 30 | stop 4% | 1h'],
  ['buy when RSI < 30, sell when price is up 4% or RSI > 65', 'RSI < 30 | RSI > 65 | target 4%'],
  ['if ema 10 is over ema 20 go long, get out when it is under', 'EMA 10 > EMA 20 | EMA 10 < EMA 20'],
  ['sell when macd crosses under signal line or price falls 3%', 'MACD crosses above MACD Signal | MACD crosses below MACD Signal | stop 3%'],
  ['rsi over 70 = sell, rsi under 30 = buy', 'RSI < 30 | RSI > 70'],
  ['exit if price closes below ema 9, enter if it closes above', 'Close > EMA 9 | Close < EMA 9'],
  ['only buy on green candles when rsi < 40', 'RSI < 40 | RSI > 58', 'green candles'],
])('makes of "%s": %s', (text, ...expected) => {
  // The strings after the text are gathered in a list and compared exactly, so a piece that is
  // missing, added or out of order fails the row, even though the title shows only the first of
  // them. Many rows also fix what fills a gap: a purchase by RSI without a sale gets "RSI > 58", a
  // sale alone gets "RSI < 30" to buy by, and a cross is sold at the opposite cross. Where a
  // clause can't be expressed, as "stays below 30 for 3 candles", it is reported whole and the
  // defaults take its place.
  expect(madeFor(text)).toEqual(expected);
});

// A proposal that the reader can't follow completely would answer a user's click with a complaint
// about words the user didn't write. New prompts therefore have to stay within the language that
// the tables here describe.
it('understands all that the page proposes', () => {
  // Looks only at whether something was left over, not at which strategies come out. Comparing the
  // filtered list with an empty one makes a failure show the texts concerned.
  expect(PROMPTS.filter((text) => wishesOf(text).unheard.length)).toEqual([]);
});

// Each row lists just the fields it is about. Numbers are the delicate part, since the same digit
// can mean different things: the 4 in "4 hour RSI strategy" is a timeframe and no count, "two
// more" is a count of 2, and "the last 6 months" are 180 days to test, while "over a day or two"
// describes the trades and sets no days. Limits on open trades or money per trade aren't
// understood and have to be reported. The Spanish row keeps the English stop but reports the rest,
// without guessing a timeframe from it.
it.each([
  { text: 'Build 3 scalping strategies for the 5m timeframe', count: 3, timeframes: ['5m'], vague: false },
  { text: 'Create two more Bollinger strategies', count: 2 },
  { text: 'Create 2 EMA crossover strategies', count: 2, unheard: [] },
  { text: 'Design a multi-indicator confluence strategy for 4h charts', timeframes: ['4h'], vague: false },
  { text: 'Find strategies with more than 60% win rate', winsOften: true, vague: false },
  { text: 'Generate conservative strategies with tight stop-losses', careful: true, vague: false },
  { text: 'RSI strategies that did well over the last 6 months', days: 180, vague: false },
  { text: 'Dips that recover over a day or two', days: undefined },
  { text: 'Make me rich', timeframes: [], vague: true },
  { text: 'MACD on H4, or on 15 min charts', timeframes: ['4h', '15m'] },
  { text: 'RSI without trades on weekends', unheard: ['without trades on weekends'] },
  {
    text: 'RSI with 10 dollar per trade and max 2 open trades',
    unheard: ['10 dollar per trade', 'max 2 open trades'],
  },
  { text: 'MACD, stop loss 3% on btc and 5% on eth', unheard: ['5% on eth'] },
  {
    text: 'RSI estrategia con stop loss 3% velas de 4 horas',
    unheard: ['estrategia con', 'velas de 4 horas'],
    timeframes: [],
  },
  {
    text: '3 strategies: MACD (12, 26, 9), EMA 9/21 and RSI(7) < 30, 60% win rate, stop 2,5%, over 90 days on 1h',
    unheard: [],
  },
  { text: '4 hour RSI strategy', timeframes: ['4h'], count: undefined, unheard: [] },
])('reads "$text"', ({ text, ...wishes }) => {
  // The text is taken out of the row, so only the expected fields are compared, and fields that a
  // row doesn't list may have any value. Lists are still compared in full: an empty list of
  // unheard pieces demands that nothing was left over, and two timeframes have to come in the
  // given order.
  expect(wishesOf(text)).toMatchObject(wishes);
});

// In the expected text, " | " separates strategies, " + " joins signals that one strategy uses
// together, and a comma separates signals to choose from. Timeframes follow, then the count if it
// is above one. A timeframe said for all serves the parts without their own: "On 1h: …, one with
// MACD on 4h" gives 1h, 4h and 1h. One that belongs to a neighbour isn't passed on, so the
// Bollinger part after "MACD on 1h" has none. An empty text means no split, as where two
// strategies are asked for but three indicators are listed.
it.each([
  ['Create three strategies: one with RSI, one with MACD and one with Bollinger Bands', 'RSI dip | MACD turn | Bollinger dip'],
  ['Build one with RSI and MACD on 5m, and two that buy breakouts on 1h', 'RSI dip + MACD turn 5m | New high, Band breakout 1h 2'],
  ['Create an RSI strategy and a MACD strategy for the 1h chart', 'RSI dip 1h | MACD turn 1h'],
  ['Build a strategy using RSI, another using MACD and a third with Bollinger Bands', 'RSI dip | MACD turn | Bollinger dip'],
  ['Create a strategy with RSI and one based on MACD', 'RSI dip | MACD turn'],
  ['Create 3 strategies for the 1h chart: EMA crossover, RSI dips and breakouts. Test 60 days', 'EMA cross 1h | RSI dip 1h | New high, Band breakout 1h'],
  ['Two strategies: MACD on 15m and Bollinger on 4h', 'MACD turn 15m | Bollinger dip 4h'],
  ['Two strategies: EMA on 15m and RSI on 1h, no leverage', 'EMA cross 15m | RSI dip 1h'],
  ['Build MACD on 15m and Bollinger on 4h', 'MACD turn 15m | Bollinger dip 4h'],
  ['One with RSI on 5m, one with MACD on 1h and one with Bollinger Bands', 'RSI dip 5m | MACD turn 1h | Bollinger dip'],
  ['On 1h: one with RSI, one with MACD on 4h and one with CCI', 'RSI dip 1h | MACD turn 4h | CCI burst 1h'],
  ['Create two strategies for the 1h chart: EMA, RSI and MACD', ''],
  ['Create a strategy with RSI and MACD, one that wins often', ''],
  ['Trend strategies with EMA 9 with EMA 21 for the 1h chart', ''],
])('reads from "%s" what each is to be like: %s', (text, expected) => {
  // Builds the short form of the table. For the part "two that buy breakouts on 1h" the pieces are
  // "New high, Band breakout", "1h" and 2. Without a timeframe the spread adds nothing, and a
  // count that is missing or 1 becomes an empty string, because undefined > 1 is false. That would
  // leave a space at the end, which the trim removes.
  const parts = wishesOf(text).each.map(({ signals, together, timeframes, count }) =>
    [signals.map(({ name }) => name).join(together ? ' + ' : ', '), ...timeframes, count! > 1 ? count : ''].join(' ').trim(),
  );
  // Without parts, joining an empty list gives an empty string, which is what the last rows
  // expect. The order counts too: the strategies have to come out as the message names them.
  expect(parts.join(' | ')).toBe(expected);
}); // prettier-ignore
