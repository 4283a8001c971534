import { strategyExamples } from './strategies.mjs';

// Slug, symbol, name; what is special about trading it; how it moves; and what a bot should mind.
const COINS = [
  [
    'bitcoin',
    'BTC',
    'Bitcoin',
    'Bitcoin is the most liquid coin of all, and the one that the others follow.',
    'Its trends last for months, with setbacks of 20 to 30% in between, even in good years.',
    'Orders fill at once at almost any hour, so even quick strategies get the prices that they were tested with.',
  ],
  [
    'ethereum',
    'ETH',
    'Ethereum',
    'Ethereum is the ground that thousands of other projects are built on, and news about any of them can move it.',
    'It usually rises and falls with Bitcoin, only further.',
    'Watch the pair against Bitcoin as well: it shows whether Ethereum is really strong, or just carried along.',
  ],
  [
    'bnb',
    'BNB',
    'BNB',
    'BNB belongs to one large exchange, and its price follows what happens to that exchange.',
    'It is calmer than most altcoins, until there is news.',
    'A stop-loss is a must, because such news comes without warning.',
  ],
  [
    'solana',
    'SOL',
    'Solana',
    'Solana attracts traders who like speed, and its price moves accordingly.',
    'Rises of 10% in a day are common, and so are falls.',
    'Give your stop-loss more room than with Bitcoin, and make the position smaller in return.',
  ],
  [
    'xrp',
    'XRP',
    'XRP',
    'XRP can sleep for months and then double within a week.',
    'Its moves come in short bursts, often after news from courts or banks.',
    'Breakout strategies suit it better than patient dip buying.',
  ],
  [
    'dogecoin',
    'DOGE',
    'Dogecoin',
    'Dogecoin began as a joke, and a single post can still move its price.',
    'It jumps quickly, and gives back much of the jump just as quickly.',
    'Take your profits in steps, since nobody knows when a mood changes.',
  ],
  [
    'cardano',
    'ADA',
    'Cardano',
    'Cardano has loyal holders and a slow rhythm, with long ranges between its rallies.',
    'For weeks it moves between the same two prices.',
    'Strategies that buy low in a range and sell high have the most to do here.',
  ],
  [
    'tron',
    'TRX',
    'TRON',
    'TRON carries a large part of the world’s stablecoin transfers, which gives it a steady use.',
    'Its price climbs and falls more slowly than that of most altcoins.',
    'Small moves mean that fees matter: let each trade aim for more than 1%.',
  ],
  [
    'avalanche',
    'AVAX',
    'Avalanche',
    'Avalanche tends to move late and then all the more.',
    'In rallies it often starts after the large coins and overtakes them.',
    'A filter for the trend keeps you out of the long quiet phases.',
  ],
  [
    'shiba-inu',
    'SHIB',
    'Shiba Inu',
    'Shiba Inu costs a tiny fraction of a cent, and trades on attention rather than on news.',
    'Short storms alternate with long calms.',
    'Look at changes in per cent. The price itself has too many zeros to be read.',
  ],
  [
    'polkadot',
    'DOT',
    'Polkadot',
    'Polkadot connects other chains, and follows the market for altcoins closely.',
    'It rarely leads a rally, and rarely misses one.',
    'Trade it when the whole market rises, and leave it alone when only Bitcoin does.',
  ],
  [
    'chainlink',
    'LINK',
    'Chainlink',
    'Chainlink supplies prices to other projects, and has a rhythm of its own.',
    'It sometimes rises while the rest of the market stands still.',
    'That makes it useful in a portfolio, because its trades don’t all win and lose with the others.',
  ],
  [
    'bitcoin-cash',
    'BCH',
    'Bitcoin Cash',
    'Bitcoin Cash split off from Bitcoin in 2017, and still reacts to its news.',
    'It stands still for a long time, and then moves by a third in a few days.',
    'Wait for volume. Without it, a breakout seldom lasts.',
  ],
  [
    'near-protocol',
    'NEAR',
    'NEAR Protocol',
    'NEAR is a favourite of traders who look for the next trend in technology.',
    'Its rallies are steep, and its setbacks deep.',
    'A trailing stop secures part of a rise that may be over tomorrow.',
  ],
  [
    'litecoin',
    'LTC',
    'Litecoin',
    'Litecoin is one of the oldest coins, and one of the best behaved.',
    'It moves less than most altcoins, within ranges that hold for months.',
    'It is a good coin for a first bot: liquid, calm, and with a long history to test on.',
  ],
  [
    'sui',
    'SUI',
    'Sui',
    'Sui is young, so its chart is short and its moves are large.',
    'It has had rises of several hundred per cent, and falls of more than half.',
    'With little history, trust simple strategies more than optimised ones.',
  ],
  [
    'pepe',
    'PEPE',
    'Pepe',
    'Pepe lives on the internet’s attention, and that never stays for long.',
    'Volume appears from nowhere and vanishes again.',
    'Set a time limit for each trade. If nothing has happened by then, the moment has passed.',
  ],
  [
    'uniswap',
    'UNI',
    'Uniswap',
    'Uniswap is the coin of the best-known exchange on a blockchain, and rises when people trade a lot there.',
    'It follows Ethereum, with a few days of its own each month.',
    'Compare its volume with the average before you buy: real interest shows there first.',
  ],
  [
    'aptos',
    'APT',
    'Aptos',
    'Aptos releases new coins on known dates, and traders keep an eye on the calendar.',
    'Before these dates its price is often under pressure.',
    'A pause after losses keeps a bot from buying into the same decline again and again.',
  ],
  [
    'internet-computer',
    'ICP',
    'Internet Computer',
    'Internet Computer started at a very high price, and has been looking for its value ever since.',
    'Long declines are broken by short, violent rallies.',
    'Demand a rising average before you buy, or you will catch every step on the way down.',
  ],
];

const RELATED = ['bitcoin', 'ethereum', 'bnb', 'solana', 'xrp', 'dogecoin', 'cardano', 'tron', 'avalanche'];
const EXCHANGES = [
  { slug: 'binance', name: 'Binance' },
  { slug: 'bybit', name: 'Bybit' },
  { slug: 'okx', name: 'OKX' },
];

export const TOP_COINS = COINS.map(([slug, symbol, name]) => ({ slug, symbol, name }));

export function coins() {
  return COINS.map(([slug, symbol, name, special, movement, advice]) => ({
    slug,
    symbol,
    name,
    symbolAliases: [symbol, symbol.toLowerCase(), slug],
    title: `${name} Trading Bot — Automated ${symbol} Trading | Zentaro`,
    metaDescription: `Automate ${name} (${symbol}) trading with a bot. See eight strategies for ${symbol}, how the coin moves, what to watch out for, and how to test it all first.`,
    metaKeywords: `${name} trading bot, ${symbol} bot, automated ${name} trading, ${symbol} trading strategies, crypto trading bot`,
    intro: `${special} A bot trades it by your rules, day and night, on your own exchange account.`,
    exchanges: EXCHANGES,
    topPairs: [],
    strategyExamples: strategyExamples(name, symbol),
    faqItems: questions(name, symbol, movement, advice),
    relatedCoins: RELATED.filter((other) => other !== slug)
      .slice(0, 8)
      .map((other) => TOP_COINS.find((coin) => coin.slug === other)),
    internalLinks: {
      indicators: ['rsi', 'macd', 'ema', 'sma', 'bbands', 'stoch'],
      exchanges: EXCHANGES.map((exchange) => exchange.slug),
    },
  }));
}

function questions(name, symbol, movement, advice) {
  return [
    {
      question: `What is a ${name} trading bot?`,
      answer: `A program that buys and sells ${symbol} for you by fixed rules. You choose the rules, the amount and the limits. The bot does the rest, even while you sleep.`,
    },
    { question: `How does the price of ${name} move?`, answer: `${movement} ${advice}` },
    {
      question: `Which strategy is best for ${symbol}?`,
      answer: `No strategy is best at all times. Pick two or three from this page, test them on the past year of ${symbol} prices, and compare their worst losses before you look at their profits.`,
    },
    {
      question: `Can I test a ${name} bot without risking money?`,
      answer: `Yes. A backtest shows how it would have traded in the past, and a dry run trades at live ${symbol} prices with simulated money.`,
    },
    {
      question: `How much money do I need to trade ${symbol}?`,
      answer: `That depends on the minimum order of your exchange, which is usually small. Start with an amount whose loss wouldn’t hurt you.`,
    },
    {
      question: `Where are my ${symbol} kept?`,
      answer: `In your own exchange account. Zentaro gets an API key that can trade but not withdraw.`,
    },
    {
      question: `Can the bot lose money?`,
      answer: `Yes. Every strategy has losing trades, and some lose over months. That is why each one should have a stop-loss and be tested first.`,
    },
    {
      question: `Can I trade other coins besides ${name}?`,
      answer: `Yes. The same strategy can watch many pairs at once, and you can run several bots with strategies of their own.`,
    },
  ];
}
