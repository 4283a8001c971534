/*
 * Answers a question in everyday words from an account's figures, as Markdown. `answerTo` has the
 * question taken apart into names, coins, a period and words, and `topicOf` picks the topic for
 * them: a step to show, a function that writes the text, and the matters this text covers. Words
 * outside those matters are mentioned beside the answer, or lead to a refusal if they are too
 * much. The writing functions only read the facts and share the helpers at the end, so that
 * amounts, names and dry runs look alike everywhere.
 */
import { escapeMarkdown } from '../core/markup.ts';
import { firstOf, listed } from '../core/words.ts';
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
} from '../language/questions.ts';
import { isMoney } from '../world/market.ts';
import { rateOf } from './assessment.ts';
import { dealsOf, gapOf, resultOf, timeOf, type Deal, type Facts, type Subject } from './facts.ts';

export interface Answer {
  /** What is looked at for it; missing where it holds no figures. */
  step?: string;
  /** In Markdown. */
  text: string;
}

type Asked = Heard<Subject>;

/** What it covers is all that such an answer tells: whatever else a question is about has none. */
type Topic = [step: string, answer: (facts: Facts, asked: Asked) => string, covers: readonly Matter[]];

const IN_MENUS = 'You start, pause and stop a trader in its own menu.';
export const READS_ONLY = `I only answer questions, and have changed nothing because of what you write. ${IN_MENUS}`;
const REFUSAL = `${READS_ONLY} You make new strategies under **Optimize**.`;
const OFFER = `I only answer questions, such as how your traders did today, last week or in March, how far they fell, what they hold, by which rules they trade, and what your account is worth. ${IN_MENUS}`;
const BUYS_BY_RULES =
  "A running trader buys once the buy rules of its strategy are true and the sell rules aren't.";
const CAN_BE_LOST = 'All that a trader has can be lost.';

/** Such words fit every answer, since each lists the traders, the best first, and says which of them are dry runs. */
const ANY: readonly Matter[] = ['traders', 'all', 'kinds', 'manner', 'quality', 'size', 'lasting'];
/**
 * The functions in these tables are declared further down, which works because function
 * declarations are hoisted. As arrow functions in constants they would not exist yet when the
 * tables are built.
 */
const RESULTS: Topic = ['Reading the results of each trader', ofResults, [...ANY, 'results', 'trades']];
const ACCOUNT: Topic = ['Adding up the account', ofTheAccount, [...ANY, 'worth', 'value', 'mood']];
const WORK: Topic = ['Looking at each trader', ofWork, [...ANY, 'holdings', 'trades']];
const FALLS: Topic = ['Looking at how far each trader fell', ofFalls, [...ANY, 'falls', 'drops', 'risk']];
/** Without a name or a time, a question is about the first of these that one of its words belongs to. */
const TOPICS: readonly (readonly [topic: Topic, ...words: Matter[]])[] = [
  [FALLS, 'falls', 'drops', 'risk'],
  [WORK, 'holdings'],
  [RESULTS, 'results', 'trades'],
  [ACCOUNT, 'worth', 'value', 'all', 'mood'],
];
/**
 * Whatever one of the four topics covers. It also serves as the measure where no topic is found,
 * so that a refusal can still name the words that were not understood.
 */
const KNOWN = TOPICS.flatMap(([[, , covers]]) => covers);
const PORTRAITS: Topic = ['Reading its results', (_facts, { named }) => portraits(named), KNOWN];
const WAITING: Topic = ['Looking who waits', ofTheWaiting, [...KNOWN, 'reasons', 'times', 'dealing']];
const OF_PLANS: readonly Matter[] = ['rules', 'strategies', 'times', 'reasons', 'newest'];
const PLANS: Topic = ['Reading the rules of each trader', ofPlans, [...ANY, ...OF_PLANS]];
const OF_DEALS: readonly Matter[] = ['newest', 'trades', 'results', 'dealing', 'times', 'holdings', 'worth'];
const DEALS: Topic = ['Reading the trades', ofDeals, [...ANY, ...OF_DEALS]];
/**
 * The same function as for `DEALS`, since its rows tell how a trade was closed. Covering 'reasons'
 * as well keeps the "why" from being reported as unanswered.
 */
const SALES: Topic = ['Reading why trades were sold', ofDeals, [...ANY, ...OF_DEALS, 'reasons']];

/**
 * Answers from the account's own figures; `before` are the questions that came before it. There is no language model
 * here: whoever passes an answer on says so.
 */
export function answerTo(question: string, facts: Facts, before: readonly string[] = []): Answer {
  if (!facts.traders.length) return { text: 'You have no traders yet, so there are no figures.' };
  const heard = hear(question, facts.traders, before, facts.zone);
  const { named, coins, period, hasOrder } = heard;
  const asked = questionsIn(question);
  if (hasOrder) {
    // The questions in the message are answered on their own, with the whole message as the latest
    // one before them. If it holds nothing but an order, the traders it names are described
    // instead.
    const answer = asked ? answerTo(asked, facts, [...before, question]) : { text: portraits(named) };
    return { ...answer, text: `${REFUSAL}\n\n${answer.text}`.trim() };
  }
  // Compared with undefined because a `from` of 0 is a valid start, which the functions below
  // treat as no limit.
  if (period && period.from === undefined)
    return { text: `I can't tell what was "${period.said}". ${OFFER}` };
  const [step, answer, covers] = topicOf(heard) ?? ['', undefined, KNOWN];
  // These two functions alone look at the period. For the others a period with a start counts as
  // unanswered, so that figures for all time aren't taken for those of last week.
  const isOfTimes = answer === ofResults || answer === ofDeals;
  const missed = unansweredOf(heard, covers, ({ from }) => isOfTimes || !from);
  // "Hello, hope you are well! …?"
  if (isTooMuch(missed) && asked && asked !== question) return answerTo(asked, facts, before);
  if (!answer || isTooMuch(missed)) return { text: `${refused([...missed, ...coins])} ${OFFER}`.trim() };
  return { step, text: besides(missed, answer(facts, heard)) };
}

/**
 * The first check that fits decides, so their order matters: narrow questions come before the
 * broad topics, and undefined leads to a refusal.
 */
function topicOf(heard: Asked): Topic | undefined {
  const { named, coins, period, isOwn, words } = heard;
  // A "why" about the newest trade goes to the rules if it was "bought", since these decide on
  // buying, and otherwise to the reasons for selling.
  const isWhy = says(heard, 'why') && isAbout(heard, 'newest');
  if (isAbout(heard, 'rules') || (isWhy && says(heard, 'bought'))) return PLANS;
  // With results or quality in the question, strategies are not its main matter, and the later
  // checks decide.
  if (isAbout(heard, 'strategies') && !isAbout(heard, 'results', 'quality')) return PLANS;
  if (isWhy) return SALES;
  if (isOfDeals(heard)) return DEALS;
  const topic = TOPICS.find(([, ...words]) => isAbout(heard, ...words))?.[0];
  // What all coins have brought together would only be taken for the result of the one that is asked for.
  if (coins.length && (topic !== WORK || isAbout(heard, 'manner')))
    return named.length || isOwn ? DEALS : undefined;
  // "My traders?", "This week?", "Which one is worst?"
  const isBare = !unansweredOf(heard, ANY, () => true).length && (!!period || words.length > 0);
  // A period with a start turns questions about the account's worth into results of that time.
  // Falls and holdings are not told by time: they go on to their own topics, where the period is
  // reported as unanswered.
  if (period?.from && (topic ? topic === RESULTS || topic === ACCOUNT : isBare || named.length))
    return RESULTS;
  if (waitsForTrades(heard)) return WAITING;
  // A portrait tells state, holdings, profit and fall of a named trader, so it serves for nearly
  // any topic. Falls keep their own, for the warning that goes with them.
  if (named.length) return topic === FALLS ? FALLS : PORTRAITS;
  if (isOwn && !words.length) return ACCOUNT; // "How much do I have?"
  return topic ?? (isBare ? RESULTS : undefined);
}

/**
 * Compares whole words, so 'trade' doesn't find "trades" and callers list both. What they look for
 * has to be in lower case.
 */
function says({ words }: Asked, ...any: readonly string[]): boolean {
  return words.some(({ word }) => any.includes(word.toLowerCase()));
}

/** "My trades?", "What was the last one?", "My biggest loss?", "What have I made with BTC?" */
function isOfDeals(heard: Asked): boolean {
  // `every` is true for an empty list. Without the check of the length, a question without any
  // such words would be taken for one about trades.
  const isOfTrades = heard.words.length > 0 && heard.words.every(({ word }) => /^trades?$/i.test(word));
  return (
    isOfTrades ||
    isAbout(heard, 'newest') ||
    (says(heard, 'trade', 'trades') && (isAbout(heard, 'size', 'quality') || says(heard, 'losing'))) ||
    (isAbout(heard, 'results') &&
      !isAbout(heard, 'traders') &&
      (isAbout(heard, 'size') || says(heard, 'losses'))) ||
    (heard.coins.length > 0 && isAbout(heard, 'results', 'trades'))
  );
}

/** "Why hasn't it traded yet?", but not "Why isn't it trading well?" */
function waitsForTrades(heard: Asked): boolean {
  // What is left after these matters may only be a form of "make" or "buy". In "Why isn't it
  // trading well?" the "well" is left over, so the question is not about waiting.
  const others = unansweredOf(heard, ['reasons', 'times', 'lasting', 'trades', 'traders']);
  return (
    others.every((word) => /^(?:make|buy(?:s|ing)?)$/i.test(word)) &&
    (heard.isNegated || says(heard, 'first', 'will')) &&
    isAbout(heard, 'reasons', 'times', 'lasting') &&
    isAbout(heard, 'trades', 'dealing')
  );
}

export function portraits(traders: readonly Subject[]): string {
  return points(
    traders.map((trader) => {
      // The balance is in the trader's own currency and the profit in dollars, hence the different
      // helpers. Without a closed trade there is no share won and no fall to tell, so one plain
      // sentence takes their place.
      const { balance, stakeCurrency, pnl, winLoss, drawdown } = trader;
      const has = balance.total ? ` It has ${amountOf(balance.total, stakeCurrency)} now.` : '';
      const results = winLoss.totalTrades
        ? `Since it began, it has closed ${earned(trader, pnl.closedFiat)}, with ${winLoss.winningTrades} of ${winLoss.totalTrades} trades won. By its closed trades it fell by ${drawdown.maxDrawdown.toFixed(2)}% at most.`
        : 'It has closed no trade yet.';
      return `${workOf(trader)}.${has} ${results}`;
    }),
  );
}

function workOf(trader: Subject): string {
  const { record, running, openTrades } = trader;
  // Stopped goes before paused: a trader that is both is called stopped.
  const state = !running ? 'stopped' : record.paused ? 'paused' : 'running';
  const pairs = firstOf(Array.from(new Set(openTrades.pairs))).join(', ');
  const holds = openTrades.count
    ? `holds ${pairs}, with ${money(openTrades.unrealizedPnl)} of profit so far`
    : 'has no open trade';
  // There is no full stop at the end, because `portraits` adds one before it goes on.
  return `${nameOf(trader)} is ${state} and ${holds}`;
}

function ofWork({ traders }: Facts): string {
  return points(traders.map(workOf));
}

function ofTheWaiting({ traders }: Facts, { named }: Asked): string {
  if (named.length) return `${BUYS_BY_RULES}\n${portraits(named)}`;
  // An open trade ends the waiting as well, even if none has been closed yet.
  const waiting = traders.filter(
    ({ running, winLoss, openTrades }) => running && !winLoss.totalTrades && !openTrades.count,
  );
  if (!waiting.length) return `${BUYS_BY_RULES} None of yours still waits for its first trade.`;
  return `${BUYS_BY_RULES} The first trade may take hours or days. These still wait for it:\n${points(waiting.map(workOf))}`;
}

function ofFalls({ traders }: Facts, { named }: Asked): string {
  if (named.length) return `${CAN_BE_LOST}\n${portraits(named)}`;
  // The fall is measured by closed trades, so traders without one are left out. `filter` makes a
  // new array, which keeps the sorting from changing the order in the facts.
  const rows = traders
    .filter(({ winLoss }) => winLoss.totalTrades)
    .sort((a, b) => b.drawdown.maxDrawdown - a.drawdown.maxDrawdown)
    .map((trader) => `${nameOf(trader)}: ${trader.drawdown.maxDrawdown.toFixed(2)}%`);
  if (!rows.length) return `None of your traders has closed a trade yet, so none has fallen. ${CAN_BE_LOST}`;
  return `This is how far each trader has fallen below its highest value since it began, the deepest fall first. It is by closed trades: with open ones it may be deeper. The next fall may be deeper. ${CAN_BE_LOST}\n${points(rows)}`;
}

function ofTheAccount({ now: { account, market }, traders }: Facts): string {
  const { balanceFiat, pnlFiat } = account.simulated;
  // Traders with a balance of zero get no row. The sums above come from the account's own figures
  // and are not added up from these rows.
  const rows = traders
    .filter(({ balance }) => balance.total)
    .map((one) => `${nameOf(one)}: ${amountOf(one.balance.total, one.stakeCurrency)}`);
  const whole = [
    `Your traders hold ${inAll(account.totalBalanceFiat, balanceFiat)} now, with ${inAll(account.totalPnlFiat, pnlFiat)} of profit since they began.`,
    `${account.runningTraderCount} of ${account.traderCount} ${account.runningTraderCount === 1 ? 'is' : 'are'} running.`,
    `The fear and greed index stands at ${market.fearAndGreed.value} (${market.fearAndGreed.classification}).`,
  ].join(' ');
  return `${whole}\n\n${points(rows)}`.trim();
}

function ofPlans({ traders }: Facts, { named }: Asked): string {
  return points(
    (named.length ? named : traders).map((trader) => {
      // Names and rules are escaped, since characters such as * or _ in them would otherwise be
      // read as Markdown.
      const { follows } = trader.record;
      return follows
        ? `${nameOf(trader)} follows **${escapeMarkdown(follows.name)}**. ${escapeMarkdown(planText(follows))}`
        : `${nameOf(trader)} has no strategy yet`;
    }),
  );
}

const MOST_DEALS = 5;
/**
 * Added right after the closing time, hence the leading blanks. A reason that isn't listed here
 * adds nothing to the row.
 */
const WAYS: Readonly<Record<string, string>> = {
  roi: ' at its profit target',
  stop_loss: ' by its stop-loss',
  trailing_stop_loss: ' by its trailing stop',
  exit_signal: ' by its sell rules',
  force_exit: ' by hand',
};

/** Trades of a time, a trader or a coin, and what they have brought together. */
function ofDeals(facts: Facts, asked: Asked): string {
  const { traders, zone } = facts;
  const { named, coins, period } = asked;
  // Without a period all times count. The start belongs to the period, the end doesn't.
  const { from = 0, to = Infinity } = period ?? {};
  const owners = named.length ? named : traders;
  const isOfLosses = says(asked, 'loss', 'losses', 'loser', 'losers', 'losing');
  // What was bought goes by its beginning, what was sold by its end, and all else by whether it was open then.
  const [isBought, isSold] = says(asked, 'when', 'why') ? [] : [says(asked, 'bought'), says(asked, 'sold')];
  // With neither word, or with both, a trade counts if it was open at some time within the period.
  const by = isBought === isSold ? undefined : isBought ? 'open_timestamp' : 'close_timestamp';
  const deals = owners.flatMap((one) => dealsOf(one, by ? {} : period));
  const found = deals.filter(({ trade, profit }) => {
    // Take a period from 20 to 40 and a trade opened at 10 and closed at 30. By default `first` is
    // 10 and `last` is 30, so it overlaps and counts. For "sold" both are 30, which counts too;
    // for "bought" both are 10, which is too early. An open trade has no closing time: by default
    // its end is Infinity, but for "sold" its beginning is too, so it drops out.
    const { [by ?? 'open_timestamp']: first = Infinity, [by ?? 'close_timestamp']: last = Infinity } = trade;
    const isOfCoins = !coins.length || coins.includes(trade.pair.split('/')[0]!);
    return isOfCoins && first < to && last >= from && !(isOfLosses && profit >= 0);
  });
  const isWorst = isOfLosses || says(asked, 'worst');
  const isRanked = isAbout(asked, 'size', 'quality');
  // The highest rank comes first. For the worst trades the sign is turned, so profits of -5 and 3
  // rank as 5 and -3. Without a ranking the time decides, and open trades count as of now, which
  // puts them before the closed ones.
  const rankOf = ({ trade, profit }: Deal) =>
    isRanked ? profit * (isWorst ? -1 : 1) : (trade[by ?? 'close_timestamp'] ?? Date.now());
  found.sort((a, b) => rankOf(b) - rankOf(a));
  const clock = new Intl.DateTimeFormat('en-US', { dateStyle: 'medium', timeStyle: 'short', timeZone: zone });
  const time = timeOf(period, zone);
  // Open trades stand first in this order, and the limit grows with them so that none is cut off:
  // 7 open ones give 7 rows, while 2 leave room for the 3 closed last.
  const open = by || isRanked ? 0 : found.filter(({ trade }) => !trade.close_timestamp).length;
  const rows = found.slice(0, Math.max(open, MOST_DEALS)).map(({ trader, trade, whole, profit }) => {
    const { pair, open_timestamp: bought, close_timestamp: sold, exit_reason = '' } = trade;
    const state = sold
      ? `closed on ${clock.format(sold)}${WAYS[exit_reason] ?? ''}, ${money(whole)}, bought on ${clock.format(bought)}`
      : `open since ${clock.format(bought)}, ${money(whole)} so far`;
    // The texts are compared, not the numbers, so a difference that rounding hides isn't
    // mentioned.
    const then = money(profit) === money(whole) ? '' : `; in that time ${money(profit)}`;
    return `${pair} of ${nameOf(trader)}: ${state}${then}`;
  });

  const whose = named.length ? ` of ${firstOf(named.map(nameOf)).join(', ')}` : '';
  const deed = by ? (isSold ? ' sold' : ' bought') : '';
  const what = `${whose}${coins.length ? ` in ${coins.join(' or ')}` : ''}${isOfLosses ? ' with a loss' : ''}${from ? `${deed} ${time}` : ''}`;
  const { total } = resultOf(found);
  const sum = inAll(total, resultOf(found.filter(({ trader }) => trader.dryRun)).total);
  // Traders that keep their money in the coin asked for earn in it, though it isn't the first part
  // of their pairs. Their results are added separately, as the search by pair misses them.
  const earners = owners.filter(({ stakeCurrency }) => coins.includes(stakeCurrency));
  const [ranked, newest] = [isWorst ? 'worst' : 'best', open ? 'open and the newest' : 'newest'];
  // Parts that don't apply are 0 or false and are filtered out. The sum needs at least two trades,
  // since for one it would repeat the row. If no part is left, the answer says that nothing was
  // found.
  const parts = [
    rows.length && `The ${isRanked ? ranked : newest} trades${what}:\n${points(rows)}`,
    found.length > 1 && `In all, ${found.length} trades${what} brought ${sum}${gapOf(owners, from, zone)}.`,
    earners.length && (from ? ofResults(facts, { ...asked, named: earners }) : portraits(earners)),
  ];
  return parts.filter(Boolean).join('\n\n') || `I find no trade${what}.`;
}

/** What has come in within a time, or in all: what was sold, and how the worth of open trades has changed. */
function ofResults({ traders, zone }: Facts, { named, period }: Asked): string {
  const [time, from] = [timeOf(period, zone), period?.from];
  const isOver = !!period && !period.days;
  const results = (named.length ? named : traders).map((trader) => {
    const { pnl, openTrades, winLoss } = trader;
    // With a start, the figures are summed from the trades of that time. Otherwise the trader's
    // totals are used: 40 closed and -15 in open trades make a total of 25.
    const { total, closed, count, wins } = from
      ? resultOf(dealsOf(trader, period), period)
      : {
          total: pnl.closedFiat + openTrades.unrealizedPnl,
          closed: pnl.closedFiat,
          count: winLoss.totalTrades,
          wins: winLoss.winningTrades,
        };
    const gap = from ? gapOf([trader], from, zone) : '';
    // The closed part is told only where it looks different from the total: for 25 in total and 40
    // closed, "; closed: $40.00" is added.
    const sold = money(total) === money(closed) || !count ? '' : `; closed: ${money(closed)}`;
    const row = `${nameOf(trader)}: ${earned(trader, total)}${sold}, ${count ? `${wins} of ${count} trades won` : 'no trade closed'}${gap}`;
    // A running trader is listed even if it made nothing, unless `isOver` holds. One that isn't
    // shown has a total of 0, so the sum below is right without its row. Traders asked for by name
    // are listed in any case.
    return { trader, total, gap, row, isShown: (trader.running && !isOver) || count > 0 || total !== 0 };
  });
  const rows = results
    .filter(({ isShown }) => isShown || named.length)
    .sort((a, b) => b.total - a.total)
    .map(({ row }) => row);
  if (named.length) return `Results ${time}, open trades included:\n${points(rows)}`;
  const sumOf = (some: typeof results) => some.reduce((sum, { total }) => sum + total, 0);
  const sum = inAll(sumOf(results), sumOf(results.filter(({ trader }) => trader.dryRun)));
  const whole = `Your traders have made ${sum} ${time}, open trades included. `;
  const list = rows.length ? `The best first:\n${points(rows)}` : 'None of them traded then.';
  // If the figures of any trader have a gap, the sum of all is left out, and the rows tell the
  // gaps themselves.
  return `${results.some(({ gap }) => gap) ? '' : whole}${list}`;
}

/** A sum never hides how much of it is real. */
function inAll(total: number, simulated: number): string {
  if (!simulated) return `**${money(total)}**`;
  // `simulated` is a part of `total`, not an addition to it: 120 with 20 simulated reads as
  // $120.00, of which $100.00 are real.
  return `${money(total)} (**${money(total - simulated)} real**, ${money(simulated)} simulated)`;
}

/**
 * Callers also compare the texts it returns, to treat amounts as equal once they look equal.
 */
export function money(value: number): string {
  // A loss that rounds to nothing has no minus.
  return value.toLocaleString('en-US', { style: 'currency', currency: 'USD', signDisplay: 'negative' });
}

/** In dollars, and in the coin of which a trader is to make more. */
function earned({ record, stakeCurrency }: Subject, dollars: number): string {
  if (!stakeCurrency || isMoney(stakeCurrency)) return money(dollars);
  // Four significant digits keep small amounts readable: 50 dollars at a rate of 60000 are
  // 0.00083333…, shown as 0.0008333. `Number` drops the trailing zeros that `toPrecision` may
  // leave.
  const amount = Number((dollars / rateOf(record)).toPrecision(4));
  return `${money(dollars)} (${amountOf(amount, stakeCurrency)})`;
}

function amountOf(amount: number, currency: string): string {
  // With two decimals, 0.0008333 of a coin would be shown as 0.
  const maximumFractionDigits = isMoney(currency) ? 2 : 8;
  return `${amount.toLocaleString('en-US', { maximumFractionDigits })} ${currency}`;
}

function points(rows: readonly string[]): string {
  return listed(rows, { mark: '-' });
}

function nameOf({ name, dryRun }: Subject): string {
  // The mark for dry runs belongs to the name, so each row that names a trader through this
  // function tells simulated money from real.
  return `**${escapeMarkdown(name)}**${dryRun ? ' (dry run)' : ''}`;
}
