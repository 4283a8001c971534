import { CLAIMS } from '../../src/site/claims.ts';

/** What is compared: what to ask of any service, and what Zentaro answers. */
const CAPABILITIES = {
  custody: [
    'Where your money is',
    'Ask who holds it, and how you get it out',
    'In your own exchange account',
  ],
  key: [
    'Rights your API key needs',
    'Check whether it works without withdrawal rights',
    'Read and trade, with few exceptions',
  ],
  exchanges: ['Supported exchanges', 'Check that yours is on the list', `More than ${CLAIMS.exchanges}`],
  practice: [
    'Practice with simulated money',
    'Ask for how long, and at which prices',
    'For as long as you like',
  ],
  backtests: ['Backtests', 'Ask whether fees are included', 'Periods of your choice, fees included'],
  byHand: [
    'Stepping in by hand',
    'Try how fast you can stop a bot',
    'Pause a bot or close a trade at any time',
  ],
  accounts: [
    'All accounts on one screen',
    'Count how many your plan includes',
    'Balances, bots and trades together',
  ],
  templates: [
    'Ready-made strategies',
    'Look for the results of their tests',
    `More than ${CLAIMS.testedTemplates}, with the results of their tests`,
  ],
  search: [
    'Search for better settings',
    'Ask who pays for the computing time',
    'Thousands of combinations in the cloud',
  ],
  records: [
    'Records for your tax return',
    'Look for a file with every trade',
    'Every trade of your bots, as a file',
  ],
  reasons: [
    'Why a trade was made',
    'Ask to see the rule behind a trade',
    'Rules you can read, and the reason for each exit',
  ],
  indicators: [
    'Indicators for your own rules',
    'Look for those that you use',
    `More than ${CLAIMS.indicators}`,
  ],
  noCode: [
    'Strategies without code',
    'Try to express your own idea',
    'Rules you put together, or your own words',
  ],
  protection: [
    'Protection after losses',
    'Ask what stops a bot after a bad day',
    'Stop-loss, trailing stop and cooldowns',
  ],
  copilot: [
    'AI that watches the risk',
    'Ask what it looks at, and what it may do',
    'A copilot reviews your account and your bots',
  ],
  devices: [
    'Where you can use it',
    'Check that it runs on all of yours',
    'In any browser, on desktop and phone',
  ],
};

/**
 * Of the others, these texts say only what holds for any tool of its kind: the pages call the first list of each the
 * product's common pain points.
 */
const COMPETITORS = [
  {
    slug: 'pionex',
    name: 'Pionex',
    title: 'Zentaro vs Pionex: Bots on Your Own Exchange Account',
    metaDescription:
      'Looking at Pionex? See what to check before you choose a trading bot, and how Zentaro trades on the exchange account that you already have.',
    intro:
      'If you are considering Pionex, one question comes before all others: where will your money be? Zentaro trades on your own account at the exchange of your choice. Here is what else to look at.',
    painPoints: [
      [
        'Finding Out Where Your Money Is Held',
        'A bot can only trade what it can reach. Before you choose one, find out which account it uses, who holds it, and how you get your money out.',
      ],
      [
        'Judging a Strategy before It Trades',
        'When a strategy first meets the market with real money, every mistake has a price. Look for a way to practise before that.',
      ],
      [
        'Comparing Results',
        'Each service calculates profits in its own way, with or without fees, over good months or over all of them. Two figures side by side say little until you know how they were made.',
      ],
    ],
    rows: ['custody', 'key', 'exchanges', 'practice', 'backtests', 'byHand'],
    faqItems: {
      'Is Zentaro an alternative to Pionex?':
        'Yes, if you want bots that trade on your own exchange account. At nearly all exchanges, the API key with which you connect it needs no right to withdraw.',
      'Do I have to move my coins?':
        'No. Your coins stay at the exchange where they are now, as long as it is one of those that Zentaro supports.',
      'Can I try it without risking money?':
        'Yes. Every bot can run with simulated money first, at live prices.',
    },
    ctaTitle: 'Keep Your Account. Add the Bots.',
    ctaDescription: 'Connect the exchange you use today and start with simulated money.',
  },
  {
    slug: 'bitsgap',
    name: 'Bitsgap',
    title: 'Zentaro vs Bitsgap: All Your Exchanges on One Screen',
    metaDescription:
      'Comparing Zentaro with Bitsgap? Here is what matters when you trade on several exchanges at once, and how Zentaro brings them together.',
    intro:
      'If you trade in more than one place, ask what a service does with several exchange accounts. This page shows how Zentaro brings them together, and what to ask any other service.',
    painPoints: [
      [
        'Keeping Track of Several Accounts',
        'With three exchanges you have three logins, three balances and three histories. Adding them up by hand goes wrong sooner or later.',
      ],
      [
        'Knowing the Limits of a Plan',
        'How many bots or accounts a plan includes is easy to overlook. You find out when you need one more.',
      ],
      [
        'Moving a Strategy to Another Exchange',
        'Pairs, fees and minimum orders differ from exchange to exchange. What works in one place has to be tested again for the next.',
      ],
    ],
    rows: ['exchanges', 'accounts', 'key', 'templates', 'search', 'records'],
    faqItems: {
      'Is Zentaro an alternative to Bitsgap?':
        'Yes. You can connect several exchange accounts and see balances, bots and trades of all of them on one dashboard.',
      'Can one strategy run on several exchanges?':
        'Yes. A strategy is made once, and any number of bots can use it, each on an account of its own.',
      'Can I use both services side by side?':
        'Yes. Create a separate API key for each of them at your exchange, and let them trade different pairs.',
    },
    ctaTitle: 'See Everything in One Place.',
    ctaDescription: 'Connect your first exchange in a few minutes. The others can follow later.',
  },
  {
    slug: 'shrimpy',
    name: 'Shrimpy',
    title: 'Zentaro vs Shrimpy: Automation with Rules You Can Read',
    metaDescription:
      'Thinking about Shrimpy, or moving on from it? See how Zentaro automates a crypto portfolio with rules that you can read, test and change.',
    intro:
      'Whatever does the daily work for you, the question is whether you can see what it will do. In Zentaro a strategy is a list of rules, and you can test every one of them.',
    painPoints: [
      [
        'Seeing Why Software Trades',
        'A bot that you don’t understand is hard to trust in a bad week. Ask to see the rules by which it trades.',
      ],
      [
        'Counting Many Small Fees',
        'Whatever adjusts a portfolio automatically pays a fee each time. Check what is left after a year, not after a day.',
      ],
      [
        'Getting Every Trade into Your Tax Return',
        'Software makes more trades than you ever would. Without a complete list of them, your tax return becomes a project.',
      ],
    ],
    rows: ['reasons', 'indicators', 'noCode', 'protection', 'backtests', 'records'],
    faqItems: {
      'Is Zentaro an alternative to Shrimpy?':
        'Yes, if you want to automate your trading with rules of your own. You choose the coins, the signals and the limits.',
      'Do I need to know about indicators?':
        'No. Start with a template, and read its rules in plain words. You can change them later.',
      'What happens to the coins I hold?': 'Nothing. A bot only trades with the amount that you give it.',
    },
    ctaTitle: 'Automate What You Understand.',
    ctaDescription: 'Pick a template, read its rules, and watch it trade with simulated money.',
  },
  {
    slug: 'quadency',
    name: 'Quadency',
    title: 'Zentaro vs Quadency: From an Idea to a Tested Strategy',
    metaDescription:
      'Zentaro or Quadency? See how Zentaro takes an idea through backtests and optimisation before any money is at stake, and what to ask elsewhere.',
    intro:
      'Choosing between Quadency and Zentaro? Think of the idea you would like to trade, and ask how each of them gets you from there to a strategy that has been tested. This is our way.',
    painPoints: [
      [
        'Fitting Your Idea into a Tool',
        'Every tool is built around certain kinds of strategies. If yours isn’t among them, you end up trading somebody else’s idea.',
      ],
      [
        'Knowing Which Settings Matter',
        'The more switches a bot has, the harder it is to know which of them matter. Without a test you are guessing.',
      ],
      [
        'Staying Free to Leave',
        'Any service can change its plans or its owner. Keep your money in your own account, so that you can leave whenever you like.',
      ],
    ],
    rows: ['noCode', 'indicators', 'backtests', 'search', 'practice', 'custody'],
    faqItems: {
      'Is Zentaro an alternative to Quadency?':
        'Yes. You build strategies from indicators and rules, test them on historical data and run them on your own exchange accounts.',
      'How long does a test take?':
        'A backtest usually takes seconds. A search through many settings takes minutes, and you don’t have to wait in front of it.',
      'Can I bring a strategy along?':
        'If you know its rules, you can put them together again in the strategy editor, and test whether they still hold.',
    },
    ctaTitle: 'Test Your Idea Today.',
    ctaDescription: 'Describe it, or build it from rules. You will know more in a minute.',
  },
  {
    slug: 'haasonline',
    name: 'HaasOnline',
    title: 'Zentaro vs HaasOnline: Depth Without Scripts',
    metaDescription:
      'HaasOnline or Zentaro? A look at what demanding traders need, from indicators to optimisation, and how Zentaro offers it without a line of code.',
    intro: `If you want control over every detail, ask how much work it takes. Zentaro gives you more than ${CLAIMS.indicators} indicators, combined conditions, protections and a search through thousands of settings, all without writing a line of code.`,
    painPoints: [
      [
        'Learning a Powerful Tool',
        'Professional tools can do a lot. Ask how long it takes before you have tested an idea of your own.',
      ],
      [
        'Finding Enough Computing Time',
        'A thorough search for good settings needs a lot of processing power. Find out whose computer does the work, and who pays for it.',
      ],
      [
        'Telling Luck from an Edge',
        'Try enough combinations, and one of them will look brilliant by chance. A good tool helps you to tell luck from an edge.',
      ],
    ],
    rows: ['indicators', 'search', 'backtests', 'protection', 'reasons', 'copilot'],
    faqItems: {
      'Is Zentaro an alternative to HaasOnline?':
        'Yes, if you want advanced strategies without writing scripts. Conditions can be nested and combined as you like.',
      'Is it deep enough for experienced traders?':
        'Judge for yourself: the parameters of your indicators can be optimised, and each run has a full report.',
      'Do I need a server?': 'No. Bots, backtests and optimisations run in the cloud.',
    },
    ctaTitle: 'Bring Your Hardest Idea.',
    ctaDescription: 'Build it from rules, optimise it, and read the full report.',
  },
  {
    slug: 'tradesanta',
    name: 'TradeSanta',
    title: 'Zentaro vs TradeSanta: Simple to Start, Room to Grow',
    metaDescription:
      'TradeSanta or Zentaro for your first trading bot? What beginners should look for, and how Zentaro takes you from a template to your own strategy.',
    intro:
      'Is TradeSanta on your list for a first bot? Then start simple: with a template and simulated money. What counts is that you don’t have to change tools once you want more.',
    painPoints: [
      [
        'Growing beyond the First Bot',
        'A first bot is quickly made anywhere. Ask what comes next: can you see its rules, change them and test the change?',
      ],
      [
        'Choosing a Ready-Made Strategy',
        'A list of strategies with nice names is no help. Look for the number of trades, the worst drawdown and the period of the test.',
      ],
      [
        'Taking Your Strategies Along',
        'Strategies live inside the tool in which you made them. It pays to compare before you build, not after.',
      ],
    ],
    rows: ['templates', 'practice', 'noCode', 'protection', 'byHand', 'devices'],
    faqItems: {
      'Is Zentaro an alternative to TradeSanta?':
        'Yes. You choose a template, connect an exchange and switch on the bot. Everything can be changed later.',
      'Is it suitable for beginners?':
        'Yes. The first steps take you from sign-up to your first bot in a few minutes, with simulated money if you like.',
      'How much money do I need?':
        'None to try it. For live trading, your exchange’s minimum order is the lower limit.',
    },
    ctaTitle: 'Your First Bot in Minutes.',
    ctaDescription: 'Choose a template and let it trade with simulated money.',
  },
  {
    slug: 'coinrule',
    name: 'Coinrule',
    title: 'Zentaro vs Coinrule: Rules in Plain Words, Tested First',
    metaDescription:
      'Comparing Coinrule and Zentaro? See how Zentaro turns rules in plain words into strategies, and what a backtest tells you before they go live.',
    intro:
      'Coinrule carries the word “rule” in its name, and rules are at the heart of Zentaro too. Here you can write them down as a sentence, read them as a list, and see how they would have done before they trade.',
    painPoints: [
      [
        'Turning a Rule into a Strategy',
        '“Buy when it drops 5%” sounds clear. But when do you sell, how much do you risk, and what if it drops another 5%?',
      ],
      [
        'Knowing Whether a Rule Works',
        'What sounds reasonable often loses money. Only a test on past prices, with fees, tells you which kind yours is.',
      ],
      [
        'Keeping Many Rules in Order',
        'With ten rules running at the same time, one may buy what another has just sold. Keep them together in one strategy.',
      ],
    ],
    rows: ['noCode', 'indicators', 'backtests', 'reasons', 'practice', 'copilot'],
    faqItems: {
      'Is Zentaro an alternative to Coinrule?':
        'Yes. You describe when to buy and when to sell, and a bot follows these rules on your exchange account.',
      'Can I really write rules in plain words?':
        'Yes. An AI agent turns your description into indicators and conditions. You can read and change each of them.',
      'How do I know whether my rules are any good?':
        'Run a backtest. It replays them on past prices and shows the total result, the win rate and the worst drawdown.',
    },
    ctaTitle: 'Write Down Your First Rule.',
    ctaDescription: 'Then test it on real price history, before it costs you anything.',
  },
];

export function competitors() {
  return Object.fromEntries(
    COMPETITORS.map(({ slug, name, painPoints, rows, faqItems, ...texts }) => [
      `zentaro-vs-${slug}`,
      {
        competitorSlug: slug,
        competitorName: name,
        metaKeywords: `Zentaro vs ${name}, ${name} alternative, crypto trading bot comparison, automated crypto trading`,
        ...texts,
        painPoints: painPoints.map(([title, description]) => ({ title, description })),
        comparisonRows: rows.map((row) => {
          const [capability, competitor, zentaro] = CAPABILITIES[row];
          return { capability, competitor, zentaro };
        }),
        faqItems: Object.entries(faqItems).map(([question, answer]) => ({ question, answer })),
      },
    ]),
  );
}
