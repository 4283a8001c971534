import type { CopilotTraderState } from '../../src/records/copilot.ts';
import { DAY } from '../../src/records/time.ts';
import { closedTradesOf } from '../../src/records/trader.ts';
import { escapeMarkdown } from '../core/markup.ts';
import { counted, firstOf, listed } from '../core/words.ts';
import {
  admitted,
  hear,
  isAbout,
  isTooMuch,
  unansweredOf,
  type Heard,
  type Matter,
} from '../world/hearing.ts';
import { isMoney } from '../world/market.ts';
import { assess, type Assessment } from './assessment.ts';
import type { StoredTrader } from './bots.ts';

export interface Answer {
  /** What is looked at for it; missing where it holds no figures. */
  step?: string;
  /** In Markdown. */
  text: string;
}

interface Facts {
  now: Assessment;
  /** How the account stood so many days ago. */
  ago: (days: number) => Assessment;
  /** Since when all trades of a trader are known, where that isn't since it began. */
  knownSince: ReadonlyMap<string, number>;
  /** The ids of the traders that look after what is open, and buy nothing. */
  paused: ReadonlySet<string>;
}

export function factsOf(traders: readonly StoredTrader[]): Facts {
  const knownSince = traders.flatMap((trader): [string, number][] => {
    const closed = closedTradesOf(trader).map(({ close_timestamp = 0 }) => close_timestamp);
    const isWhole = closed.length >= (trader.performance?.closed_trade_count ?? 0);
    return isWhole ? [] : [[trader._id, Math.min(...closed)]];
  });
  return {
    now: assess(traders),
    ago: (days) => assess(traders, Math.max(0, Date.now() - days * DAY)),
    knownSince: new Map(knownSince),
    paused: new Set(traders.filter(({ paused }) => paused).map(({ _id }) => _id)),
  };
}

interface Topic {
  step: string;
  /** What else than these a question is about has no answer. */
  covers: readonly Matter[];
  answer: (facts: Facts) => string;
  /** Whether the answer is of the time that the question names. */
  isOfPeriod?: true;
}

const IN_MENUS = 'You start, pause and stop a trader in its own menu.';
export const READS_ONLY = `I only read figures, and have changed nothing. ${IN_MENUS}`;
const REFUSAL = `${READS_ONLY} You make new strategies under **Optimize**.`;
const OFFER = `I can tell you about the **results** of your traders, today or over some days, their **drawdowns**, what they **hold**, and the **health** of your account. ${IN_MENUS}`;
const UNTIL_NOW = 'I know times that reach until now, such as "today", "this week" or "the last 30 days".';
const BUYS_BY_RULES =
  "A running trader buys once the buy rules of its strategy are true and the sell rules aren't.";

/** Such words fit every answer, since each lists the traders, the best first, and says which of them are dry runs. */
const ANY: readonly Matter[] = ['traders', 'all', 'kinds', 'manner', 'quality', 'lasting'];
const RESULTS: Topic = {
  step: 'Reading the results of each trader',
  covers: [...ANY, 'results', 'trades', 'health'],
  answer: (facts) => since(Infinity, [], facts),
  isOfPeriod: true,
};
/** Without a name or a time, a question is about the first of these that one of its words belongs to. */
const TOPICS: readonly (readonly [words: readonly Matter[], topic: Topic])[] = [
  [
    ['falls', 'risk'],
    {
      step: 'Looking at how far each trader fell',
      covers: [...ANY, 'falls', 'risk', 'size'],
      answer: ofDrawdowns,
    },
  ],
  [
    ['holdings', 'states'],
    { step: 'Looking at each trader', covers: [...ANY, 'holdings', 'states', 'trades'], answer: ofWork },
  ],
  [['results', 'trades'], RESULTS],
  [
    ['health', 'worth', 'value', 'all'],
    { step: 'Adding up the account', covers: [...ANY, 'health', 'worth', 'value'], answer: ofTheAccount },
  ],
];
const KNOWN = TOPICS.flatMap(([, { covers }]) => covers);

/** Answers from the account's own figures. There is no language model here: whoever passes an answer on says so. */
export function answerTo(question: string, facts: Facts): Answer {
  const { traders } = facts.now;
  if (!traders.length) return { text: 'You have no traders yet, so there are no figures.' };
  const heard = hear(
    question,
    traders.map((state) => ({ name: state.traderName, state })),
  );
  const named = heard.named.map(({ state }) => state);
  if (heard.isOrder) return { text: named.length ? `${REFUSAL}\n\n${portraits(named, facts)}` : REFUSAL };
  const { period, coins } = heard;
  if (period && !period.days) return { text: `I can't tell what was "${period.said}". ${UNTIL_NOW}` };

  const topic = topicOf(heard, named);
  // What all coins have brought together would only be taken for the result of the one that is asked for.
  const unknownCoins = isAbout(heard, 'holdings') ? [] : coins;
  const missed = [...unansweredOf(heard, topic?.covers ?? KNOWN), ...unknownCoins];
  if (!topic || unknownCoins.length || isTooMuch(missed))
    return { text: `${admitted(missed) || 'I only read figures.'} ${OFFER}` };
  if (period && Number.isFinite(period.days) && !topic.isOfPeriod) missed.push(period.said);
  const answer = topic.answer(facts);
  return {
    step: topic.step,
    text: missed.length ? `${admitted(missed)} This is what I know:\n\n${answer}` : answer,
  };
}

function topicOf(heard: Heard<unknown>, named: readonly CopilotTraderState[]): Topic | undefined {
  const days = heard.period?.days ?? Infinity;
  // "My traders?", "This week?"
  const isBare = !unansweredOf(heard, ANY).length && (!!heard.period || isAbout(heard, 'traders'));
  const isOfResults =
    isBare || named.length || isAbout(heard, 'results', 'trades', 'traders', 'all', 'health');
  if (Number.isFinite(days) && isOfResults && !isAbout(heard, 'falls', 'risk', 'holdings', 'states'))
    return { ...RESULTS, answer: (facts) => since(days, named, facts) };
  const waits = waitsForTrades(heard);
  if (named.length)
    return {
      step: 'Reading the results of this trader',
      covers: waits ? [...KNOWN, 'reasons'] : KNOWN,
      answer: (facts) => `${waits ? `${BUYS_BY_RULES}\n` : ''}${portraits(named, facts)}`,
    };
  if (waits)
    return {
      step: 'Looking for traders without a trade',
      covers: [...KNOWN, 'reasons'],
      answer: ofTheWaiting,
    };
  const topic = TOPICS.find(([words]) => isAbout(heard, ...words))?.[1];
  return topic ?? (isBare ? RESULTS : undefined);
}

/** "Why hasn't it traded yet?", but not "Why isn't it trading well?" */
function waitsForTrades(heard: Heard<unknown>): boolean {
  const others = unansweredOf(heard, ['reasons', 'lasting', 'trades', 'traders']);
  const isOnlyOfThat = others.every((word) => /^(?:make|buy(?:s|ing)?)$/i.test(word));
  const isOfNone = heard.isNegated || heard.words.some(({ word }) => /^first$/i.test(word));
  return (
    isOnlyOfThat && isOfNone && isAbout(heard, 'reasons', 'lasting') && isAbout(heard, 'trades', 'dealing')
  );
}

export function portraits(traders: readonly CopilotTraderState[], facts: Facts): string {
  return points(
    traders.map((trader) => {
      const { pnl, drawdown, balance } = trader;
      const has = balance.total ? ` It has ${amountOf(trader)} now.` : '';
      return `${workOf(trader, facts)}.${has} Since it began, it has closed ${money(pnl.closedFiat)}, with ${won(trader)}, and fell by ${drawdown.maxDrawdown.toFixed(2)}% at most.`;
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

function workOf(trader: CopilotTraderState, { paused }: Facts): string {
  const { traderId, running, openTrades } = trader;
  const state = !running ? 'stopped' : paused.has(traderId) ? 'paused' : 'running';
  const pairs = firstOf(Array.from(new Set(openTrades.pairs))).join(', ');
  const holds = openTrades.count
    ? `holds ${pairs}, with ${money(openTrades.unrealizedPnl)} of profit so far`
    : 'has no open trade';
  return `${nameOf(trader)} is ${state} and ${holds}`;
}

function ofTheWaiting({ now, paused }: Facts): string {
  const rows = now.traders
    .filter(({ running, winLoss, openTrades }) => running && !winLoss.totalTrades && !openTrades.count)
    .map((trader) => nameOf(trader) + (paused.has(trader.traderId) ? ', which is paused' : ''));
  if (!rows.length) return `${BUYS_BY_RULES} None of yours still waits for its first trade.`;
  return `${BUYS_BY_RULES} The first trade may take hours or days. These still wait for it:\n${points(rows)}`;
}

function ofDrawdowns({ now }: Facts): string {
  const rows = now.traders
    .filter(({ winLoss }) => winLoss.totalTrades)
    .sort((a, b) => b.drawdown.maxDrawdown - a.drawdown.maxDrawdown)
    .map((trader) => `${nameOf(trader)}: ${trader.drawdown.maxDrawdown.toFixed(2)}%`);
  if (!rows.length) return 'None of your traders has closed a trade yet, so none has fallen.';
  return `This is how far each trader has fallen below its highest value since it began, the deepest fall first. The next fall may be deeper: what a trader has can be lost.\n${points(rows)}`;
}

function ofTheAccount({ now: { account, market, traders } }: Facts): string {
  const { balanceFiat, pnlFiat } = account.simulated;
  const rows = traders
    .filter(({ balance }) => balance.total)
    .map((one) => `${nameOf(one)}: ${amountOf(one)}`);
  const whole = [
    `Your traders hold ${inAll(account.totalBalanceFiat, balanceFiat)} now, with ${inAll(account.totalPnlFiat, pnlFiat)} of profit since they began.`,
    `${account.runningTraderCount} of ${account.traderCount} are running.`,
    `The fear and greed index stands at ${market.fearAndGreed.value} (${market.fearAndGreed.classification}).`,
  ].join(' ');
  return `${whole}\n\n${points(rows)}`.trim();
}

/** What has come in within so many days until now, or in all, for the named traders or for all of them. */
function since(days: number, named: readonly CopilotTraderState[], { now, ago, knownSince }: Facts): string {
  const then = Number.isFinite(days) ? ago(days) : undefined;
  const before = new Map(then?.traders.map((trader) => [trader.traderId, trader]));
  const isKnown = ({ traderId }: CopilotTraderState) =>
    !before.has(traderId) || (knownSince.get(traderId) ?? 0) <= Date.parse(then!.timestamp);
  const time = days > 1 ? counted(days, 'day') : counted(Math.round(24 * days), 'hour');
  const span = before.size ? `over the last ${time}` : 'since they began';
  const rows = (named.length ? named : now.traders)
    .map((trader) => {
      const { pnl, winLoss } = before.get(trader.traderId) ?? NOTHING;
      const profit = trader.pnl.closedFiat - pnl.closedFiat;
      const trades = trader.winLoss.totalTrades - winLoss.totalTrades;
      return { trader, profit, trades, wins: trader.winLoss.winningTrades - winLoss.winningTrades };
    })
    .filter(({ trader, trades }) => trader.running || trades || named.length)
    .sort((a, b) => b.profit - a.profit)
    .map(({ trader, profit, trades, wins }) =>
      isKnown(trader)
        ? `${nameOf(trader)}: ${money(profit)}, ${wins} of ${trades} trades won`
        : `${nameOf(trader)} has traded too often for me to look back that far`,
    );
  if (named.length) return `Closed profits ${span}:\n${points(rows)}`;
  const total = now.account.totalPnlFiat - (then?.account.totalPnlFiat ?? 0);
  const simulated = now.account.simulated.pnlFiat - (then?.account.simulated.pnlFiat ?? 0);
  return [
    ...(now.traders.every(isKnown)
      ? [`Your traders have made ${inAll(total, simulated)} ${span}, open trades included.`]
      : []),
    rows.length
      ? `Closed profits ${span}, the best first:\n${points(rows)}`
      : 'None of your traders is running.',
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
