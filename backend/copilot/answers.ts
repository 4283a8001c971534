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
import type { StoredTrader } from '../traders/traders.ts';
import { assess, type Assessment } from './assessment.ts';
import { money, SIMULATED } from './supervisor.ts';

export interface Answer {
  /** What the copilot says while it looks things up. */
  steps: string[];
  text: string;
}

interface Facts {
  now: Assessment;
  /** How the account stood so many days ago. */
  ago: (days: number) => Assessment;
  /** Since when all trades of a trader are known, where that isn't since it began. */
  knownSince: ReadonlyMap<string, number>;
  /** The ids of the traders that look after what is open, and buy nothing. */
  paused?: ReadonlySet<string>;
  /** The newest snapshot's id, if there is one. */
  snapshotId?: string | undefined;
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

const READING = 'Reading the question';
const READS_ONLY =
  'I only read figures, and have changed nothing. You start, pause and stop a trader in its own menu, and make new strategies under **Optimize**.';
const OFFER =
  'I can tell you about the **results** of your traders, today or over some days, their **drawdowns**, what they **hold**, and the **health** of your account.';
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

/** Answers from the account's own figures: there is no language model here, and each answer says so. */
export function answerTo(question: string, facts: Facts): Answer {
  const [step, text] = replyTo(question, facts);
  const more = facts.snapshotId ? [`[Open the latest snapshot](/copilot/snapshot/${facts.snapshotId})`] : [];
  return { steps: [step], text: [text, ...more, `*${SIMULATED}*`].join('\n\n') };
}

/** What is looked at for a text, and what there is to say to it. */
export function replyTo(text: string, facts: Facts): [step: string, text: string] {
  const { traders } = facts.now;
  if (!traders.length) return [READING, 'You have no traders yet, so there are no figures.'];
  const heard = hear(
    text,
    traders.map((state) => ({ name: state.traderName, state })),
  );
  const named = heard.named.map(({ state }) => state);
  if (heard.isOrder)
    return [READING, named.length ? `${READS_ONLY}\n\n${portraits(named, facts)}` : READS_ONLY];
  const { period, coins } = heard;
  if (period && !period.days) return [READING, `I can't tell what was "${period.said}". ${UNTIL_NOW}`];

  const topic = topicOf(heard, named);
  const missed = [
    ...unansweredOf(heard, topic?.covers ?? KNOWN),
    ...(isAbout(heard, 'holdings') ? [] : coins),
  ];
  if (!topic || isTooMuch(missed)) return [READING, `${admitted(missed)} ${OFFER}`.trim()];
  if (period && Number.isFinite(period.days) && !topic.isOfPeriod) missed.push(period.said);
  const answer = topic.answer(facts);
  return [topic.step, missed.length ? `${admitted(missed)} This is what I know:\n\n${answer}` : answer];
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
  const others = unansweredOf(heard, ['reasons', 'lasting', 'trades', 'dealing', 'traders']);
  const isOnlyOfThat = others.every((word) => word === 'make');
  const isOfNone = heard.isNegated || heard.words.some(({ word }) => /^first$/i.test(word));
  return (
    isOnlyOfThat && isOfNone && isAbout(heard, 'reasons', 'lasting') && isAbout(heard, 'trades', 'dealing')
  );
}

function portraits(traders: readonly CopilotTraderState[], facts: Facts): string {
  return points(
    traders.map((trader) => {
      const { pnl, drawdown, balance, stakeCurrency } = trader;
      const has = balance.total
        ? ` It has ${balance.total.toLocaleString('en-US', { maximumFractionDigits: isMoney(stakeCurrency) ? 2 : 8 })} ${stakeCurrency} now.`
        : '';
      return `${workOf(trader, facts)}.${has} Since it began, it has closed ${money(pnl.closedFiat)}, with ${won(trader)}, and fell by ${drawdown.maxDrawdown.toFixed(2)}% at most.`;
    }),
  );
}

function ofWork(facts: Facts): string {
  return points(facts.now.traders.map((trader) => workOf(trader, facts)));
}

function workOf(trader: CopilotTraderState, { paused }: Facts): string {
  const { traderId, running, openTrades } = trader;
  const state = !running ? 'stopped' : paused?.has(traderId) ? 'paused' : 'running';
  const pairs = firstOf(Array.from(new Set(openTrades.pairs))).join(', ');
  const holds = openTrades.count
    ? `holds ${pairs}, with ${money(openTrades.unrealizedPnl)} of profit so far`
    : 'holds nothing';
  return `${nameOf(trader)} is ${state} and ${holds}`;
}

function ofTheWaiting({ now, paused }: Facts): string {
  const rows = now.traders
    .filter(({ running, winLoss, openTrades }) => running && !winLoss.totalTrades && !openTrades.count)
    .map((trader) => nameOf(trader) + (paused?.has(trader.traderId) ? ', which is paused' : ''));
  if (!rows.length) return `${BUYS_BY_RULES} None of yours still waits for its first trade.`;
  return `${BUYS_BY_RULES} The first trade may take hours or days. These still wait for it:\n${points(rows)}`;
}

function ofDrawdowns({ now }: Facts): string {
  const rows = now.traders
    .filter(({ winLoss }) => winLoss.totalTrades)
    .sort((a, b) => b.drawdown.maxDrawdown - a.drawdown.maxDrawdown)
    .map((trader) => `${nameOf(trader)}: ${trader.drawdown.maxDrawdown.toFixed(2)}%`);
  if (!rows.length) return 'None of your traders has closed a trade yet, so none has fallen.';
  const whole = `Your account has fallen by ${now.account.combinedDrawdownPct.toFixed(2)}% at most.`;
  return `${whole} The furthest that each trader fell below its highest value since it began, the deepest fall first:\n${points(rows)}`;
}

function ofTheAccount({ now: { account, market } }: Facts): string {
  const { balanceFiat, pnlFiat } = account.simulated;
  return [
    `Your traders hold **${money(account.totalBalanceFiat)}** now, with **${money(account.totalPnlFiat)}** of profit since they began.`,
    ...(balanceFiat ? [`Of that, ${money(balanceFiat)} and ${money(pnlFiat)} are simulated.`] : []),
    `${account.runningTraderCount} of ${account.traderCount} are running; the account's largest fall was ${account.combinedDrawdownPct.toFixed(2)}%.`,
    `The fear and greed index stands at ${market.fearAndGreed.value} (${market.fearAndGreed.classification}).`,
  ].join(' ');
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
  const part = simulated ? `, of which ${money(simulated)} are simulated` : '';
  return [
    ...(now.traders.every(isKnown)
      ? [`Your traders have made **${money(total)}** ${span}, open trades included${part}.`]
      : []),
    rows.length
      ? `Closed profits ${span}, the best first:\n${points(rows)}`
      : 'None of your traders is running.',
  ].join(' ');
}

const NOTHING = { pnl: { closedFiat: 0 }, winLoss: { totalTrades: 0, winningTrades: 0 } };

function points(rows: readonly string[]): string {
  return listed(rows, { mark: '-' });
}

function nameOf({ traderName, dryRun }: CopilotTraderState): string {
  return `**${escapeMarkdown(traderName)}**${dryRun ? ' (dry run)' : ''}`;
}

function won({ winLoss }: CopilotTraderState): string {
  return `${winLoss.winningTrades} of ${winLoss.totalTrades} trades won`;
}
