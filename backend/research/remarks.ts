import type { ResearchStrategy } from '../../src/records/research.ts';
import type { BacktestResults } from '../../src/records/run.ts';
import { counted, LIST } from '../core/words.ts';
import type { Goal } from '../language/rules.ts';
import { coinsIn } from '../language/names.ts';
import type { Wishes } from './wishes.ts';
import { percent } from './words.ts';

/** A strategy with the report of its last test. */
export interface Tested extends ResearchStrategy {
  report?: BacktestResults | undefined;
}

/** What strategies here can't be, in the words in which people ask for it. */
// prettier-ignore
export const BEYOND: readonly [words: RegExp, remark: string][] = [
  [/\bshort(?:ing|s|sell\w{0,3})?\b(?![- ](?:t(?:erm|ime)|version|candle|interval|period|chart|average|moving|[es]?ma\b))/i, 'None of them sells short: each buys first, and sells later.'],
  [/(?:\b\d{1,3}x )?\bleverage|\bmargin\b|\bfutures\b|\bperpetual/i, 'None of them uses borrowed money: there is no leverage here.'],
  [/\bgrid|\bdca\b|\bmartingale|\baverag\w{1,3} down/i, "Each trade is one purchase and one sale: a grid, or buying more later, isn't possible here."],
  [/\bdivergence/i, "Rules here can't look for divergences."],
  [/\b(?:dual|two|multi|multiple|several|higher)[- ]time ?frame/i, 'Each strategy looks at candles of one length only.'],
  [/\b(?:btc|bitcoin|eth\w*)\b[^.,]{0,40}\b(?:above|below|over|under)\b.*\balt/i, 'Each coin is judged by its own prices, and not by those of another one.'],
  [/\bnews\b|\bsentiment|\btwitter/i, 'They know prices and volumes, and no news.'],
  [/\bcarry\b|\bfunding\b|\bstaking\b/i, 'Interest for holding a coin is no part of the tests.'],
  [/\b(?:bear|bull|bearish|bullish|sideways|range-bound|trending|volatile) (?:markets?|conditions)\b/i, 'The tests take these days as they were, whatever kind of market that was.'],
  [/\bguarantee|\brisk[- ]?free\b|\b(?:never|no|don.?t)\b[^.,\d]{0,25}(?<!stop) loss/i, 'No strategy is without losses.'],
];
/** Those are quoted, too: who buys at a price wants nothing else. */
// prettier-ignore
const OF_ONE_COIN: (typeof BEYOND)[number] = [/\b(?:under|below|above|over|at|than|hits) (?:[$€]\d[\d.,k]*|\d+(?:[.,]\d+)?(?:k\b|\d{3}\b| ?(?:dollars?|usdt?|cents?)\b))/i, 'Rules hold for all coins alike, so a price or volume of one coin is no part of them.'];
/** What is set beside the rules. */
const MONEY =
  /\b(?:per|an?|each) trade\b|\b(?:open|parallel|simultaneous) (?:trades|positions)\b|\bstake|\bwallet|\bbalance\b/i;

interface Target {
  name: string;
  isMost?: boolean;
  unit: string;
}
const GOALS: Readonly<Record<Goal, Target>> = {
  winRate: { name: 'a win rate of at least', unit: '%' },
  sharpeRatio: { name: 'a Sharpe ratio of at least', unit: '' },
  profitFactor: { name: 'a profit factor of at least', unit: '' },
  maxDrawdown: { name: 'a largest fall of at most', isMost: true, unit: '%' },
};

/** What is denied without wanting anything, or by all strategies here. */
export const GRANTED =
  /\b(?:short|leverage|margin|grid|trailing|know|sure|idea|matter|mind|care|preference|hurry|too)\b/i;
/** Nobody reads on about more. */
const MOST_COINS = 5;

/** Answers what a wish says beyond the rules that were made of it, so that no part of it is passed over. */
export function remarksOn(
  { text, unheard, reading }: Pick<Wishes, 'text' | 'unheard' | 'reading'>,
  tested: readonly Tested[],
): string[] {
  const goals = Object.entries(reading.goals) as [Goal, number][];
  return [
    ...(unheard.length ? [`I have left out ${LIST.format(unheard.map((part) => `"${part}"`))}.`] : []),
    ...goals.flatMap(([goal, wanted]) => resultOf(goal, wanted, tested)),
    ...coinsAlone(text, tested),
    ...[...BEYOND, OF_ONE_COIN].flatMap(([words, remark]) => (words.test(text) ? [remark] : [])),
    ...(MONEY.test(text) ? settingsOf(tested) : []),
  ];
}

function resultOf(figure: Goal, wanted: number, tested: readonly Tested[]): string[] {
  const { name, isMost, unit } = GOALS[figure];
  const traded = tested.filter(({ metrics }) => metrics?.tradeCount && metrics[figure] !== undefined);
  if (!traded.length) return [];
  const valueOf = ({ metrics }: Tested) => metrics![figure]!;
  const order = traded.sort((a, b) => (isMost ? 1 : -1) * (valueOf(a) - valueOf(b)));
  const reached = order.filter((one) => (isMost ? valueOf(one) <= wanted : valueOf(one) >= wanted));
  const listed = (reached.length ? reached : order.slice(0, 1)).map(
    (one) => `**${one.name}** (${valueOf(one).toFixed(2)}${unit})`,
  );
  const goal = `${name} ${wanted}${unit}`;
  return [
    reached.length
      ? `With ${goal}: ${listed.join(', ')}.`
      : `None has ${goal}. Closest comes ${listed.join()}.`,
  ];
}

function settingsOf(tested: readonly Tested[]): string[] {
  const {
    stake_amount,
    stake_currency,
    max_open_trades: most,
  } = tested.find(({ report }) => report)?.report ?? {};
  if (!stake_amount) return [];
  const open = most && most > 0 ? `, with at most ${most} open at once` : '';
  return [
    `Stakes and the number of open trades are settings, and no part of a strategy: these tests staked ${stake_amount} ${stake_currency} on each trade${open}.`,
  ];
}

/** What the coins brought that a text names. */
export function coinsAlone(text: string, tested: readonly Tested[]): string[] {
  return coinsIn(text)
    .slice(0, MOST_COINS)
    .flatMap((coin) => aloneOn(coin, tested));
}

/** Tests trade the pairs of the account, all at once; what one coin has brought stands in their reports. */
function aloneOn(coin: string, tested: readonly Tested[]): string[] {
  const reports = tested.flatMap(({ name, report }) => (report ? [{ name, report }] : []));
  if (!reports.length) return [];
  if (reports.every(({ report }) => report.stake_currency === coin))
    return [`These tests pay with ${coin}, and buy other coins for it.`];
  if (!reports.some(({ report }) => report.pairlist?.some((pair) => pair.startsWith(`${coin}/`))))
    return [`${coin} is none of the coins that these tests trade: they take the pairs of your account.`];
  const rows = reports.map(({ name, report }) => {
    const row = report.results_per_pair?.find(({ key }) => key?.startsWith(`${coin}/`));
    if (!row?.trades) return `**${name}** no trade`;
    const gained = (100 * row.profit_total_abs!) / report.starting_balance!;
    return `**${name}** ${percent(gained)} in ${counted(row.trades, 'trade')}`;
  });
  return [
    `The tests trade the pairs of your account together, all by the same rules. Of these results, ${coin} alone brought: ${rows.join(', ')}.`,
  ];
}
