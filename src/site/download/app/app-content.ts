/*
 * Holds the fixed texts and lists that the app page shows, as plain constants without any Angular
 * code. The lists are built once when the module loads, and the answers to the questions are put
 * together from them and from the shared claims, so a changed list changes the answer as well.
 */
import { CLAIMS } from '../../claims';
import { faq } from '../../seo/faq';

/** The emoji come as pictures, since not every system has them. */
export const FEATURES = [
  {
    emoji: '🤖',
    picture: 'robot',
    title: 'No-Code Builder',
    text: 'Put your strategy together in the drag-and-drop editor, from indicators such as [RSI](/indicators/rsi), [MACD](/indicators/macd) and [EMA](/indicators/ema).',
    linked: true,
  },
  {
    emoji: '⚡',
    picture: 'bolt',
    title: 'HPC Backtesting',
    text: 'Check a strategy against years of data on the computing cluster, within seconds.',
  },
  {
    emoji: '🔗',
    picture: 'link',
    title: '10+ Exchanges',
    text: '[Binance](/marketplaces/binance), [Bybit](/marketplaces/bybit), [OKX](/marketplaces/okx), Kraken, Gate.io and more, all connected by API key.',
  },
  {
    emoji: '📱',
    picture: 'phone',
    title: 'Mobile-Ready',
    text: 'Watch your bots from any device with the installable web app, and get push notifications.',
  },
];

/**
 * The slug names the indicator page that stands for the strategy, and the indicators list
 * everything it uses: the squeeze has the slug bbands but lists bbands and rsi.
 */
export const STRATEGY_EXAMPLES = [
  {
    name: 'RSI Bounce Strategy',
    slug: 'rsi',
    indicators: ['rsi'],
    description: 'Buy when RSI falls below 30 and rebounds, automated in the app.',
  },
  {
    name: 'MACD Crossover',
    slug: 'macd',
    indicators: ['macd'],
    description: 'Trade the crossovers of the MACD line: configured once, then running without pause.',
  },
  {
    name: 'Bollinger Squeeze',
    slug: 'bbands',
    indicators: ['bbands', 'rsi'],
    description: 'Trade the breakout after a phase of low volatility, backtested before it goes live.',
  },
  {
    name: 'EMA Golden Cross',
    slug: 'ema',
    indicators: ['ema', 'sma'],
    description: 'Follow the crossover of the 50 and the 200 EMA, built in the drag-and-drop editor.',
  },
];

/**
 * The order is visible to readers, as the answer on supported exchanges recites the list and sets
 * the last entry apart with "and". The list must stay above the questions, which read it while the
 * module loads, and must not become empty, or reading the last name would throw there.
 */
export const EXCHANGES = [
  { slug: 'binance', name: 'Binance' },
  { slug: 'bybit', name: 'Bybit' },
  { slug: 'okx', name: 'OKX' },
  { slug: 'kraken', name: 'Kraken' },
  { slug: 'gate', name: 'Gate.io' },
  { slug: 'bitget', name: 'Bitget' },
  { slug: 'bitmart', name: 'Bitmart' },
  { slug: 'bingx', name: 'BingX' },
  { slug: 'htx', name: 'HTX' },
  { slug: 'exmo', name: 'EXMO' },
];

/**
 * The slug is the lower-case name for the address, not the ticker: Cardano has the slug cardano
 * and the symbol ADA.
 */
export const COINS = [
  { slug: 'bitcoin', name: 'Bitcoin', symbol: 'BTC' },
  { slug: 'ethereum', name: 'Ethereum', symbol: 'ETH' },
  { slug: 'solana', name: 'Solana', symbol: 'SOL' },
  { slug: 'bnb', name: 'BNB', symbol: 'BNB' },
  { slug: 'xrp', name: 'XRP', symbol: 'XRP' },
  { slug: 'cardano', name: 'Cardano', symbol: 'ADA' },
  { slug: 'avalanche', name: 'Avalanche', symbol: 'AVAX' },
  { slug: 'dogecoin', name: 'Dogecoin', symbol: 'DOGE' },
];

/**
 * Keys are the questions and values the answers. The exchanges are joined from all but the last
 * name plus the last one, which with the present list gives "Binance, Bybit, … HTX and EXMO".
 */
export const QUESTIONS = faq({
  'What is the Zentaro app?': `A web platform, usable on phones too, on which you build, backtest and run automated trading bots on the major exchanges. It offers more than ${CLAIMS.indicators} indicators and needs no code.`,
  'Is there a Zentaro app for my phone?':
    'The web app can be installed and works in mobile browsers. You can watch your bots, look through backtest results and step in by hand when you want to. Native phone apps are planned.',
  'How do I get the Zentaro app?':
    'Open it in your browser, sign up, connect an API key of your exchange, and start your first bot within minutes.',
  'Which exchanges does the Zentaro app support?': `${EXCHANGES.slice(0, -1)
    .map(({ name }) => name)
    .join(', ')} and ${EXCHANGES.at(-1)!.name}. More are added over time.`,
});
