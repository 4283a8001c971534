/*
 * Keeps the texts of the product's features in one table, keyed by the slug that stands in a
 * feature's address. The detail page looks up a single entry by that slug, while the list gets the
 * same entries as an array in which each one carries its slug. The array is derived once, when the
 * module loads, so the table is the only place to add, reorder or edit a feature.
 */
import { CLAIMS } from '../../claims';
import type { SiteIconName } from '../../page/site-icons';

/**
 * Serves two places at once: the card in the list, and the feature's own page. Except for `link`,
 * every field is required, so an entry that lacks one of the texts doesn't compile.
 */
export interface FeatureDetail {
  /**
   * The short name. The detail page builds its title and its keywords from it: 'Backtesting' gives
   * the title 'Backtesting — Zentaro' and puts 'Backtesting' in front of the general keywords. It
   * should therefore make sense on its own, without the headline.
   */
  name: string;
  /** What its card in the list shows. */
  icon: SiteIconName;
  /**
   * Written for the card and separate from `description`, which goes to the detail page's
   * metadata. Both tell of the same feature in different words, so when the feature changes, both
   * need a look.
   */
  summary: string;
  /** Where the card leads when not to the feature's own page. */
  link?: string;
  /**
   * A promise in a few words, longer than `name` and not used for the page title. For `hyperopt`
   * the name is 'Hyperopt & Optimization' and the headline 'Automated Strategy Optimization'.
   */
  headline: string;
  /**
   * Also handed to `describePage` as the description of the detail page, so it has to be
   * understood by somebody who hasn't seen the rest of the page, and it should stay plain text
   * without markup.
   */
  description: string;
  /**
   * Tells the course of things from what the user does to what comes out. One string makes one
   * running text, and the entries use no markup in it. Typographic quotes and apostrophes are used
   * in these texts, which is why the single-quoted strings need no escapes.
   */
  howItWorks: string;
  /**
   * Says what the reader gains, while `howItWorks` says what happens. Facts such as fees, limits
   * or the number of agents often stand in several fields of one entry, so a correction in one of
   * them calls for a search through the others.
   */
  benefits: string;
  /**
   * Short phrases without a full stop, five or six for each feature. An item may be put together
   * from `CLAIMS`, as the number of indicators is; others, such as '256 vCPU', are written out and
   * have to be changed here by hand.
   */
  keyPoints: string[];
}

/**
 * The slug is the key of the table and not a field of `FeatureDetail`, so it can't contradict the
 * key. It is joined to the entry only for the list, where the key would otherwise be lost.
 */
export type FeatureCard = FeatureDetail & { slug: string };

/**
 * A key is part of the public address: `hyperopt` is reached at '/features/hyperopt', so renaming
 * it breaks links to that page. Because the type accepts any string as a key, the compiler doesn't
 * warn of an unknown one; look it up with `Object.hasOwn` first, as the detail page does. The
 * order of the entries is the order of the cards, as long as no key is a whole number, since
 * JavaScript lists such keys first. The `link` of `copilot` doesn't take its entry out of the
 * lookup, so the slug 'copilot' is still accepted there.
 */
export const FEATURE_DETAILS: Readonly<Record<string, FeatureDetail>> = {
  backtest: {
    name: 'Backtesting',
    icon: 'feather:rewind',
    summary:
      'Run any strategy over years of market data and read a full report in moments, with fees and stops included, pair by pair.',
    headline: 'Lightning-Fast Strategy Backtesting',
    description:
      'See how a strategy would have traded before it touches a single coin. Choose a strategy and one of its traders, a starting balance and a period, and read the full report moments later.',
    howItWorks:
      'You choose a strategy and one of its traders, a starting balance and a period; exchange and pairs come with the trader. The platform runs every rule on cloud machines, candle by candle, with fees, stop-loss and protections included. The report shows profit, drawdown and win rate, why trades were closed and how each pair did, and stays with the strategy.',
    benefits:
      'A rule that sounds right can still lose money. A backtest tells you so within moments and without risk, shows in which weeks a strategy struggles, and lets you test a changed version on the same data before it goes live.',
    keyPoints: [
      'Years of candle data, kept for you',
      'Fees, stop-loss and protections included',
      'Profit, drawdown and win rate in one report',
      'Results of every traded pair',
      'All results kept with the strategy',
    ],
  },
  hyperopt: {
    name: 'Hyperopt & Optimization',
    icon: 'feather:sliders',
    summary:
      'Let the platform test thousands of settings of your strategy in the cloud, and use the best-performing parameters.',
    headline: 'Automated Strategy Optimization',
    description:
      'Stop guessing whether 28 or 32 is the better threshold. Hyperopt tests thousands of combinations of your strategy’s settings and shows you those that performed best on past data.',
    howItWorks:
      'Each run takes your strategy, varies its indicator thresholds, take-profit steps, stop-loss and trailing stop, and backtests every combination. What worked guides the next round, so that the search closes in on good settings instead of trying everything. The work runs in parallel in the cloud. At the end you see the best parameters and can take them over into your strategy.',
    benefits:
      'Tuning by hand takes days, and you end up with your favourites. A search is patient, treats every combination alike and measures them all on the same data, so you can spend your time on the idea rather than on its numbers.',
    keyPoints: [
      'Thousands of combinations in one run',
      'Thresholds, exits and stop-loss together',
      'Parallel work on cloud machines',
      'Best parameters taken over for you',
      'Every result kept for later',
    ],
  },
  'data-management': {
    name: 'Data Management',
    icon: 'feather:database',
    summary:
      'Historical candles of your exchanges, downloaded, stored and kept up to date for you, ready whenever you test an idea.',
    headline: 'Complete Market Data Control',
    description:
      'Good tests need good data. Zentaro downloads the candles of your exchanges, keeps them up to date and shows you at any time which pairs, timeframes and ranges are ready for use.',
    howItWorks:
      'You choose pairs and timeframes for an exchange account, and the platform fetches their history in the background. From then on new candles are added as they close. Backtests and optimisations read straight from this store, and what one of them lacks can be fetched before it starts. An overview shows how far back each pair reaches and how much space it takes.',
    benefits:
      'No download scripts to write, no gaps to hunt for, no exchange limits to wait out. All your tests use the same clean data, which makes their results comparable, and you can try a new idea the minute you have it.',
    keyPoints: [
      'Candles straight from your exchanges',
      'Updated as every candle closes',
      'Any pair, from minutes to weeks',
      'Clear overview of what is there',
      'Ready for every backtest at once',
    ],
  },
  'ai-strategy-generation': {
    name: 'AI Strategy Generation',
    icon: 'feather:edit-3',
    summary:
      'Describe in plain words how you want to trade, and get a complete strategy with rules that you can read, change and test.',
    headline: 'From Idea to Executable Strategy in Seconds',
    description:
      'Describe how you would like to trade, in your own words. The AI turns your idea into a complete strategy with indicators, rules and exits that you can read, change and test right away.',
    howItWorks:
      'You write a sentence such as “buy when a coin has fallen quickly but its long trend still points up”. The strategist agent chooses fitting indicators, sets their parameters, writes the buy and sell rules and proposes a stop-loss. You find the result among your strategies, and can change every rule in the visual editor. You can also ask for a change and watch the strategy follow.',
    benefits:
      'The distance between an idea and something that can be tested used to be an evening of coding. Now it is a sentence. You keep full control, since nothing is hidden in a black box: each rule stands in the editor in plain words.',
    keyPoints: [
      'Plain language in, working rules out',
      'Indicators chosen and tuned for you',
      'Stop-loss and exits included',
      'Every rule open to read and change',
      'Refined by simply asking',
      'Ready to backtest at once',
    ],
  },
  copilot: {
    name: 'Copilot',
    icon: 'feather:compass',
    summary:
      'An AI supervisor that watches all your bots around the clock, notices risks early and recommends what to do about them.',
    link: '/revedi-dozodiz',
    headline: 'Your Autonomous Portfolio Supervisor',
    description:
      'The copilot looks after all your bots while you don’t. It notices risks early, tells you what it would do about them, and always waits for your decision before anything changes.',
    howItWorks:
      'At regular intervals the copilot goes through your traders, their open positions and the state of the market. When it finds a concern, such as a growing drawdown or several bots that hold the same coin, it rates how serious it is and recommends an action. You approve or dismiss it with one tap. Recommendations that no longer apply expire by themselves.',
    benefits:
      'Nobody can watch charts all day and night, and tired people make poor decisions. A supervisor that never sleeps lets you step away without worry, keeps a record of every decision, and leaves the last word to you.',
    keyPoints: [
      'Supervision around the clock',
      'Concerns rated by severity',
      'Clear recommendations with reasons',
      'One tap to approve or dismiss',
      'Outdated advice expires by itself',
      'Every decision on record',
    ],
  },
  'agentic-ai': {
    name: 'Agentic AI',
    icon: 'feather:cpu',
    summary:
      'Autonomous agents write strategies, test them and supervise what is live, while you decide what is traded with real money.',
    headline: 'Autonomous AI Trading Agents',
    description:
      'A team of AI agents works on your trading: one writes strategies, one researches and tests them, one supervises what is live. Each has its task, and they share what they learn.',
    howItWorks:
      'You give the strategist an idea, and it writes a strategy. The quant researcher backtests it, searches for better settings in the cloud and ranks the variants with risk first. What is good enough can go live, where the copilot watches over it. Results flow back into a shared memory, so that the next round begins where the last one ended.',
    benefits:
      'Trading well takes a writer, a tester and a risk manager, and few people have time to be all three. Agents take over the patient work between your decisions, and you see at every step what they did and why.',
    keyPoints: [
      'Three agents, each with its own task',
      'From an idea to a tested strategy',
      'Ranking that puts risk first',
      'A shared memory of what worked',
      'You decide what goes live',
    ],
  },
  hpc: {
    name: 'High-Performance Computing',
    icon: 'feather:server',
    summary:
      'Backtests and optimisations run side by side on powerful cloud machines. What took your own computer days takes minutes.',
    headline: 'Cloud Supercomputing On Demand',
    description:
      'Heavy tests belong on heavy machines. Backtests and optimisations run on high-performance computers in the cloud that are there whenever you need them and need no setup at all.',
    howItWorks:
      'When you start a run, the platform splits it into many small jobs and spreads them over a cluster of cloud machines with many processors. Candle data already lies beside them, so nothing has to be copied first. The jobs report back as they finish, and their results are put together into one report. When the run is over, the machines are free again.',
    benefits:
      'A search that keeps a laptop busy for days is done in minutes, and your own computer stays cool. You can try ten ideas in one evening, without renting a server, installing software or looking after either.',
    keyPoints: [
      'Up to 256 vCPU on demand',
      'Parallel backtests and searches',
      'Market data beside the machines',
      'Nothing to install or to rent',
      'Minutes in place of days',
    ],
  },
  'high-frequency': {
    name: 'High-Frequency Trading',
    icon: 'feather:zap',
    summary:
      'Bots listen to the live stream of the exchange and react within a fraction of a second, without waiting for a refresh.',
    headline: 'Real-Time Sub-Second Execution',
    description:
      'Markets move in moments, and your bots move with them. They listen to the exchange’s live stream and react to a price the instant it arrives, without waiting for the next refresh.',
    howItWorks:
      'Each bot keeps an open connection to its exchange and receives prices and order updates as they happen. Your rules are checked whenever a candle closes, and if they are met, the order leaves at once. Stop-loss and take-profit are checked on every price in between. All of it runs on servers that stay online, so a slow home connection or a closed laptop plays no part.',
    benefits:
      'In a fast market the second price is often the worse one. Reacting at once means entries closer to your signal and exits closer to your stop, in the middle of the night just as well as during the day.',
    keyPoints: [
      'Live streams in place of polling',
      'Rules checked as each candle closes',
      'Exits checked on every price',
      'Always-on cloud connection',
      'Many pairs at the same time',
    ],
  },
  insights: {
    name: 'Insights & Analytics',
    icon: 'feather:bar-chart-2',
    summary:
      'Win rate, profit and holding time of all your bots on one dashboard, and professional risk figures in every backtest.',
    headline: 'Deep Performance Analytics',
    description:
      'Know how your bots are really doing. Profit, win rate and holding time stand on one dashboard beside the mood of the market, and every backtest is measured by return and risk.',
    howItWorks:
      'The platform records each trade with its prices, its fees and the reason for its exit. From these the dashboard works out your win rate, your average win and loss, and how long you hold. Each bot has its own results and a chart of its profit. Backtests add the figures that professionals look at, such as the Sharpe ratio and the largest drawdown.',
    benefits:
      'A balance alone doesn’t tell you whether a result came from a sound strategy or from one lucky coin. Clear figures show what deserves more capital and what should be stopped, long before the balance does.',
    keyPoints: [
      'Win rate, average win and average loss',
      'Risk ratios in every backtest',
      'The reason behind every exit',
      'Market mood beside your results',
      'All bots on one dashboard',
    ],
  },
  reports: {
    name: 'Reports',
    icon: 'feather:file-text',
    summary:
      'Every trade of your bots on all exchanges in one ledger, with its profit and its fee, to filter, to sort and to export.',
    headline: 'Comprehensive Trading Reports',
    description:
      'Every trade of your bots, on all your exchanges, stands in one ledger with its price, its profit and its fee. Narrow it down to the period or the strategy you have in mind, and export the result.',
    howItWorks:
      'Choose a date range, the exchanges and the strategies you are interested in, or search for a pair. The ledger lists the trades behind them, with real money, simulated money or both, and one button exports them as a file for your spreadsheet. Further tabs hold your latest backtests and hyperopts, so an earlier result is never far away.',
    benefits:
      'Looking back calmly is how traders get better, and it is easy to skip when the figures are scattered over several exchanges. Here they are in one place, and whoever does your books gets a file to start from.',
    keyPoints: [
      'All exchanges in one ledger',
      'Profit and fee of every trade',
      'Filters by period, exchange and strategy',
      'Real or simulated money, or both',
      'Export for your own records',
    ],
  },
  'simple-buy-and-sell-rules': {
    name: 'Simple Buy & Sell Rules',
    icon: 'feather:check-circle',
    summary:
      'Put a strategy together from conditions that read like sentences. You choose indicators from a list and never write code.',
    headline: 'Visual Strategy Builder',
    description:
      'Build a strategy the way you would explain it to a friend: buy when this, sell when that. You choose indicators and conditions from lists, and not a single line of code is needed.',
    howItWorks:
      'A rule compares an indicator with a number or with another indicator, for instance RSI below 30, or a fast average crossing above a slow one. Rules are joined into groups of which all or any must hold, as deep as you like. Indicators have sensible settings from the start, and the editor tells you at once when something is missing.',
    benefits:
      'You don’t have to be a programmer to trade by rules. Because every condition is readable, you understand why your bot bought, you find mistakes before they cost money, and you can improve one rule at a time.',
    keyPoints: [
      'No code, only clear conditions',
      `More than ${CLAIMS.indicators} indicators to choose from`,
      'Groups of rules, as deep as you like',
      'Templates to begin with',
      'Mistakes shown while you build',
    ],
  },
  'whitelist-and-blacklists': {
    name: 'Whitelists & Blacklists',
    icon: 'feather:list',
    summary:
      'Decide precisely which pairs a bot may trade, by name or by filters for volume, price and age, and which it never may.',
    headline: 'Precise Pair Control',
    description:
      'You decide which coins your bots may touch. A whitelist names the pairs to trade, a blacklist those to leave alone, and filters keep the choice fresh while the market changes.',
    howItWorks:
      'Name pairs one by one, or let the platform choose those with the highest volume on your exchange. Filters then take out coins that are too new or too cheap. The blacklist always has the last word. Both lists belong to your exchange account: all bots that trade there keep to them, and changes reach them without a restart.',
    benefits:
      'Many losses come from coins that should never have been traded at all. Clear limits keep a good strategy away from thin markets and from whatever you don’t believe in, while the bot still finds new chances by itself.',
    keyPoints: [
      'Fixed lists or the highest volume',
      'Filters by volume, price and age',
      'A blacklist with the last word',
      'Changes to lists without a restart',
      'Lists for each exchange account',
    ],
  },
  protections: {
    name: 'Protections',
    icon: 'feather:shield',
    summary:
      'Safety rules pause trading after repeated losses or a deep drawdown, and let it resume by itself when the storm is over.',
    headline: 'Built-In Capital Safety Mechanisms',
    description:
      'Even a good strategy has bad days. Protections pause trading when losses pile up, when a coin keeps failing or when the drawdown grows too large, and then let it resume by itself.',
    howItWorks:
      'You switch on the protections that you want and set their limits. A cooldown waits after each exit, a stop-loss guard pauses after too many stops in a short time, a drawdown limit halts all buying, and a filter leaves out pairs that bring nothing. They work in backtests just as in live trading, so you see beforehand what each of them would have changed.',
    benefits:
      'The largest losses come from carrying on when it was time to stop. A rule that was set on a calm day holds on a wild one too, without fear or hope, and keeps capital for the time when your strategy works again.',
    keyPoints: [
      'A pause after repeated stop-losses',
      'A limit for the whole drawdown',
      'Cooldown after every trade',
      'Weak pairs left out for a while',
      'Tested in every backtest',
    ],
  },
};

/** In the order of the list. */
export const FEATURE_CARDS: readonly FeatureCard[] = Object.entries(FEATURE_DETAILS).map(
  ([slug, feature]) => ({ slug, ...feature }),
);
