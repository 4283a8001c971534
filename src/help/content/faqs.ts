/*
 * Supplies the questions and answers of the help pages as two constant arrays, one of categories
 * and one of questions. A question belongs to the category whose id it carries in categoryId; the
 * categories themselves hold no list of their questions. Nothing is calculated here, so whatever
 * the answers say about the application is plain text that has to be kept in step by hand.
 */
import type { Faq, FaqCategory } from './records';

/**
 * Each category id is used in two places, in the category and in its questions, and the constant
 * keeps them equal. A misspelt constant stops the build, whereas a mistyped id would still be a
 * valid string and leave its question without a category.
 */
const WELCOME = '18924eab-97cc-465a-ba21-f232bb95843c';
/**
 * Differs from WELCOME only in its first and last characters, 2 and f instead of 1 and c. The two
 * are easily confused by eye, so refer to them by their constants.
 */
const MOST_ASKED = '28924eab-97cc-465a-ba21-f232bb95843f';
/**
 * Contains the letters k and o, which are not hexadecimal digits. Treat the ids as plain text: a
 * strict UUID parser would refuse this one.
 */
const STRATEGIES = 'cko49ee0-26da-46ad-97be-116cd7ab1439';
/**
 * The id is independent of the slug "exchanges" further down, and questions are tied to the id
 * alone.
 */
const EXCHANGES = '71c34043-d89d-4aca-951d-8606c3943c43';

/**
 * Slug and title can be reworded without touching a question, because questions refer to the id
 * only. Ids and slugs must each stay unique, and a slug is written in lower case with hyphens, as
 * in "most-asked". The categories stand in the same order as their blocks of questions below, and
 * each has at least two questions.
 */
export const faqCategories: FaqCategory[] = [
  { id: WELCOME, slug: 'welcome', title: 'Welcome' },
  { id: MOST_ASKED, slug: 'most-asked', title: 'Most asked' },
  { id: STRATEGIES, slug: 'strategies', title: 'Strategies' },
  { id: EXCHANGES, slug: 'exchanges', title: 'Exchanges' },
];

/**
 * Questions stand together by category, in the order of faqCategories. Within a block the ids
 * differ only in their last digits, which count up: 1001 to 1005 for the first category, 3001 to
 * 3006 for the third. A new question needs an id of its own, so the next one in the first block
 * would end in 1006. Answers are HTML, with two line breaks between paragraphs, so a literal "<"
 * or "&" must be escaped. Apostrophes are typographic, which lets them stand in single-quoted
 * strings without a backslash.
 */
export const faqs: Faq[] = [
  {
    id: '5b1f6a0e-2c0d-4f43-9d5c-0a6b1c7e1001',
    categoryId: WELCOME,
    question: 'What is Zentaro and what does it do for me?',
    answer:
      'Zentaro runs <strong>trading bots</strong> for you. You describe when to buy and when to sell in a strategy, test it on past prices, and let a trader follow it on your own exchange account, day and night.<br><br>It does not promise profits. What it gives you is discipline: the same rules for every trade, and figures that show how they did.',
  },
  {
    id: '5b1f6a0e-2c0d-4f43-9d5c-0a6b1c7e1002',
    categoryId: WELCOME,
    question: 'Do I have to deposit money to start?',
    answer:
      'No. Every trader can begin as a <strong>dry run</strong>: it trades with a simulated wallet at real market prices, and nothing leaves your account.<br><br>Zentaro never holds your money either. When you decide to trade for real, your funds stay on your own exchange account and the trader places orders there.',
  },
  {
    id: '5b1f6a0e-2c0d-4f43-9d5c-0a6b1c7e1003',
    categoryId: WELCOME,
    question: 'Is it safe to connect my exchange account?',
    answer:
      'You connect with an <strong>API key</strong> that you create at the exchange and can delete there at any time. Give it the right to read and to trade, and leave withdrawals switched off: then nobody can move funds out of your account with it. A few on-chain exchanges ask for a wallet’s private key instead, and NDAX for your login. Neither has such limits: keep only there what you trade with.<br><br>Once saved, a key is never shown again, not even to you. To replace it, enter a new one.',
  },
  {
    id: '5b1f6a0e-2c0d-4f43-9d5c-0a6b1c7e1004',
    categoryId: WELCOME,
    question: 'What is paper trading (dry-run mode)?',
    answer:
      'In <strong>dry-run mode</strong> a trader follows its strategy with simulated money. Prices are real, orders are not.<br><br>It is the best way to see how a strategy behaves in the present market. Expect live results to be somewhat lower: real orders pay the spread and may be filled late, partly or not at all.',
  },
  {
    id: '5b1f6a0e-2c0d-4f43-9d5c-0a6b1c7e1005',
    categoryId: WELCOME,
    question: 'What does the dashboard show?',
    answer:
      'The dashboard brings <strong>all your traders</strong> together: what they hold, what was gained and lost, which trades are open, and how the market stands.<br><br>Amounts are shown in the display currency from your settings, and times in your time zone. Open a trader to see the figures behind a total.',
  },
  {
    id: '6c2a7b1f-3d1e-4054-8e6d-1b7c2d8f2001',
    categoryId: MOST_ASKED,
    question: 'Which exchanges are supported?',
    answer:
      'More than ninety, among them <strong>Binance, Kraken, Coinbase, OKX, Bybit, KuCoin and Bitget</strong>. Open Exchanges and add an account to see the whole list.<br><br>Exchanges differ in what they offer through their interface: some have fewer candle intervals or ask for an additional password. The form shows just what yours needs.',
  },
  {
    id: '6c2a7b1f-3d1e-4054-8e6d-1b7c2d8f2002',
    categoryId: MOST_ASKED,
    question: 'Which trading pairs can I trade?',
    answer:
      'Every spot pair that your exchange lists in the trader’s <strong>stake currency</strong>. With USDT as stake currency that is BTC/USDT, ETH/USDT and so on.<br><br>You can name the pairs yourself in the whitelist of the exchange account, or let the trader pick those with the highest volume. Pairs on the blacklist are never traded.',
  },
  {
    id: '7d3b8c20-4e2f-4165-9f7e-2c8d3e903001',
    categoryId: STRATEGIES,
    question: 'What is a trading strategy?',
    answer:
      'A strategy is a set of rules that decides <strong>when to buy, when to sell and how much to risk</strong>. Buy and sell rules compare indicators or prices; stop-loss, take-profit steps and protections limit what a trade may cost.<br><br>A strategy does nothing by itself. It comes to life when a trader uses it, or when you test it in a backtest.',
  },
  {
    id: '7d3b8c20-4e2f-4165-9f7e-2c8d3e903002',
    categoryId: STRATEGIES,
    question: 'What is an indicator?',
    answer:
      'An indicator is a <strong>figure calculated from past candles</strong>: an average of the last prices, the speed of a move, the width of the usual swings. The RSI, for instance, runs from 0 to 100 and is low after strong losses.<br><br>Pick the indicators you need first. They can then be compared with a number, with the price or with each other in your rules.',
  },
  {
    id: '7d3b8c20-4e2f-4165-9f7e-2c8d3e903003',
    categoryId: STRATEGIES,
    question: 'What is backtesting?',
    answer:
      'A backtest replays your strategy on <strong>past candles</strong> and adds up the trades it would have made: profit, win rate and the deepest loss on the way.<br><br>It answers “would this have worked?”, not “will it work?”. Test a period with both rising and falling prices, and be suspicious of results that rest on a handful of trades.',
  },
  {
    id: '7d3b8c20-4e2f-4165-9f7e-2c8d3e903004',
    categoryId: STRATEGIES,
    question: 'What is hyperopt?',
    answer:
      'Hyperopt runs <strong>many backtests with different settings</strong> and keeps the combination that scores best: thresholds in your rules, take-profit steps, stop-loss and trailing stop.<br><br>The more it may change, the easier it fits the past instead of the market. Check the winner on a period that the search has not seen before you trust it.',
  },
  {
    id: '7d3b8c20-4e2f-4165-9f7e-2c8d3e903005',
    categoryId: STRATEGIES,
    question: 'What are stop-loss and trailing stop?',
    answer:
      'The <strong>stop-loss</strong> closes a trade once its loss reaches a limit. It is a ratio: -0.1 means at 10 % below the entry price.<br><br>A <strong>trailing stop</strong> follows the price upwards and stays where it is when the price falls. That way a trade that has gained can be closed before the gain is lost again. In a fast market the order may fill below the limit.',
  },
  {
    id: '7d3b8c20-4e2f-4165-9f7e-2c8d3e903006',
    categoryId: STRATEGIES,
    question: 'Can I start from a template?',
    answer:
      'Yes. A new strategy first offers <strong>templates</strong> for conservative, moderate and aggressive styles, each with indicators, rules and risk settings already in place and with the results of past tests.<br><br>The template is only the start: everything in it becomes yours to change, and later changes to the template leave your strategy alone.',
  },
  {
    id: '8e4c9d31-5f30-4276-a08f-3d9e4fa14001',
    categoryId: EXCHANGES,
    question: 'How do I connect an exchange account?',
    answer:
      'Create an <strong>API key</strong> in the settings of your exchange. Then open Exchanges, press Add, choose the exchange and enter the key and its secret.<br><br>The account counts as connected once the exchange has accepted the key. If it does not, check that the key is active, may trade, and is not limited to other network addresses.',
  },
  {
    id: '8e4c9d31-5f30-4276-a08f-3d9e4fa14002',
    categoryId: EXCHANGES,
    question: 'Which permissions does the API key need?',
    answer:
      'Two: <strong>reading</strong> (balances, orders and market data) and <strong>spot trading</strong>.<br><br>Never allow <strong>withdrawals</strong>. Zentaro has no use for them, and without them nobody can move your funds away with a lost key. Leave margin, futures and transfers between accounts off as well unless you know why you need them.',
  },
  {
    id: '8e4c9d31-5f30-4276-a08f-3d9e4fa14003',
    categoryId: EXCHANGES,
    question: 'What are the whitelist and the blacklist?',
    answer:
      'The <strong>whitelist</strong> names the pairs that your traders may trade on this account when they use a fixed list. The <strong>blacklist</strong> names pairs that they must leave alone in every case, even if their volume is high.<br><br>A pair on both lists is not traded: the blacklist has the last word.',
  },
  {
    id: '8e4c9d31-5f30-4276-a08f-3d9e4fa14004',
    categoryId: EXCHANGES,
    question: 'How do I download historical candles?',
    answer:
      'Open the exchange account and start a <strong>download</strong> in its tab “Historical Data”: choose the candle intervals and the first day. The download covers the pairs of the account and can take some minutes; you may leave the page meanwhile.<br><br>Backtests and hyperopt runs use these candles; the first half a year comes by itself with a trader. They can only go back as far as the data that is stored for the strategy’s interval or a shorter one.',
  },
];
