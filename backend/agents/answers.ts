import type { ConversationMessage } from '../../src/records/agent.ts';
import type { Wallet } from '../../src/records/trader.ts';
import type { Backend } from '../core/backend.ts';
import { escapeMarkup } from '../core/markup.ts';
import { counted, firstOf, listed, signed } from '../core/words.ts';
import { dollarPrice, isMoney } from '../world/market.ts';
import { gain, movers, stress } from '../world/mood.ts';

export type Step = Pick<ConversationMessage, 'type' | 'text' | 'trace'>;

/** What an agent can look at before it answers. */
export interface Facts {
  time: number;
  traders: readonly {
    name: string;
    running?: boolean;
    profit?: number | undefined;
    /** With its currency; missing before it has run. */
    balance?: string | undefined;
  }[];
  strategies: readonly string[];
}

export function factsOf(backend: Backend, userId: string): Facts {
  return {
    time: Date.now(),
    traders: [...backend.records('traders').all(userId)].map(
      ({ name, running, performance, dry_run, wallet }) => ({
        name: dry_run ? `${name} (dry run)` : name,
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

interface Topic {
  words: RegExp;
  thought: string;
  tool: string;
  look(facts: Facts): { found: string; answer: string };
}

const READ_ONLY = 'I have only read these figures and changed nothing in your account.';

/** What a question is about, by its words; the first that fits. */
const TOPICS: readonly Topic[] = [
  {
    words: /\b(risk|danger|safe|drawdown|exposure|stress)/i,
    thought: 'The question is about risk: I look at how tense the market is and at what is running.',
    tool: 'read_market_stress',
    look({ time, traders }) {
      const { score, band } = stress(time);
      const running = traders.filter((trader) => trader.running).length;
      return {
        found: `score: ${score}\nband: ${band}\nrunning traders: ${running}`,
        answer: `The stress index stands at ${score} of 100 (${band}), and ${counted(running, 'trader')} of yours ${running === 1 ? 'is' : 'are'} running.\n\nCheck that each of them has a stop loss that you could live with. ${READ_ONLY}`,
      };
    },
  },
  {
    words: /\b(strateg|backtest|indicator)/i,
    thought: 'The question is about strategies: I look at the ones in the account.',
    tool: 'list_strategies',
    look: ({ strategies }) => ({
      found: firstOf(strategies).map(escapeMarkup).join('\n') || 'none',
      answer: strategies.length
        ? `You have ${counted(strategies.length, 'strategy', 'strategies')}, among them ${escapeMarkup(strategies[0]!)}.\n\nTo compare them, run a backtest of each over the same weeks. A good result there shows how a strategy would have done, not how it will do.`
        : 'You have no strategy yet. Under Strategies you can begin with a template and test it on past prices.',
    }),
  },
  {
    words: /\b(balance|wallet|worth)/i,
    thought: 'The question is about balances: I read the wallets of the traders.',
    tool: 'read_balances',
    look({ traders }) {
      const rows = traders.flatMap(({ name, balance }) =>
        balance ? `${escapeMarkup(name)}: ${balance}` : [],
      );
      return {
        found: firstOf(rows).join('\n') || 'no wallets',
        answer: rows.length
          ? `This is what your traders have, open trades included:\n\n${listed(rows)}\n\n${READ_ONLY}`
          : 'None of your traders has run yet, so none has a balance.',
      };
    },
  },
  {
    words: /\b(trader|bot|profit|loss|perform|portfolio|result)/i,
    thought: 'The question is about results: I read the figures of the traders.',
    tool: 'read_trader_results',
    look({ traders }) {
      const rows = traders
        .filter((trader) => trader.profit !== undefined)
        .sort((a, b) => b.profit! - a.profit!)
        .map(({ name, profit }) => `${escapeMarkup(name)}: ${signed(profit!)}`);
      return {
        found: firstOf(rows).join('\n') || 'no results',
        answer: rows.length
          ? `This is what your traders have closed so far:\n\n${listed(rows)}\n\nPast results promise nothing for the next weeks. ${READ_ONLY}`
          : 'None of your traders has closed a trade yet, so there is nothing to judge.',
      };
    },
  },
  {
    words: /\b(market|price|bitcoin|btc|ethereum|eth|coin|trend|crypto)/i,
    thought: 'The question is about the market: I read the latest prices.',
    tool: 'read_prices',
    look({ time }) {
      const rows = ['BTC', 'ETH'].map((coin) => {
        const price = dollarPrice(coin, time).toLocaleString('en-US', { maximumFractionDigits: 0 });
        return `${coin}: $${price} (${signed(100 * gain(coin, time, 1))} in a day)`;
      });
      const [strongest] = movers(time);
      return {
        found: rows.join('\n'),
        answer: `These are the latest prices:\n\n${listed(rows)}\n\nThe strongest of the large coins is ${strongest!.coin} with ${signed(100 * strongest!.gained)}. One day says little about a trend.`,
      };
    },
  },
];

function topicOf(text: string): Topic | undefined {
  return TOPICS.find(({ words }) => words.test(text));
}

/**
 * The records of an agent's turn, in their order; the last one is the answer. Markup is safe to show. What else stands in
 * the question than the `request`, such as the event that gave rise to it, only counts where that names no topic.
 */
export function takeTurn(agent: Speaker, question: string, facts: Facts, request = question): Step[] {
  const topic = topicOf(request) ?? topicOf(question);
  const sent = `{\n  "agent": ${JSON.stringify(agent.name)},\n  "messages": [{ "role": "user", "content": ${JSON.stringify(question.slice(0, 400))} }]\n}`;
  const debug: Step[] = [
    { type: 'debug_request', text: escapeMarkup(sent) },
    { type: 'debug_response', text: `{ "tool": ${topic ? `"${topic.tool}"` : 'null'} }` },
  ];
  if (!topic) {
    return [
      { type: 'thinking', text: 'No figures are needed for this.' },
      ...debug,
      {
        type: 'final_response',
        text: `I am ${escapeMarkup(agent.name)}. Ask me about your traders, your strategies, risk or the market, and I will look up the figures. I can't place trades from this chat.`,
      },
    ];
  }
  const { found, answer } = topic.look(facts);
  return [
    { type: 'thinking', text: topic.thought },
    ...debug,
    { type: 'tool_usage', text: `${topic.tool}()` },
    { type: 'tool_response', text: found },
    {
      type: 'final_response',
      text: answer,
      trace: { rationale: [topic.thought], toolCalls: [{ name: topic.tool, result: found }] },
    },
  ];
}
