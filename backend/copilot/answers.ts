import type { CopilotTraderState } from '../../src/records/copilot.ts';
import { listed } from '../core/words.ts';
import { ranked, type Assessment } from './assessment.ts';
import { money, SIMULATED } from './supervisor.ts';

export interface Answer {
  /** What the copilot says while it looks things up. */
  steps: string[];
  text: string;
}

interface Facts {
  now: Assessment;
  dayAgo: Assessment;
  weekAgo: Assessment;
  /** The ids of the traders that look after what is open, and buy nothing. */
  paused?: ReadonlySet<string>;
  /** The newest snapshot's id, if there is one. */
  snapshotId?: string | undefined;
}

const READING = 'Reading the question';

const TOPICS: readonly [words: RegExp, step: string, answer: (facts: Facts) => string][] = [
  [
    /\b(no|not|never|first|\w+n['’]t)\b.*\b(trade[ds]?|trading|buy|bought)\b/i,
    'Looking for traders without a trade',
    ofTheWaiting,
  ],
  [
    /\bweeks?\b|compare/i,
    'Comparing today with seven days ago',
    ({ now, weekAgo }) => since('Over the last seven days', weekAgo, now),
  ],
  [
    /\btoday\b|\bday\b|24 hours/i,
    'Comparing now with yesterday',
    ({ now, dayAgo }) => since('Over the last 24 hours', dayAgo, now),
  ],
  [/drawdown|risk|fall/i, 'Looking at how far each trader fell', ofDrawdowns],
  [/health|summar|portfolio|balance/i, 'Adding up the account', ofTheAccount],
  [/perform|profit|pnl|gain|trader/i, 'Reading the results of each trader', ofResults],
];

/** Answers from the account's own figures: there is no language model here, and each answer says so. */
export function answerTo(question: string, facts: Facts): Answer {
  const [step, text] = replyTo(question, facts);
  const more = facts.snapshotId ? [`[Open the latest snapshot](/copilot/snapshot/${facts.snapshotId})`] : [];
  return { steps: [step], text: [text, ...more, `*${SIMULATED}*`].join('\n\n') };
}

function replyTo(question: string, facts: Facts): [step: string, text: string] {
  const { traders } = facts.now;
  if (!traders.length) return [READING, 'You have no traders yet, so there are no figures.'];
  const named = traders.filter(({ traderName }) => question.includes(traderName));
  if (named.length)
    return ['Reading the results of this trader', points(named.map((trader) => inFull(trader, facts)))];
  const topic = TOPICS.find(([words]) => words.test(question));
  if (topic) return [topic[1], topic[2](facts)];
  return [
    READING,
    'I can tell you about the **results** of your traders, their **drawdowns**, the **health** of your account and how the last **week** went.',
  ];
}

function inFull(trader: CopilotTraderState, { paused }: Facts): string {
  const { running, pnl, openTrades, drawdown } = trader;
  const state = !running ? 'stopped' : paused?.has(trader.traderId) ? 'paused' : 'running';
  return [
    `${nameOf(trader)} is ${state}. It has closed ${money(pnl.closedFiat)}, with ${won(trader)}`,
    `has ${openTrades.count} open at ${money(openTrades.unrealizedPnl)}`,
    `and fell by ${drawdown.maxDrawdown.toFixed(2)}% at most.`,
  ].join(', ');
}

function ofResults({ now }: Facts): string {
  const rows = ranked(now.traders)
    .reverse()
    .map((trader) => `${nameOf(trader)}: ${money(trader.pnl.closedFiat)}, ${won(trader)}`);
  if (!rows.length) return 'None of your traders is running.';
  return `Closed profits of your running traders since they began, the best first:\n${points(rows)}`;
}

function ofTheWaiting({ now, paused }: Facts): string {
  const rows = now.traders
    .filter(({ running, winLoss, openTrades }) => running && !winLoss.totalTrades && !openTrades.count)
    .map((trader) => nameOf(trader) + (paused?.has(trader.traderId) ? ', which is paused' : ''));
  const rule = "A running trader buys once the buy rules of its strategy are true and the sell rules aren't.";
  if (!rows.length) return `${rule} None of yours still waits for its first trade.`;
  return `${rule} The first trade may take hours or days. These still wait for it:\n${points(rows)}`;
}

function ofDrawdowns({ now }: Facts): string {
  const rows = now.traders
    .filter(({ winLoss }) => winLoss.totalTrades)
    .sort((a, b) => b.drawdown.maxDrawdown - a.drawdown.maxDrawdown)
    .map((trader) => `${nameOf(trader)}: ${trader.drawdown.maxDrawdown.toFixed(2)}%`);
  if (!rows.length) return 'None of your traders has closed a trade yet, so none has fallen.';
  return `The furthest that each trader fell below its highest value:\n${points(rows)}`;
}

function points(rows: readonly string[]): string {
  return listed(rows, { mark: '-' });
}

function ofTheAccount({ now: { account, market } }: Facts): string {
  const { balanceFiat, pnlFiat } = account.simulated;
  return [
    `Your traders hold **${money(account.totalBalanceFiat)}**, with **${money(account.totalPnlFiat)}** of profit.`,
    ...(balanceFiat ? [`Of that, ${money(balanceFiat)} and ${money(pnlFiat)} are simulated.`] : []),
    `${account.runningTraderCount} of ${account.traderCount} are running; the account's largest fall was ${account.combinedDrawdownPct.toFixed(2)}%.`,
    `The fear and greed index stands at ${market.fearAndGreed.value} (${market.fearAndGreed.classification}).`,
  ].join(' ');
}

function since(span: string, then: Assessment, now: Assessment): string {
  const before = new Map(then.traders.map((trader) => [trader.traderId, trader]));
  const rows = now.traders
    .filter(({ running }) => running)
    .map((trader) => {
      const change = trader.pnl.closedFiat - (before.get(trader.traderId)?.pnl.closedFiat ?? 0);
      return `${nameOf(trader)}: ${money(change)}`;
    });
  const total = now.account.totalPnlFiat - then.account.totalPnlFiat;
  const simulated = now.account.simulated.pnlFiat - then.account.simulated.pnlFiat;
  const sum = `${span} your profit, open trades included, changed by **${money(total)}**${simulated ? `, of which ${money(simulated)} are simulated` : ''}.`;
  if (!rows.length) return `${sum} None of your traders is running.`;
  return `${sum} Closed profits of each running trader:\n${points(rows)}`;
}

function nameOf({ traderName, dryRun }: CopilotTraderState): string {
  return `**${traderName}**${dryRun ? ' (dry run)' : ''}`;
}

function won({ winLoss }: CopilotTraderState): string {
  return `${winLoss.winningTrades} of ${winLoss.totalTrades} trades won`;
}
