/*
 * Turns a question into a finished list of steps and a few figures, without storing or waiting for
 * anything. The question is first heard for coins and other matters: one about the market gets
 * readings of up to six coins, computed from candles and prices, and any other is answered from
 * the account's traders. Both ways end in a report in Markdown, framed by a started and a
 * completed step, which the caller passes on in the order given.
 */
import type { AdvisorFigures, AdvisorMessage } from '../../src/records/advisor.ts';
import { DAY } from '../../src/records/time.ts';
import { counted, signed } from '../core/words.ts';
import { answerTo, factsOf, portraits, READS_ONLY, timeOf, type StoredTrader } from '../traders/traders.ts';
import { compute, indicatorOf } from '../world/indicators.ts';
import { isCoin } from '../language/names.ts';
import { admitted, hear, isOfMarket, unansweredOf, type Heard, type Matter } from '../language/questions.ts';
import { candles, COIN_NAMES, dollarPrice } from '../world/market.ts';
import { gain, movers } from '../world/mood.ts';

type Step = Pick<AdvisorMessage, 'type' | 'message' | 'data'>;

/**
 * In days: the span of the monthly figures. Three times as much is read for the RSI.
 */
const WINDOW = 30;
const MOST_COINS = 6;
/** What a report of the market tells. */
const KNOWN: readonly Matter[] = ['market', 'mood', 'manner', 'trades', 'dealing', 'holdings', 'traders'];
/** Above and below, traders speak of an overbought and an oversold coin. */
const [HOT, COLD] = [70, 30];

interface Study {
  steps: Step[];
  figures: AdvisorFigures;
}

/** What there is to find out about a question, step by step. */
export function studyFor(query: string, traders: readonly StoredTrader[], site: string, zone = 'UTC'): Study {
  // Taken once and handed on, so that the prices, the gains and the date in a market report belong
  // to the same moment.
  const time = Date.now();
  // A trader named like a coin is left out of the hearing, so that its name in a question is not
  // taken for the trader. The studies themselves still get all traders.
  const known = traders.filter(({ name }) => !isCoin(name));
  const heard = hear(query, known, [], zone);
  return isOfMarket(heard)
    ? studyOfMarket(heard, traders, site, zone, time)
    : studyOfAccount(query, traders, zone, time);
}

/** The copilot knows the account; a question that nobody has an answer to gets none. */
function studyOfAccount(query: string, traders: readonly StoredTrader[], zone: string, time: number): Study {
  // The default applies when the answer names no step of its own; the analysis below would
  // otherwise read "undefined."
  const { step = 'I found no figures for it', text: answer } = answerTo(query, factsOf(traders, zone));
  const source = `The trades of your ${counted(traders.length, 'trader')}`;
  const report = [
    '## What I know of this',
    answer,
    '',
    'I also know the prices of coins: ask about one by its name, such as Solana.',
    '',
    ...madeAt(time),
  ].join('\n');
  return {
    steps: [
      text('research_started', 'The question is about no coin that I know, so I look at your traders.'),
      text('research_sources', `What I read:\n\n- ${source}`),
      text('research_analysis', `${step}.`),
      text('research_report', report),
      text('research_completed', 'The research is done.'),
    ],
    figures: { summary: answer, num_sources: 1, num_images: 0 },
  };
}

function madeAt(time: number): string[] {
  return [
    '## How this was made',
    `Every figure comes from the prices and trades that this service knows, as of ${new Date(time).toUTCString()}. No AI model took part, nothing was read on the web, and nothing in your account has been changed. It is no advice to buy or sell.`,
  ];
}

function studyOfMarket(
  heard: Heard<unknown>,
  traders: readonly StoredTrader[],
  site: string,
  zone: string,
  time: number,
): Study {
  const named = heard.coins.slice(0, MOST_COINS);
  // Without a named coin there are three: the two large ones and the first other one among the
  // movers. The scope below calls it the one that has gained most, which relies on movers being
  // sorted by gain, the highest first. The list must hold at least one coin besides BTC and ETH.
  const coins = named.length ? named : ['BTC', 'ETH', movers(time).find(({ coin }) => !isLarge(coin))!.coin];
  const readings = coins.map((coin) => readingOf(coin, time));
  const { now, traders: states } = factsOf(traders);
  const own = portraits(states);
  const pictures = coins.map((coin) => `${site}/assets/icons/coinmarketcap-icons/icons/${coin}.png`);
  const list = coins.map(nameOf).join(', ');
  // The length of this list becomes num_sources: three coins, the index and the traders make 5,
  // and without traders it is 4.
  const sources = [
    ...coins.map((coin) => `Daily candles of ${coin}/USDT, the last ${3 * WINDOW} days`),
    'The fear and greed index and the worth of the whole market',
    ...(states.length ? [`The trades of your ${counted(states.length, 'trader')}`] : []),
  ];

  const { period } = heard;
  const { from = 0, to = time } = period ?? {};
  // Without a period, from is 0, which lies far more than 366 days back. The lines about a period
  // are then left out of the summary, as they are for a period that begins too early.
  const isKnown = time - from <= 366 * DAY;

  const scope = [
    ...(heard.hasOrder ? [READS_ONLY] : []),
    named.length
      ? `I look at ${list}.`
      : `I look at the market as a whole, with ${nameOf('BTC')}, ${nameOf('ETH')} and what has gained most of the other large coins today, ${nameOf(coins.at(-1)!)}.`,
    ...(heard.coins.length > MOST_COINS ? [`${MOST_COINS} coins are the most at a time.`] : []),
    admitted(unansweredOf(heard, KNOWN, () => isKnown)),
  ]
    .join(' ')
    .trim();
  const fear = now.market.fearAndGreed;
  const summary = [
    ...(isKnown ? coins : []).map((coin) => {
      // A price of 100 at the start and 110 at the end gives 110 / 100 - 1 = 0.1, told as "gained
      // 10.0%".
      const [before, then] = [from, to].map((at) => dollarPrice(coin, at)) as [number, number];
      return `${nameOf(coin)} ${moved(then / before - 1)} ${timeOf(period, zone)}, to ${dollars(then)}.`;
    }),
    ...readings.map(verdictOn),
    `The fear and greed index stands at ${fear.value} (${fear.classification}).`,
  ];
  const table = [
    '| Coin | Price | Day | 7 days | 30 days | RSI (14) | Low and high of 30 days |',
    '| --- | ---: | ---: | ---: | ---: | ---: | ---: |',
    ...readings.map(
      ({ coin, price, day, week, month, rsi, low, high }) =>
        `| ${nameOf(coin)} | ${dollars(price)} | ${signed(100 * day, 1)} | ${signed(100 * week, 1)} | ${signed(100 * month, 1)} | ${rsi.toFixed(0)} | ${dollars(low)} to ${dollars(high)} |`,
    ),
  ];
  const report = [
    '## What I looked at',
    scope,
    '',
    '## What the market says',
    ...summary.map((line) => `- ${line}`),
    '',
    ...table,
    '',
    '## Your traders',
    own || 'You have no traders yet.',
    '',
    ...madeAt(time),
  ].join('\n');
  // A step of its own with one line for each coin; the RSI is rounded as in the table, so both
  // show the same number.
  const log = [
    `🔍 Read ${counted(coins.length, 'coin')}: ${coins.join(', ')}`,
    ...readings.map(({ coin, rsi }) => `📊 ${coin}: RSI (14) by the day is ${rsi.toFixed(0)}`),
    states.length
      ? `✅ Compared with ${counted(states.length, 'trader')}`
      : '⚠️ There are no traders to compare with',
  ].join('\n');

  // The first and the last type mark the beginning and the end of the research, and the report has
  // to come before the last.
  return {
    steps: [
      text('research_started', scope),
      text('research_logs', log),
      text('research_sources', ['What I read:', '', ...sources.map((source) => `- ${source}`)].join('\n')),
      {
        type: 'research_images',
        message: `The signs of ${list}`,
        data: { output: JSON.stringify(pictures), metadata: pictures },
      },
      text('research_analysis', summary.join(' ')),
      text('research_report', report),
      text('research_completed', 'The research is done.'),
    ],
    figures: { summary: summary.join(' '), num_sources: sources.length, num_images: pictures.length },
  };
}

/** With gains as fractions, and the RSI by the day. */
function readingOf(coin: string, time: number) {
  // The candles end a day before now, so today's course is missing from them. The last 30 serve
  // for the low and high, all of them for the RSI.
  const days = candles(`${coin}/USDT`, '1d', time - 3 * WINDOW * DAY, time - DAY);
  const month = days.slice(-WINDOW);
  const price = dollarPrice(coin, time);
  return {
    coin,
    price,
    day: gain(coin, time, 1),
    week: gain(coin, time, 7),
    month: gain(coin, time, WINDOW),
    rsi: compute(indicatorOf('rsi'), days).at(-1)!,
    low: Math.min(price, ...month.map(({ low }) => low)),
    high: Math.max(price, ...month.map(({ high }) => high)),
  };
}

function verdictOn({ coin, week, month, rsi }: ReturnType<typeof readingOf>): string {
  const course = `${nameOf(coin)} ${moved(week)} within a week and ${moved(month)} within a month`;
  // The limits themselves count as neither high nor low. The comparison uses the unrounded value:
  // 70.4 is shown as 70 in the table and yet called overbought.
  if (rsi > HOT) return `${course}; by its RSI it is overbought, and late buyers often wait for a pullback.`;
  if (rsi < COLD) return `${course}; by its RSI it is oversold, which alone doesn't end a fall.`;
  return `${course}; its RSI is neither high nor low.`;
}

const text = (type: string, message: string): Step => ({ type, message, data: { output: message } });
const isLarge = (coin: string) => coin === 'BTC' || coin === 'ETH';
const nameOf = (coin: string) => COIN_NAMES[coin] ?? coin;
/**
 * Drops the sign, which moved puts into words instead: -0.0123 becomes "lost 1.2%".
 */
const share = (fraction: number) => `${Math.abs(100 * fraction).toFixed(1)}%`;
/**
 * Compares the rounded texts, not the numbers: 0.0004 is 0.04%, which rounds to 0.0%, so it reads
 * "hardly moved" rather than "gained 0.0%".
 */
const moved = (fraction: number) =>
  share(fraction) === share(0) ? 'hardly moved' : `${fraction < 0 ? 'lost' : 'gained'} ${share(fraction)}`;

function dollars(amount: number): string {
  // Cheap coins would lose their figures at two decimals: 0.012345 stays $0.012345, while 1234.5
  // becomes $1,234.50.
  const most = Math.abs(amount) < 1 ? 6 : 2;
  return amount.toLocaleString('en-US', { style: 'currency', currency: 'USD', maximumFractionDigits: most });
}
