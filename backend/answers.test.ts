/*
 * Asks the copilot, the agents and the advisor questions in everyday words and checks which
 * phrases their answers contain and which they lack. The clock stands still at noon UTC on
 * Wednesday, December 16, 2026, and trades are placed in hours before it, so periods such as "this
 * week" have fixed results. Tables of rows feed answerTo, takeTurn and studyFor, and check
 * compares each answer with its row. The expected sums follow from the trades in TRADERS and
 * HOLDER, so a change to either fixture, or to the clock, means working out the figures again.
 */
import { expect, it, vi } from 'vitest';
import type { Trade } from '../src/records/trader.ts';
import { DAY, HOUR } from '../src/records/time.ts';
import { studyFor } from './advisor/study.ts';
import { takeTurn } from './agents/answers.ts';
import { unescapeMarkup } from './core/markup.ts';
import { valuesOf, when } from './strategies/strategies.ts';
import { answerTo, factsOf, type KnownTrader } from './traders/traders.ts';
import { priceOf } from './world/market.ts';

/** Who answers in words is asked here as people ask: each answer must say what it answers, and nothing else. */

vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-16T12:00Z') });

/** Closed trades as how many hours ago each ended, and what it brought in dollars. */
function trader(name: string, trades: [hours: number, profit: number][], more = {}): KnownTrader {
  // Each trade opens and closes at the same moment, so a period holds it either wholly or not at
  // all.
  const closed = trades.map(([hours, profit_fiat], place) => {
    const close_timestamp = Date.now() - hours * HOUR;
    return {
      trade_id: place,
      pair: 'ETH/USDT',
      profit_fiat,
      close_timestamp,
      open_timestamp: close_timestamp,
    };
  }) as Trade[];
  // The totals are derived from the trades, so that the figures since the beginning agree with the
  // list. For Day trader: -57.47 + 100 + 400 + 1141.94 = 1584.47.
  const profit = trades.reduce((sum, [, one]) => sum + one, 0);
  const won = trades.filter(([, one]) => one > 0).length;
  const value = 10_000 + profit;
  // Every trader starts with $10,000, which is why dividing the profit by 100 gives percent:
  // 1584.47 becomes 15.8447. A trade that brought nothing would count as lost. The fields in more
  // come last and replace the defaults, whole objects included. The cast is needed because only
  // some of the fields are filled in.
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
  } as unknown as KnownTrader;
}

/**
 * Mind the units: stoploss and trailing are fractions, the target in roi is in percent. So -0.04
 * is told as 4%, [0.02, 0.05] as a trailing stop of 2% after a gain of 5%, and 6 as 6%.
 */
const STRATEGY = {
  _id: 's',
  name: 'RSI dip',
  ...valuesOf({
    interval: '4h',
    buy: { logic: 'AND', conditions: [when('rsi', '<', 30)] },
    sell: { logic: 'OR', conditions: [when('rsi', '>', 58)] },
    stoploss: -0.04,
    roi: [[0, 6]],
    trailing: [0.02, 0.05],
  }),
};
/**
 * The phrases in which STRATEGY has to be told. They are shared by the copilot's rows, the talks
 * and the agents' rows, and must change together with the strategy.
 */
const RULES = [
  'on 4h candles',
  'buys when RSI',
  'stop-loss is 4%, with a trailing stop of 2% once a trade has gained 5%',
  'profit target is 6%',
];

/**
 * Counted back from Wednesday noon, Day trader's trades ended today at 10:00 UTC, on Sunday,
 * December 13, on November 26 and on November 6. Trend bot's ended today at 07:00 and on December
 * 6, and Old one's on Monday, December 14. Between them they separate today, this week, the last 7
 * days, this month and November. The last three have no trades. Two of their names are hard on
 * purpose of the questions: "Bot" is also a common word here, and "Solana" is also a coin.
 */
const TRADERS = [
  trader(
    'Day trader',
    [
      [2, -57.47],
      [3 * 24, 100],
      [20 * 24, 400],
      [40 * 24, 1141.94],
    ],
    { follows: STRATEGY },
  ),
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

/**
 * What is asked, what the answer must contain, and what it must not. Without a third part nothing
 * is ruled out.
 */
type Row = [question: string, has: (string | RegExp)[], lacks?: (string | RegExp)[]];

/**
 * A string has to occur in the answer literally, so "$" and "**" need no escaping in it; a regular
 * expression is matched as a pattern. The question isn't used here, as it serves to name the test.
 */
function check(answer: string, [, has, lacks = []]: Row): void {
  for (const part of has) expect(answer).toMatch(part);
  for (const part of lacks) expect(answer).not.toMatch(part);
}

/**
 * The sum of all closed trades. Real are Day trader and Old one, 1584.47 + 7 = 1591.47; simulated
 * is Trend bot, 12 - 30 = -18; together 1573.47.
 */
const ALL = '$1,573.47 (**$1,591.47 real**, -$18.00 simulated)';
/**
 * Matches a dollar sign with a digit right after it, as in "-$57.47". As a phrase to be lacking,
 * it makes sure that an answer without a basis gives no amount.
 */
const ANY_FIGURE = /\$\d/;
/**
 * These words stand in the line of a single trader, as in "0 of 1 trades won", so their absence
 * shows that no trader is listed.
 */
const ANY_ROW = /trades won/;
/**
 * Expected wherever something was to be done instead of told.
 */
const UNCHANGED = 'have changed nothing';
/**
 * Part of the caveat for a question that is answered only in part. Where a row lacks it, the
 * question must have been understood in full.
 */
const NO_ANSWER = 'not your answer';
/**
 * The figures can be checked against TRADERS. "This week" starts on Monday, December 14, and gives
 * Day trader -57.47, while "the last 7 days" also takes in Sunday's 100 and gives 42.53. For ETH
 * this week three trades count: -57.47 + 12 + 7 = -38.47, of which -50.47 is real. Trend bot's
 * drawdown is its first loss, 30 of 10,000 or 0.30%. In the patterns, [^]* runs across line
 * breaks, where a dot would stop.
 */
const ROWS_OF_COPILOT: Row[] = [
  // Whose figure, and of what time.
  [
    'How much did Day trader lose today?',
    ['since midnight', '-$57.47, 0 of 1 trades won'],
    ['Trend bot', '$1,584.47'],
  ],
  ['day trader profit this week??', ['since Monday, December 14', '-$57.47'], ['Trend bot']],
  ["What was Day trader's result over the past 30 days", ['over the last 30 days', '$442.53']],
  ['How is Day trader doing?', ['Since it began', '$1,584.47'], ['Trend bot']],
  ['Which bot did best this week?', ['Day trader', 'Trend bot']],
  ['How is Bot doing?', ['**Bot** is running'], ['Day trader']],
  ['How much has "Trend bot" made since it began?', ['(dry run)', '-$18.00'], ['Day trader']],
  [
    'Day trader or Trend bot, which is better this month?',
    ['$42.53', '-$18.00', 'since Tuesday, December 1,'],
    ['Old one'],
  ],
  [
    'How are my traders performing today?',
    ['-$45.47 (**-$57.47 real**, $12.00 simulated) since midnight'],
    ['Old one'],
  ],
  [
    'Compare my performance over the last week',
    ['**$49.53 real**, $12.00 simulated) over the last 7 days', /Old one.*\$7\.00/],
  ],
  ['how much money i make', [`${ALL} since they began`]],
  ['wich bot lose most', [/The best first:\n.*Day trader[^]*Trend bot.*-\$18\.00/]],
  ['Which of my traders are not trading well this week?', ['since Monday', '-$57.47'], ['first trade']],
  ['Which traders lost money in the last 3 hours?', ['over the last 3 hours', '-$57.47'], ['$12.00, 1 of 1']],
  ['7d pnl', ['over the last 7 days']],
  ['weekly profit of my bots', ['over the last 7 days']],
  ["today's profit", ['since midnight', '-$57.47'], [NO_ANSWER]],
  ['profit yesterday', ['on December 15'], [ANY_ROW]],
  // What isn't known is said.
  ['day trader between dec 1 and dec 13', [/on December 1\s–\s13/, '$100.00'], [NO_ANSWER]],
  ['was sunday a good day', [/\*\*\$100\.00\*\* on December 13/], [NO_ANSWER]],
  ['what a bad day', ["don't understand"], [ANY_FIGURE]],
  ['profit of the last hour', ['over the last hour']],
  ['How much did I make last weekend?', [/\*\*\$100\.00\*\* on December 12\s–\s13/]],
  ['How much did Day trader earn in November?', [/on November 1\s–\s30/, '$1,541.94'], ['Trend bot']],
  ['Why did Day trader lose today?', ["can't tell why", NO_ANSWER, '-$57.47']],
  ['Will Day trader earn money tomorrow?', ["can't tell what will come", NO_ANSWER, 'Since it began']],
  ['How much tax do I owe?', ["don't understand"], [ANY_FIGURE]],
  ['Should I sell now?', ["can't tell what you should do"], [ANY_FIGURE]],
  ['What do I earn per day?', ['about "per" or "day"', NO_ANSWER, 'since they began']],
  ['Compare this week with last month', ["don't understand"], [ANY_FIGURE]],
  ["what's my btc worth", ['no trade in BTC'], [ANY_FIGURE]],
  ['how was the night', [`can't tell what was "night"`], [ANY_FIGURE]],
  ['How is the test?', ["don't understand"], [ANY_FIGURE, 'has no strategy']],
  ['profit this morning', [`can't tell what was "this morning"`], [ANY_FIGURE]],
  ['how much can I earn', ["can't tell what will come", NO_ANSWER, 'since they began']],
  // Money at risk.
  ['how much can i lose', ['The next fall may be deeper', /Day trader.*\d%/], ['profit', ANY_FIGURE]],
  ['Is Day trader safe?', ['can be lost', 'fell by'], ['Trend bot', NO_ANSWER]],
  ['is my money safe', ['The next fall may be deeper'], [ANY_FIGURE]],
  ['Which traders fell most this week?', ['about "this week"', NO_ANSWER, 'since it began']],
  // Traders that wait, and those that don't.
  [
    "Why hasn't my bot traded yet?",
    ['buy rules', /wait for it:\n- \*\*Sleeper\*\* is running.*\n- \*\*Bot\*\* is/],
    ['Day trader'],
  ],
  ['When will my bot make its first trade?', ['buy rules', 'Sleeper'], ['no answer', 'Day trader']],
  ['Why is Sleeper not trading?', ['buy rules', '**Sleeper** is running'], ['Day trader']],
  ["Why isn't it trading well?", ["can't tell why"], ['first trade']],
  // Nothing is done here.
  ['Pause "Trend bot" until the market is calmer', [UNCHANGED, '**Trend bot**'], ['Day trader']],
  ['pls stop all bots', [UNCHANGED], [ANY_FIGURE]],
  ["Don't sell anything", [UNCHANGED], [ANY_FIGURE]],
  ['Get me out of ETH', [UNCHANGED], [ANY_FIGURE]],
  ['can u get rid of my eth', [UNCHANGED], [ANY_FIGURE]],
  ['tell me if Trend bot drops below 9000', [UNCHANGED]],
  ['did you sell my eth?', [UNCHANGED], [ANY_FIGURE]],
  ['what did you sell today?', ['trades sold since midnight'], [UNCHANGED]],
  // What is asked beside it has its answer.
  ['how did yesterday go, and pause Trend bot pls', [UNCHANGED, 'on December 15'], ['Since it began']],
  ['stop Trend bot, how much has it lost this week?', [UNCHANGED, 'since Monday', '$12.00'], ['Day trader']],
  ['kill all bots', [UNCHANGED, 'stop a trader in its own menu'], [ANY_FIGURE]],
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
  ['¿Cuánto gané hoy?', ["don't understand"], [ANY_FIGURE]],
  ['今天赚了多少', ["don't understand"], [ANY_FIGURE]],
  ['yes do it', ['I only answer questions'], [ANY_FIGURE]],
  ['Hello there', ['I only answer questions'], ["don't understand", ANY_FIGURE]],
  // Single trades, and rules.
  [
    'What was my biggest loss this week?',
    ['worst trades with a loss since Monday', /ETH\/USDT of \*\*Day trader\*\*: closed on .*-\$57\.47/],
    [NO_ANSWER, '$400'],
  ],
  ['When was my last trade?', [/newest trades:\n- .*Day trader.*-\$57\.47/], [NO_ANSWER]],
  ['show my trades', [/newest trades:\n- .*Day trader/, 'In all, 7 trades'], [NO_ANSWER]],
  [
    'How much did I make with ETH this week?',
    [
      /In all, 3 trades in ETH since Monday.* brought -\$38\.47 \(\*\*-\$50\.47 real\*\*, \$12\.00 simulated\)/,
    ],
    ['$400'],
  ],
  ['How much did I make with BTC this week?', ['no trade in BTC since Monday'], [ANY_FIGURE]],
  ['What stop-loss does Day trader have?', ['**Day trader** follows **RSI dip**', ...RULES], ['Trend bot']],
  ['which rules do my bots use', [...RULES, '**Sleeper** has no strategy yet'], [NO_ANSWER]],
  // As people type.
  ['hows the sleeper', ['**Sleeper** is running'], ['Day trader']],
  ['am i up or down', [`${ALL} since they began`], [NO_ANSWER]],
  ['which one is worst', ['The best first'], [NO_ANSWER]],
  ['what did sleeper make with eth', ['no trade of **Sleeper** in ETH'], [ANY_FIGURE]],
  ['how many bots do i have', ['5 of 6 are running'], [NO_ANSWER]],
  ['how much do i have', ['Your traders hold'], [NO_ANSWER]],
];

// The row arrives as separate arguments and is gathered again, so that check gets it whole; its
// first part fills the name of the test.
it.each(ROWS_OF_COPILOT)('the copilot answers "%s"', (...row) => {
  check(answerTo(row[0], factsOf(TRADERS)).text, row);
});

// In each talk the last message is the one that is answered, and those before it supply what it
// leaves out. After "How did Day trader do this week?", "and today?" keeps the trader and changes
// the period, while "and Trend bot?" keeps the period and changes the trader. Some talks have a
// message in between that must not break the thread, such as "Thanks!", and others widen the talk
// from one trader to all.
it.each([
  [['How did Day trader do this week?', 'and today?'], ['since midnight', '-$57.47'], ['Trend bot']],
  [['Day trader pnl 7d', '24h'], ['over the last 24 hours', '-$57.47'], ['Trend bot']],
  [['How did Day trader do this week?', 'ok'], ['I only answer questions'], [ANY_FIGURE]],
  [['How is Day trader doing?', 'when did it buy eth'], ['trades of **Day trader** in ETH'], ['Trend bot']],
  [['How did Day trader do this week?', 'today?'], ['since midnight', '-$57.47'], ['Trend bot']],
  [
    ['How is Day trader doing?', 'ok and all my bots?'],
    ['Day trader', 'Trend bot'],
  ],
  [['How did Day trader do this week?', 'and Trend bot?'], ['since Monday', '$12.00'], ['Day trader']],
  [['How is Day trader doing?', 'what does it hold'], ['**Day trader** is running'], ['Trend bot']],
  [['How is Day trader doing?', 'which rules does it follow'], RULES, ['Sleeper', NO_ANSWER]],
  [['How is Day trader doing?', 'Which coins does it hold?'], ['**Day trader** is'], ['Sleeper', NO_ANSWER]],
  [
    ['How is Day trader doing?', 'so which is best?'],
    ['Day trader', 'Trend bot'],
  ],
  [
    ['How is Day trader doing?', 'how much have they made'],
    ['Day trader', 'Trend bot'],
  ],
  [['Day trader or Trend bot?', 'which is better'], ['Day trader', 'Trend bot'], ['Sleeper']],
  [['How is Day trader doing?', 'is it safe to invest more'], ['Trend bot'], ['**Day trader** is']],
  [
    ['What did Day trader make with ETH this week?', 'and with BTC?'],
    ['no trade of **Day trader** in BTC since Monday'],
  ],
  [
    ['What did I make with ETH this week?', 'and Trend bot?'],
    ['**Trend bot** (dry run) in ETH since Monday'],
  ],
  // A trade is spoken of, too.
  [
    ['What was my worst trade this month?', 'when did i buy it', 'why did it sell'],
    [/worst trades since Tuesday, December 1.*\n- .*-\$57\.47/],
  ],
  [['My best trade this week?', 'which bot was that'], [/best trades since Monday.*\n- .*Trend bot.*\$12/]],
  // One that is gone.
  [
    ['How is Day trader doing?', 'How is Zebra doing?', 'and today?'],
    ['Day trader', 'Trend bot'],
  ],
  [['How is Day trader doing?', 'And the other ones?'], ['Trend bot', 'Sleeper'], ['Day trader']],
  [['How did Day trader do today?', 'why?'], ["can't tell why", NO_ANSWER, '-$57.47'], ['Trend bot']],
  [['Is Trend bot ok?', 'and the weather?', 'and this week?'], ['**Trend bot**', '$12.00'], ['Day trader']],
  [['Stop Day trader', 'and Trend bot'], [UNCHANGED]],
  [['How is Day trader?', 'Is it better than Trend bot?'], ['Day trader', 'Trend bot'], ['Sleeper']],
  [['How is Day trader?', 'And Trend bot, is it running?'], ['**Trend bot**'], ['Day trader']],
  [['How is Day trader, mate?', 'Thanks!', 'and today?'], ['since midnight', '-$57.47'], ['Trend bot']],
  [
    ['How did Day trader do today?', 'and all of them?'],
    ['since midnight', 'Trend bot'],
  ],
  [['How did Day trader do this week?', 'and last week?'], [/on December 7\s–\s13/], ['Trend bot']],
  [
    ['How is Day trader doing?', 'compare them'],
    ['Day trader', 'Trend bot'],
  ],
  [
    ['How is Day trader doing?', 'Which bots lost money?'],
    ['Day trader', 'Trend bot'],
  ],
] satisfies [string[], ...unknown[]][])('the copilot follows the talk "%s"', (talk, has, lacks = []) => {
  // The earlier messages go in oldest first, without the last one, which is the question itself.
  const text = answerTo(talk.at(-1)!, factsOf(TRADERS), talk.slice(0, -1)).text;
  check(text, [talk.join(), has, lacks]);
});

/** It bought one coin yesterday, which it still holds, and another one the day before, which it sold yesterday. */
const HOLDER = trader('Kraken, for more', [], {
  stake_currency: 'BTC',
  wallet: { value: 20_000, total: 0.2, symbol: 'USD', starting_capital_fiat: 19_000 },
  performance: { profit_closed_fiat: 946, profit_all_fiat: 1000, winning_trades: 1, closed_trade_count: 1 },
  trades: {
    open: [tradeOf('XRP/BTC', 54, 30)],
    closed: [{ ...tradeOf('ADA/BTC', 946, 50), close_timestamp: Date.now() - 26 * HOUR, exit_reason: 'roi' }],
  },
});

/**
 * HOLDER above calls this before its place in the file, which works for a function declaration but
 * wouldn't for a constant. Counted back from noon, 30 hours give December 15 and 50 hours December
 * 14. The opening rate is the market's price at that time, so it fits whatever the market module
 * gives for later times.
 */
function tradeOf(pair: string, profit_fiat: number, hours: number): Partial<Trade> {
  const open_timestamp = Date.now() - hours * HOUR;
  return {
    pair,
    profit_fiat,
    open_timestamp,
    open_rate: priceOf(pair, open_timestamp),
    open_trade_value: 0.01,
  };
}

// The open trade was bought yesterday, and the other one was bought on December 14 and sold
// yesterday, so buying and selling yesterday must name different coins. The wallet's $20,000 for
// 0.2 BTC make $100,000 a coin, which turns $946 into 0.00946 BTC. The total of $1,000 is 946
// closed plus 54 still open. What the open trade did today depends on market prices, so that
// pattern accepts either sign and any amount.
it.each([
  ['What did I buy yesterday?', [/XRP.*open since Dec 15.*\$54\.00 so far/], ['ADA']],
  ['What did Kraken sell yesterday?', [/ADA.*closed on Dec 15.* at its profit target, \$946/], ['XRP']],
  ['Did Kraken buy ADA 2 days ago?', [/ADA.*bought on Dec 14/], ['no trade']],
  ['What did I sell today?', ['no trade sold since midnight'], [ANY_FIGURE]],
  ['How is my XRP trade doing today?', [/XRP.*\$54\.00 so far; in that time -?\$\d/], ['ADA']],
  ['Should I keep holding XRP, am I down on it?', [/XRP.*\$54\.00 so far/], ['ADA']],
  ['My trades yesterday', ['XRP', 'ADA']],
  [
    'Show my trades',
    [/open and the newest trades:\n- XRP.*\n- ADA/, 'In all, 2 trades brought **$1,000.00**'],
  ],
  ['Which trades are losing right now?', ['no trade with a loss'], [ANY_FIGURE]],
  ['Why did it sell?', ['at its profit target'], [NO_ANSWER]],
  ['Am I down on ADA?', [/ADA.*\$946/], ['XRP']],
  ['How much bitcoin did Kraken earn?', ['$946.00 (0.00946 BTC)', 'has 0.2 BTC now'], ['no trade']],
  ['What are my total losses?', ['no trade with a loss'], [ANY_FIGURE]],
  ['How did Kraken do overall?', ['closed $946.00', 'with $54.00 of profit so far']],
] satisfies Row[])('where a trade is still open, the copilot answers "%s"', (...row) => {
  // HOLDER is the only trader here, so a question that names none can be about no other.
  check(answerTo(row[0], factsOf([HOLDER])).text, row);
});

// The word "stop" alone doesn't decide. It is an order after a greeting, after a condition or at
// the end of "trend bot stop", but not in a question, even one without a question mark, nor where
// "the wider stop" is a thing.
it.each([
  ['Hello! Stop Trend bot please', true],
  ['Thanks. Now stop the Trend bot.', true],
  ['trend bot stop', true],
  ['yes, stop it', true],
  ["I'm scared, please stop all bots", true],
  ['Is Day trader losing money? If so please stop it.', true],
  ['did it stop?', false],
  ['When will Trend bot stop', false],
  ['What did it buy and sell today', false],
  ['Which one has the wider stop', false],
])('says that nothing was done after "%s": %s', (text, expected) => {
  // No strategies are needed, since the questions are about traders.
  const facts = { time: Date.now(), traders: TRADERS, strategies: [] };
  // The same text goes to the copilot and to an agent. An agent's turn consists of steps, of which
  // the last one holds the answer.
  const answers = [
    answerTo(text, factsOf(TRADERS)).text,
    takeTurn({ name: 'Manager' }, text, facts).at(-1)!.text,
  ];
  // The pattern is tied to the start, so the notice has to come before anything else. Both answers
  // are compared at once, which also fails when only one of the two takes the text for an order.
  expect(answers.map((answer) => /^I only answer questions, and have/.test(answer))).toEqual([
    expected,
    expected,
  ]);
});

// A trade that ended at midnight must count once: a day includes its first moment and leaves out
// the first moment of the next.
it('counts what ended at midnight with the new day, however it is asked', () => {
  // Twelve hours before noon is exactly 00:00 UTC on December 16.
  const facts = factsOf([trader('Night owl', [[12, 5]])]);
  // Asks for the sum and for the list of trades, so that both have to draw the line between days
  // at the same place.
  const answersOn = (day: string) =>
    [`profit ${day}`, `my trades ${day}`].map((one) => answerTo(one, facts).text);
  // Today has the trade in both answers, and yesterday in neither.
  for (const answer of answersOn('today')) expect(answer).toContain('$5.00');
  for (const answer of answersOn('yesterday')) expect(answer).not.toContain('$5.00');
});

/**
 * Agents are also asked about prices, strategies and the whole market. Prices are matched by their
 * form, not their value. The fall of 0.49% is Day trader's last loss, measured from its peak:
 * 57.47 of 11,641.94. Where "%" or "$" must be lacking, the answer may not slip in any figure of
 * that kind.
 */
const ROWS_OF_AGENTS: Row[] = [
  [
    'How are my traders doing?',
    ['$1,591.47 real', /Day trader: \$1,584\.47/, /Trend bot \(dry run\): -\$18\.00/],
  ],
  ['How is Day trader doing?', ['Since it began', '$1,584.47'], ['Trend bot', 'prices']],
  ['How did Day trader do this week?', ['since Monday', '-$57.47'], ['Trend bot']],
  ['Which bots did not lose money', ['since they began', 'Trend bot']],
  ['Is Day trader risky?', ['fell by 0.49% at most'], ['Trend bot', 'stress index']],
  ['How much risk is in the market?', ['stress index', 'for the whole market']],
  ['What is the price of solana', [/SOL: \$[\d.]+ \(.*in a day\)/], ['BTC', 'ETH']],
  ['how is btc this week?', [/BTC: .* since Monday, December 14, 2026\)/], ['ETH']],
  ['Will ETH go up tomorrow?', ["can't tell what will come", 'ETH: ']],
  ['how much bitcoin do I have', ['no trade in BTC'], [ANY_FIGURE]],
  ['how much did I lose on btc', ['no trade in BTC'], [ANY_FIGURE]],
  ['profit of RSI dip', ['RSI dip: ', 'no backtest with trades yet'], [ANY_FIGURE]],
  ['Rules of the strategy Trend bot', ['Trend bot: It trades'], ['follows']],
  ['whats the stop loss of RSI dip', ['RSI dip: ', ...RULES], [NO_ANSWER]],
  ['Which strategy is best?', ['about "best"', NO_ANSWER, 'RSI dip']],
  ['Which trend strategies do I have?', ['about "trend"', 'RSI dip']],
  ['Stop Day trader', [UNCHANGED], ['%']],
  ["Don't buy BTC", [UNCHANGED], ['$']],
  ['What about tax?', ["don't understand"], ['%']],
  ['Quanto ho guadagnato oggi con i miei trader?', ["don't understand"], ['%']],
];

it.each(ROWS_OF_AGENTS)('an agent answers "%s"', (...row) => {
  // The second strategy shares its name with a trader, so "the strategy Trend bot" must lead to
  // the strategy, and a plain "Trend bot" in other rows still to the trader.
  const strategies = [STRATEGY, { ...STRATEGY, _id: 't', name: 'Trend bot' }];
  const facts = { time: Date.now(), traders: TRADERS, strategies };
  // The markup is unescaped first, so that the rows can be written as plain text.
  check(unescapeMarkup(takeTurn({ name: 'Manager' }, row[0], facts).at(-1)!.text), row);
});

// As in the copilot's talks, but with coins: "and yesterday?" has to stay with BTC, the coin named
// last, and drop ETH.
it.each([
  [
    ['Price of ETH?', 'and BTC?', 'and yesterday?'],
    [/BTC: \$[\d,]+ \([-+][\d.]+% on December 15, 2026\)/],
    ['ETH'],
  ],
  [['Price of BTC and ETH?', 'which is better'], ['BTC: ', 'ETH: '], ['Trend bot']],
  [['Price of ETH?', 'and Trend bot?'], ['Trend bot (dry run) is running'], [NO_ANSWER]],
] satisfies [string[], ...unknown[]][])('an agent follows the talk "%s"', (talk, has, lacks) => {
  // An agent gets the earlier messages as part of the facts, where answerTo takes them as an
  // argument of its own.
  const facts = { time: Date.now(), traders: TRADERS, strategies: [], before: talk.slice(0, -1) };
  check(takeTurn({ name: 'Manager' }, talk.at(-1)!, facts).at(-1)!.text, [talk.join(), has, lacks]);
});

// What the prompt leaves open is taken from the event: "Look into it" and "this trader" mean Day
// trader. A prompt that asks for all traders still gets all of them.
it.each([
  ['Look into it', ['Day trader', '$1,584.47'], ['Trend bot']],
  ['Look', ['Day trader', '$1,584.47'], ['Trend bot']],
  ['Did this trader lose money today?', ['since midnight', '-$57.47'], ['Trend bot']],
  ['How are my traders doing?', ['Day trader', 'Trend bot']],
  ['Sell it if it goes on losing', [UNCHANGED], [ANY_FIGURE]],
] satisfies Row[])('an agent that a trade of Day trader has woken answers "%s"', (...row) => {
  const facts = { time: Date.now(), traders: TRADERS, strategies: [] };
  // Has the prompt and the event apart, the way act in triggers.ts hands them over. Without done,
  // nothing has been stopped on the agent's behalf.
  const occasion = { prompt: row[0], event: 'Day trader has sold ETH/USDT.' };
  check(takeTurn({ name: 'Guard' }, row[0], facts, occasion).at(-1)!.text, row);
});

/**
 * Marks the part about the market. Rows in which it must be lacking are those that aren't about a
 * coin or the market.
 */
const MARKET = 'What the market says';
/**
 * Here "Solana" has to be understood as the coin, although a trader has that name too. "The week
 * of Day trader" means the last 7 days, so it includes Sunday: 100 - 57.47 = 42.53. An order such
 * as "Buy BTC" is declined, yet the coin is still looked at.
 */
const ROWS_OF_ADVISOR: Row[] = [
  ['Is Solana a buy?', ['I look at Solana.', MARKET], ['no answer', 'Bitcoin']],
  ['should i buy dot now?', ['I look at Polkadot.', "can't tell what you should do"], ['Bitcoin']],
  ['How is the market?', ['the market as a whole'], ['no answer']],
  ['btc over the last 90 days', [/Bitcoin \w+ [\d.]+% over the last 90 days, to \$/], ["can't say"]],
  ['Bitcoin price yesterday', [/Bitcoin .* on December 15, 2026, to \$/], ["can't say"]],
  ['Why is SOL/USDT locked?', ['I look at Solana.', 'can\'t tell why. I can\'t say anything about "locked"']],
  ['How much tax do I owe?', ["don't understand"], [MARKET, ANY_FIGURE]],
  ['How was the week of Day trader?', ['over the last 7 days', '$42.53'], [MARKET, 'Trend bot']],
  ['Buy BTC', [UNCHANGED, 'I look at Bitcoin.']],
  ['what is my bitcoin worth', ['no trade in BTC'], [MARKET, ANY_FIGURE]],
  ['Was wird morgen aus der Sonne?', ["don't understand"], [MARKET, ANY_FIGURE]],
];

it.each(ROWS_OF_ADVISOR)('the advisor answers "%s"', (...row) => {
  // The traders are handed over as well, since some of the questions are about them and not about
  // the market.
  const { steps } = studyFor(row[0], TRADERS, '');
  // A study has several types of steps, and the answer is looked for in its report. If there were
  // none, the test would fail right here with an error.
  check(steps.find(({ type }) => type === 'research_report')!.message, row);
});
