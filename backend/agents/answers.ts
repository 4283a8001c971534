import type { ConversationMessage } from '../../src/records/agent.ts';
import type { Wallet } from '../../src/records/trader.ts';
import type { Backend } from '../core/backend.ts';
import { escapeMarkup } from '../core/markup.ts';
import { counted, firstOf, listed, signed } from '../core/words.ts';
import {
  admitted,
  hear,
  isAbout,
  isCoin,
  isTooMuch,
  unansweredOf,
  type Heard,
  type Matter,
  type Period,
} from '../world/hearing.ts';
import { dollarPrice, isMoney } from '../world/market.ts';
import { gain, movers, stress } from '../world/mood.ts';

export type Step = Pick<ConversationMessage, 'type' | 'text' | 'trace'>;

interface KnownTrader {
  name: string;
  isDryRun?: boolean;
  running?: boolean;
  /** In percent. */
  profit?: number | undefined;
  /** With its currency; missing before it has run. */
  balance?: string | undefined;
}

/** What an agent can look at before it answers. */
export interface Facts {
  time: number;
  traders: readonly KnownTrader[];
  strategies: readonly string[];
}

export function factsOf(backend: Backend, userId: string): Facts {
  return {
    time: Date.now(),
    traders: [...backend.records('traders').all(userId)].map(
      ({ name, running, performance, dry_run, wallet }) => ({
        name,
        isDryRun: !!dry_run,
        running: !!running,
        profit: performance?.profit_closed_percent,
        balance: wallet && amountOf(wallet),
      }),
    ),
    strategies: [...backend.records('strategies').all(userId)].map(({ name }) => name),
  };
}

function amountOf({ value, symbol }: Wallet): string {
  const digits = { minimumFractionDigits: 2, maximumFractionDigits: isMoney(symbol) ? 2 : 8 };
  return `${value.toLocaleString('en-US', digits)} ${symbol}`;
}

interface Speaker {
  name: string;
  description?: string;
}

interface Found {
  found: string;
  answer: string;
}

/** What an agent comes to: without a tool, it has looked nothing up. */
interface Finding {
  thought: string;
  tool?: string;
  found?: string;
  answer: string;
}

/** Why an agent that nobody talks to has been woken. */
export interface Occasion {
  /** What it is to do then. */
  prompt: string;
  event: string;
  /** What has been done for it already, which is all that it tells. */
  done?: string | undefined;
}

interface Topic {
  /** A question is about the first topic to which one of its words belongs. */
  words: readonly Matter[];
  /** What else the answer covers. */
  covers?: readonly Matter[];
  /** Whether it can be asked of single traders. */
  isOfTraders?: true;
  thought: string;
  tool: string;
  look(facts: Facts, heard: Heard<unknown>): Found;
}

const READ_ONLY = 'I have only read these figures and changed nothing in your account.';
const REFUSAL =
  'I only read figures, and have changed nothing. You start, pause and stop a trader in its own menu.';
const ONE_ORDER =
  'When an event wakes me, there is one thing that I can do: if the whole prompt is "Stop this trader" and "Stop Trader" is among my actions, I stop the trader of the event.';

const RESULTS: Topic = {
  words: ['results', 'traders', 'all', 'health'],
  covers: ['manner', 'quality', 'kinds', 'lasting'],
  isOfTraders: true,
  thought: 'The question is about results: I read the figures of the traders.',
  tool: 'read_trader_results',
  look({ traders }) {
    const rows = traders
      .filter((trader) => trader.profit !== undefined)
      .sort((a, b) => b.profit! - a.profit!)
      .map((trader) => `${nameOf(trader)}: ${signed(trader.profit!)}`);
    return {
      found: firstOf(rows).join('\n') || 'no results',
      answer: rows.length
        ? `This is what your traders have closed since they began:\n\n${listed(rows)}\n\nThe copilot also knows the results of today, or of some days. ${READ_ONLY}`
        : 'None of your traders has closed a trade yet, so there is nothing to judge.',
    };
  },
};

const TOPICS: readonly Topic[] = [
  {
    words: ['risk'],
    covers: ['market'],
    thought: 'The question is about risk: I look at how tense the market is and at what is running.',
    tool: 'read_market_stress',
    look({ time, traders }) {
      const { score, band } = stress(time);
      const running = traders.filter((trader) => trader.running).length;
      return {
        found: `score: ${score}\nband: ${band}\nrunning traders: ${running}`,
        answer: `The stress index stands at ${score} of 100 (${band}) for the whole market, and ${counted(running, 'trader')} of yours ${running === 1 ? 'is' : 'are'} running.\n\nCheck that each of them has a stop loss that you could live with. ${READ_ONLY}`,
      };
    },
  },
  {
    words: ['strategies'],
    thought: 'The question is about strategies: I look at the ones in the account.',
    tool: 'list_strategies',
    look: ({ strategies }) => ({
      found: firstOf(strategies).map(escapeMarkup).join('\n') || 'none',
      answer: strategies.length
        ? `You have ${counted(strategies.length, 'strategy', 'strategies')}:\n\n${listed(strategies.map(escapeMarkup))}\n\nTo compare them, run a backtest of each over the same weeks. A good result there shows how a strategy would have done, not how it will do.`
        : 'You have no strategy yet. Under Strategies you can begin with a template and test it on past prices.',
    }),
  },
  {
    words: ['worth', 'value'],
    covers: ['traders', 'all', 'kinds'],
    isOfTraders: true,
    thought: 'The question is about balances: I read the wallets of the traders.',
    tool: 'read_balances',
    look({ traders }) {
      const rows = traders.flatMap((trader) =>
        trader.balance ? `${nameOf(trader)}: ${trader.balance}` : [],
      );
      return {
        found: firstOf(rows).join('\n') || 'no wallets',
        answer: rows.length
          ? `This is what your traders have now, open trades included:\n\n${listed(rows)}\n\n${READ_ONLY}`
          : 'None of your traders has run yet, so none has a balance.',
      };
    },
  },
  {
    words: ['states'],
    covers: ['traders', 'kinds', 'lasting'],
    isOfTraders: true,
    thought: 'The question is about what runs: I look at the traders.',
    tool: 'list_traders',
    look({ traders }) {
      const rows = traders.map(
        (trader) => `${nameOf(trader)} ${trader.running ? 'is running' : 'is stopped'}`,
      );
      return {
        found: firstOf(rows).join('\n') || 'no traders',
        answer: rows.length ? `${listed(rows)}\n\n${READ_ONLY}` : 'You have no traders yet.',
      };
    },
  },
  RESULTS,
  {
    words: ['market'],
    covers: ['value', 'manner'],
    thought: 'The question is about the market: I read the latest prices.',
    tool: 'read_prices',
    look({ time }, { coins, period }) {
      const days = isKnown(period) ? period.days : 1;
      const span = days === 1 ? 'in a day' : `in ${days} days`;
      const rows = firstOf(
        (coins.length ? coins : ['BTC', 'ETH']).map((coin) => {
          const price = dollarPrice(coin, time);
          const digits = price < 1000 ? { maximumSignificantDigits: 5 } : { maximumFractionDigits: 0 };
          return `${coin}: $${price.toLocaleString('en-US', digits)} (${signed(100 * gain(coin, time, days))} ${span})`;
        }),
      );
      const [strongest] = movers(time);
      const best = `The strongest of the large coins is ${strongest!.coin} with ${signed(100 * strongest!.gained)} in a day. One day says little about a trend.`;
      return {
        found: rows.join('\n'),
        answer: `These are the latest prices:\n\n${listed(rows)}${coins.length ? '' : `\n\n${best}`}`,
      };
    },
  },
];
const MARKET = TOPICS.at(-1)!;
const STRATEGIES = TOPICS.find(({ words }) => words.includes('strategies'));
const KNOWN = TOPICS.flatMap(coversOf);

function coversOf({ words, covers = [] }: Topic): Matter[] {
  return [...words, ...covers];
}

/** Prices are compared over days, and for a year at most. */
function isKnown(period: Period | undefined): period is Required<Period> {
  return !!period?.days && period.days >= 1 && period.days <= 365;
}

function nameOf({ name, isDryRun }: KnownTrader): string {
  return `${escapeMarkup(name)}${isDryRun ? ' (dry run)' : ''}`;
}

function topicOf(heard: Heard<object>, isOfTraders: boolean): Topic | undefined {
  const { coins, named } = heard;
  const isOfPrices = coins.length && !unansweredOf(heard, coversOf(MARKET)).length;
  if (isOfPrices && !isOfTraders) return MARKET;
  const topic = TOPICS.find((one) => isAbout(heard, ...one.words) && (one.isOfTraders || !isOfTraders));
  if (topic || isOfTraders) return topic ?? RESULTS;
  return coins.length ? MARKET : named.length ? STRATEGIES : undefined;
}

interface Reading {
  isOrder: boolean;
  /** What it says that no figure answers. */
  missed: string[];
  topic?: Topic | undefined;
  look: () => Found;
}

function read(text: string, facts: Facts): Reading {
  const known = [
    ...facts.traders.map((trader) => ({ name: trader.name, trader })),
    ...facts.strategies.map((name) => ({ name, trader: undefined })),
  ];
  const heard = hear(
    text,
    known.filter(({ name }) => !isCoin(name)),
  );
  const { coins, period, isOrder } = heard;
  const named = heard.named.flatMap(({ trader }) => trader ?? []);
  const topic = topicOf(heard, named.length > 0);
  const isOfPeriod = topic === MARKET ? isKnown(period) : topic === RESULTS && period?.days === Infinity;
  const missed = [
    ...unansweredOf(heard, topic ? coversOf(topic) : KNOWN),
    ...(topic === MARKET ? [] : coins),
    ...(period && !isOfPeriod ? [period.said] : []),
  ];
  return {
    isOrder,
    missed,
    topic: isTooMuch(missed) ? undefined : topic,
    look: () => topic!.look(named.length ? { ...facts, traders: named } : facts, heard),
  };
}

function findingOf({ name }: Speaker, request: string, facts: Facts, occasion?: Occasion): Finding {
  const done = occasion?.done && escapeMarkup(occasion.done);
  if (done) return { thought: 'I am to stop this trader.', tool: 'stop_trader', found: done, answer: done };
  const asked = read(request, facts);
  if (asked.isOrder)
    return {
      thought: 'This is something to do, not a question.',
      answer: occasion ? `${REFUSAL} ${ONE_ORDER}` : REFUSAL,
    };
  // A prompt such as "Look" leaves it to the event what there is to see.
  const isOpen = occasion && !asked.topic && !asked.missed.length;
  const { topic, missed, look } = isOpen ? { ...read(occasion.event, facts), missed: [] } : asked;
  const gap = admitted(missed);
  if (!topic)
    return {
      thought: 'I have no figures for this.',
      answer:
        `${gap} I am ${escapeMarkup(name)}. Ask me about your traders, your strategies, risk or the market, and I will look up the figures. I can't place trades from this chat.`.trim(),
    };
  const { found, answer } = look();
  return {
    thought: topic.thought,
    tool: topic.tool,
    found,
    answer: gap ? `${gap}\n\n${answer}` : answer,
  };
}

/** The records of an agent's turn, in their order; the last one is the answer. Markup is safe to show. */
export function takeTurn(agent: Speaker, question: string, facts: Facts, occasion?: Occasion): Step[] {
  const { thought, tool, found, answer } = findingOf(agent, occasion?.prompt ?? question, facts, occasion);
  const sent = `{\n  "agent": ${JSON.stringify(agent.name)},\n  "messages": [{ "role": "user", "content": ${JSON.stringify(question.slice(0, 400))} }]\n}`;
  const debug: Step[] = [
    { type: 'debug_request', text: escapeMarkup(sent) },
    { type: 'debug_response', text: `{ "tool": ${tool ? `"${tool}"` : 'null'} }` },
  ];
  if (!tool || found === undefined)
    return [{ type: 'thinking', text: thought }, ...debug, { type: 'final_response', text: answer }];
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
