import { isDeepStrictEqual } from 'node:util';
import type {
  Indicator,
  IndicatorInput,
  Operator,
  RuleGroup,
  StrategyValues,
} from '../../src/records/strategy.ts';
import { trailingOf, when } from '../strategies/strategies.ts';
import { isGroup } from '../world/engine/rules.ts';
import { indicatorOf } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';

/** Indicators need so many candles before they begin. */
const LONGEST_START = 200;

/** What indicators call the number of candles over which they are computed. */
const LENGTH_INPUT = 'timeperiod';

type Side = 'buy' | 'sell';

/** "Buy when the RSI is below 20". */
interface Level {
  side: Side;
  /** The indicator's alias, or the price. */
  gauge: string;
  condition: Operator;
  /** A number, or the alias of an average. */
  value: number | string;
  /** Whether another one is enough instead. */
  isEither: boolean;
}

/** What somebody says of a strategy in numbers, to be made as written; all but the levels in percent. */
export interface Spelled {
  levels: Level[];
  stop?: number;
  target?: number;
  /** How far a trailing stop stays behind the price; 0 where only the stop itself is asked for. */
  trailing?: number;
  /** Over how many candles indicators are computed, by their aliases, where that isn't the usual. */
  lengths?: Readonly<Record<string, number>>;
}

const LENGTH = '(\\d{1,2})[- ]?(m|h|d|w)(?:in(?:ute)?s?|(?:ou)?rs?|ays?|eeks?)?';
const LENGTHS = new RegExp(
  `\\b${LENGTH}(?=[- ](?:candle|chart|time ?frame|bar|(?:[a-z]{2,12} )?strateg))|(?<=\\b(?:on|to|use|using) )${LENGTH}\\b`,
  'g',
);

/** In small letters, with one word for what people write in many ways. */
export function plain(text: string): string {
  return text
    .toLowerCase()
    .replace(/[’`´]/g, "'")
    .replace(/\s{1,99}/g, ' ')
    .replace(/ ?(?:%|percent\b|per cent\b|pct\b|prozent\b)/g, '%')
    .replace(/(?<=\d),(?=\d{1,2}%)/g, '.') // 2,5%
    .replace(/\bstop[- ]?loss(?:es)?\b|\bsl\b/g, 'stop')
    .replace(/\b(?:take[- ]?profits?|tp|(?:profit|price)[- ]?targets?|targets)\b/g, 'target')
    .replace(/\b([mhd])(\d{1,2})\b/g, '$2$1') // H4
    .replace(LENGTHS, (all, ...[count, unit, otherCount, otherUnit]: string[]) => {
      const sign = `${count ?? otherCount}${unit ?? otherUnit}`;
      return Object.hasOwn(TIMEFRAMES, sign) ? sign : all;
    });
}

const NUMBER = '(?:\\d{1,6}(?:\\.\\d{1,6})?|\\.\\d{1,6})';
const PERCENT = `(?<![\\d.])[-+]?(${NUMBER})%`;
/** What may stand between a thing and its percentage: "stop of", "stop should be at", "stop from 12% to". */
const LINK = `(?:[ :=](?:at|of|to|is|be|with|a|it|trades|after|should|loss|from ${NUMBER}%)){0,4}[ :=]{1,2}`;

/** "Raise the stop to 5%" says all with its number. */
const TURN = '(?:\\b(?:raise|increase|lower|reduce|decrease) (?:the |its )?)?';

const PERCENTAGES: readonly [field: 'trailing' | 'target' | 'stop', words: RegExp][] = [
  ['trailing', new RegExp(`\\btrailing(?: stop)?${LINK}${PERCENT}`)],
  ['trailing', new RegExp(`${PERCENT} trailing(?: stop)?\\b`)],
  ['target', new RegExp(`${TURN}\\btarget${LINK}${PERCENT}(?: profit)?`)],
  [
    'target',
    new RegExp(`\\b(?:sell|exit)(?: it)?(?: at| with| after)?(?: a)? ${PERCENT} (?:profit|gain)\\b`),
  ],
  [
    'stop',
    new RegExp(`${TURN}\\b(?<!trailing )(?:stop|cut losses|max(?:imum)? loss)${LINK}${PERCENT}(?: loss)?`),
  ],
  ['target', new RegExp(`${PERCENT} target\\b`)],
  ['stop', new RegExp(`${PERCENT} (?:tight |hard |fixed )?stop\\b`)],
];
const TRAILING = /\b(?:trailing(?: stop)?|(?:lock in|secure) (?:the |its )?(?:gain|profit)s?)\b/;

/** What a text spells out, and what is left of it without that. */
export function readSpelled(text: string): { spelled: Spelled; rest: string } {
  let rest = plain(text);
  const percentages: Omit<Spelled, 'levels'> = {};
  for (const [field, words] of PERCENTAGES) {
    const found = words.exec(rest);
    const percent = Number(found?.slice(1).find(Boolean));
    const most = field === 'target' ? 1000 : 100;
    if (!found || percentages[field] || !(percent > 0 && percent < most)) continue;
    percentages[field] = percent;
    rest = rest.replace(found[0], ' ');
  }
  if (TRAILING.test(rest)) {
    percentages.trailing ??= 0;
    rest = rest.replace(TRAILING, ' ');
  }
  const average = averageIn(rest);
  if (average) rest = rest.replace(average.text, ' ');
  const own = readLengths(rest);
  rest = own.rest;
  const lengths = { ...own.lengths, ...average?.lengths };
  const { levels, others } = readLevels(rest);
  if (average) levels.push(average.level);
  return {
    spelled: { ...percentages, levels, ...(Object.keys(lengths).length && { lengths }) },
    rest: levels.length ? others : rest,
  };
}

const AVERAGE =
  /(?<=\b(?:price|close|coin|market|it|and|only|when|buy|sell) |, )(?:is |stays |closes |trades |falls |drops |rises )?(above|over|below|under) (?:the |its )?(?:(\d{1,3})[- ](?:day |period |candle )?)?(?:ema|ma|(?:moving )?average)\b(?: ?\(?(\d{1,3})\b\)?)?/;

/** "Only when the price is above the 200 EMA" */
function averageIn(text: string): { text: string; level: Level; lengths: Spelled['lengths'] } | undefined {
  const found = AVERAGE.exec(text);
  if (!found) return undefined;
  const [all, how, before, after] = found;
  const isAbove = how === 'above' || how === 'over';
  const said = text
    .slice(0, found.index)
    .match(/\b(?:buy|sell)\b/g)
    ?.at(-1) as Side | undefined;
  const length = Number(before ?? after ?? 200);
  return {
    text: all,
    level: {
      side: said ?? (isAbove ? 'buy' : 'sell'),
      gauge: 'close',
      condition: isAbove ? '>' : '<',
      value: 'ema_trend',
      isEither: false,
    },
    lengths: length === lengthOf(indicatorOf('ema_trend')) ? {} : { ema_trend: length },
  };
}

const RSI_LENGTH = /\brsi ?(?:\((\d{1,2})\)|(\d{1,2})(?= (?:is|below|above|under|over|crosses)\b| ?[<>]))/;
const EMA_LENGTH = /\bema ?\(?(\d{1,3})\b\)?|\b(\d{1,3})[ -]?ema\b/g;

/** "RSI(7)", "EMA 50/200", "the 20 and 50 EMA" */
function readLengths(text: string): { lengths: Spelled['lengths']; rest: string } {
  const [, inBrackets, rsi = inBrackets] = RSI_LENGTH.exec(text) ?? [];
  const averages = text
    .replace(/\b(\d{1,3})(?: ?[/x&] ?| and | over )(?=\d{1,3}[ -]?ema\b)/g, '$1 ema ')
    .replace(/(?<=\bema ?)(\d{1,3})(?: ?[/x&,] ?| and | over )(?=\d)/g, '$1 ema ');
  const found = [
    ...new Set(Array.from(averages.matchAll(EMA_LENGTH), ([, after, before]) => Number(after ?? before))),
  ];
  const [fast, slow] = found.sort((a, b) => a - b);
  const lengths = {
    ...(rsi && { rsi: Number(rsi) }),
    ...(found.length === 2 && fast && { ema_fast: fast, ema_slow: slow! }),
  };
  const isUsual = Object.entries(lengths).every(([alias, length]) => lengthOf(indicatorOf(alias)) === length);
  const rest = (found.length === 2 ? averages.replace(EMA_LENGTH, 'ema') : text).replace(RSI_LENGTH, 'rsi');
  return { lengths: isUsual ? {} : lengths, rest };
}

const lengthOf = ({ optInputs }: Indicator) =>
  optInputs?.find(({ name }) => name === LENGTH_INPUT)?.defaultValue;

/** The indicators that people give a level; of some, a low one says "buy". */
const GAUGES: Readonly<Record<string, { name: string; isLow: boolean }>> = {
  rsi: { name: 'RSI', isLow: true },
  stochrsi: { name: 'Stochastic RSI', isLow: true },
  mfi: { name: 'MFI', isLow: true },
  zscore: { name: 'Z-Score', isLow: true },
  cci: { name: 'CCI', isLow: false },
  adx: { name: 'ADX', isLow: false },
};
const GAUGE = `\\b(${Object.keys(GAUGES).join('|')})\\b`;
const UNIT = '%|[a-z]|[- ](?:min|hour|day|week|month|year|candle|period|trade|coin|pair|strateg|times)';
const COMPARISON = new RegExp(
  `(?:${GAUGE}(?: (?:is|it|goes|falls|drops|rises|climbs|gets|moves|level|value|back)){0,3} ?)?(?:(cross)[a-z]{0,3} )?\\b(below|above|at) ?(-?${NUMBER})(?![\\d.]*(?:${UNIT}))`,
  'g',
);
/** What a number may belong to where its clause names no indicator. */
const OTHER =
  /\b(?:price|close|volume|macd|[es]?ma|average|band|atr|rate|ratio|factor|sharpe|drawdown|profit|return)/;

function readLevels(text: string): { levels: Level[]; others: string } {
  const levels: Level[] = [];
  let gauge: string | undefined;
  let side: Side | undefined;
  const clauses = text
    .replace(/\bstoch[a-z]{0,8}[- ]?rsi\b/g, 'stochrsi')
    .replace(/\bmoney flow(?: index)?\b/g, 'mfi')
    .replace(/\bz-score\b/g, 'zscore')
    .replace(/\b(?:buys|buying|enters?|entry|go long)\b/g, 'buy')
    .replace(/\b(?:sells|selling|exits?)\b/g, 'sell')
    .replace(/\b(?:less|lower|smaller) than\b|\bunder\b|<=?/g, ' below ')
    .replace(/\b(?:more|greater|higher|bigger) than\b|\bover\b|>=?/g, ' above ')
    .replace(/\b(?:of|reaches|hits)(?= \d)|=/g, 'at')
    .replace(/ {2,9}/g, ' ')
    .replace(
      new RegExp(`${GAUGE} ?(?:\\(\\d{1,3}\\)|(?:7|9|14|21)\\b|\\d{1,2}(?= (?:is|below|above|cross)))`, 'g'),
      '$1',
    ) // its length
    .replace(new RegExp(`${GAUGE} (\\d{1,2}) ?[/-] ?(\\d{2})\\b`, 'g'), '$1 below $2, above $3,')
    .replace(new RegExp(`${GAUGE} (?=\\d)`, 'g'), '$1 at ')
    .split(/[,;]|\.(?!\d)|\b(?:and|then|but)\b/);
  const others = clauses.map((clause) => {
    const sides = clause.match(/\b(?:buy|sell)\b/g) as Side[] | null;
    const isEither = /\bor\b/.test(clause);
    let count = 0;
    if (sides) side = sides[0];
    const rest = clause.replace(
      COMPARISON,
      (all, named?: string, cross?: string, how?: string, number?: string) => {
        gauge = named ?? (OTHER.test(clause) ? undefined : gauge);
        if (!gauge) return all;
        const lowBuys = GAUGES[gauge]!.isLow;
        const natural: Side = how === 'at' || (how === 'below') === lowBuys ? 'buy' : 'sell';
        const isTaken = levels.some((level) => level.gauge === gauge && level.side === side);
        side = sides?.[count] ?? sides?.at(-1) ?? (isTaken ? natural : (side ?? natural));
        count++;
        const isBelow = how === 'at' ? lowBuys === (side === 'buy') : how === 'below';
        const condition = cross ? (isBelow ? 'crossed_below' : 'crossed_above') : isBelow ? '<' : '>';
        levels.push({ side, gauge, condition, value: Number(number), isEither });
        return ' ';
      },
    );
    return count > 1 ? rest.replace(/\bor\b/, ' ') : rest;
  });
  return { levels, others: others.join(' , ').replace(/\b(?:buy|sell)\b/g, ' ') };
}

const WORDS: Partial<Record<Operator, string>> = {
  '<': 'below',
  '>': 'above',
  crossed_below: 'crossing below',
  crossed_above: 'crossing above',
};

function levelText({ gauge, condition, value }: Level, lengths: Spelled['lengths']): string {
  const what = typeof value === 'number' ? value : `EMA ${lengths?.[value] ?? lengthOf(indicatorOf(value))}`;
  return `${GAUGES[gauge]?.name ?? 'price'} ${WORDS[condition]} ${what}`;
}

function levelsOf({ levels }: Spelled, side: Side) {
  const own = levels.filter((level) => level.side === side);
  return { own, logic: own.some(({ isEither }) => isEither) ? ('OR' as const) : ('AND' as const) };
}

/** "RSI below 20", and nothing where no level is given for that. */
export function levelsText(spelled: Spelled, side: Side): string {
  const { own, logic } = levelsOf(spelled, side);
  return own.map((level) => levelText(level, spelled.lengths)).join(` ${logic.toLowerCase()} `);
}

/** Each thing that is spelled out, as the end of "I have …". */
export function spelledTexts(spelled: Spelled, them = 'it'): string[] {
  const { levels, stop, target, trailing, lengths = {} } = spelled;
  const [buys, sells] = [levelsText(spelled, 'buy'), levelsText(spelled, 'sell')];
  const used = Object.entries(lengths)
    .filter(([alias]) => !levels.some(({ value }) => value === alias))
    .map(([alias, length]) => `${alias.split('_')[0]!.toUpperCase()} ${length}`);
  return [
    ...(buys ? [`made ${them} buy at ${buys}`] : []),
    ...(sells ? [`made ${them} sell at ${sells}`] : []),
    ...(stop ? [`set the stop-loss to ${stop}%`] : []),
    ...(target ? [`set the profit target to ${target}%`] : []),
    ...(trailing === undefined ? [] : [`added a trailing stop${trailing ? ` of ${trailing}%` : ''}`]),
    ...(used.length ? [`used ${used.join(' and ')}`] : []),
  ];
}

/** The fields of a strategy with which it is as written. */
export function asWritten(values: StrategyValues, spelled: Spelled): Partial<StrategyValues> {
  const { levels, stop, target, trailing, lengths } = spelled;
  const rulesFor = (side: Side): RuleGroup | undefined => {
    const { own, logic } = levelsOf(spelled, side);
    const conditions = own.map(({ gauge, condition, value }) => when(gauge, condition, value));
    return conditions.length ? { logic, conditions } : undefined;
  };
  const [buys, sells] = [rulesFor('buy'), rulesFor('sell')];
  const replaced = new Set(buys?.conditions.map((node) => !isGroup(node) && node.indicator));
  const kept = values.buywhen.conditions.filter(
    (node) =>
      isGroup(node) ||
      !(node.compare_to.type === 'number'
        ? replaced.has(node.indicator)
        : buys?.conditions.some((one) => isDeepStrictEqual(one, node))),
  );
  const stoploss = stop ? -ratio(stop) : values.stoploss;
  const known = withIndicators(
    values,
    levels.map(({ gauge, value }) => indicatorOf(typeof value === 'number' ? gauge : value)),
  );
  const lengthened = (indicator: Indicator): Indicator => {
    const defaultValue = lengths?.[indicator.alias];
    const inputs = indicator.optInputs?.map((one) =>
      one.name === LENGTH_INPUT ? { ...one, defaultValue } : one,
    );
    return defaultValue ? { ...indicator, optInputs: inputs as IndicatorInput[] } : indicator;
  };
  return {
    ...((levels.length || lengths) && { ...known, indicators: known.indicators.map(lengthened) }),
    ...(buys && {
      buywhen: {
        logic: 'AND',
        conditions: [...kept, ...(buys.logic === 'AND' ? buys.conditions : [buys])],
      },
    }),
    ...(sells && { sellwhen: sells }),
    ...(stop && { stoploss }),
    ...(target && { minimal_roi: [{ minutes: 0, profit: target }] }),
    ...(trailing && { trailing: trailingOf([ratio(trailing), ratio(trailing)]) }),
    ...(trailing === 0 &&
      !values.trailing.trailing_stop && {
        trailing: trailingOf([ratio(-35 * stoploss), ratio(-70 * stoploss)]),
      }),
  };
}

/** What later rounds leave as it is; a trailing stop would end trades before their stop or target does. */
export function writtenFields({ levels, stop, target, trailing }: Spelled): (keyof StrategyValues)[] {
  return [
    ...new Set(levels.map(({ side }) => `${side}when` as const)),
    ...(stop ? (['stoploss', 'trailing'] as const) : []),
    ...(target ? (['minimal_roi', 'trailing'] as const) : []),
    ...(trailing === undefined ? [] : (['trailing'] as const)),
  ];
}

export function withIndicators(
  { indicators }: StrategyValues,
  used: readonly Indicator[],
): Pick<StrategyValues, 'indicators' | 'startup_candle_count'> {
  const known = new Set(indicators.map(({ _id }) => _id));
  const added = [...new Set(used)].filter(({ _id }) => !known.has(_id));
  return { indicators: [...indicators, ...added], startup_candle_count: LONGEST_START };
}

const ratio = (percent: number) => Number((percent / 100).toFixed(4));
