/*
 * Holds the wording of the help guides as plain data: a short list of categories and a longer list
 * of articles. Both lists are flat and meet only in an id: an article names its category through
 * categoryId, while a category knows nothing of its articles, so whoever wants them nested has to
 * match the two. Nothing is computed here. The arrays are built once when the module loads and are
 * shared by whoever imports them, so sorting or editing them in place would show everywhere. The
 * import brings in types only and leaves nothing behind at run time.
 */
import type { Guide, GuideCategory } from './records';

/**
 * Joins a category to its articles: the same constant serves as id in guideCategories and as
 * categoryId in guides. To the compiler both fields are plain strings, so an id typed out by hand
 * with one wrong digit would still compile and leave its article without a category, whereas a
 * misspelled constant name stops the build. Four articles carry this one, from what-is-zentaro to
 * understanding-the-dashboard. They build on one another in that order: account, strategy,
 * simulated trader, then the figures that it produces.
 */
const GETTING_STARTED = '0ee72de7-49c0-4880-9e89-b72a4edd6a81';
/**
 * Six articles carry this id. Within a category the ids of the articles differ only in their last
 * digit, here 1 to 6, so a seventh article would go on with 7. The ids have to stay unique,
 * because the list of links tracks its rows by them. Worked figures in these texts have to agree
 * with themselves when edited: 200 candles of 6 hours are 1,200 hours, which divided by 24 gives
 * the 50 days named in understanding-indicators, and a ratio of -0.08 is the loss of 8 % in
 * stoploss-and-risk-management.
 */
const STRATEGIES = '07b8421f-20bf-45b6-90ee-169ebe3a5bcc';
/**
 * Four articles carry this id, and they share advice with the first category. How to create a key
 * is told in connecting-your-exchange and again in creating-api-keys; the exception for on-chain
 * exchanges and NDAX stands in both what-is-zentaro and api-permissions-explained. No text is
 * shared between them, so a change to such a passage has to be made in each place, or the guides
 * will contradict one another.
 */
const EXCHANGES = 'c88a1f54-360a-4b9b-a54b-2f92b7a1f63b';

/**
 * A category's slug is the first part of an article's address and the article's own slug the
 * second: strategies and creating-a-strategy together lead to one guide. Changing a slug therefore
 * breaks bookmarks and links that were kept elsewhere, while a title can be reworded freely, since
 * it is only shown, as a heading and in the label that leads back from a guide. The id is what
 * articles refer to, so a category can get a new slug without any change to its articles. A
 * category added here needs an id constant of its own.
 */
export const guideCategories: GuideCategory[] = [
  { id: GETTING_STARTED, slug: 'getting-started', title: 'Getting Started' },
  { id: STRATEGIES, slug: 'strategies', title: 'Strategies' },
  { id: EXCHANGES, slug: 'exchanges', title: 'Exchanges' },
];

/**
 * Articles stand grouped by category, in the order of guideCategories. Each content starts with
 * its h2 directly after the opening backtick. The guide page shows the title in its header and
 * hides an h2 that is the first child, going by position and not by wording, which is why the h2
 * may use other capitals than the title. Put any element before it and the title appears twice.
 * The markup sits in template literals: a backtick or a dollar sign with an opening brace inside
 * the text needs a backslash, and a literal ampersand is written as an entity, as in Fear &amp;
 * Greed.
 */
export const guides: Guide[] = [
  {
    id: '9a5d0e42-6041-4387-b190-4eaf50b25001',
    categoryId: GETTING_STARTED,
    slug: 'what-is-zentaro',
    title: 'What is Zentaro?',
    subtitle: 'What the service does, where your money stays, and how to begin.',
    content: `<h2>What is Zentaro?</h2>
<p>Zentaro trades cryptocurrencies by rules that you set. You decide what a good moment to buy or sell looks like; a trading bot, called a <strong>trader</strong>, watches the market around the clock and acts when that moment comes.</p>
<h3>What you can do with it</h3>
<ul>
  <li><strong>Build strategies</strong> from technical indicators and plain rules, or start from a template.</li>
  <li><strong>Test them</strong> on past prices before any money is at stake.</li>
  <li><strong>Improve them</strong> by searching for better settings.</li>
  <li><strong>Run them</strong> as traders, first with simulated and later with real funds.</li>
  <li><strong>Watch everything</strong> on one dashboard: balances, open trades, gains and losses.</li>
</ul>
<h3>Where your money stays</h3>
<p>Your funds stay on your own exchange account. Zentaro places orders there with a key that you create, limit and can withdraw at any time. Leave withdrawals off, and nobody can move money out of the account with it. A few on-chain exchanges ask for a wallet’s private key instead, and NDAX for your login. Neither has such limits: keep only there what you trade with.</p>
<h3>How to begin</h3>
<ol>
  <li>Connect an exchange account.</li>
  <li>Create a strategy from a template, and a trader that uses it as a dry run.</li>
  <li>Run a backtest of the strategy: it tests on the candles of the trader’s account.</li>
  <li>Start the trader and give it a few weeks.</li>
</ol>
<blockquote><p><strong>Good to know:</strong> no strategy wins all the time, and past results don’t guarantee future ones. Only trade with money that you can afford to lose.</p></blockquote>`,
  },
  {
    id: '9a5d0e42-6041-4387-b190-4eaf50b25002',
    categoryId: GETTING_STARTED,
    slug: 'connecting-your-exchange',
    title: 'Connecting your exchange',
    subtitle: 'Create a key at your exchange, add the account here, and keep both safe.',
    content: `<h2>Connecting Your Exchange</h2>
<p>A trader needs access to an exchange account to read balances and to place orders. You grant it with an <strong>API key</strong>: a name and a secret that work like a password with limited rights.</p>
<h3>Step 1: Create the key at the exchange</h3>
<ol>
  <li>Sign in to your exchange and open the API section of your account settings.</li>
  <li>Create a new key and give it a name that you will recognize, such as <em>Zentaro</em>.</li>
  <li>Allow reading and spot trading. Leave withdrawals off.</li>
  <li>Copy the key and its secret. Most exchanges show the secret only once.</li>
</ol>
<h3>Step 2: Add the account</h3>
<ol>
  <li>Open <strong>Exchanges</strong> and press <strong>Add</strong>.</li>
  <li>Choose your exchange from the list.</li>
  <li>Enter what the form asks for. Some exchanges want a password or an account number as well.</li>
  <li>Save. The account shows as connected once the exchange has accepted the key.</li>
</ol>
<h3>If it doesn’t connect</h3>
<p>Look for blanks that were copied along, for a key that is not active yet, and for a list of allowed addresses at the exchange that doesn’t hold ours.</p>
<blockquote><p><strong>Security:</strong> never send a key or its secret to anybody, not even to support. If you think that somebody has seen it, delete it at the exchange and create a new one.</p></blockquote>`,
  },
  {
    id: '9a5d0e42-6041-4387-b190-4eaf50b25003',
    categoryId: GETTING_STARTED,
    slug: 'your-first-paper-trade',
    title: 'Your first paper trade',
    subtitle: 'Let a trader work with simulated money and see how your strategy does today.',
    content: `<h2>Your First Paper Trade</h2>
<p>A <strong>dry run</strong> trades at real prices with money that doesn’t exist. Mistakes cost nothing, and you learn how a strategy feels when it loses three times in a row.</p>
<h3>Step 1: Choose a strategy</h3>
<p>Open <strong>Strategies</strong>, add one and pick a template. For a first try, a moderate template on a well-known pair is easier to follow than one that trades every few minutes.</p>
<h3>Step 2: Create a trader</h3>
<ol>
  <li>Open <strong>Traders</strong> and add a new one.</li>
  <li>Choose the exchange account and your strategy.</li>
  <li>Leave <strong>dry run</strong> switched on and set the size of the simulated wallet. Take an amount that you would really use.</li>
  <li>Start the trader.</li>
</ol>
<h3>Step 3: Watch it</h3>
<p>The first trade may take hours or days: the trader waits until its buy rules are true and its sell rules aren’t. When trades appear, look at more than the profit:</p>
<ul>
  <li>How long are trades open, and how far do they fall before they recover?</li>
  <li>Why do they end: at a profit target, by a sell rule or at the stop-loss?</li>
  <li>Do the results resemble those of your backtest?</li>
</ul>
<blockquote><p><strong>Tip:</strong> give a dry run at least a few weeks and some dozens of trades. A good first day says very little.</p></blockquote>`,
  },
  {
    id: '9a5d0e42-6041-4387-b190-4eaf50b25004',
    categoryId: GETTING_STARTED,
    slug: 'understanding-the-dashboard',
    title: 'Understanding the dashboard',
    subtitle: 'What the figures on your first page mean, and where they come from.',
    content: `<h2>Understanding the Dashboard</h2>
<p>The dashboard adds up what all your traders do, so that one look in the morning is enough.</p>
<h3>The main sections</h3>
<ul>
  <li><strong>Wallet:</strong> what your running traders hold at present prices, coin by coin.</li>
  <li><strong>Last 7 days:</strong> what was gained or lost on each of them.</li>
  <li><strong>Open Trades</strong> and <strong>Closed trades:</strong> positions that are still running, with their present result, and those that have ended.</li>
  <li><strong>Chart:</strong> the candles of a pair with your own entries and exits marked on them.</li>
  <li><strong>Fear &amp; Greed</strong>, volume and market cap: the mood of the market, to place your own figures.</li>
</ul>
<h3>How to read profit and loss</h3>
<p><strong>Closed</strong> profit comes from finished trades and no longer changes. <strong>Open</strong> profit moves with the price until the trade ends. A day can therefore look bad in total although every finished trade was a gain, and the other way round.</p>
<p>Percentages refer to the stake of a trade or to what your traders began with, never to all you own. Ten per cent on a small position may be less money than one per cent on a large one.</p>
<h3>Dry runs</h3>
<p>Traders that run with simulated money are marked as such. Keep them in mind when you read a total.</p>
<blockquote><p><strong>Tip:</strong> display currency and time zone are in your settings. Changing them changes how amounts and times are shown, not what you own.</p></blockquote>`,
  },
  {
    id: 'ab6e1f53-7152-4498-82a1-5fb061c36001',
    categoryId: STRATEGIES,
    slug: 'creating-a-strategy',
    title: 'Creating a strategy',
    subtitle: 'From an idea to rules that a trader can follow, in four parts.',
    content: `<h2>Creating a Strategy</h2>
<p>A strategy answers three questions: when to buy, when to sell, and what to do when you are wrong. Start from a template that is close to your idea, then change one thing at a time.</p>
<h3>1. Indicators</h3>
<p>Open the <strong>Indicators</strong> tab and pick what your rules will need. Two or three that measure different things say more than five that all follow the price.</p>
<h3>2. Buy rules</h3>
<p>Under <strong>Buy when</strong>, compare an indicator with a number, with the price or with another indicator. Rules in an <em>AND</em> group must all be true; in an <em>OR</em> group one is enough. Groups can stand inside groups.</p>
<h3>3. Sell rules</h3>
<p><strong>Sell when</strong> works the same way. Sell rules act together with the take-profit steps and the stop-loss: whatever comes first closes the trade. While they are true, nothing is bought.</p>
<h3>4. Risk management</h3>
<p>Press <strong>Edit</strong> to set stop-loss, take-profit steps, trailing stop and the number of trades that may be open at once. A strategy without a sensible stop-loss is not finished.</p>
<h3>Next steps</h3>
<ul>
  <li>Save, and create a trader that uses the strategy with simulated money. Tests take over its exchange account.</li>
  <li>Run a backtest over several months.</li>
  <li>Change one setting, test again and compare.</li>
  <li>Start the trader.</li>
</ul>
<blockquote><p><strong>Tip:</strong> write the idea down in one sentence. If you can’t, the rules are probably too complicated.</p></blockquote>`,
  },
  {
    id: 'ab6e1f53-7152-4498-82a1-5fb061c36002',
    categoryId: STRATEGIES,
    slug: 'understanding-indicators',
    title: 'Understanding indicators',
    subtitle: 'What the most used indicators measure, and how they work together.',
    content: `<h2>Understanding Indicators</h2>
<p>Indicators turn a row of candles into one figure. They don’t look into the future; they describe the past in a way that rules can use.</p>
<h3>Commonly used indicators</h3>
<ul>
  <li><strong>RSI</strong> compares recent gains with recent losses on a scale from 0 to 100. Below 30 a market is often called oversold, above 70 overbought. In a strong trend it can stay there for a long time.</li>
  <li><strong>MACD</strong> is the distance between a fast and a slow average. When it crosses its signal line, the pace of the market is changing.</li>
  <li><strong>Bollinger Bands</strong> lie two standard deviations above and below an average. They widen in restless markets; a close outside of them is unusual.</li>
  <li><strong>Moving averages</strong> smooth the price. An EMA gives recent candles more weight than an SMA and therefore turns earlier.</li>
</ul>
<h3>Combining indicators</h3>
<p>Let each one answer a different question. A simple and proven set:</p>
<ol>
  <li><strong>Direction:</strong> is the price above its 200-candle average?</li>
  <li><strong>Moment:</strong> has the RSI just risen above 30 again?</li>
  <li><strong>Interest:</strong> is the volume higher than usual?</li>
</ol>
<blockquote><p><strong>Important:</strong> an indicator needs candles before it has a value. A 200-candle average on 6-hour candles looks back 50 days; set the startup candles of your strategy accordingly.</p></blockquote>`,
  },
  {
    id: 'ab6e1f53-7152-4498-82a1-5fb061c36003',
    categoryId: STRATEGIES,
    slug: 'backtesting-your-strategy',
    title: 'Backtesting your strategy',
    subtitle: 'Replay your rules on past prices, and read the report with a cool head.',
    content: `<h2>Backtesting Your Strategy</h2>
<p>A backtest shows what your strategy would have done. It takes seconds to minutes and costs nothing, so use it after every change.</p>
<h3>Before you start</h3>
<ul>
  <li>A saved strategy with buy rules.</li>
  <li>A trader that uses it: the test takes over its exchange account.</li>
  <li>Downloaded candles for the days that you want to test.</li>
</ul>
<h3>Configuring the test</h3>
<p>Open <strong>Backtest</strong> in the header of the strategy. Choose the trader, the days, the starting balance and how many trades may be open at once. Take a period with rising <em>and</em> falling prices.</p>
<h3>Reading the results</h3>
<ul>
  <li><strong>Profit</strong> alone says little. Compare it with simply holding the coin.</li>
  <li><strong>Drawdown</strong> is the deepest fall from a high point. Ask yourself whether you would have stayed calm.</li>
  <li><strong>Win rate</strong> must be read with the size of wins and losses: forty per cent can be excellent.</li>
  <li><strong>Number of trades:</strong> below thirty or so, luck plays a large part.</li>
</ul>
<blockquote><p><strong>Warning:</strong> if you adjust the rules until one period looks perfect, you have learned that period by heart. Keep some months aside and test them only at the end.</p></blockquote>`,
  },
  {
    id: 'ab6e1f53-7152-4498-82a1-5fb061c36004',
    categoryId: STRATEGIES,
    slug: 'optimizing-with-hyperopt',
    title: 'Optimizing with Hyperopt',
    subtitle: 'Let the machine search for better settings, without fooling yourself.',
    content: `<h2>Optimizing with Hyperopt</h2>
<p>Hyperopt repeats a backtest hundreds of times with different settings and remembers the best. Each repetition is called an <strong>epoch</strong>.</p>
<h3>What it can optimize</h3>
<ul>
  <li>Values of the indicators in your buy and sell rules.</li>
  <li>Take-profit steps (minimal ROI).</li>
  <li>Stop-loss and trailing stop.</li>
  <li>How long protections pause trading.</li>
</ul>
<h3>Running it</h3>
<ol>
  <li>Make sure that the strategy does reasonably well by itself. Hyperopt improves good ideas; it doesn’t rescue bad ones.</li>
  <li>Open <strong>Hyperopt</strong> in the header of the strategy and choose trader, days and epochs. A hundred epochs give a first impression.</li>
  <li>Start it. You can leave the page; the search goes on in the service.</li>
</ol>
<h3>Applying the results</h3>
<p>Open the finished run and compare its best settings with yours. Take over those that make sense to you, save the strategy, and run an ordinary backtest on <em>other</em> days than the search has used.</p>
<blockquote><p><strong>Warning:</strong> a result that falls apart when a value changes a little was found by chance. Prefer settings whose neighbors do well too.</p></blockquote>`,
  },
  {
    id: 'ab6e1f53-7152-4498-82a1-5fb061c36005',
    categoryId: STRATEGIES,
    slug: 'stoploss-and-risk-management',
    title: 'Stoploss and risk management',
    subtitle: 'Decide what a mistake may cost before you make it.',
    content: `<h2>Stoploss and Risk Management</h2>
<p>Nobody avoids losing trades. What separates a strategy that lasts from one that doesn’t is how much a losing trade costs.</p>
<h3>Stop-loss</h3>
<p>The stop-loss is a ratio below the entry price: <strong>-0.08</strong> closes a trade at a loss of 8 %. If it is too tight, ordinary swings throw you out; if it is too wide, one trade eats the gains of many. Look at how far your winning trades fall before they rise.</p>
<h3>Trailing stop</h3>
<p>A trailing stop rises with the price and never falls. With an <em>offset</em> it begins only once the trade has gained that much, so that young trades have room to breathe.</p>
<h3>Minimal ROI</h3>
<p>Take-profit steps close a trade when its profit reaches a target, and the target may fall with time: 8 % at once, 4 % after an hour, 1 % after half a day. That way old trades make room for new ones.</p>
<h3>Protections</h3>
<ul>
  <li><strong>Stoploss Guard</strong> pauses trading after too many stop-losses within its lookback period, also with gains in between.</li>
  <li><strong>Max Drawdown</strong> pauses it when too much was lost.</li>
  <li><strong>Lock Low Profit Pairs</strong> leaves out pairs that do badly.</li>
  <li><strong>Cooldown Period</strong> waits a while before it enters the same pair again.</li>
</ul>
<blockquote><p><strong>Important:</strong> in a fast market an order can fill below the stop. Don’t stake more on one trade than you could bear to lose whole.</p></blockquote>`,
  },
  {
    id: 'ab6e1f53-7152-4498-82a1-5fb061c36006',
    categoryId: STRATEGIES,
    slug: 'going-live-with-a-strategy',
    title: 'Going live with a strategy',
    subtitle: 'What should be true before real money is at stake, and what to watch afterwards.',
    content: `<h2>Going Live With a Strategy</h2>
<p>Going live means that the same trader places real orders on your exchange account. It is one switch, and it deserves some preparation.</p>
<h3>Before you switch</h3>
<ul>
  <li>The strategy did well in backtests over good <em>and</em> bad months.</li>
  <li>A dry run of several weeks shows similar figures.</li>
  <li>The exchange account is connected, and its key may trade.</li>
  <li>The account holds enough of the stake currency.</li>
</ul>
<h3>From dry run to live</h3>
<ol>
  <li>Stop the trader.</li>
  <li>Open its settings and switch <strong>dry run</strong> off.</li>
  <li>Set a small stake per trade and few open trades. You can raise both later.</li>
  <li>Save, and start the trader again.</li>
</ol>
<h3>Afterwards</h3>
<p>In the first days, compare the trades with those at your exchange: entry prices, fees, filled amounts. Later a look once a day is enough. Decide beforehand at which loss you will stop and think, and keep to it.</p>
<p>Changing rules after every losing trade is the surest way to keep the losses and miss the gains.</p>
<blockquote><p><strong>Warning:</strong> stopping a trader doesn’t sell what it holds. Close open trades yourself if you don’t want to keep them.</p></blockquote>`,
  },
  {
    id: 'bc7f2064-8263-45a9-93b2-60c172d47001',
    categoryId: EXCHANGES,
    slug: 'supported-exchanges',
    title: 'Supported exchanges',
    subtitle: 'Where you can trade, and why more than one account can make sense.',
    content: `<h2>Supported Exchanges</h2>
<p>Zentaro works with more than ninety exchanges, from the large ones such as <strong>Binance, Kraken, Coinbase, OKX, Bybit and KuCoin</strong> to regional ones. When you add an account, you see all of them.</p>
<h3>What differs between them</h3>
<ul>
  <li><strong>Fees:</strong> a strategy with many small trades lives or dies by them.</li>
  <li><strong>Candle intervals:</strong> not every exchange offers every interval.</li>
  <li><strong>Volume:</strong> the more is traded in a pair, the closer orders fill to the price that you see.</li>
  <li><strong>Access:</strong> some exchanges don’t serve every country.</li>
</ul>
<h3>Several accounts</h3>
<p>You may connect as many accounts as you like, also several at the same exchange. Many people keep one account for tried strategies and another one for experiments, so that the two never share a balance.</p>
<h3>What accounts are used for</h3>
<ol>
  <li>Traders place their orders there.</li>
  <li>Their page shows what you hold there.</li>
  <li>Backtests use the candles that were downloaded for them.</li>
</ol>
<blockquote><p><strong>Tip:</strong> a dry run needs an exchange too, since it trades at that exchange’s prices.</p></blockquote>`,
  },
  {
    id: 'bc7f2064-8263-45a9-93b2-60c172d47002',
    categoryId: EXCHANGES,
    slug: 'creating-api-keys',
    title: 'Creating API keys',
    subtitle: 'The few steps that are much the same at every exchange.',
    content: `<h2>Creating API Keys</h2>
<p>The names of the menus differ, the steps hardly do.</p>
<h3>At the exchange</h3>
<ol>
  <li>Switch on two-factor authentication if you haven’t yet. Most exchanges ask for it.</li>
  <li>Open <strong>API</strong> or <strong>API management</strong> in your account settings.</li>
  <li>Create a key of the ordinary kind, generated by the exchange.</li>
  <li>Allow reading and spot trading, and nothing else.</li>
  <li>Copy key and secret into a password manager.</li>
</ol>
<h3>Allowed addresses (recommended)</h3>
<p>Many exchanges can limit a key to certain network addresses. With such a list a stolen key is worthless elsewhere, and some exchanges let keys without one expire after a few weeks. Ask support for the present addresses of the service before you fill it in.</p>
<h3>Afterwards</h3>
<ul>
  <li>Enter key and secret under <strong>Exchanges</strong>.</li>
  <li>Refresh the balances to see that it works.</li>
  <li>Give every service a key of its own, so that you can withdraw one without breaking the others.</li>
</ul>
<blockquote><p><strong>Security:</strong> the secret is shown once. If you have lost it, don’t search for it: delete the key and create a new one.</p></blockquote>`,
  },
  {
    id: 'bc7f2064-8263-45a9-93b2-60c172d47003',
    categoryId: EXCHANGES,
    slug: 'api-permissions-explained',
    title: 'API permissions explained',
    subtitle: 'What a key must be able to do, and what it must never be able to do.',
    content: `<h2>API Permissions Explained</h2>
<p>A key can do exactly what you tick when you create it. Tick as little as possible.</p>
<h3>Required</h3>
<ul>
  <li><strong>Read</strong> (also called <em>enable reading</em> or <em>query funds</em>): balances, orders and past trades.</li>
  <li><strong>Spot trading</strong> (also <em>trade</em> or <em>create and modify orders</em>): buying and selling.</li>
</ul>
<p>For dry runs and backtests, reading is enough.</p>
<h3>Never enable</h3>
<ul>
  <li><strong>Withdrawals:</strong> moving funds out of the account.</li>
  <li><strong>Transfers</strong> between accounts or to other users.</li>
  <li><strong>Margin and futures,</strong> unless you know exactly why: losses can exceed the stake there.</li>
</ul>
<p>A few on-chain exchanges ask for a wallet’s private key instead, and NDAX for your login. Neither can be limited in any way: keep only there what your traders trade with.</p>
<h3>Why no withdrawals?</h3>
<p>A trader buys and sells within your account; it never has a reason to send anything away. Without this right, the worst that a thief could do with the key is to trade badly. With it, the account could be emptied within minutes, and transfers of cryptocurrencies can’t be called back.</p>
<blockquote><p><strong>Important:</strong> if a key of yours may withdraw, change it now. At most exchanges you can edit the permissions without creating a new key.</p></blockquote>`,
  },
  {
    id: 'bc7f2064-8263-45a9-93b2-60c172d47004',
    categoryId: EXCHANGES,
    slug: 'managing-trading-pairs',
    title: 'Managing trading pairs',
    subtitle: 'Tell your traders which pairs they may trade, and which they must not.',
    content: `<h2>Managing Trading Pairs</h2>
<p>A pair such as <strong>BTC/USDT</strong> names what is bought and what it is paid with. Each exchange account has two lists that guide your traders.</p>
<h3>The whitelist</h3>
<p>Traders with a <em>static</em> pair list trade what stands here, as long as the second currency is their stake currency. Backtests use the list too. Traders with a <em>dynamic</em> list choose pairs by volume instead.</p>
<h3>The blacklist</h3>
<p>Pairs on the blacklist are left alone by every trader of the account. Good candidates are:</p>
<ul>
  <li>Stablecoins against each other: there is nothing to gain but fees to pay.</li>
  <li>Tokens with multiplied leverage, which lose value over time.</li>
  <li>Coins that you hold for the long term and don’t want to see sold.</li>
</ul>
<h3>Good practice</h3>
<ol>
  <li>Begin with five to fifteen pairs of high volume.</li>
  <li>Mix coins that don’t all move together, as far as that is possible.</li>
  <li>Look at the results by pair every month, and take out those that never fit the strategy.</li>
</ol>
<blockquote><p><strong>Tip:</strong> download candles after you have added pairs. Without them, a backtest can’t test the new ones.</p></blockquote>`,
  },
];
