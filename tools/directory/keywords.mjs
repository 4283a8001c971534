/*
 * Turns hand-written landing page texts into page objects with one uniform shape. The texts sit in
 * a compact form, with sections as short arrays and questions as object keys, and are unfolded
 * into named fields when the pages are asked for. On the way each page also gets its path, derived
 * from its slug, and three blocks that are the same on every page: example strategies, coins and
 * exchanges. The function keeps no state between calls and writes nothing, so the caller decides
 * what becomes of the result.
 */
import { CLAIMS } from '../../src/site/claims.ts';
import { TOP_COINS } from './coins.mjs';
import { strategyExamples } from './strategies.mjs';

/**
 * The keys are output, not just lookup names: each one becomes the slug of an entry and its value
 * the name shown, so gate: 'Gate' turns into { slug: 'gate', name: 'Gate' }. Renaming a key
 * therefore changes the slug on every page. The entries come out in the order written here,
 * because JavaScript keeps the insertion order of such keys. A key made only of digits would break
 * that and move to the front.
 */
const EXCHANGES = {
  binance: 'Binance',
  bybit: 'Bybit',
  okx: 'OKX',
  kraken: 'Kraken',
  gate: 'Gate',
  bitget: 'Bitget',
  bitmart: 'BitMart',
  bingx: 'BingX',
};

/**
 * A section is [title, content, links], read by position, so its three parts must stay in this
 * order. In faqItems the question is the key: if a page held the same question twice, only the
 * later answer would survive, without an error. The slug also makes the path, so it has to differ
 * from page to page. The answer built from CLAIMS.exchanges is put together once, when the module
 * loads. Figures typed into the other texts, such as 160+, don't follow CLAIMS and have to be
 * changed by hand.
 */
const PAGES = [
  {
    slug: 'zentaro',
    title: 'Zentaro — Automated AI Cryptocurrency Trading Bot | Zentaro',
    metaDescription:
      'Discover the most advanced zentaro for automated trading. AI-powered strategy generation, 160+ indicators, HPC backtesting, and multi-exchange support. Start free.',
    metaKeywords:
      'zentaro, automated trading bot, AI trading bot, crypto trading bot, zentaro bot, zentaro trading, sentaro, zentaro robot, zentaro app',
    intro:
      'A zentaro is a trading bot that works by your rules. It watches the market, buys and sells on your exchange account, and shows you every step it takes.',
    sections: [
      [
        'How a Zentaro Works',
        'You choose a strategy and connect an exchange. From then on the bot compares each new candle with the rules, places an order when they are met, and closes the trade when your target or your stop-loss is reached. You can pause it at any time.',
        ['/features', '/cloud', '/ai-optimization'],
      ],
      [
        'AI-Powered Strategy Generation',
        'You don’t have to find the rules yourself. Describe what you have in mind in your own words, and AI agents turn it into indicators and conditions, test them, and explain what they did.',
        ['/revedi-dozodiz'],
      ],
      [
        'HPC Backtesting & Optimization',
        'Before a zentaro trades with real money, it can prove itself on past prices. Thousands of settings are tried out in the cloud, with fees included, and you see which of them held up.',
        ['/features'],
      ],
    ],
    faqItems: {
      'What does “zentaro” mean?':
        'It is the name of our platform, and what many of our users call a single trading bot on it.',
      'Is it free to start?':
        'Yes. You can sign up, build strategies and let a bot trade with simulated money without a credit card.',
      'Do I need to know how to code?':
        'No. Strategies are put together from indicators and conditions, or described in plain words.',
      'Which exchanges can I use?': `More than ${CLAIMS.exchanges}, among them Binance, Bybit, OKX and Kraken.`,
      'Where is my money?':
        'In your own exchange account. At nearly all exchanges an API key that can trade is enough; don’t give it the right to withdraw.',
      'Can a zentaro lose money?':
        'Yes. No strategy wins all the time. Test it first, set a stop-loss, and only trade with what you can afford to lose.',
      'How many bots can I run?': 'As many as you like, each with a strategy, pairs and limits of its own.',
      'Can I use it on my phone?':
        'Yes. It runs in any browser, and what you change on one device shows on all others.',
    },
  },
  {
    slug: 'zentaro-ai',
    title: 'AI Zentaro — Machine Learning Trading Bot | Zentaro',
    metaDescription:
      'AI-powered zentaro that generates trading strategies from natural language. Machine learning optimization, 160+ indicators, HPC backtesting. Start free.',
    metaKeywords:
      'AI zentaro, AI trading bot, machine learning trading bot, AI crypto trading, zentaro ai bot, zentaro artificial intelligence, zentaro ia, zentaro ki',
    intro:
      'An AI zentaro is a trading bot whose strategy was not written by hand. You say what you want to achieve, and AI agents design, test and improve the rules.',
    sections: [
      [
        'Natural Language Strategy Creation',
        'Write a sentence such as “buy Ethereum when it dips in a rising market”. The agents choose indicators that express it, build the conditions, and show you the result as rules that you can read and change.',
        ['/revedi-dozodiz'],
      ],
      [
        'Machine Learning Optimization',
        'A first version is rarely the best one. The optimiser tries out thousands of settings, learns from each round where to look next, and keeps what brought the best return for the risk taken.',
        ['/ai-optimization'],
      ],
      [
        'Multi-Exchange AI Trading',
        'Once a strategy has passed its tests, it can run on any of your exchange accounts. The keys are stored encrypted, and at nearly all exchanges they need no right to withdraw.',
        ['/cloud', '/security'],
      ],
    ],
    faqItems: {
      'Does the AI trade on its own?':
        'It designs and improves strategies. You decide which of them go live, with how much money and within which limits.',
      'Can I see why it trades?':
        'Yes. A strategy is a list of rules in plain view, and each trade says why it was closed.',
      'Is AI better than a strategy of my own?':
        'Not always. It is faster at trying things out. Compare both in the same backtest and keep the better one.',
      'Can AI predict prices?':
        'No. It finds rules that have worked, and tests how well they hold up. Nobody knows tomorrow’s price.',
      'What do I need to begin?': 'An idea in one sentence. You can connect an exchange later.',
    },
  },
  {
    slug: 'what-is-a-zentaro',
    title: 'What Is a Zentaro? Complete Guide to Automated Trading | Zentaro',
    metaDescription:
      "Learn what a zentaro is, how it works, and how to use one for automated cryptocurrency trading. Complete beginner's guide with examples.",
    metaKeywords:
      'what is a zentaro, what is a trading bot, automated trading explained, crypto bot guide, zentaro meaning, what is zentaro, que es zentaro, was ist zentaro',
    intro:
      'New to automated trading? This guide explains in a few minutes what a zentaro is, how it makes its decisions, and what you should know before you use one.',
    sections: [
      [
        'What Is a Zentaro?',
        'A zentaro is a program that trades cryptocurrencies for you. Think of it as an assistant with perfect discipline: it follows your instructions to the letter, never gets tired and never panics. It has no opinion of its own, so the instructions have to be good.',
        ['/features'],
      ],
      [
        'How Does a Zentaro Trade?',
        'Say your rule is to buy Bitcoin when it falls below its usual range, and to sell it once it is back at its average. The bot checks this with every new candle. When the condition is met it sends an order to your exchange, where your money stays all the time.',
        ['/security', '/cloud'],
      ],
      [
        'Types of Zentaro Strategies',
        'Some strategies follow trends: they buy what is rising and hold on. Others buy setbacks and sell the recovery. A third kind waits for a quiet market to break out. Each of them needs a different market, and a backtest shows you which.',
        ['/indicators', '/ai-optimization'],
      ],
      [
        'Is a Zentaro Safe?',
        'Your funds stay in your own exchange account. At nearly all exchanges you can give the bot an API key without the right to withdraw, and it can’t move them away. The risk lies in the market itself. A stop-loss, small positions and a test with simulated money keep it within limits that you choose.',
        ['/security', '/protections'],
      ],
    ],
    faqItems: {
      'Is a zentaro the same as a trading bot?':
        'Yes. It is what we call a trading bot that runs on our platform.',
      'Is automated trading legal?':
        'In most countries private traders may use bots. Check the rules of your country and of your exchange.',
      'How much time does it take?':
        'The first bot takes a few minutes. After that, a look once a day or once a week is enough.',
      'How much can I earn?':
        'Nobody can tell you that honestly. Look at tests over good and bad months, and expect live results to be somewhat worse.',
      'What is the best strategy for beginners?':
        'One that you understand. Start with a template, read its rules, and watch it trade with simulated money.',
      'Can I stop it at any time?': 'Yes, with one click. You can also close a single trade by hand.',
    },
  },
];

/**
 * Each call builds new page objects with new lists of sections, questions, strategies and
 * exchanges. Two things are handed on as they are: the TOP_COINS value, which all pages share, and
 * the links arrays, which still belong to PAGES. Whoever changes one of these in a result changes
 * it for later calls too, and with TOP_COINS for the other pages as well, so treat them as
 * read-only.
 */
export function keywordPages() {
  // Slug, sections and faqItems are taken out by name, and whatever else an entry holds travels
  // along in page, so a new plain field needs no change here. The order of the properties matters.
  // The path comes before the spread, so an entry with a canonicalPath of its own would replace
  // the derived one, which for zentaro-ai is /zentaro-ai. The fields after the spread win over an
  // entry's own. These pages are about no particular coin, so 'the coin' stands in for both name
  // and symbol, giving “Buys the coin after a sharp fall”.
  return PAGES.map(({ slug, sections, faqItems, ...page }) => ({
    slug,
    canonicalPath: `/${slug}`,
    ...page,
    sections: sections.map(([title, content, links]) => ({ title, content, links })),
    strategyExamples: strategyExamples('the coin', 'the coin'),
    topCoins: TOP_COINS,
    topExchanges: Object.entries(EXCHANGES).map(([exchange, name]) => ({ slug: exchange, name })),
    faqItems: Object.entries(faqItems).map(([question, answer]) => ({ question, answer })),
  }));
}
