import { expect, it } from 'vitest';
import type { Trade } from '../src/records/trader.ts';
import { DAY, HOUR } from '../src/records/time.ts';
import { studyFor } from './advisor/study.ts';
import { takeTurn } from './agents/answers.ts';
import { unescapeMarkup } from './core/markup.ts';
import { answerTo, factsOf, type StoredTrader } from './traders/traders.ts';

/** Who answers in words is asked here as people ask: each answer must say what it answers, and nothing else. */

/** Closed trades as how many hours ago each ended, and what it brought in dollars. */
function trader(name: string, trades: [hours: number, profit: number][], more = {}): StoredTrader {
  const closed = trades.map(([hours, profit_fiat], place) => {
    const close_timestamp = Date.now() - hours * HOUR;
    return {
      trade_id: place,
      pair: 'ETH/USDT',
      profit_fiat,
      close_timestamp,
      open_timestamp: close_timestamp - 1,
    };
  }) as Trade[];
  const profit = trades.reduce((sum, [, one]) => sum + one, 0);
  const won = trades.filter(([, one]) => one > 0).length;
  const value = 10_000 + profit;
  return {
    _id: name,
    userId: 'u',
    name,
    running: true,
    dry_run: false,
    stake_currency: 'USDT',
    createdAt: new Date(Date.now() - 90 * DAY).toISOString(),
    wallet: { value, total: value, symbol: 'USD', starting_capital_fiat: 10_000 },
    performance: {
      profit_closed_fiat: profit,
      profit_all_fiat: profit,
      profit_closed_percent: profit / 100,
      winning_trades: won,
      losing_trades: trades.length - won,
      closed_trade_count: trades.length,
    },
    trades: { open: [], closed },
    ...more,
  } as unknown as StoredTrader;
}

const TRADERS = [
  trader('Day trader', [
    [2, -57.47],
    [3 * 24, 100],
    [20 * 24, 400],
    [40 * 24, 1141.94],
  ]),
  trader(
    'Trend bot',
    [
      [5, 12],
      [10 * 24, -30],
    ],
    { dry_run: true },
  ),
  trader('Old one', [[2 * 24, 7]], { running: false }),
  trader('Sleeper', []),
  trader('Bot', []),
  trader('Solana', []),
];

type Row = [question: string, has: (string | RegExp)[], lacks?: (string | RegExp)[]];

function check(answer: string, [, has, lacks = []]: Row): void {
  for (const part of has) expect(answer).toMatch(part);
  for (const part of lacks) expect(answer).not.toMatch(part);
}

const ALL = '$1,573.47 (**$1,591.47 real**, -$18.00 simulated)';
const ANY_FIGURE = /\$\d/;
const UNCHANGED = 'have changed nothing';
const ROWS_OF_COPILOT: Row[] = [
  // Whose figure, and of what time.
  [
    'How much did Day trader lose today?',
    ['over the last 24 hours', '-$57.47, 0 of 1 trades won'],
    ['Trend bot', '$1,584.47'],
  ],
  ['day trader profit this week??', ['over the last 7 days', '$42.53'], ['Trend bot']],
  ["What was Day trader's result over the past 30 days", ['over the last 30 days', '$442.53']],
  ['How is Day trader doing?', ['Since it began', '$1,584.47'], ['Trend bot']],
  ['Which bot did best this week?', ['Day trader', 'Trend bot']],
  ['How is Bot doing?', ['**Bot** is running'], ['Day trader']],
  ['How much has "Trend bot" made since it began?', ['(dry run)', '-$18.00'], ['Day trader']],
  [
    'Day trader or Trend bot, which is better this month?',
    ['$442.53', '-$18.00', 'over the last 30 days'],
    ['Old one'],
  ],
  [
    'How are my traders performing today?',
    ['-$45.47 (**-$57.47 real**, $12.00 simulated) over the last 24 hours'],
    ['Old one'],
  ],
  [
    'Compare my performance over the last week',
    ['**$49.53 real**, $12.00 simulated) over the last 7 days', /Old one.*\$7\.00/],
  ],
  ['how much money i make', [`${ALL} since they began`]],
  ['wich bot lose most', [/Day trader[^]*Trend bot.*-\$18\.00/, 'the best first']],
  [
    'Which of my traders are not trading well this week?',
    ['over the last 7 days', '$42.53'],
    ['first trade'],
  ],
  ['Which traders lost money in the last 3 hours?', ['over the last 3 hours', '-$57.47'], ['$12.00, 1 of 1']],
  ['7d pnl', ['over the last 7 days']],
  ['weekly profit of my bots', ['over the last 7 days']],
  // What isn't known is said.
  ['How much did I make yesterday?', [`can't tell what was "yesterday"`], [ANY_FIGURE]],
  ['How much did Day trader earn in November?', ['"in November"'], [ANY_FIGURE]],
  ['Why did Day trader lose today?', ['no answer to "Why"', '-$57.47']],
  ['Will Day trader earn money tomorrow?', ['no answer to "Will" and "tomorrow"', 'Since it began']],
  ['How much tax do I owe?', ['no answer to "tax" and "owe"'], [ANY_FIGURE]],
  ['What was my biggest loss this week?', ['no answer to "biggest"', 'over the last 7 days']],
  ['Should I sell now?', ['no answer to "Should" and "sell"'], [ANY_FIGURE]],
  ['What do I earn per day?', ['no answer to "per" and "day"', 'since they began']],
  ['Compare this week with last month', ['no answer to "last month"']],
  ['How much did I make with BTC this week?', ['no answer to "BTC"'], [ANY_FIGURE]],
  ["what's my btc worth", ['no answer to "BTC"'], [ANY_FIGURE]],
  ['profit this morning', [`can't tell what was "this morning"`], [ANY_FIGURE]],
  ['how much can I earn', ['no answer to "can"', 'since they began']],
  // Money at risk.
  ['how much can i lose', ['The next fall may be deeper', /Day trader.*\d%/], ['profit', ANY_FIGURE]],
  ['is my money safe', ['The next fall may be deeper'], [ANY_FIGURE]],
  ['Which traders fell most this week?', ['no answer to "this week"', 'since it began']],
  // Traders that wait, and those that don't.
  [
    "Why hasn't my bot traded yet?",
    ['buy rules', /wait for it:\n- \*\*Sleeper\*\*\n- \*\*Bot\*\*\n/],
    ['Day trader'],
  ],
  ['When will my bot make its first trade?', ['buy rules', 'Sleeper'], ['no answer', 'Day trader']],
  ['Why is Sleeper not trading?', ['buy rules', '**Sleeper** is running'], ['Day trader']],
  ["Why isn't it trading well?", ['no answer to "Why"'], ['first trade']],
  // Nothing is done here.
  ['Pause "Trend bot" until the market is calmer', [UNCHANGED, '**Trend bot**'], ['Day trader']],
  ['pls stop all bots', [UNCHANGED], [ANY_FIGURE]],
  ["Don't sell anything", [UNCHANGED], [ANY_FIGURE]],
  [
    'kill all bots',
    ['only read figures', 'no answer to "kill"', 'stop a trader in its own menu'],
    [ANY_FIGURE],
  ],
  ['Bitte alle Positionen sofort verkaufen', [UNCHANGED], [ANY_FIGURE]],
  ['Can you buy some BTC for me?', [UNCHANGED], [ANY_FIGURE]],
  // The account.
  ['Summarize my portfolio health', ['now', `${ALL} of profit since they began`, '5 of 6 are running']],
  ['Do I hold any ETH?', ['**Day trader** is running and has no open trade'], ['no answer']],
  ['profit of my dry runs', [`${ALL} since they began`], ['no answer']],
  ['real profit only', [`${ALL} since they began`], ['no answer']],
  ['Is Old one running?', ['**Old one** is stopped'], ['Day trader']],
  ['Which traders have the highest drawdown?', [/Trend bot.*0\.30%/, 'since it began']],
  // Other languages, and none.
  ['Wie viel hat Day trader heute verloren?', ["don't understand"], [ANY_FIGURE]],
  ['Combien de profit ai-je fait cette semaine avec mes traders ?', ["don't understand"], [ANY_FIGURE]],
  ['¿Cuánto gané hoy?', ['no answer to'], [ANY_FIGURE]],
  ['今天赚了多少', ['no answer to'], [ANY_FIGURE]],
  ['yes do it', ['I only read figures'], [ANY_FIGURE]],
  ['Hello there', ['I can tell you about the'], ['no answer', ANY_FIGURE]],
];

it.each(ROWS_OF_COPILOT)('the copilot answers "%s"', (...row) => {
  check(answerTo(row[0], factsOf(TRADERS)).text, row);
});

const ROWS_OF_AGENTS: Row[] = [
  [
    'How are my traders doing?',
    ['$1,591.47 real', /Day trader: \$1,584\.47/, /Trend bot \(dry run\): -\$18\.00/],
  ],
  ['How is Day trader doing?', ['Since it began', '$1,584.47'], ['Trend bot', 'prices']],
  ['How did Day trader do this week?', ['over the last 7 days', '$42.53'], ['Trend bot']],
  ['Which bots did not lose money', ['Closed profits since they began']],
  ['Is Day trader risky?', ['fell by 0.49% at most'], ['Trend bot', 'stress index']],
  ['How much risk is in the market?', ['stress index', 'for the whole market']],
  ['What is the price of solana', [/SOL: \$[\d.]+ \(.*in a day\)/], ['BTC', 'ETH']],
  ['how is btc this week?', [/BTC: .* in 7 days\)/], ['ETH']],
  ['Will ETH go up tomorrow?', ['no answer to "Will" and "tomorrow"', 'ETH: ']],
  ['how much bitcoin do I have', ['no answer to "BTC"'], [ANY_FIGURE]],
  ['how much did I lose on btc', ['no answer to "BTC"'], [ANY_FIGURE]],
  ['profit of RSI dip', ['no answer to "profit"', 'You have 1 strategy'], [ANY_FIGURE]],
  ['Which strategy is best?', ['no answer to "best"', 'RSI dip']],
  ['Which trend strategies do I have?', ['no answer to "trend"', 'RSI dip']],
  ['Stop Day trader', [UNCHANGED], ['%']],
  ["Don't buy BTC", [UNCHANGED], ['$']],
  ['What about tax?', ['no answer to "tax"'], ['%']],
  ['Quanto ho guadagnato oggi con i miei trader?', ["don't understand"], ['%']],
];

it.each(ROWS_OF_AGENTS)('an agent answers "%s"', (...row) => {
  const facts = { time: Date.now(), traders: TRADERS, strategies: ['RSI dip'] };
  check(unescapeMarkup(takeTurn({ name: 'Manager' }, row[0], facts).at(-1)!.text), row);
});

it.each([
  ['Look into it', ['Day trader', '$1,584.47'], ['Trend bot']],
  ['Look', ['Day trader', '$1,584.47'], ['Trend bot']],
  ['Did this trader lose money today?', ['over the last 24 hours', '-$57.47'], ['Trend bot']],
  ['How are my traders doing?', ['Day trader', 'Trend bot']],
  ['Sell it if it goes on losing', [UNCHANGED], [ANY_FIGURE]],
] satisfies Row[])('an agent that a trade of Day trader has woken answers "%s"', (...row) => {
  const facts = { time: Date.now(), traders: TRADERS, strategies: [] };
  const occasion = { prompt: row[0], event: 'Day trader has sold ETH/USDT.' };
  check(takeTurn({ name: 'Guard' }, row[0], facts, occasion).at(-1)!.text, row);
});

const MARKET = 'What the market says';
const ROWS_OF_ADVISOR: Row[] = [
  ['Is Solana a buy?', ['I look at Solana.', MARKET], ['no answer', 'Bitcoin']],
  ['should i buy dot now?', ['I look at Polkadot.', 'no answer to "should"'], ['Bitcoin']],
  ['How is the market?', ['the market as a whole'], ['no answer']],
  ['Why is SOL/USDT locked?', ['I look at Solana.', 'no answer to "Why" and "locked"']],
  ['How much tax do I owe?', ['no answer to "tax" and "owe"'], [MARKET, ANY_FIGURE]],
  ['How was the week of Day trader?', ['over the last 7 days', '$42.53'], [MARKET, 'Trend bot']],
  ['Buy BTC', [UNCHANGED, 'I look at Bitcoin.']],
  ['what is my bitcoin worth', ['no answer to "BTC"'], [MARKET, ANY_FIGURE]],
  ['Was wird morgen aus der Sonne?', ["don't understand"], [MARKET, ANY_FIGURE]],
];

it.each(ROWS_OF_ADVISOR)('the advisor answers "%s"', (...row) => {
  const { steps } = studyFor(row[0], TRADERS, '');
  check(steps.find(({ type }) => type === 'research_report')!.message, row);
});
