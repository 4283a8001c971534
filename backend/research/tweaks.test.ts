/*
 * Checks what askedTweaks makes of a plain request to change a strategy. The first table compares
 * only the wording of the tweaks, which doneFor flattens to one string. The second goes the whole
 * way: it builds a strategy from one text, applies the first tweak read from another, and compares
 * the rules that result. The third holds messages that must be refused whole, and the last test
 * feeds the program's own examples and suggestions back into the same reader.
 */
import { expect, it } from 'vitest';
import { rulesText, titleOf } from '../strategies/strategies.ts';
import { ideasFor } from './ideas.ts';
import { askedTweaks, SAFER, type Tweak } from './tweaks.ts';
import { wishesOf } from './wishes.ts';
import { levelOf } from './written.ts';
import { HELP, standingOf } from './words.ts';

/** What would be done, as the end of "I have …"; nothing where the whole isn't understood. */
function doneFor(text: string): string {
  // No strategy is passed as the second argument, so these texts have to be understood without
  // knowing which level a bare number could refer to.
  const tweaks = askedTweaks(text);
  // Separate tweaks are joined by " + ", while an "and" in the result comes from inside a single
  // one: stop and target share a tweak, a change of candles has its own. SAFER is a plain string
  // and passes through as it is.
  return Array.isArray(tweaks) ? tweaks.map(({ done }) => done).join(' + ') : (tweaks ?? 'nothing');
}

// A comma counts as a decimal point, and of "from 12% to 3,5%" only the new value is kept. "Raise
// … to 5%" names a value and works; "raise … by 2%" is among the refused ones below.
it.each([
  ['Give it a stop-loss of 3.7%', 'set the stop-loss to 3.7%'],
  ['Use a 2,5 % stop', 'set the stop-loss to 2.5%'],
  ['Put the stop at .5%', 'set the stop-loss to 0.5%'],
  ['Move the stop-loss from 12% to 3,5%', 'set the stop-loss to 3.5%'],
  ['can u make stoploss 3 percent thx', 'set the stop-loss to 3%'],
  ['Raise the stop-loss to 5%', 'set the stop-loss to 5%'],
  ['Set take profit to 5%', 'set the profit target to 5%'],
  ['Stop at 3% and take profit at 6%', 'set the stop-loss to 3% and set the profit target to 6%'],
  ['pls put sl at 2 % and tp 4%', 'set the stop-loss to 2% and set the profit target to 4%'],
  ['Add a trailing stop', 'added a trailing stop'],
  ['Add a trailing stop of 2% after 5% profit', 'added a trailing stop of 2% after 5% profit'],
  ['Remove the trailing stop', 'removed the trailing stop'],
  ['No trailing stop', 'removed the trailing stop'],
  ['Turn the trailing stop off and use 1h', 'removed the trailing stop + moved it to 1h candles'],
  ['go back to 1h', 'moved it to 1h candles'],
  ['Switch to 15 minutes', 'moved it to 15m candles'],
  ['it should trade more often', 'loosened the buy rules'],
  ['Let its gains run longer', 'raised the profit targets'],
  ['Make the best one safer', SAFER],
])('"%s": %s', (text, done) => {
  expect(doneFor(text)).toBe(done);
});

// prettier-ignore
it.each([
  ['RSI dips', 'Buy when RSI is below 25, sell when RSI > 75', 'RSI < 25 | RSI > 75'],
  ['RSI < 25 on high volume', 'buy when the RSI is below 35', 'Volume > Average Volume and RSI < 35 | RSI > 58'],
  ['RSI dips', 'Buy when RSI is below 25 or MFI is below 20', 'RSI < 25 or MFI < 20 | RSI > 58'],
  ['RSI dips', 'Only buy when the price is above the 200 EMA', 'RSI < 30 and Close > EMA 200 | RSI > 58'],
  ['RSI dips', 'Only buy in rising markets, please', 'RSI < 30 and Close > EMA 200 | RSI > 58'],
  ['RSI dips', 'buy when the MACD crosses up', 'MACD crosses above MACD Signal | RSI > 58'],
  ['RSI dips', 'sell at RSI 70 instead', 'RSI < 30 | RSI > 70'],
  ['RSI dips', 'use RSI 7 below 20', 'RSI 7 < 20 | RSI 7 > 58'],
  ['EMA cross', "don't buy when RSI is above 70", 'EMA 9 crosses above EMA 50 and RSI <= 70 | EMA 9 crosses below EMA 50'],
  ['RSI dips', "don't buy when RSI is above 70", 'RSI < 30 and RSI <= 70 | RSI > 58'],
  ['RSI < 25 and price above EMA 200', 'only buy when the price is below the upper band', 'RSI < 25 and Close > EMA 200 and Close < Upper Band of Bollinger Bands | RSI > 58'],
  ['RSI < 25 and price above EMA 200', 'buy when the price is above the 100 EMA', 'RSI < 25 and Close > EMA 100 | RSI > 58'],
  ['RSI < 25 and price above EMA 200', 'buy when the price is above the 50 SMA', 'RSI < 25 and Close > SMA 50 | RSI > 58'],
  ['RSI dips', 'or when MFI is below 20', 'RSI < 30 or MFI < 20 | RSI > 58'],
  ['EMA 9/21', 'also sell below the 100 EMA', 'EMA 9 crosses above EMA 21 | EMA 9 crosses below EMA 21 or Close < EMA 100'],
  ['RSI < 25 on high volume', 'Remove the volume filter', 'RSI < 25 | RSI > 58'],
  ['RSI < 25 and MACD crosses up', 'remove the MACD', 'RSI < 25 | RSI > 58'],
  ['RSI < 25 on high volume', 'without the volume filter', 'RSI < 25 | RSI > 58'],
  ['RSI < 25 and price below the lower band', 'remove the bollinger', 'RSI < 25 | RSI > 58'],
  ['RSI < 25', 'make that RSI 7', 'RSI 7 < 25 | RSI 7 > 58'],
  ['Supertrend', 'use supertrend 10 2', 'Close crosses above Supertrend 10/2 | Close crosses below Supertrend 10/2'],
  ['RSI < 25', 'sell at 45', 'RSI < 25 | RSI > 45'],
  ['RSI dips', 'only buy if price is above the 200 ema too', 'RSI < 30 and Close > EMA 200 | RSI > 58'],
  ['RSI < 25.5 and ADX > 23', 'buy when the RSI is below 40 too', 'ADX > 23 and RSI < 40 | RSI > 58'],
  ['price crosses above the 50 EMA', 'only buy in an uptrend', 'Close crosses above EMA 50 and Close > EMA 200 | Close crosses below EMA 50'],
  ['RSI dips', 'remove the RSI', 'nothing'],
])('makes of "%s" after "%s": %s', (before, wish, expected) => {
  const [idea] = ideasFor(wishesOf(before), ['1h'], { careful: false, winsOften: false });
  // The level taken from the strategy gives a bare number its meaning: "sell at 45" after "RSI <
  // 25" has to become RSI > 45.
  const [tweak] = askedTweaks(wish, levelOf(idea!.values)) as Tweak[];
  // Gives undefined where nothing can be changed, as for "remove the RSI" when that is the only
  // rule to buy by.
  const change = tweak!.change(idea!.values);
  // A change holds only the fields that differ, so it is laid over the old values. Spreading
  // undefined adds nothing.
  const { buywhen, sellwhen, indicators } = { ...idea!.values, ...change };
  const rules = [buywhen, sellwhen].map((group) => rulesText(group, indicators, titleOf)).join(' | ');
  // Without looking at the change first, a refused wish would show the old rules instead of
  // "nothing".
  expect(change ? rules : 'nothing').toBe(expected);
});

// Many of these contain a phrase that would work alone, next to a denial, a second value, a
// condition or a statement of how things are. Acting on the known half would do something else
// than was asked.
it.each([
  "Don't add a trailing stop",
  'use ema 12 instead of ema 10',
  'use rsi 7 instead of 14',
  'dont make it safer',
  'Never trade less often',
  'Buy when the price is above 100',
  'Make it riskier',
  'it has a trailing stop',
  'It is on 1h candles',
  'Raise the stop-loss by 2%',
  'Lower the stop and take profit at 5%',
  'Make it less safe',
  'Remove the stop-loss',
  'Give it a stop-loss of 250%',
  'Use a stop-loss of 3% or 4%',
  'Use a stop-loss of 3%, but only for BTC',
  'Make it safer, but keep the stop',
  'Make all of them safer',
  'Use 7h candles',
  'Setze den Stop-Loss nicht auf 3%',
  'Hazla más segura',
  'Ne la rends pas plus sûre: stop-loss 3%',
])('"%s" changes nothing, since it is not understood whole', (text) => {
  // An empty list would give an empty string here and fail, so a refusal has to be undefined.
  expect(doneFor(text)).toBe('nothing');
});

it('understands all that it proposes itself', () => {
  const examples = Array.from(HELP.matchAll(/"([^"]+)"/g), ([, text]) => text!);
  const { suggestions = [] } = standingOf({ strategies: [] });
  // Requests to create strategies and questions that begin with "why" are no changes, so this
  // reader needn't know them.
  const proposals = [...examples, ...suggestions].filter((text) => !/^create|^why/i.test(text));
  // Keeps the next check from passing on an empty list, for instance if the quotes in HELP were
  // written differently.
  expect(proposals.length).toBeGreaterThan(5);
  expect(proposals.filter((text) => doneFor(text) === 'nothing')).toEqual([]);
});
