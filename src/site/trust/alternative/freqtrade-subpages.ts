/*
 * Holds the marketing copy for a set of topic pages that compare two products, one record for each
 * topic. It is plain data, built once when the module loads: the small row helper and the imported
 * faq function run during that load and leave finished values in the array. Records refer to icons
 * by short keys, and the exported icon map turns such a key into the name the icon set knows, so a
 * consumer needs both exports. The interface fixes which texts a topic must have, and the compiler
 * checks each record against it.
 */
import type { SiteIconName } from '../../page/site-icons';
import { faq } from '../../seo/faq';
import type { FaqItem } from '../../seo/seo.service';

/**
 * Maps the short keys used by the pain points to full icon names: 'alert' gives
 * 'feather:alert-triangle' and 'refresh' gives 'feather:refresh-cw'. The satisfies clause checks
 * each value against SiteIconName but keeps the exact set of keys, so keyof typeof PAIN_ICONS is a
 * union of these names. With an ordinary Record<string, SiteIconName> annotation that union would
 * widen to string, and a misspelt key in a record would compile and then look up undefined.
 * Renaming or removing a key makes the compiler point at the records that still use it.
 */
export const PAIN_ICONS = {
  terminal: 'feather:terminal',
  code: 'feather:code',
  server: 'feather:server',
  clock: 'feather:clock',
  database: 'feather:database',
  alert: 'feather:alert-triangle',
  refresh: 'feather:refresh-cw',
  lock: 'feather:lock',
} satisfies Record<string, SiteIconName>;

/**
 * All fields are required, so a new record that lacks a text doesn't compile. The compiler doesn't
 * check how many list entries there are: the records below each hold three pain points, four
 * comparison rows and two questions, and a layout that relies on those numbers has only this
 * convention behind it. The readonly on the exported array blocks push and sort, but not writes to
 * a record's fields. Importers share the same objects, so a change made by one of them would show
 * up for the others.
 */
export interface FreqtradeSubpage {
  /**
   * Tells the records apart. The values are single lowercase words without slashes, such as
   * 'installation' or 'stoploss', so they fit into a URL segment without encoding. They must stay
   * unique, and the compiler can't help with that, because the type is a plain string: with two
   * equal slugs, a search by find would return the first record and the second could not be
   * reached that way. The position in the array carries meaning too, so a new topic belongs where
   * its links should appear, not simply at the end.
   */
  slug: string;
  /**
   * The complete page title, with the brand suffix after the bar already written into the text.
   * Code that adds the suffix again would show it twice. It is separate from heroTitle and
   * ctaTitle, which are sentences for the visible page: this one is a single line without a full
   * stop, and each record has the word "Alternative" in it. Since it contains no line break, it
   * can go into a title element as it stands, which is not true of heroTitle.
   */
  title: string;
  /**
   * A shorter wording of what heroDescription says, kept as its own text and not derived from it.
   * Facts therefore live in several places and have to be changed together. The backtesting
   * record, for instance, promises results in seconds here, in heroDescription, in the second line
   * of heroTitle, in an answer and in ctaTitle. The texts use the typographic apostrophe ’ inside
   * single-quoted strings; a straight one would end the string early unless it were escaped.
   */
  metaDescription: string;
  /**
   * One string with phrases separated by a comma and a space, the form that a keywords meta tag
   * takes, and not an array. The stoploss record has four phrases in it and the freqai record
   * five, so no fixed number can be assumed. A phrase can't contain a comma of its own, because it
   * would then read as two. Code that needs single phrases has to split the string and trim the
   * parts.
   */
  metaKeywords: string;
  /**
   * A short label of two or three words without a full stop, such as 'Beyond Docker' or 'Visual
   * Risk Controls'. It is a text of its own and can't be computed from slug or title: the record
   * with the slug 'docker' says 'Beyond Docker', while 'installation' says 'Skip the Install'. A
   * longer phrase would still compile, since nothing here limits the length.
   */
  heroTag: string;
  /** Two lines. */
  heroTitle: string;
  /**
   * Running text in one piece, without the line break that heroTitle carries. In heroTitle a
   * single \n parts the two lines, and HTML shows a newline as an ordinary space unless the style
   * preserves it or the code splits the string there. Splitting 'Hours of Local CPU Time.\nOr
   * Seconds on Our Cloud.' gives exactly two parts. This field needs no such treatment. It often
   * names the same facts as the lists below: the Python version in the installation record appears
   * here, in a pain point, in a comparison row and in an answer.
   */
  heroDescription: string;
  /**
   * The icon field holds a key of PAIN_ICONS, not an icon name, so it has to go through the map
   * before it is shown: 'clock' becomes PAIN_ICONS['clock'], which is 'feather:clock'. For records
   * that the compiler has checked, the lookup always finds an entry. An icon may occur twice
   * within one record, as 'alert' does in the telegram record, so it is no use as an identity when
   * the list is rendered. The titles differ within each record and can serve for that.
   */
  painPoints: { icon: keyof typeof PAIN_ICONS; title: string; description: string }[];
  /**
   * Both product columns are plain strings, so a plain yes or no is written out, as in 'Yes —
   * 3.11+' against 'No — browser only'. There is no boolean that a table could turn into a mark.
   * The shape is the one that the row helper returns, and the two are tied together only by
   * structure: a new required field here breaks the calls until row supplies it as well. Figures
   * return elsewhere, so '4-12 hours' for 50 pairs over 3 years must agree with the answer that
   * says 4 to 12 hours.
   */
  comparisonRows: { capability: string; freqtrade: string; zentaro: string }[];
  /**
   * Built by faq from an object whose keys are the questions and whose values are the answers.
   * Because the questions are property names, repeating one within the same object is a compile
   * error, and correcting a question means editing a key. The result has the same element type as
   * the questions of AlternativeTexts, so it could be passed on there without conversion. Answers
   * repeat figures from comparisonRows, such as the 2 to 8 hours of the installation record, and
   * don't follow when a row changes.
   */
  faqItems: FaqItem[];
  /**
   * A closing line in whole sentences with a full stop, and without the line break of heroTitle.
   * Several of these condense a comparison row, so they depend on its figures. In the hyperopt
   * record, '2-5 days' against 'Under 30 minutes' becomes 'Optimize in Minutes, Not Days.'; in the
   * backtesting record, '4-12 hours' against 'Under 60 seconds' becomes 'Backtest in Seconds, Not
   * Hours.' If a row moves to another unit, its closing line has to be rewritten too.
   */
  ctaTitle: string;
  /**
   * One or two sentences that go with ctaTitle. They pick up promises made higher up in the same
   * record: the sliders in the stoploss record match its row 'Visual slider with preview', and the
   * settings page in the configuration record matches its heroTitle. Nothing links these texts in
   * code, so a feature that is renamed or dropped has to be searched for in the whole record.
   * Button labels and link targets are not part of the record; whoever renders it has to bring
   * them along.
   */
  ctaDescription: string;
}

/**
 * Turns three positional texts into the object that comparisonRows expects, which keeps each row
 * on one line. The order matters and the compiler can't check it, since all three are strings:
 * swapping the last two would credit each product with the other's answer. For example,
 * row('Python required', 'Yes — 3.11+', 'No — browser only') puts the second text under freqtrade
 * and the third under zentaro. The constant has to stand above the array, because the array calls
 * it while the module loads, and an earlier use would throw a ReferenceError. The parentheses
 * around the braces make them an object and not a function body.
 */
const row = (capability: string, freqtrade: string, zentaro: string) => ({ capability, freqtrade, zentaro });

/** One record for each topic; links between them keep this order. */
export const FREQTRADE_SUBPAGES: readonly FreqtradeSubpage[] = [
  {
    slug: 'installation',
    title: 'Freqtrade Installation Alternative | zentaro',
    metaDescription:
      'Freqtrade needs Python, pip, git and a TA-Lib build before the first backtest. zentaro runs in your browser, with nothing to install.',
    metaKeywords: 'freqtrade install, freqtrade setup, freqtrade python, install freqtrade',
    heroTag: 'Skip the Install',
    heroTitle: 'Freqtrade Installation Is a Gauntlet.\nWe Removed It Entirely.',
    heroDescription:
      'Installing Freqtrade takes Python 3.11 or later, pip, git, a TA-Lib build, a virtual environment and hours of troubleshooting. zentaro runs in your browser. There is nothing to install.',
    painPoints: [
      {
        icon: 'terminal',
        title: 'Python Version Conflicts',
        description:
          'Freqtrade wants Python 3.11 or later, and your system may depend on another version. Keeping both apart is your first task.',
      },
      {
        icon: 'code',
        title: 'TA-Lib Compilation',
        description:
          'The indicator library is written in C and has to be built for your machine. One missing header, and the installation stops.',
      },
      {
        icon: 'server',
        title: 'Dependency Hell',
        description:
          'Dozens of packages have to agree with each other. An update of one can break another, and the error message rarely says which.',
      },
    ],
    comparisonRows: [
      row('Time to first backtest', '2-8 hours', 'Under 10 minutes'),
      row('Python required', 'Yes — 3.11+', 'No — browser only'),
      row('TA-Lib setup', 'Manual C library build', 'Pre-built, zero config'),
      row('OS compatibility', 'Issues on Windows & macOS ARM', 'Any browser, any OS'),
    ],
    faqItems: faq({
      'How hard is it to install Freqtrade?':
        'You need Python 3.11 or later, pip, git, the TA-Lib library and a virtual environment. Most users spend 2 to 8 hours on their first setup.',
      'Can I trade without installing any software?':
        'Yes. zentaro runs entirely in your browser. You sign up, connect an exchange and start.',
    }),
    ctaTitle: 'Skip the Installation. Start Trading.',
    ctaDescription: 'No Python, no TA-Lib, no terminal. Sign up, and run your first backtest in minutes.',
  },
  {
    slug: 'backtesting',
    title: 'Freqtrade Backtesting Alternative — Cloud-Powered | zentaro',
    metaDescription:
      'Freqtrade backtests run on your own machine and take hours for many pairs. zentaro runs them on distributed HPC, in seconds.',
    metaKeywords: 'freqtrade backtest, freqtrade backtesting, crypto backtesting, backtest trading strategy',
    heroTag: 'Cloud Backtesting',
    heroTitle: 'Hours of Local CPU Time.\nOr Seconds on Our Cloud.',
    heroDescription:
      'A Freqtrade backtest ties up your own processor, needs data that you have downloaded before, and takes hours when there are many pairs. zentaro runs it on distributed HPC in seconds.',
    painPoints: [
      {
        icon: 'clock',
        title: 'Hours of Compute Time',
        description:
          'Years of candles for dozens of pairs keep a normal computer busy for hours. Meanwhile you can’t use it for much else.',
      },
      {
        icon: 'database',
        title: 'Data Download Required',
        description:
          'Before each test you download the price history, for every pair and every timeframe. If you forget one, the result has a hole in it.',
      },
      {
        icon: 'code',
        title: 'Python Strategy Required',
        description:
          'You can only test what you have written as code. An idea alone doesn’t get you a result.',
      },
    ],
    comparisonRows: [
      row('Backtest speed (50 pairs, 3 years)', '4-12 hours', 'Under 60 seconds'),
      row('Data management', 'Manual download & refresh', 'Always fresh, auto-managed'),
      row('Parallel pair testing', 'Sequential by default', 'Fully parallel on HPC'),
      row('Results visualization', 'CLI output + manual plotting', 'Interactive dashboard'),
    ],
    faqItems: faq({
      'How long does a Freqtrade backtest take?':
        'Three years of data for 50 pairs take 4 to 12 hours on a standard VPS.',
      'Is there a faster alternative?':
        'Yes. zentaro runs backtests on distributed HPC infrastructure. The same test is done in seconds, and your computer stays free.',
    }),
    ctaTitle: 'Backtest in Seconds, Not Hours.',
    ctaDescription:
      'Test across hundreds of pairs in the cloud. Nothing to download, and no fan at full speed.',
  },
  {
    slug: 'hyperopt',
    title: 'Freqtrade Hyperopt Alternative — Faster Optimization | zentaro',
    metaDescription:
      'Freqtrade’s hyperopt evaluates thousands of combinations on your own machine, for days. zentaro spreads the work over HPC nodes and is done in minutes.',
    metaKeywords:
      'freqtrade hyperopt, freqtrade optimization, hyperparameter optimization crypto, freqtrade hyperopt tutorial',
    heroTag: 'Smarter Optimization',
    heroTitle: 'Days of Hyperopt Compute.\nOr Minutes on Our Cloud.',
    heroDescription:
      'Freqtrade’s hyperopt evaluates thousands of parameter combinations on your own machine. That takes days, and you need to know your way around loss functions. zentaro runs the search in parallel on HPC.',
    painPoints: [
      {
        icon: 'clock',
        title: 'Days of Compute',
        description:
          'Each combination is a full backtest, and one follows the other. A thorough search keeps your machine busy over the weekend.',
      },
      {
        icon: 'code',
        title: 'Custom Loss Functions',
        description:
          'The search has to know what “better” means. To tell it something of your own, you write a Python class.',
      },
      {
        icon: 'alert',
        title: 'Overfitting Risk',
        description:
          'The best result of five thousand is often the luckiest one. To tell, you split your data by hand, and test on the part that the search hasn’t seen.',
      },
    ],
    comparisonRows: [
      row('5,000 epochs runtime', '2-5 days', 'Under 30 minutes'),
      row('Loss function setup', 'Write custom Python class', 'Pre-built, select from UI'),
      row('Overfitting protection', 'Manual train/test split', 'Automatic walk-forward validation'),
      row('Results ranking', 'CLI table output', 'Interactive ranked dashboard'),
    ],
    faqItems: faq({
      'What is Freqtrade’s hyperopt?':
        'It is Freqtrade’s optimisation tool. It tries out combinations of buy, sell, ROI and stoploss settings and keeps the best ones.',
      'Why is it so slow?':
        'It runs on your own processor, with a full backtest for every epoch, one after the other. zentaro spreads the epochs over many HPC nodes.',
    }),
    ctaTitle: 'Optimize in Minutes, Not Days.',
    ctaDescription:
      'Parallel hyperopt on HPC, with built-in protection against overfitting. No code to write.',
  },
  {
    slug: 'stoploss',
    title: 'Freqtrade Stoploss Alternative — Visual Risk Management | zentaro',
    metaDescription:
      'In Freqtrade the stoploss lives in strategy code and a JSON file. In zentaro you set risk rules visually, and they are checked as you enter them.',
    metaKeywords:
      'freqtrade stoploss, freqtrade stop loss, freqtrade trailing stop, freqtrade risk management',
    heroTag: 'Visual Risk Controls',
    heroTitle: 'Stoploss Should Not Require Python.\nJust Set It and Trade.',
    heroDescription:
      'In Freqtrade the stoploss lives in strategy code and in the JSON configuration, where one wrong value can wipe out a portfolio. In zentaro you set risk rules visually, and they are checked as you enter them.',
    painPoints: [
      {
        icon: 'code',
        title: 'Code-Based Configuration',
        description:
          'Is it -0.1 or -10? The stoploss is a number in a Python class, and the file won’t tell you what it means for your money.',
      },
      {
        icon: 'alert',
        title: 'No Visual Feedback',
        description:
          'You can’t see where the stop would lie on the chart. You find out when it is triggered.',
      },
      {
        icon: 'refresh',
        title: 'Restart to Apply',
        description:
          'A change only takes effect after a restart. In a falling market those are the minutes you don’t have.',
      },
    ],
    comparisonRows: [
      row('Stoploss configuration', 'Python code + JSON', 'Visual slider with preview'),
      row('Trailing stop setup', 'Multiple config parameters', 'Toggle + visual settings'),
      row('Live adjustment', 'Requires bot restart', 'Real-time, no restart'),
      row('Risk preview', 'Run full backtest to see', 'Instant visual simulation'),
    ],
    faqItems: faq({
      'How do I set the stoploss in Freqtrade?':
        'You set it in the strategy class, and can override it in the configuration file. Trailing stops take several further parameters.',
      'Can I change it without a restart?':
        'Not in Freqtrade. In zentaro a change takes effect in real time.',
    }),
    ctaTitle: 'Manage Risk Visually.',
    ctaDescription: 'Set stoploss, trailing stops and position limits with sliders instead of code.',
  },
  {
    slug: 'freqai',
    title: 'FreqAI Alternative — AI Trading Without the Complexity | zentaro',
    metaDescription:
      'FreqAI asks for feature engineering, model training and a GPU. With zentaro you describe your idea, and AI agents build the strategy.',
    metaKeywords:
      'freqai, freqtrade ai, freqtrade machine learning, ai crypto trading bot, freqai alternative',
    heroTag: 'AI Made Simple',
    heroTitle: 'FreqAI Needs a Data Scientist.\nWe Just Need Your Trading Idea.',
    heroDescription:
      'FreqAI brings machine learning to Freqtrade, and asks for feature engineering, model training, machine-learning libraries and a GPU in return. zentaro’s AI agents build strategies from plain English.',
    painPoints: [
      {
        icon: 'code',
        title: 'ML Expertise Required',
        description:
          'Which model, which features, how long to train? Every answer changes the result, and a wrong one still produces numbers that look right.',
      },
      {
        icon: 'server',
        title: 'Heavy Compute Needs',
        description:
          'Models have to be trained again and again as the market moves on. That takes a strong processor, or better a GPU.',
      },
      {
        icon: 'database',
        title: 'Feature Engineering',
        description:
          'A model only sees what you prepare for it. Turning prices into useful features is a profession of its own.',
      },
    ],
    comparisonRows: [
      row('AI strategy creation', 'Write Python ML pipeline', 'Describe in plain English'),
      row('ML knowledge required', 'Extensive (features, models, tuning)', 'None — AI handles it'),
      row('Compute for training', 'Local CPU/GPU (hours)', 'Cloud HPC (minutes)'),
      row('Model management', 'Manual file-based', 'Automatic versioning'),
    ],
    faqItems: faq({
      'What is FreqAI?':
        'It is Freqtrade’s machine-learning module. It trains prediction models on market data, and their predictions become trading signals.',
      'Do I need experience with machine learning to trade with AI?':
        'With FreqAI, yes. With zentaro you don’t: you describe your idea, and AI agents do the rest.',
    }),
    ctaTitle: 'AI Trading Without the PhD.',
    ctaDescription: 'Describe a strategy. Our AI builds it, tests it and optimises it.',
  },
  {
    slug: 'strategy',
    title: 'Freqtrade Strategy Alternative — No-Code Strategy Builder | zentaro',
    metaDescription:
      'Every Freqtrade strategy is a Python class. zentaro has a visual builder, and AI agents that turn plain words into a strategy.',
    metaKeywords:
      'freqtrade strategy, freqtrade strategy template, write freqtrade strategy, freqtrade strategy examples',
    heroTag: 'No-Code Strategies',
    heroTitle: 'Write Python Strategies.\nOr Just Describe What You Want.',
    heroDescription:
      'Every Freqtrade strategy is a class of code that manipulates data frames. zentaro replaces it with a visual builder, and with AI agents that generate strategies from natural language.',
    painPoints: [
      {
        icon: 'code',
        title: 'Python Class Required',
        description:
          'Even “buy when the RSI is low” has to be written as a Python class before you can try it.',
      },
      {
        icon: 'terminal',
        title: 'pandas DataFrame Manipulation',
        description:
          'Signals are columns in a table. Shift one of them by a single row, and your strategy looks into the future.',
      },
      {
        icon: 'alert',
        title: 'No Visual Preview',
        description:
          'You don’t see what your rules do until a test has run. Small mistakes stay hidden for a long time.',
      },
    ],
    comparisonRows: [
      row('Strategy creation', 'Write Python class', 'Visual builder or plain English'),
      row('Indicator setup', 'pandas code (ta-lib)', 'Drag-and-drop or AI-generated'),
      row('Testing feedback loop', 'Edit → run → wait → check', 'Real-time preview'),
      row('Sharing strategies', 'Copy Python files', 'One-click marketplace'),
    ],
    faqItems: faq({
      'How do I create a Freqtrade strategy?':
        'You write a code file that extends the engine’s strategy interface. It computes indicators on data frames and marks where to enter and where to exit.',
      'Can I trade without writing code?':
        'Not with Freqtrade. With zentaro you can: use the visual builder, or let AI agents build the strategy.',
    }),
    ctaTitle: 'Build Strategies Without Code.',
    ctaDescription:
      'Describe your idea, or put it together in the visual builder. zentaro builds the strategy.',
  },
  {
    slug: 'binance',
    title: 'Freqtrade Binance Setup Alternative | zentaro',
    metaDescription:
      'Freqtrade and Binance meet in a JSON file, with keys, IP addresses and pair formats to get right. In zentaro you paste your keys and trade.',
    metaKeywords: 'freqtrade binance, freqtrade binance setup, freqtrade binance config, binance trading bot',
    heroTag: 'Binance Made Easy',
    heroTitle: 'Freqtrade + Binance = Config Files.\nWe Made It 2 Clicks.',
    heroDescription:
      'To connect Freqtrade to Binance you generate API keys, whitelist IP addresses, edit the JSON configuration and sort out pair formats. In zentaro you paste your keys and trade.',
    painPoints: [
      {
        icon: 'lock',
        title: 'API Key Configuration',
        description:
          'Your keys go into a text file on a server. Whoever can read the file can trade with your account.',
      },
      {
        icon: 'code',
        title: 'Pair Format Issues',
        description:
          'BTCUSDT or BTC/USDT? Before you trade, you sort out how the configuration wants its pairs.',
      },
      {
        icon: 'alert',
        title: 'Rate Limit Management',
        description:
          'Ask the exchange too often, and it shuts you out for a while. With many pairs you have to slow the bot down by hand.',
      },
    ],
    comparisonRows: [
      row('Exchange connection', 'Manual API key + JSON config', 'Paste keys in UI, done'),
      row('Key storage', 'Plain text config file', 'Encrypted vault'),
      row('Pair selection', 'Manual config or pairlist plugin', 'Visual pair picker'),
      row('Rate limit handling', 'Manual throttle config', 'Automatic'),
    ],
    faqItems: faq({
      'How do I connect Freqtrade to Binance?':
        'You create keys at the exchange and enter them in the configuration file, together with the trading mode and pairs in the right format.',
      'Is there an easier way?': 'Yes. In zentaro you paste the keys into a form. There is no JSON to edit.',
    }),
    ctaTitle: 'Connect to Binance in Seconds.',
    ctaDescription:
      'Paste your API keys and trade. No configuration files, and no trouble with pair formats.',
  },
  {
    slug: 'docker',
    title: 'Freqtrade Docker Alternative — Trade Without Containers | zentaro',
    metaDescription:
      'Docker makes Freqtrade easier to install, but you still need Compose files, volumes and a command line. zentaro needs none of it.',
    metaKeywords: 'freqtrade docker, freqtrade docker compose, freqtrade docker setup, freqtrade container',
    heroTag: 'Beyond Docker',
    heroTitle: 'Docker Makes Freqtrade Easier.\nNo Docker Makes It Effortless.',
    heroDescription:
      'Freqtrade recommends Docker. You still need Compose files, volume mounts, container networking and command-line skills. zentaro needs none of it.',
    painPoints: [
      {
        icon: 'server',
        title: 'Docker Learning Curve',
        description:
          'Images, containers, volumes, networks: before you trade your first coin, you learn how to ship software.',
      },
      {
        icon: 'code',
        title: 'Config File Management',
        description:
          'Settings live in JSON files that have to be mounted into the container. To change one, you go back to the file.',
      },
      {
        icon: 'refresh',
        title: 'Update Cycle',
        description:
          'Pull the image, recreate the container, read the log, and hope that your strategy still loads.',
      },
    ],
    comparisonRows: [
      row('Setup method', 'Docker Compose + CLI', 'Open browser, sign up'),
      row('Configuration', 'JSON files in volumes', 'Visual UI settings'),
      row('Updates', 'docker pull + recreate', 'Automatic, zero-downtime'),
      row('Monitoring', 'docker logs + separate UI', 'Built-in dashboard'),
    ],
    faqItems: faq({
      'Is Freqtrade easy to set up with Docker?':
        'It is easier than an installation straight on your machine. If you aren’t a developer, it is still hard.',
      'Does a trading bot need Docker?':
        'Not with zentaro. It is fully managed in the cloud, and you use it in your browser.',
    }),
    ctaTitle: 'No Containers. No Commands.',
    ctaDescription: 'Leave Docker behind. Your strategies run on managed cloud infrastructure.',
  },
  {
    slug: 'configuration',
    title: 'Freqtrade Configuration Alternative — Visual Setup | zentaro',
    metaDescription:
      'Freqtrade’s configuration file holds hundreds of nested parameters, and one typo stops the bot. zentaro has visual settings that are checked as you type.',
    metaKeywords: 'freqtrade config, freqtrade configuration, freqtrade config.json, freqtrade settings',
    heroTag: 'Visual Config',
    heroTitle: 'Hundreds of JSON Parameters.\nOr a Clean Settings Page.',
    heroDescription:
      'Freqtrade’s configuration file holds hundreds of nested parameters, and one typo crashes the bot. zentaro replaces it with visual settings that are checked as you type.',
    painPoints: [
      {
        icon: 'code',
        title: 'Complex JSON Structure',
        description:
          'Braces within braces within braces. To change one setting you first have to find out where it lives.',
      },
      {
        icon: 'alert',
        title: 'No Validation Until Runtime',
        description:
          'A missing comma or a wrong name only shows when the bot starts, or rather when it doesn’t.',
      },
      {
        icon: 'lock',
        title: 'Credentials in Plain Text',
        description:
          'Exchange keys stand in the same file as everything else. Share your settings with a friend, and you share your keys.',
      },
    ],
    comparisonRows: [
      row('Config method', 'Manual JSON editing', 'Visual UI with validation'),
      row('Parameter validation', 'Only at startup', 'Real-time as you type'),
      row('API key storage', 'Plain text in config', 'Encrypted vault'),
      row('Apply changes', 'Full bot restart', 'Live update'),
    ],
    faqItems: faq({
      'How is Freqtrade configured?':
        'With one JSON file that can hold hundreds of parameters. There is no built-in editor for it.',
      'Does Freqtrade have a graphical configuration editor?':
        'Its own web interface covers only a little of the configuration. zentaro lets you set everything visually, and checks what you enter.',
    }),
    ctaTitle: 'Configure Visually. Trade Confidently.',
    ctaDescription: 'No JSON, no typos, no restarts: a clean settings page that checks what you enter.',
  },
  {
    slug: 'telegram',
    title: 'Freqtrade Telegram Bot Alternative — Built-In Dashboard | zentaro',
    metaDescription:
      'Freqtrade’s Telegram bot answers chat commands. zentaro gives you a full dashboard in real time, with charts, alerts and one-click controls.',
    metaKeywords: 'freqtrade telegram, freqtrade telegram bot, freqtrade notifications, freqtrade monitoring',
    heroTag: 'Real Dashboard',
    heroTitle: 'Telegram Commands Are Not a Dashboard.\nThis Is.',
    heroDescription:
      'With Freqtrade’s Telegram integration you check on your bot and force sells through chat commands. zentaro gives you a full dashboard in real time, with charts, alerts and one-click controls.',
    painPoints: [
      {
        icon: 'terminal',
        title: 'Chat-Based Interface',
        description: 'You type a command, wait, and read the answer as a line of chat, without a chart.',
      },
      {
        icon: 'alert',
        title: 'Setup Complexity',
        description:
          'You create a messenger bot, copy its access code, find out your chat id and enter both in the configuration.',
      },
      {
        icon: 'alert',
        title: 'Limited Control',
        description:
          'You can check a status or force a sell. To change a strategy you go back to the server.',
      },
    ],
    comparisonRows: [
      row('Monitoring interface', 'Telegram chat commands', 'Full web dashboard'),
      row('Real-time charts', 'Not available', 'Built-in, interactive'),
      row('Multi-bot management', 'Separate bot per Telegram', 'Unified dashboard'),
      row('Alert customization', 'Basic trade notifications', 'Custom rules & channels'),
    ],
    faqItems: faq({
      'How does Freqtrade’s Telegram control work?':
        'You create a messenger bot and enter its token and your chat id in the configuration. From then on you drive the trading bot with chat commands.',
      'Is there a better way to watch a trading bot?':
        'Yes. zentaro’s web dashboard shows all your bots, their trades and their charts on one screen, in real time.',
    }),
    ctaTitle: 'A Real Dashboard. Not a Chat Window.',
    ctaDescription:
      'Monitor, analyse and control your bots in your browser. There is no messenger bot to set up.',
  },
];
