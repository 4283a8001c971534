import type { ResearchMetrics, ResearchStrategy } from '../../src/records/research.ts';
import { counted, LIST, signed } from '../core/words.ts';
import { besides, unansweredOf, type Heard, type Matter } from '../language/questions.ts';
import type { StoredSession } from './session.ts';

/** Asks what a wish doesn't tell, or for another rule in place of those that can't be built. */
export const questionOn = (rules: readonly string[]) =>
  rules.length
    ? {
        pendingQuestion: `I can't build ${LIST.format(rules.map((rule) => `"${rule}"`))}. When shall it buy instead? Rules can compare the price, the volume and indicators with each other or with a number.`,
        suggestions: ['Buy when the RSI is below 30', 'Buy when the MACD crosses up', 'You choose'],
      }
    : {
        pendingQuestion:
          'Shall the strategies trade often for small gains, or seldom for larger ones? You can also name an indicator or a candle interval.',
        suggestions: ['Often, for small gains', 'Seldom, for larger gains', 'You choose'],
      };

export const HELP =
  'I have changed nothing. You can ask me how the strategies did, and by which rules they trade. I can change the best one, or another one that you name: its stop-loss ("a stop-loss of 4%"), its targets ("take profit at 6%"), when it buys ("only in rising markets", "more trades", "buy when the RSI is below 25") or its candles ("use 1h"), and I can try to make it safer. I can also design further strategies ("create two breakout strategies"). Each change is tested on the same days. **Deploy to** hands a strategy to a trader.';

export const ONLY_ASKED =
  'That reads like a question, so I have changed nothing. To have it done, say it as a wish, such as "use 1h" or "a stop-loss of 4%".';

export const ONE_AT_A_TIME =
  'I change one strategy at a time, so I have changed nothing. Please name the one that you mean.';

export function keepsDays({ options }: Pick<StoredSession, 'options'>): string {
  return `This session keeps its ${counted(options.days, 'day')}, so that all its tests can be compared. For other days, begin a new one.`;
}

export const BUSY = 'I am still testing. Please ask again when this round is done.';

/** Belongs under all figures from which somebody may conclude what to do with money. */
export const OTHER_DAYS =
  'The rules were chosen by how they did on these very days, so on other days they may well lose.';

const HONESTY = `${OTHER_DAYS} No AI model took part: the strategies are put together from known indicators, and backtests decide.`;

const SHORT = /^(1|5|15)m$/;
/** What is shorter is no test of some months. */
const FEW_DAYS = 60;

/** Where a stake is a smaller part of the balance, so is each result. */
const SMALL_STAKE = 0.01;

/** With two decimals; of what is small with as many as its first two digits need, so that results can be told apart. */
export function percent(value = 0): string {
  return signed(value, decimalsFor(value));
}

function decimalsFor(value: number): number {
  const size = Math.abs(value);
  const [, decimals = ''] = size < 0.1 ? String(Number(size.toPrecision(2))).split('.') : [];
  return Math.max(2, decimals.length);
}

type Figure = (metrics: ResearchMetrics) => number;

/** Best first; those without a result are left out. */
export function ranked(
  strategies: readonly ResearchStrategy[],
  figure: Figure = ({ totalReturn = -Infinity }) => totalReturn,
): ResearchStrategy[] {
  // One that has not traded has lost nothing, and shown nothing either.
  const traded = ({ metrics }: ResearchStrategy) => Number(!!metrics?.tradeCount);
  return strategies
    .filter(({ metrics }) => metrics)
    .sort((a, b) => traded(b) - traded(a) || figure(b.metrics!) - figure(a.metrics!));
}

/** Which strategy is best by now, and what the user may want to say next. */
export function standingOf({
  strategies,
}: Pick<StoredSession, 'strategies'>): Pick<StoredSession, 'comparison' | 'suggestions'> {
  const order = ranked(strategies);
  const rankings = order.map(({ strategyId }, place) => ({ strategyId, rank: place + 1 }));
  return {
    comparison: order.length ? { bestStrategyId: order[0].strategyId, rankings } : undefined,
    suggestions: [
      'Make the best one safer',
      'Let the best one run longer',
      `Test the best one on ${order[0]?.timeframe === '1h' ? '4h' : '1h'} candles`,
      'Why is it the best?',
    ],
  };
}

/** Words that some people write with a capital inside a sentence, though they are no names. */
const USUAL =
  'Best|Buy|Candle|Loss|Market|Profit|Risk|ROI|Safer|Sell|Stop|Strateg|Take|Target|Trad|Trail|Trend|Volume';
const NAME = new RegExp(
  `["“](?<quoted>[^"”]+)["”]|(?<=[\\p{L}\\d,] )(?!${USUAL})\\p{Lu}\\p{Ll}+(?: \\p{Lu}\\p{Ll}+)*`,
  'u',
);

/** What reads like the name of a strategy: in quotes, or with a capital inside a sentence. */
export function nameIn(text: string): string | undefined {
  const found = NAME.exec(text);
  return found?.groups?.['quoted'] ?? found?.[0];
}

export function notHere(name: string, { strategies }: Pick<StoredSession, 'strategies'>): string {
  const others = LIST.format(strategies.map((strategy) => `**${strategy.name}**`));
  return `There is no strategy **${name}** in this session, so I have changed nothing. Here I can change ${others}.`;
}

export function lineOn({ name, timeframe, metrics }: ResearchStrategy): string {
  const title = `**${name}**${timeframe ? ` (${timeframe})` : ''}`;
  if (!metrics) return `${title}: no result`;
  const { totalReturn, tradeCount = 0, winRate, maxDrawdown = 0 } = metrics;
  if (!tradeCount) return `${title}: found no moment to buy`;
  return `${title}: ${percent(totalReturn)} in ${counted(tradeCount, 'trade')}, ${winRate?.toFixed(0)}% of them won, largest fall ${fall(maxDrawdown)}`;
}

export function fall(drawdown = 0): string {
  return `${drawdown.toFixed(decimalsFor(drawdown))}%`;
}

/** On how many coins a test was made, whose results its figures sum up; nothing where its report was deleted. */
function onCoins(coins: number): string {
  return coins > 1 ? ` on ${coins} coins together` : coins ? ' on one coin' : '';
}

/** What came of a request; `remarks` answer what it says beyond that. */
export function conclusionOn(
  { strategies, options }: StoredSession,
  { coins, remarks }: { coins: number; remarks: readonly string[] },
): string {
  const order = ranked(strategies);
  const [best] = order;
  const { totalReturn = 0, tradeCount, stakeAmount = 0, startingBalance = 0 } = best.metrics!;
  const days = `the last ${counted(options.days, 'day')}`;
  const result = `${percent(totalReturn)}${onCoins(coins)}`;
  const verdict = !tradeCount
    ? `None of the strategies found a moment to buy in ${days}${onCoins(coins)}. More days or shorter candles may help.`
    : totalReturn >= options.minReturnPct
      ? `**${best.name}** did best over ${days}, with ${result}.`
      : `None reached the ${options.minReturnPct}% that you look for over ${days}. Closest came **${best.name}** with ${result}.${SHORT.test(best.timeframe ?? '') ? ' On short candles, fees take much of each gain: longer ones may do better.' : ''}`;
  const share = stakeAmount / startingBalance;
  const small =
    share < SMALL_STAKE
      ? [`Each trade stakes only ${fall(100 * share)} of the balance, which keeps every result small.`]
      : [];
  return [verdict, listOf(order), [...small, ...remarks].join('\n\n'), HONESTY].filter(Boolean).join('\n\n');
}

const listOf = (strategies: readonly ResearchStrategy[]) =>
  strategies.map((one) => `- ${lineOn(one)}`).join('\n');

/** By which figure a question wants them in order, the best first. */
const ORDERS: readonly [words: RegExp, order: string, figure: Figure][] = [
  [
    /drawdown|\b(?:least|smallest) loss|\blos\w{1,4} (?:the )?least|\bfall|\bfell\b|\bsafe|\brisk/i,
    'the smallest fall',
    ({ maxDrawdown = 0 }) => -maxDrawdown,
  ],
  [/win ?rate|\bwon\b|\bwins?\b/i, 'the most trades won', ({ winRate = 0 }) => winRate],
  [
    /\b(?:most|more|many|fewest) trades\b|\btrades? (?:the )?most\b|\boften\b/i,
    'the most trades',
    ({ tradeCount = 0 }) => tradeCount,
  ],
];

/** What these figures are about, in the words of questions. */
export const ANSWERED: readonly Matter[] = [
  'results',
  'manner',
  'quality',
  'trades',
  'size',
  'falls',
  'drops',
  'all',
  'strategies',
  'tests',
];

/** The figures of those strategies, and what they cover: all that is known here about a question. */
export function figuresOn(
  text: string,
  heard: Heard<unknown>,
  { options }: Pick<StoredSession, 'options'>,
  strategies: readonly ResearchStrategy[],
  coins: number,
): string {
  const [, first = 'the best', figure] = ORDERS.find(([words]) => words.test(text)) ?? [];
  const order = ranked(strategies);
  const shown = ranked(order, figure);
  const failed = strategies.filter(({ metrics }) => !metrics);
  const missed = unansweredOf(heard, ANSWERED, ({ days }) => days === options.days);
  return besides(
    missed.filter((word) => !ORDERS.some(([known]) => known.test(word))),
    `These are the figures of the last ${counted(options.days, 'day')} as a whole${onCoins(coins)}, fees included${strategies.length > 1 ? `; ${first} comes first` : ''}:\n\n${listOf([...shown, ...failed])}\n\n${OTHER_DAYS} The report of each strategy shows single days and coins.`,
  );
}

export function reasonsFor({ strategies, options }: StoredSession): string {
  const [best, second] = ranked(strategies);
  const { profitFactor, sharpeRatio } = best.metrics!;
  return [
    `Over ${counted(options.days, 'day')}, ${lineOn(best)}.`,
    profitFactor === undefined ? '' : `For each unit lost, it has won ${profitFactor.toFixed(2)}.`,
    sharpeRatio === undefined ? '' : `Its Sharpe ratio is ${sharpeRatio.toFixed(2)}.`,
    second ? `Next comes ${lineOn(second)}.` : '',
    options.days < FEW_DAYS
      ? 'So few days say little: test it over some months before real money depends on it.'
      : 'Days to come may be different: let it trade in a dry run before real money depends on it.',
  ]
    .filter(Boolean)
    .join(' ');
}
