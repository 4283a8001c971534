import type { ResearchStrategy } from '../../src/records/research.ts';
import { counted, signed } from '../core/words.ts';
import type { StoredSession } from './session.ts';

export const QUESTION = {
  pendingQuestion:
    'Shall the strategies trade often for small gains, or seldom for larger ones? You can also name an indicator or a candle interval.',
  suggestions: ['Often, for small gains', 'Seldom, for larger gains', 'You choose'],
};

export const HELP =
  'I can change the best strategy, or another one that you name: its stop-loss ("a stop-loss of 4%"), its targets ("take profit earlier"), when it buys ("only in rising markets", "more trades") or its candles ("use 1h"). I can also design further strategies ("create two breakout strategies"). Each change is tested on the same days.';

export function keepsDays({ options }: Pick<StoredSession, 'options'>): string {
  return `This session keeps its ${counted(options.days, 'day')}, so that all its tests can be compared. For other days, begin a new one.`;
}

export const BUSY = 'I am still testing. Please ask again when this round is done.';

const HONESTY =
  'The rules were chosen by how they did on these very days, so expect less from the days to come. No AI model took part: the strategies are put together from known indicators, and backtests decide.';

export const LIST = new Intl.ListFormat('en-GB');

const SHORT = /^(1|5|15)m$/;
/** What is shorter is no test of some months. */
const FEW_DAYS = 60;

/** Best first; those without a result are left out. */
export function ranked(strategies: readonly ResearchStrategy[]): ResearchStrategy[] {
  const returnOf = ({ metrics }: ResearchStrategy) => metrics?.totalReturn ?? -Infinity;
  // One that has not traded has lost nothing, and shown nothing either.
  const traded = ({ metrics }: ResearchStrategy) => Number(!!metrics?.tradeCount);
  return strategies
    .filter(({ metrics }) => metrics)
    .sort((a, b) => traded(b) - traded(a) || returnOf(b) - returnOf(a));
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
      'Let its gains run longer',
      `Test it on ${order[0]?.timeframe === '1h' ? '4h' : '1h'} candles`,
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
export function nameIn(text: string): { name: string } | undefined {
  const found = NAME.exec(text);
  return found ? { name: found.groups?.['quoted'] ?? found[0] } : undefined;
}

export function notHere(name: string, { strategies }: Pick<StoredSession, 'strategies'>): string {
  const others = LIST.format(strategies.map((strategy) => `**${strategy.name}**`));
  return `There is no strategy **${name}** in this session, so I have changed nothing. Here I can change ${others}.`;
}

export function lineOn({ name, metrics }: ResearchStrategy): string {
  if (!metrics) return `**${name}**: no result`;
  const { totalReturn, tradeCount = 0, winRate, maxDrawdown = 0 } = metrics;
  if (!tradeCount) return `**${name}**: found no moment to buy`;
  return `**${name}**: ${signed(totalReturn)} in ${counted(tradeCount, 'trade')}, ${winRate?.toFixed(0)}% of them won, largest fall ${maxDrawdown.toFixed(2)}%`;
}

export function conclusionOn({ strategies, options }: StoredSession): string {
  const order = ranked(strategies);
  const [best] = order;
  const { totalReturn = 0, tradeCount } = best.metrics!;
  const days = `the last ${counted(options.days, 'day')}`;
  const verdict = !tradeCount
    ? `None of the strategies found a moment to buy in ${days}. More days or shorter candles may help.`
    : totalReturn >= options.minReturnPct
      ? `**${best.name}** did best over ${days}, with ${signed(totalReturn)}.`
      : `None reached the ${options.minReturnPct}% that you look for over ${days}. Closest came **${best.name}** with ${signed(totalReturn)}.${SHORT.test(best.timeframe ?? '') ? ' On short candles, fees take much of each gain: longer ones may do better.' : ''}`;
  return `${verdict}\n\n${order.map((one) => `- ${lineOn(one)}`).join('\n')}\n\n${HONESTY}`;
}

/** How those did that a question names, unless it is only about the best one: then there is more to say. */
export function resultsOfNamed(
  text: string,
  { strategies, options }: Pick<StoredSession, 'strategies' | 'options'>,
): string | undefined {
  let rest = text.toLowerCase();
  const named = [...strategies]
    .sort((a, b) => b.name.length - a.name.length) // a name may be a part of another one
    .filter(({ name }) => {
      const parts = rest.split(name.toLowerCase());
      rest = parts.join(' ');
      return parts.length > 1;
    });
  const [best] = ranked(strategies);
  if (named.every((one) => one === best)) return undefined;
  const order = [...ranked(named), ...named.filter(({ metrics }) => !metrics)];
  return `Over ${counted(options.days, 'day')}:\n\n${order.map((one) => `- ${lineOn(one)}`).join('\n')}`;
}

export function reasonsFor({ strategies, options }: StoredSession): string {
  const [best, second] = ranked(strategies);
  if (!best) return 'No strategy of this session has a result yet.';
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
