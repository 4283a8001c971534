import type { CopilotTraderState } from '../../src/records/copilot.ts';
import { escapeMarkdown } from '../core/markup.ts';
import { counted, firstOf, listed } from '../core/words.ts';
import { planText } from '../strategies/strategies.ts';
import {
  besides,
  hear,
  isAbout,
  isTooMuch,
  questionsIn,
  refused,
  unansweredOf,
  type Heard,
  type Matter,
  type Period,
} from '../world/hearing.ts';
import { isMoney } from '../world/market.ts';
import { rateOf } from './assessment.ts';
import { resultOf, timeOf, type Deal, type Facts, type Result } from './facts.ts';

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
  period: Partial<Period>;
  /** How an answer calls it. */
  time: string;
  /** Which of the two times of a trade counts; without, it is whether the trade was open then. */
  by: 'bought' | 'sold' | undefined;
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
const TIMES = 'I know whole days, weeks, months and years, and times such as "the last 30 days".';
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
  covers: ['traders', 'all', 'kinds', 'rules', 'strategies', 'times', 'newest', 'reasons'],
  answer: ofPlans,
  isOfCoins: true,
};
const DEALS: Topic = {
  step: 'Reading the newest trades',
  covers: [...ANY, 'newest', 'trades', 'results', 'size', 'dealing', 'times', 'holdings'],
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
    facts.zone,
  );
  const named = heard.named.map(({ state }) => state);
  if (heard.hasOrder) {
    const asked = questionsIn(question);
    const { step, text } = asked ? answerTo(asked, facts, before) : { text: portraits(named, facts) };
    return { ...(step && { step }), text: `${REFUSAL}\n\n${text}`.trim() };
  }
  const { coins } = heard;
  const period: Partial<Period> = heard.period ?? {};
  if (period.said && !period.to) return { text: `I can't tell what was "${period.said}". ${TIMES}` };

  const bank = (named.length ? named : traders).filter(({ stakeCurrency }) => coins.includes(stakeCurrency));
  const found = topicOf(heard);
  const isOfBank = bank.length > 0 && !found?.isOfCoins;
  const topic = isOfBank ? PORTRAITS : found;
  // What all coins have brought together would only be taken for the result of the one that is asked for.
  const unknownCoins = isOfBank || topic?.isOfCoins || isAbout(heard, 'holdings') ? [] : coins;
  const [by, ...others] = (['bought', 'sold'] as const).filter((one) => says(heard, one));
  const missed = [
    ...unansweredOf(heard, topic?.covers ?? KNOWN).filter((word) => by !== 'sold' || !/^why$/i.test(word)),
    ...unknownCoins,
  ];
  if (!topic || unknownCoins.length || isTooMuch(missed))
    return { text: `${refused(missed)} ${OFFER}`.trim() };
  if (period.said && period.from && !topic.isOfPeriod) missed.push(period.said);
  const asked = {
    named: isOfBank ? bank : named,
    coins,
    period,
    time: timeOf(period, facts.zone),
    by: others.length ? undefined : by,
  };
  return { step: topic.step, text: besides(missed, topic.answer(facts, asked)) };
}

function says({ words }: Heard<unknown>, said: string): boolean {
  return words.some(({ word }) => word.toLowerCase() === said);
}

function topicOf(heard: Heard<unknown>): Topic | undefined {
  const { named, period, isOwn, words } = heard;
  const isOfPlans = isAbout(heard, 'rules') || (says(heard, 'why') && says(heard, 'bought'));
  if (isOfPlans || (isAbout(heard, 'strategies') && !isAbout(heard, 'results', 'quality'))) return PLANS;
  if (isOfDeals(heard)) return DEALS;
  const topic = TOPICS.find(([matters]) => isAbout(heard, ...matters))?.[1];
  // "My traders?", "This week?", "Which one is worst?"
  const isBare = !unansweredOf(heard, ANY).length && (!!period || words.length > 0);
  const hasTime = !!period?.from;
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
    says(heard, 'losses') ||
    (isOfOne && isAbout(heard, 'size', 'quality')) ||
    (isAbout(heard, 'results') && isAbout(heard, 'size') && !isAbout(heard, 'traders')) ||
    (heard.coins.length > 0 && isAbout(heard, 'results', 'trades', 'manner'))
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
        ? `Since it began, it has closed ${earned(trader, pnl.closedFiat, facts)}, with ${won(trader)}, and by those it fell by ${drawdown.maxDrawdown.toFixed(2)}% at most.`
        : 'It has closed no trade yet.';
      return `${workOf(trader, facts)}.${has} ${results}`;
    }),
  );
}

function amountOf({ balance, stakeCurrency }: CopilotTraderState): string {
  return inStake(balance.total, stakeCurrency);
}

function inStake(amount: number, currency: string): string {
  return `${amount.toLocaleString('en-US', { maximumFractionDigits: isMoney(currency) ? 2 : 8 })} ${currency}`;
}

/** In dollars, and in the coin that a trader is to make more of. */
function earned(
  { traderId, stakeCurrency }: CopilotTraderState,
  dollars: number,
  { traders }: Facts,
): string {
  if (isMoney(stakeCurrency) || !stakeCurrency) return money(dollars);
  const amount = Number((dollars / rateOf(traders.get(traderId)!)).toPrecision(4));
  return `${money(dollars)} (${inStake(amount, stakeCurrency)})`;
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
  return `This is how far each trader has fallen below its highest value since it began, by its closed trades, the deepest fall first: with open ones it may be deeper. The next fall may be deeper. ${CAN_BE_LOST}\n${points(rows)}`;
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
const WAYS: Readonly<Record<string, string>> = {
  roi: ' at its profit target',
  stop_loss: ' by its stop-loss',
  trailing_stop_loss: ' by its trailing stop',
  exit_signal: ' by its sell rules',
  force_exit: ' by hand',
};

/** The trades of a time, a trader or a coin: the newest ones, and what all of them have brought. */
function ofDeals(facts: Facts, { named, coins, period, time, by }: Asked): string {
  const { from = 0, to = Infinity } = period;
  const owners = new Map((named.length ? named : facts.now.traders).map((one) => [one.traderId, one]));
  const deals = facts.deals.filter(
    ({ traderId, pair }) => owners.has(traderId) && (!coins.length || coins.includes(pair.split('/')[0]!)),
  );
  const endOf = ({ sold = Infinity }: Deal) => sold;
  const found = deals
    .filter(
      (deal) => (by === 'sold' || deal.bought < to) && (by === 'bought' ? deal.bought : endOf(deal)) >= from,
    )
    .filter((deal) => by !== 'sold' || endOf(deal) < to)
    .sort((a, b) => (by === 'bought' ? b.bought - a.bought : (b.sold ?? b.bought) - (a.sold ?? a.bought)));
  const whose = named.length ? ` of ${firstOf(named.map(nameOf)).join(', ')}` : '';
  const what = `${whose}${coins.length ? ` that bought ${coins.join(' or ')}` : ''}`;
  const when = from ? ` ${time}` : '';

  const clock = new Intl.DateTimeFormat('en-US', {
    dateStyle: 'medium',
    timeStyle: 'short',
    timeZone: facts.zone,
  });
  const rowOf = ({ traderId, pair, bought, sold, reason = '', broughtAt }: Deal) => {
    const begun = clock.format(bought);
    const state = sold
      ? `closed on ${clock.format(sold)}${WAYS[reason] ?? ''}, ${money(broughtAt(sold))}, bought on ${begun}`
      : `open since ${begun}, ${money(broughtAt(Date.now()))} so far`;
    return `${pair} of ${nameOf(owners.get(traderId)!)}: ${state}`;
  };
  const all = resultOf(deals, period);
  const dry = resultOf(
    deals.filter(({ traderId }) => owners.get(traderId)!.dryRun),
    period,
  );
  const isPart = [...owners.keys()].some((id) => (facts.knownSince.get(id) ?? 0) > from);
  const ended = found
    .filter((deal) => endOf(deal) < to)
    .sort((a, b) => b.broughtAt(b.sold!) - a.broughtAt(a.sold!));
  const bank = [...owners.values()].filter(({ stakeCurrency }) => coins.includes(stakeCurrency));
  return (
    [
      ...(found.length
        ? [`The newest trades${what}${when}:\n${points(found.slice(0, MOST_DEALS).map(rowOf))}`]
        : []),
      ...(all.count > 1
        ? [
            `In all, ${counted(all.count, 'closed trade')}${what} brought ${inAll(all.closed, dry.closed)} ${time}${isPart ? ', without older ones that I no longer know' : ''}.${all.lost ? ` Losses alone: ${inAll(all.lost, dry.lost)}.` : ''}`,
          ]
        : []),
      ...(from && money(all.total) !== money(all.closed)
        ? [`With the change of open trades, it is ${inAll(all.total, dry.total)} ${time}.`]
        : []),
      ...(found.length > MOST_DEALS && ended.length > 1
        ? [`The best and the worst:\n${points([ended[0]!, ended.at(-1)!].map(rowOf))}`]
        : []),
      ...(bank.length
        ? [
            `${coins.join(' or ')} is what these trade with:\n${points(bank.map((one) => `${rowIn(one, facts, period)}. It has ${amountOf(one)} now`))}`,
          ]
        : []),
    ].join('\n\n') || `I find no trade${what}${when}.`
  );
}

/** What a trader has brought within a time, as far back as its trades are known. */
function resultIn(
  { traderId, pnl, openTrades, winLoss }: CopilotTraderState,
  facts: Facts,
  period: Partial<Period>,
): Result {
  const { closedFiat: closed } = pnl;
  const { totalTrades: count, winningTrades: wins } = winLoss;
  if (!period.from) return { total: closed + openTrades.unrealizedPnl, closed, count, wins, lost: 0 };
  const from = Math.max(period.from, facts.knownSince.get(traderId) ?? 0);
  return resultOf(
    facts.deals.filter((deal) => deal.traderId === traderId),
    { ...period, from },
  );
}

function rowIn(trader: CopilotTraderState, facts: Facts, period: Partial<Period>): string {
  const { total, closed, count, wins } = resultIn(trader, facts, period);
  const since = facts.knownSince.get(trader.traderId) ?? 0;
  const ended = count
    ? `${earned(trader, closed, facts)}, ${wins} of ${count} trades won`
    : 'no trade closed';
  const all =
    money(total) === money(closed)
      ? ended
      : `${earned(trader, total, facts)} with open trades (closed: ${ended})`;
  return `${nameOf(trader)}: ${all}${period.from && since > period.from ? `, ${timeOf({ ...period, from: since }, facts.zone)} only` : ''}`;
}

/** What has come in within a time, or in all, for the named traders or for all of them: the change of open trades counts. */
function ofResults(facts: Facts, { named, period, time }: Asked): string {
  const { traders } = facts.now;
  const results = (named.length ? named : traders)
    .map((trader) => ({ trader, ...resultIn(trader, facts, period) }))
    .sort((a, b) => b.total - a.total);
  const rows = results
    .filter(({ trader, count, total }) => trader.running || count || total || named.length)
    .map(({ trader }) => rowIn(trader, facts, period));
  if (named.length) return `Results ${time}:\n${points(rows)}`;
  const sumOf = (some: typeof results) => some.reduce((sum, { total }) => sum + total, 0);
  const isWhole =
    !period.from || traders.every(({ traderId }) => (facts.knownSince.get(traderId) ?? 0) <= period.from!);
  return [
    ...(isWhole
      ? [
          `Your traders have made ${inAll(sumOf(results), sumOf(results.filter(({ trader }) => trader.dryRun)))} ${time}, open trades included.`,
        ]
      : []),
    rows.length ? `Results ${time}, the best first:\n${points(rows)}` : 'None of them traded then.',
  ].join(' ');
}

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
