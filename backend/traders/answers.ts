import type { CopilotTraderState } from '../../src/records/copilot.ts';
import { MINUTE } from '../../src/records/time.ts';
import { escapeMarkdown } from '../core/markup.ts';
import { counted, firstOf, listed } from '../core/words.ts';
import { planText } from '../strategies/strategies.ts';
import {
  besides,
  hear,
  isAbout,
  isTooMuch,
  refused,
  unansweredOf,
  type Heard,
  type Matter,
} from '../world/hearing.ts';
import { isMoney } from '../world/market.ts';
import { spanOf, type Deal, type Facts, type Span } from './facts.ts';

export interface Answer {
  /** What is looked at for it; missing where it holds no figures. */
  step?: string;
  /** In Markdown. */
  text: string;
}

/** Of whom, of what and of which time a question is. */
interface Asked {
  named: readonly CopilotTraderState[];
  coins: readonly string[];
  span: Span;
}

interface Topic {
  step: string;
  /** What else than these a question is about has no answer. */
  covers: readonly Matter[];
  answer: (facts: Facts, asked: Asked) => string;
  /** Whether the answer is of the time that the question names. */
  isOfPeriod?: true;
  /** Whether it is of the coins that the question names. */
  isOfCoins?: true;
}

const IN_MENUS = 'You start, pause and stop a trader in its own menu.';
export const READS_ONLY = `I only answer questions, and have changed nothing. ${IN_MENUS}`;
const REFUSAL = `${READS_ONLY} You make new strategies under **Optimize**.`;
const OFFER = `I only answer questions, such as how your traders did today, yesterday or over some days, how far they fell, what they hold, by which rules they trade, and what your account is worth. ${IN_MENUS}`;
const UNTIL_NOW =
  'I know single days, such as "yesterday", and times that reach until now, such as "this week" or "the last 30 days".';
const BUYS_BY_RULES =
  "A running trader buys once the buy rules of its strategy are true and the sell rules aren't.";

/** Such words fit every answer, since each lists the traders, the best first, and says which of them are dry runs. */
const ANY: readonly Matter[] = ['traders', 'all', 'kinds', 'manner', 'quality', 'lasting'];
const RESULTS: Topic = {
  step: 'Reading the results of each trader',
  covers: [...ANY, 'results', 'trades'],
  answer: ofResults,
  isOfPeriod: true,
};
const ACCOUNT: Topic = {
  step: 'Adding up the account',
  covers: [...ANY, 'worth', 'value', 'mood'],
  answer: ofTheAccount,
};
const PLANS: Topic = {
  step: 'Reading the rules of each trader',
  covers: ['traders', 'all', 'kinds', 'rules', 'strategies', 'times'],
  answer: ofPlans,
};
const DEALS: Topic = {
  step: 'Reading the newest trades',
  covers: [...ANY, 'newest', 'trades', 'results', 'size', 'dealing', 'times'],
  answer: ofDeals,
  isOfPeriod: true,
  isOfCoins: true,
};
/** Without a name or a time, a question is about the first of these that one of its words belongs to. */
const TOPICS: readonly (readonly [words: readonly Matter[], topic: Topic])[] = [
  [
    ['falls', 'drops', 'risk'],
    {
      step: 'Looking at how far each trader fell',
      covers: [...ANY, 'falls', 'drops', 'risk', 'size'],
      answer: ofDrawdowns,
    },
  ],
  [
    ['holdings', 'states'],
    { step: 'Looking at each trader', covers: [...ANY, 'holdings', 'states', 'trades'], answer: ofWork },
  ],
  [['results', 'trades'], RESULTS],
  [['worth', 'value', 'all', 'mood'], ACCOUNT],
];
const KNOWN = TOPICS.flatMap(([, { covers }]) => covers);
const PORTRAITS: Topic = {
  step: 'Reading the results of this trader',
  covers: KNOWN,
  answer: (facts, { named }) => portraits(named, facts),
};
const RISKS: Topic = {
  ...PORTRAITS,
  answer: (facts, { named }) => `${CAN_BE_LOST}\n${portraits(named, facts)}`,
};
const WAITING: Topic = {
  step: 'Looking for traders without a trade',
  covers: [...KNOWN, 'reasons', 'times', 'dealing'],
  answer: ofTheWaiting,
};

/**
 * Answers from the account's own figures; `before` are the questions that came before it. There is no language model
 * here: whoever passes an answer on says so.
 */
export function answerTo(question: string, facts: Facts, before: readonly string[] = []): Answer {
  const { traders } = facts.now;
  if (!traders.length) return { text: 'You have no traders yet, so there are no figures.' };
  const heard = hear(
    question,
    traders.map((state) => ({ name: state.traderName, state })),
    before,
  );
  const named = heard.named.map(({ state }) => state);
  if (heard.isOrder) return { text: named.length ? `${REFUSAL}\n\n${portraits(named, facts)}` : REFUSAL };
  const { period, coins } = heard;
  if (period && !period.days && !period.ago)
    return { text: `I can't tell what was "${period.said}". ${UNTIL_NOW}` };

  const topic = topicOf(heard);
  // What all coins have brought together would only be taken for the result of the one that is asked for.
  const unknownCoins = topic?.isOfCoins || isAbout(heard, 'holdings') ? [] : coins;
  const missed = [...unansweredOf(heard, topic?.covers ?? KNOWN), ...unknownCoins];
  if (!topic || unknownCoins.length || isTooMuch(missed))
    return { text: `${refused(missed)} ${OFFER}`.trim() };
  if (period && period.days !== Infinity && !topic.isOfPeriod) missed.push(period.said);
  const asked = { named, coins, span: spanOf(period, facts.zone) };
  return { step: topic.step, text: besides(missed, topic.answer(facts, asked)) };
}

function topicOf(heard: Heard<unknown>): Topic | undefined {
  const { named, period, isOwn, words } = heard;
  if (isAbout(heard, 'rules') || (isAbout(heard, 'strategies') && !isAbout(heard, 'results', 'quality')))
    return PLANS;
  if (isOfDeals(heard)) return DEALS;
  const topic = TOPICS.find(([matters]) => isAbout(heard, ...matters))?.[1];
  // "My traders?", "This week?", "Which one is worst?"
  const isBare = !unansweredOf(heard, ANY).length && (!!period || words.length > 0);
  const hasTime = !!period && period.days !== Infinity;
  if (hasTime && (topic ? [RESULTS, ACCOUNT].includes(topic) : isBare || named.length)) return RESULTS;
  if (waitsForTrades(heard)) return WAITING;
  if (named.length) return isAbout(heard, 'risk') ? RISKS : PORTRAITS;
  if (isOwn && !words.length) return ACCOUNT; // "How much do I have?"
  return topic ?? (isBare ? RESULTS : undefined);
}

/** "My trades?", "What was the last one?", "My biggest loss?", "What have I made with BTC?" */
function isOfDeals(heard: Heard<unknown>): boolean {
  const isOfOne = heard.words.some(({ word }) => /^trade$/i.test(word));
  const isOfTrades = heard.words.length > 0 && heard.words.every(({ word }) => /^trades?$/i.test(word));
  return (
    isOfTrades ||
    isAbout(heard, 'newest') ||
    (isOfOne && isAbout(heard, 'size', 'quality')) ||
    (isAbout(heard, 'results') && isAbout(heard, 'size') && !isAbout(heard, 'traders')) ||
    (heard.coins.length > 0 && isAbout(heard, 'results', 'trades'))
  );
}

/** "Why hasn't it traded yet?", but not "Why isn't it trading well?" */
function waitsForTrades(heard: Heard<unknown>): boolean {
  const others = unansweredOf(heard, ['reasons', 'times', 'lasting', 'trades', 'traders']);
  const isOnlyOfThat = others.every((word) => /^(?:make|buy(?:s|ing)?)$/i.test(word));
  const isOfNone = heard.isNegated || heard.words.some(({ word }) => /^(?:first|will)$/i.test(word));
  return (
    isOnlyOfThat &&
    isOfNone &&
    isAbout(heard, 'reasons', 'times', 'lasting') &&
    isAbout(heard, 'trades', 'dealing')
  );
}

export function portraits(traders: readonly CopilotTraderState[], facts: Facts): string {
  return points(
    traders.map((trader) => {
      const { pnl, drawdown, balance } = trader;
      const has = balance.total ? ` It has ${amountOf(trader)} now.` : '';
      const results = trader.winLoss.totalTrades
        ? `Since it began, it has closed ${money(pnl.closedFiat)}, with ${won(trader)}, and fell by ${drawdown.maxDrawdown.toFixed(2)}% at most.`
        : 'It has closed no trade yet.';
      return `${workOf(trader, facts)}.${has} ${results}`;
    }),
  );
}

function amountOf({ balance, stakeCurrency }: CopilotTraderState): string {
  const digits = { maximumFractionDigits: isMoney(stakeCurrency) ? 2 : 8 };
  return `${balance.total.toLocaleString('en-US', digits)} ${stakeCurrency}`;
}

function ofWork(facts: Facts): string {
  return points(facts.now.traders.map((trader) => workOf(trader, facts)));
}

function workOf(trader: CopilotTraderState, { traders }: Facts): string {
  const { traderId, running, openTrades } = trader;
  const state = !running ? 'stopped' : traders.get(traderId)?.paused ? 'paused' : 'running';
  const pairs = firstOf(Array.from(new Set(openTrades.pairs))).join(', ');
  const holds = openTrades.count
    ? `holds ${pairs}, with ${money(openTrades.unrealizedPnl)} of profit so far`
    : 'has no open trade';
  return `${nameOf(trader)} is ${state} and ${holds}`;
}

function ofTheWaiting(facts: Facts, { named }: Asked): string {
  if (named.length) return `${BUYS_BY_RULES}\n${portraits(named, facts)}`;
  const rows = facts.now.traders
    .filter(({ running, winLoss, openTrades }) => running && !winLoss.totalTrades && !openTrades.count)
    .map(
      (trader) => nameOf(trader) + (facts.traders.get(trader.traderId)?.paused ? ', which is paused' : ''),
    );
  if (!rows.length) return `${BUYS_BY_RULES} None of yours still waits for its first trade.`;
  return `${BUYS_BY_RULES} The first trade may take hours or days. These still wait for it:\n${points(rows)}`;
}

const CAN_BE_LOST = 'All that a trader has can be lost.';

function ofDrawdowns({ now }: Facts): string {
  const rows = now.traders
    .filter(({ winLoss }) => winLoss.totalTrades)
    .sort((a, b) => b.drawdown.maxDrawdown - a.drawdown.maxDrawdown)
    .map((trader) => `${nameOf(trader)}: ${trader.drawdown.maxDrawdown.toFixed(2)}%`);
  if (!rows.length) return `None of your traders has closed a trade yet, so none has fallen. ${CAN_BE_LOST}`;
  return `This is how far each trader has fallen below its highest value since it began, the deepest fall first. The next fall may be deeper. ${CAN_BE_LOST}\n${points(rows)}`;
}

function ofTheAccount({ now: { account, market, traders } }: Facts): string {
  const { balanceFiat, pnlFiat } = account.simulated;
  const rows = traders
    .filter(({ balance }) => balance.total)
    .map((one) => `${nameOf(one)}: ${amountOf(one)}`);
  const whole = [
    `Your traders hold ${inAll(account.totalBalanceFiat, balanceFiat)} now, with ${inAll(account.totalPnlFiat, pnlFiat)} of profit since they began.`,
    `${account.runningTraderCount} of ${account.traderCount} ${account.runningTraderCount === 1 ? 'is' : 'are'} running.`,
    `The fear and greed index stands at ${market.fearAndGreed.value} (${market.fearAndGreed.classification}).`,
  ].join(' ');
  return `${whole}\n\n${points(rows)}`.trim();
}

function ofPlans({ now, traders }: Facts, { named }: Asked): string {
  return points(
    (named.length ? named : now.traders).map((trader) => {
      const strategy = traders.get(trader.traderId)?.follows;
      return strategy
        ? `${nameOf(trader)} follows **${escapeMarkdown(strategy.name)}**. ${escapeMarkdown(planText(strategy))}`
        : `${nameOf(trader)} has no strategy yet`;
    }),
  );
}

const MOST_DEALS = 5;

/** The trades of a time, a trader or a coin: what they brought together, the best and the worst, and the newest ones. */
function ofDeals({ now, deals, knownSince, zone }: Facts, { named, coins, span }: Asked): string {
  const owners = new Map((named.length ? named : now.traders).map((trader) => [trader.traderId, trader]));
  const found = deals.filter(
    ({ traderId, pair, time }) =>
      owners.has(traderId) &&
      (!coins.length || coins.includes(pair.split('/')[0]!)) &&
      time >= span.from &&
      time < span.to,
  );
  const whose = named.length ? ` of ${firstOf(named.map(nameOf)).join(', ')}` : '';
  const what = `${whose}${coins.length ? ` that bought ${coins.join(' or ')}` : ''}`;
  const time = span.from ? ` ${span.text}` : '';
  if (!found.length) return `I find no trade${what}${time}.`;
  const clock = new Intl.DateTimeFormat('en-US', { dateStyle: 'medium', timeStyle: 'short', timeZone: zone });
  const rowOf = ({ traderId, pair, time, isOpen, profit }: Deal) => {
    const at = clock.format(time);
    const state = isOpen ? `open since ${at}, ${money(profit)} so far` : `closed on ${at}, ${money(profit)}`;
    return `${pair} of ${nameOf(owners.get(traderId)!)}: ${state}`;
  };
  const closed = found.filter(({ isOpen }) => !isOpen).sort((a, b) => b.profit - a.profit);
  const sumOf = (some: readonly Deal[]) => some.reduce((sum, { profit }) => sum + profit, 0);
  const simulated = closed.filter(({ traderId }) => owners.get(traderId)!.dryRun);
  const isPart = [...owners.keys()].some((id) => (knownSince.get(id) ?? 0) > span.from);
  return [
    `The newest trades${what}${time}:\n${points(found.slice(0, MOST_DEALS).map(rowOf))}`,
    ...(closed.length > 1
      ? [
          `In all, ${counted(closed.length, 'closed trade')}${what} brought ${inAll(sumOf(closed), sumOf(simulated))} ${span.text}${isPart ? ', without older ones that I no longer know' : ''}.${found.length > MOST_DEALS ? ` The best and the worst:\n${points([closed[0]!, closed.at(-1)!].map(rowOf))}` : ''}`,
        ]
      : []),
  ].join('\n\n');
}

/** What has come in within a time, or in all, for the named traders or for all of them. */
function ofResults({ now, at, knownSince }: Facts, { named, span }: Asked): string {
  const { from, to } = span;
  // What ended at midnight belongs to the new day.
  const then = from ? at(from - 1) : undefined;
  const end = Date.now() - to < MINUTE ? now : at(to - 1);
  const before = new Map(then?.traders.map((trader) => [trader.traderId, trader]));
  const isKnown = ({ traderId }: CopilotTraderState) =>
    !before.has(traderId) || (knownSince.get(traderId) ?? 0) <= from;
  const time = before.size || end !== now ? span.text : 'since they began';
  const ids = new Set(named.map(({ traderId }) => traderId));
  const rows = end.traders
    .filter(({ traderId }) => !ids.size || ids.has(traderId))
    .map((trader) => {
      const { pnl, winLoss } = before.get(trader.traderId) ?? NOTHING;
      const profit = trader.pnl.closedFiat - pnl.closedFiat;
      const trades = trader.winLoss.totalTrades - winLoss.totalTrades;
      return { trader, profit, trades, wins: trader.winLoss.winningTrades - winLoss.winningTrades };
    })
    .filter(({ trader, trades }) => trader.running || trades || named.length)
    .sort((a, b) => b.profit - a.profit)
    .map(({ trader, profit, trades, wins }) => {
      if (!isKnown(trader)) return `${nameOf(trader)} has traded too often for me to look back that far`;
      return `${nameOf(trader)}: ${trades ? `${money(profit)}, ${wins} of ${trades} trades won` : 'no trade closed'}`;
    });
  if (named.length) return `Closed profits ${time}:\n${points(rows)}`;
  const total = end.account.totalPnlFiat - (then?.account.totalPnlFiat ?? 0);
  const simulated = end.account.simulated.pnlFiat - (then?.account.simulated.pnlFiat ?? 0);
  return [
    ...(end.traders.every(isKnown)
      ? [`Your traders have made ${inAll(total, simulated)} ${time}, open trades included.`]
      : []),
    rows.length
      ? `Closed profits ${time}, the best first:\n${points(rows)}`
      : end === now
        ? 'None of your traders is running.'
        : 'None of them closed a trade then.',
  ].join(' ');
}

const NOTHING = { pnl: { closedFiat: 0 }, winLoss: { totalTrades: 0, winningTrades: 0 } };

/** A sum never hides how much of it is real. */
function inAll(total: number, simulated: number): string {
  if (!simulated) return `**${money(total)}**`;
  return `${money(total)} (**${money(total - simulated)} real**, ${money(simulated)} simulated)`;
}

export function money(value: number): string {
  // A loss that rounds to nothing has no minus.
  return value.toLocaleString('en-US', { style: 'currency', currency: 'USD', signDisplay: 'negative' });
}

function points(rows: readonly string[]): string {
  return listed(rows, { mark: '-' });
}

function nameOf({ traderName, dryRun }: CopilotTraderState): string {
  return `**${escapeMarkdown(traderName)}**${dryRun ? ' (dry run)' : ''}`;
}

function won({ winLoss }: CopilotTraderState): string {
  return `${winLoss.winningTrades} of ${winLoss.totalTrades} trades won`;
}
