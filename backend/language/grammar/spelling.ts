import { closest, distance } from 'fastest-levenshtein';

const SMALL =
  'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen'.split(
    ' ',
  );
const TENS = 'ten twenty thirty forty fifty sixty seventy eighty ninety'.split(' ');
const UNIT = `(?:${SMALL.join('|')})`;
const SPOKEN = new RegExp(
  `\\b(?:(?:(?:a|${UNIT})[ -])?hundred(?:[ -](?:and )?(?:${[...TENS, ...SMALL].join('|')})(?:[ -]${UNIT})?)?|(?:${TENS.slice(1).join('|')})(?:[ -]${UNIT}(?! (?:hour|minute|day)s? (?:candle|chart|bar)))?|${UNIT})(?: point ${UNIT}| and a half)?\\b`,
  'gi',
);

/** "Two hundred", "twenty five" and "one and a half"; up to ten, numbers are also counts and articles. */
function inDigits(said: string): string {
  const words = said.toLowerCase().split(/[ -]/);
  let number = 0;
  for (const [place, word] of words.entries()) {
    if (word === 'point') return `${number}.${SMALL.indexOf(words[place + 1]!)}`;
    if (word === 'hundred') number = 100 * (number || 1);
    else if (word === 'half') number += 0.5;
    else number += Math.max(0, SMALL.indexOf(word), 10 * (TENS.indexOf(word) + 1));
  }
  return String(number);
}

// prettier-ignore
/** What some write, and how most people would say it. */
const SAID: readonly [written: RegExp, usual: string][] = [
  // As programs have it: "macd_signal", "sma(close, 50)", "ta.crossover(ema(12), ema(26))"
  [/(?<=\p{L})_(?=\p{L})/gu, ' '],
  [/\bta\./gi, ''],
  [/\bcross(over|under)\(([^(),]+), ?([^(),]+)\)/gi, '$2 crosses $1 $3'],
  [/!(?=\()/g, 'not '],
  [/\b(?:highest|lowest)\((high|low|close), ?(\d+)\)(?:\[1\])?/gi, '$2 bar $1'],
  [/(?<=\()(?:close|price|volume), ?/gi, ''],
  [/(?<=\b(?:signal|entry|exit|buy|sell|long)) ?= ?/gi, ': '],
  [/(?<=\b(?:[es]?ma|length|period)) ?= ?(?=\d)/gi, ' '],
  // Numbers: "70ish", "minus 100", "plus 100"
  [/(?<=\d)ish\b/gi, ''],
  [/\bsub-(?=\d)/gi, 'below '],
  [/(?<=\d) ?dma\b/gi, ' day average'],
  [/\b(bull|bear)(?= cross)/gi, '$1ish'],
  [/\blook(?:s|ing)? at\b/gi, 'use'],
  // "35, no, let's say 30", "6%, or actually make that 7"
  [/\d+(?:\.\d+)?( ?%| per ?cent)?,? (?:or |hmm,? )?(?:sorry|actually|wait|i mean|no(?:,| wait| let| make))(?:[^.;]{0,40}?(?:make (?:it|that)|let.?s say)|(?:,? (?:no|wait|actually|say|better))*),? (-?\d+(?:\.\d+)?)(?:\1)?(?![\d.]*\d| ?%| ?per ?cent| ?(?:candle|bar|minute|hour|day|week)s?\b)/gi, '$2$1'],
  [/(?<=\b(?:[4-9]|\d\d+))d(?= \p{L})/gu, '-day'],
  [/\bx-?over\b/gi, 'crossover'],
  [/\bcrossunder\b/gi, 'crosses below'],
  [/\bminus (?=\d)/gi, '-'],
  [/\bplus (?=\d)/gi, '+'],
  // Names: "r s i", "K crosses D"
  [/(?<=\b\p{L}) (?=\p{L}\b(?: \p{L}\b|(?<= \p{L} \p{L})))/giu, ''],
  [/(?<![\p{L}%'’]|mac )[kd](?= ?[<>]| (?:line )?(?:cross|is|go|get|above|below|over|under))|(?<=\b(?:cross\w*|above|below|over|under) (?:the )?)[kd](?!\p{L})/giu, '%$&'],
  // "The 50-day and 200-day average", "under the 200 day"
  [/(?<=\d)[- ]day(?=(?:,| and| or) \d+[- ]day\b(?! (?:above|below|over|under|cross)))/gi, ''],
  [/(?<=\b(?:the|and|above|below|over|under) \d+[- ]day)(?: line| one)?(?= ?(?:$|[,.;=]|(?:cross\w*|is|are|falls|drops|rises|goes|moves|turns|breaks|over|above|below|under|again|after|i|and|or|buy|sell|up\w*|down\w*)\b))/gi, ' average'],
  [/(?<=(?:%|percent) or (?:down|minus|lose) )(\d+(?:\.\d+)?)(?! ?(?:%|per|\d))/gi, '$1%'],
  // What happens
  [/\b(?:fast|slow)(?= (?:is |goes |crosses )?(?:above|below|over|under)\b)|(?<=\b(?:above|below|over|under) (?:the )?)(?:fast|slow)(?= ?(?:$|[,.;]|and))/gi, '$& one'],
  [/\b(either|any|one) of (?:these|those|the)(?: two| three)? (?:conditions|rules|averages|lines)\b/gi, '$1 of them'],
  [/\bcheck every\b/gi, 'on'],
  [/\b(higher|more|bigger|lower|less) volume than\b/gi, 'volume $1 than'],
  [/,? because\b(?:(?! (?:when|if|once|and)\b)[^.,;])*/gi, ''],
  [/\bthink of (\S+(?: \S+)?) as [^.;]*/gi, '$1'],
  [/\bmeans (?=(?:i |we |to )?(?:buy|sell|enter|exit)\b)/gi, '= '],
  [/\b(?:means|is (?:basically|like|just)|draws|puts dots) [^.;\d]*(?=[.;])/gi, ''],
  [/\bcross(?:over|ing)? of (?:the )?([^.,;]{2,30}?) (?=(?:over|above|below|under|through)\b)/gi, '$1 crosses '],
  [/\b(?:changes )?from (?:negative|red|bearish|minus) to (?=positive|green|bullish|plus)|\b(?:changes )?from (?:positive|green|bullish|plus) to (?=negative|red|bearish|minus)/gi, 'turns '],
  [/\b(?:flips|turns|switches|(?<=(?:supertrend|macd|rsi|sar|it|all|them|they) )(?:says?|gives?|shows?)) (?:to |an? )?buy(?: signal)?\b|(?<=supertrend )buy signal\b/gi, 'turns up'],
  [/\b(?:flips|turns|switches|(?<=(?:supertrend|macd|rsi|sar|it|all|them|they) )(?:says?|gives?|shows?)) (?:to |an? )?sell(?: signal)?\b|(?<=supertrend )sell signal\b/gi, 'turns down'],
  [/\b(?:(?:hold|keep|ride)(?:s|ing)?|stay in|let (?:it|them|the rest) run)(?: it| on)?(?: to it)? (?:until|till)\b/gi, 'sell when'],
  [/(?<=\b(?:one|either|any|them|those) )(?:fails|breaks|changes|stops|ends|quits)(?: being true)?\b/gi, 'flips'],
  [/\b(?:the )?rest (?:at|for|with) (?=\+?\d+(?:\.\d+)? ?(?:%|per))/gi, 'take profit at '],
  [/\b(?:takes over|gets the upper hand|(?:is|gets|goes) (?:back )?on top)(?: again)?\b/gi, 'turns up'],
  [/\bfrom (?:under|below) (\S+) to (?:over|above)(?: it| \1)?\b/gi, 'crosses above $1'],
  [/\b(?:up|rising|to rise)(?: again)? (?:from|after being)(?: under| below)? (?=[-+]?\d+\b(?! ?%| to\b))/gi, 'crosses above '],
  [/\b(?:down|falling|to fall)(?: again)? (?:from|after being)(?: over| above)? (?=[-+]?\d+\b(?! ?%| to\b))/gi, 'crosses below '],
  [/\b(sell|exit|get out) otherwise\b/gi, 'otherwise $1'],
  [/\b\w+ (?=divergences?\b)|(?<=\bdivergences?) between (?:the )?\w+ and (?:the )?\w+/gi, ''],
  [/\b(?:the )?(?:top|high) of (?=the (?:bollinger|keltner|donchian))|\bthe (?:top|high) of the (?=bands?\b)/gi, 'upper band of '],
  [/\b(?:the )?(?:bottom|low) of (?=the (?:bollinger|keltner|donchian))|\bthe (?:bottom|low) of the (?=bands?\b)/gi, 'lower band of '],
  [/\b(upper|middle|lower) (?:line|band) of (?:the )?(\d+[- ]\w+ )?(bollinger|keltner|donchian)(?: (?:channel|band)s?)?/gi, '$2$3 $1'],
  [/\b(\d+), (?:the )?(\d+),? and (?:the )?(\d+)(?=[ -](?:day|period|[es]?mas?|moving)\b)|(?<=\b(?:averages|[es]?mas?) )(\d+), (\d+),? and (\d+)/gi, '$1$4/$2$5/$3$6'],
  [/\b(?:goes|closes|gets|is|comes) (?:back )?(above|below|over|under) (-?\d+|it) again\b/gi, 'crosses $1 $2'],
  [/\bevery time\b/gi, 'whenever'],
  [/,? ?\b(?:no matter what|in any (?:case|event)|whatever happens|whichever (?:comes|is|happens) first|regardless)\b/gi, ''],
  [/\b(?:opposite|reverse) (?:\S+ )?cross(?:over|ing)?\b/gi, 'cross back'],
  [/\b(?:yesterday|(?:the )?(?:previous|prior|last) day).?s (?=high|low)/gi, 'the 1 day '],
  [/\b(?:the|an?) (day|hour|week) (?=closes\b)/gi, '1 $1 candle '],
  [/\bhalf[- ]?(?:an? )?hour(?:ly)?\b/gi, '30 minute'],
  [/\bquarter[- ]hour(?:ly)?\b/gi, '15 minute'],
  [/(?<=\d[ -])hourly\b/gi, 'hour'],
  [/\bbuys? (?:low|cheap),? (?:and )?sells? high\b/gi, 'trade'],
  [/(?<=\p{L}{2,5})\/usd[tc]?\b/giu, ''],
  [/(?<=\d[- ](?:day|week|hour|candle|bar|period) )breakouts?\b/gi, 'high'],
  [/(?<=, )buy the breakout(?=[.,]|$)/gi, 'buy'],
  [/\bthe (?=(?:top|bottom) (?:bollinger|keltner|donchian|band|line|one))/gi, ''],
  [/ after (?:being|having been) (?:oversold|overbought|(?:above|below|over|under)(?: it)?(?=[,.;?!]|$| for))/gi, ''],
  // Denials that are none
  [/\b(?:(?:don.?t|do not|never|not?) (?:buy|enter|trade|entrie|touch|long)s?(?: \w+)?|stay out) (?:until|before|unless)\b/gi, 'only buy if'],
  [/\b(?:don.?t|do not|never) (sell|exit)(?: \w+)? (?:until|before|unless)\b/gi, '$1 when'],
];

/** Words that are often misspelled. */
const HARD =
  'bollinger stochastic ichimoku keltner donchian oscillator supertrend histogram parabolic average exponential momentum upper middle lower under above below crosses touches volume signal profit positive negative daily weekly'.split(
    ' ',
  );
const SHORT = new Map([
  ['btwn', 'between'],
  ['dailies', 'daily'],
  ['tgt', 'target'],
  ['thru', 'through'],
  ['avg', 'average'],
]);
/** With a letter too many or too few, or two that changed places; of long words, also with a wrong one. */
function corrected(word: string): string {
  const said = word.toLowerCase();
  const whole = SHORT.get(said);
  if (whole) return whole;
  const name = closest(said, HARD);
  const isSwapped = distance(said, name) === 2 && [...said].sort().join() === [...name].sort().join();
  const isSlip = distance(said, name) === 1 && (name.length > 6 || said.length !== name.length);
  return said[0] === name[0] && `${name}s` !== said && (isSwapped || isSlip) ? name : word;
}

/** A text as most people would write it. */
export function spelled(text: string): string {
  const counted = text
    .replace(/\p{L}{3,}/gu, corrected)
    .replace(/(?<!and a )\bhalf (?:a )?(?=per)/gi, '0.5 ')
    .replace(SPOKEN, (said, at: number, whole: string) => {
      const isAmount =
        /^(?: per ?cent|[ -](?:hour|day|week|month|period)| (?:[es]?ma|moving)\b)/i.test(
          whole.slice(at + said.length),
        ) || /(?:minus|below|above|under|over|stop|loss|rsi|ma) $/i.test(whole.slice(0, at));
      return isAmount || /[a-z][ -][a-z]|teen|ty$|eleven|twelve|hundred/i.test(said) ? inDigits(said) : said;
    });
  return SAID.reduce((left, [written, usual]) => left.replace(written, usual), counted);
}
