/*
 * Turns what a user asks, or what an event brings, into the records of an agent's turn. `takeTurn`
 * hands the request to `conclusionOf`, which looks for known traders, strategies and coins in it
 * and passes it to the part for the market, for strategies or for the account. Each of these gives
 * back a thought, an answer and, if it has looked something up, the name of a tool. That name
 * decides how many records the turn has. All of them read from one `Sources` object, gathered
 * beforehand, and nothing here writes to the backend.
 */
import type { Agent, ConversationMessage } from '../../src/records/agent.ts';
import type { Strategy } from '../../src/records/strategy.ts';
import { DAY, HOUR } from '../../src/records/time.ts';
import { zoneOfAccount } from '../accounts/accounts.ts';
import type { Backend } from '../core/backend.ts';
import { escapeMarkup } from '../core/markup.ts';
import { counted, firstOf, listed, signed } from '../core/words.ts';
import { planText } from '../strategies/strategies.ts';
import { answerTo, factsOf, READS_ONLY, timeOf, tradersOf, type StoredTrader } from '../traders/traders.ts';
import { isCoin } from '../language/names.ts';
import {
  besides,
  hear,
  isAbout,
  isOfMarket,
  questionsIn,
  unansweredOf,
  type Heard,
  type Matter,
} from '../language/questions.ts';
import type { Period } from '../language/times.ts';
import { dollarPrice } from '../world/market.ts';
import { movers, stress } from '../world/mood.ts';

/**
 * Holds only what is said: whoever stores a step adds its user, session, agent and role.
 */
export type Step = Pick<ConversationMessage, 'type' | 'text' | 'trace'>;

/** What an agent can look at before it answers. */
export interface Sources {
  time: number;
  traders: readonly StoredTrader[];
  strategies: readonly Strategy[];
  /** By whose clock its user counts days. */
  zone?: string;
  /** What was asked before in the same talk. */
  before?: readonly string[];
}

/**
 * Reads only what belongs to this user. The time is taken once, so that all prices of an answer
 * refer to the same moment.
 */
export function sourcesOf(backend: Backend, userId: string): Sources {
  return {
    time: Date.now(),
    traders: tradersOf(backend, userId),
    strategies: [...backend.records('strategies').all(userId)],
    zone: zoneOfAccount(backend, userId),
  };
}

/**
 * A name is enough, so a speaker without a stored agent can be passed as a plain object.
 */
type Speaker = Pick<Agent, 'name'>;

/** What an agent comes to: without a tool, it has looked nothing up. */
interface Conclusion {
  thought: string;
  tool?: string;
  /**
   * Goes into the final record as it is, so names and other texts of users must be escaped before
   * they get here.
   */
  answer: string;
}

/** Why an agent that nobody talks to has been woken. */
export interface Occasion {
  /** What it is to do then. */
  prompt: string;
  /**
   * Searched for the name of a trader or strategy, which then stands in for "it" in the prompt.
   */
  event: string;
  /** What has been done for it already, which is all that it tells. */
  done?: string | undefined;
}

const ONE_ORDER =
  'When an event wakes me, there is one thing that I can do: if the whole prompt is "Stop this trader" and "Stop Trader" is among my actions, I stop the trader of the event.';

/** What is known of a strategy. */
const OF_STRATEGIES: readonly Matter[] = [
  'strategies',
  'tests',
  'manner',
  'rules',
  'dealing',
  'results',
  'trades',
  'traders',
  'holdings',
];
/** What prices answer. */
const OF_PRICES: readonly Matter[] = ['market', 'value', 'manner', 'drops', 'dealing'];

/** Prices are compared over days, and for a year at most. */
function isKnown({ from = 0, to = 0 }: Period): boolean {
  // A missing bound counts as 0, so a period with a start but no end has a negative length and
  // fails. Half an hour fails as too short, and a start 400 days ago as too old.
  return to - from >= HOUR && Date.now() - from <= 366 * DAY;
}

/**
 * A period that prices can't answer is dropped here and the last day is shown instead.
 * `unansweredOf` gets the same test, so both judge the period alike.
 */
function conclusionOnMarket(heard: Heard<unknown>, { time, zone = 'UTC' }: Sources): Conclusion {
  const { coins, period } = heard;
  const { from, to = time, ...rest }: Partial<Period> = period && isKnown(period) ? period : {};
  const span = from ? timeOf({ from, to, ...rest }, zone) : 'in a day';
  const rows = firstOf(
    (coins.length ? coins : ['BTC', 'ETH']).map((coin) => {
      // Without a period, the comparison is with the price a day before. A price of 110 after 100
      // gives 100 * (110 / 100 - 1), a gain of 10 percent.
      const [price, before] = [dollarPrice(coin, to), dollarPrice(coin, from ?? to - DAY)];
      // Cheap coins need their decimals: 0.123456 is shown as 0.12346, while 64321.7 becomes
      // 64,322.
      const digits = price < 1000 ? { maximumSignificantDigits: 5 } : { maximumFractionDigits: 0 };
      return `${coin}: $${price.toLocaleString('en-US', digits)} (${signed(100 * (price / before - 1))} ${span})`;
    }),
  );
  // These figures are of the present, even if the question is about an earlier period. They are
  // shown only when no coin was named, which is why `risk` counts as covered only then.
  const [strongest] = movers(time);
  const { score, band } = stress(time);
  const whole = `The strongest of the large coins is ${strongest!.coin} with ${signed(100 * strongest!.gained)} in a day. The stress index stands at ${score} of 100 (${band}) for the whole market. One day says little about what comes.`;
  const covered: readonly Matter[] = coins.length ? OF_PRICES : [...OF_PRICES, 'risk'];
  return {
    thought: 'The question is about the market: I read the latest prices.',
    tool: 'read_prices',
    answer: besides(
      unansweredOf(heard, covered, isKnown),
      `These are the ${to < time ? 'prices at the end of that time' : 'latest prices'}:\n\n${listed(rows)}${coins.length ? '' : `\n\n${whole}`}`,
    ),
  };
}

function conclusionOnStrategies(heard: Heard<unknown>, { strategies, traders }: Sources): Conclusion {
  // Compared by id, because `conclusionOf` passes copies of a strategy under several names. One
  // that was heard under two of them is still listed once.
  const named = strategies.filter(({ _id }) => heard.named.some((one) => (one as Strategy)._id === _id));
  // The plain list tells nothing but names, so any other matter stays unanswered until a strategy
  // is named. Periods and coins count as unanswered in both cases.
  const covered: readonly Matter[] = named.length ? OF_STRATEGIES : ['strategies'];
  const missed = [...unansweredOf(heard, covered, () => false), ...heard.coins];
  const list = `You have ${counted(strategies.length, 'strategy', 'strategies')}:\n\n${listed(strategies.map(({ name }) => escapeMarkup(name)))}\n\nAsk me about one of them by its name. To compare them, run a backtest of each over the same weeks. A good result there shows how a strategy would have done, not how it will do.`;
  const answer = strategies.length
    ? named.length
      ? listed(named.map((one) => strategyText(one, traders)))
      : list
    : 'You have no strategy yet. Under Strategies you can begin with a template and test it on past prices.';
  return {
    thought: 'The question is about strategies: I look at the ones in the account.',
    tool: 'list_strategies',
    answer: besides(missed, answer),
  };
}

function strategyText(strategy: Strategy, traders: readonly StoredTrader[]): string {
  const { totalProfit, totalTrades } = strategy.last?.backtest ?? {};
  // No backtest and a backtest with 0 trades are told alike, as neither has a profit worth
  // showing.
  const tested = totalTrades
    ? `Its last backtest brought ${signed(totalProfit)} in ${counted(totalTrades, 'trade')}.`
    : 'It has no backtest with trades yet.';
  const users = traders
    .filter(({ strategyId }) => strategyId === strategy._id)
    .map(({ name, running }) => `${name} (${running ? 'running' : 'stopped'})`);
  const used = users.length ? `It is used by ${firstOf(users).join(', ')}.` : 'No trader uses it.';
  // Escaped once, as a whole: the names and the plan go in raw, and escaping them earlier would do
  // it twice.
  return escapeMarkup(`${strategy.name}: ${planText(strategy)} ${tested} ${used}`);
}

/**
 * `answerTo` gives a step only if it has looked at figures. Without one there is no tool, and the
 * agent adds who it is and what else it knows.
 */
function conclusionOnAccount(question: string, { traders, zone, before }: Sources, name: string): Conclusion {
  const { step, text } = answerTo(question, factsOf(traders, zone), before);
  // Turns Markdown into plain text: "- **Alpha** is up" becomes "• Alpha is up". Bullets come
  // first, so that an escaped dash at the start of a line remains a dash. `takeTurn` finds the
  // points of the answer by these bullets.
  const answer = escapeMarkup(text.replace(/^- /gm, '• ').replace(/\\(.)|\*\*/g, '$1'));
  return step
    ? { thought: `${step}.`, tool: 'read_traders', answer }
    : {
        thought: 'I have no figures for this.',
        answer: `${answer}\n\nI am ${escapeMarkup(name)}. I also know your strategies and the prices of coins. I can't place trades from this chat.`,
      };
}

/** What the prompt of an agent that an event has woken calls the trader of the event. */
const IT = /\b(?:it|(?:this|the) (?:trader|bot))\b/i;

/**
 * The order of the checks matters: work already done comes first, then orders, then the subject.
 * It may call itself for the questions beside an order, or with the bare name of the subject when
 * an event's prompt says nothing specific. Both calls leave out the occasion, so the event isn't
 * considered a second time.
 */
function conclusionOf(agent: Speaker, request: string, sources: Sources, occasion?: Occasion): Conclusion {
  const { traders, strategies, before } = sources;
  const done = occasion?.done && escapeMarkup(occasion.done);
  if (done) return { thought: 'I am to stop this trader.', tool: 'stop_trader', answer: done };
  // "The strategy Alpha" may be called like a trader.
  const called = strategies.flatMap((one) =>
    [one.name, `strategy ${one.name}`, `${one.name} strategy`].map((name) => ({ ...one, name })),
  );
  // A trader or strategy that is called like a coin is left out under that name, so that the word
  // keeps meaning the coin.
  const known = [...traders, ...called].filter(({ name }) => !isCoin(name));
  const [subject] = occasion ? hear(occasion.event, known).named : [];
  // For an event about Alpha, "How is it doing?" becomes "How is Alpha doing?". Only the first
  // such word is replaced. The function keeps a "$" in a name from being read as a replacement
  // pattern.
  const question = subject ? request.replace(IT, () => subject.name) : request;
  const heard = hear(question, known, before, sources.zone);
  if (heard.hasOrder) {
    // In a chat, the questions beside an order still get their answer after the refusal. An
    // event's prompt gets `ONE_ORDER` instead.
    const asked = occasion ? '' : questionsIn(question);
    const { answer, ...found } = asked
      ? conclusionOf(agent, asked, { ...sources, before: [...(before ?? []), question] })
      : { thought: 'This is something to do, not a question.', answer: occasion ? ONE_ORDER : '' };
    // An order without a question leaves the answer empty, and `trim` then removes the blank lines
    // after the refusal.
    return { ...found, answer: `${READS_ONLY}\n\n${answer}`.trim() };
  }
  // A named trader outweighs the market and strategies, even if the question also mentions prices.
  const isOfTraders = heard.named.some((one) => traders.some(({ _id }) => _id === one._id));
  if (isOfMarket(heard) && !isOfTraders) return conclusionOnMarket(heard, sources);
  // Only traders and strategies can be named, so a name that is no trader's must be a strategy's.
  if (!isOfTraders && (heard.named.length || isAbout(heard, 'strategies')))
    return conclusionOnStrategies(heard, sources);
  // A prompt such as "Look" leaves it to the event what there is to see.
  if (occasion && !heard.named.length && !heard.period && !heard.words.length)
    return conclusionOf(agent, subject?.name ?? 'My traders', sources);
  return conclusionOnAccount(question, sources, agent.name);
}

/** The records of an agent's turn, in their order; the last one is the answer. Markup is safe to show. */
export function takeTurn(agent: Speaker, question: string, sources: Sources, occasion?: Occasion): Step[] {
  // For an event, its prompt is what gets answered, while the debug record below still shows
  // `question`.
  const { thought, tool, answer } = conclusionOf(agent, occasion?.prompt ?? question, sources, occasion);
  // The question is cut before it is quoted, so the JSON keeps its closing quote and brackets
  // however long the question was.
  const sent = `{\n  "agent": ${JSON.stringify(agent.name)},\n  "messages": [{ "role": "user", "content": ${JSON.stringify(question.slice(0, 400))} }]\n}`;
  const debug: Step[] = [
    { type: 'debug_request', text: escapeMarkup(sent) },
    { type: 'debug_response', text: `{ "tool": ${tool ? `"${tool}"` : 'null'} }` },
  ];
  // Without a tool the turn has four records, with one it has six.
  if (!tool) return [{ type: 'thinking', text: thought }, ...debug, { type: 'final_response', text: answer }];
  // What it has looked up are the points of its answer.
  const found = answer.match(/(?<=^• ).+/gm)?.join('\n') ?? answer;
  // The points of "• A" and "• B" are "A" and "B" on two lines; an answer without bullets is taken
  // whole. The tool's record and the trace share this text, so they can't differ.
  return [
    { type: 'thinking', text: thought },
    ...debug,
    { type: 'tool_usage', text: `${tool}()` },
    { type: 'tool_response', text: found },
    {
      type: 'final_response',
      text: answer,
      trace: { rationale: [thought], toolCalls: [{ name: tool, result: found }] },
    },
  ];
}
