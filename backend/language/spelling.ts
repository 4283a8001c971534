/**
 * Brings free text about trading rules into one way of writing: numbers in words become digits,
 * calls such as crossover(k,d) become phrases, and turns of speech become plain conditions. The
 * word lists are also the arithmetic, since a word's place in SMALL is its value. The chain of
 * replacements in spelled finds numbers with SPOKEN and hands the matched words to inDigits, which
 * relies on that shape.
 */
const SMALL =
  'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen'.split(
    ' ',
  );
const TENS = 'ten twenty thirty forty fifty sixty seventy eighty ninety'.split(' ');
const UNIT = `(?:${SMALL.join('|')})`;
/**
 * "ten" is left out of the tens that stand without a hundred, because SMALL has it already:
 * otherwise "ten five" would be read as 15.
 */
const SPOKEN = new RegExp(
  `\\b(?:(?:a|${UNIT}) hundred(?: (?:and )?(?:${[...TENS, ...SMALL].join('|')})(?:[ -]${UNIT})?)?|(?:${TENS.slice(1).join('|')})(?:[ -]${UNIT})?|${UNIT})(?: point ${UNIT}| and a half)?(?= (?:percent|per cent)\\b)?`,
  'gi',
);

/** "Two hundred", "twenty five" and "one and a half"; up to ten, numbers are also counts and articles. */
function inDigits(said: string): string {
  const words = said.toLowerCase().split(/[ -]/);
  let number = 0;
  // Words add up from left to right: "two hundred and twenty five" goes 2, 200, 200, 220, 225.
  // Words in neither list, such as "and" or "a", add 0.
  for (const [place, word] of words.entries()) {
    // SPOKEN lets "point" stand only before a small number, so there is a next word: "two point
    // five" gives "2.5".
    if (word === 'point') return `${number}.${SMALL.indexOf(words[place + 1]!)}`;
    // In "a hundred" nothing has been counted yet, so the 0 is taken as 1.
    if (word === 'hundred') number = 100 * (number || 1);
    else if (word === 'half') number += 0.5;
    else number += Math.max(0, SMALL.indexOf(word), 10 * (TENS.indexOf(word) + 1));
  }
  return String(number);
}

/** What is written in other ways, as most people would write it: numbers in words, lists, and conditions of programs. */
export function spelled(text: string): string {
  // Order matters, as each step reads what the last one wrote: "crossover(k,d)" first becomes "k
  // crosses above d", and only then "%k crosses above %d".
  return (
    text
      .replace(/(?<!and a )\bhalf (?:a )?(?=per)/gi, '0.5 ')
      .replace(SPOKEN, (said, at: number) => {
        // A lone "five" stays a word, but "below five" and "five percent" are amounts and get
        // digits.
        const isAmount =
          /^(?: per ?cent|[ -](?:day|period))/i.test(text.slice(at + said.length)) ||
          /(?:minus|below|above|under|over) $/i.test(text.slice(0, at));
        return isAmount || /[a-z][ -][a-z]|teen|ty$|eleven|twelve/i.test(said) ? inDigits(said) : said;
      })
      .replace(/(?<=\d)ish\b|(?<=\b\p{L}) (?=\p{L}\b(?: \p{L}\b|(?<= \p{L} \p{L})))/giu, '') // "70ish", "r s i"
      .replace(/(?<=\p{L})_(?=\p{L})/gu, ' ')
      .replace(/(?<=\()(?:close|price|volume), ?/gi, '')
      .replace(
        /\b(?:ta\.)?cross(over|under)\(((?:[^(),]|\([^()]*\))+),((?:[^()]|\([^()]*\))+)\)/gi,
        (_, way, one, other) => `${one} crosses ${way === 'over' ? 'above' : 'below'} ${other}`,
      )
      // "K crosses D"
      .replace(
        /(?<![\p{L}%]|mac )[kd](?= (?:line )?(?:cross|is|above|below|over|under))|(?<=\b(?:cross\w*|above|below|over|under) )[kd](?!\p{L})/giu,
        '%$&',
      )
      .replace(
        /\bfrom (?:negative|red|bearish) to (?=positive|green|bullish)|\bfrom (?:positive|green|bullish) to (?=negative|red|bearish)/gi,
        'turns ',
      )
      .replace(
        /\b(?:flips|turns|switches|says) (?:to )?(?:(buy)|sell)\b/gi,
        (_, buy) => `turns ${buy ? 'up' : 'down'}`,
      )
      .replace(/\b(?:don.?t|do not|never) (buy|sell|exit)(?: it)? (?:until|before)\b/gi, '$1 when')
      .replace(
        /\b(?:back )?(?:into|inside|within) the (?:ichimoku )?cloud\b/gi,
        'below span a or price below span b',
      )
      .replace(/ after being (?:oversold|overbought)/gi, '')
      .replace(/\b(?:(minus)|plus) (?=\d)/gi, (_, minus) => (minus ? '-' : ''))
      // "RSI with a period of 7", "the channel over 20 periods"
      .replace(
        / (?:with|over|of) (?:an? |the )?(?:(?:period|length) (?:of )?(\d+)|(\d+)[- ]periods?)\b/gi,
        ' ($1$2)',
      )
      // "The 50-day and 200-day average", "under the 200 day"
      .replace(/(?<=\d)[- ]day(?= (?:and|or) \d+[- ]day\b)/gi, '')
      .replace(
        /(?<=\b(?:the|above|below|over|under) \d+[- ]day)(?: line)?(?= ?(?:$|[,.;=]|(?:cross\w*|is|are|goes|moves|turns|breaks|over|above|below|under|again|and|or|buy|sell)\b))/gi,
        ' average',
      )
  );
}
