/*
 * Holds the beginner's guide, which carries a strategy from one sentence to a finished set of
 * rules. It is the oldest post and the only one in its category, so the detail page's sidebar list
 * stays empty and the related posts are simply the three newest others. The featured flag puts it
 * in the service's featured list, where it follows the newer risk guide. Its 'backtesting' tag
 * also places it on that tag's page, after the post about backtesting mistakes.
 */
import type { PostSource } from '../blog-tables';

/**
 * The rules are given twice, step by step and again in the summary: RSI below 36, the 200-candle
 * and 20-candle averages, 30-minute candles and the 8% stop-loss. Both places must agree, and the
 * text also says that a template holds the same rules. The break-even rate is loss ÷ (loss +
 * gain), here 1 ÷ 1.5 = 0.67. Comparison signs in the body are written as &lt; and &gt;, because a
 * raw angle bracket would be read as markup and would fail the spec. Curly apostrophes keep the
 * single-quoted excerpt from ending early.
 */
export const HOW_TO_BUILD: PostSource = {
  slug: 'how-to-build-automated-crypto-trading-strategy',
  title: 'How to Build Your First Automated Crypto Trading Strategy',
  excerpt:
    'You don’t need to write code to automate a trade. You need an idea, a handful of clear rules and the patience to test them. This guide takes you from the first sentence to a bot that trades by itself.',
  category: 'getting-started',
  tags: ['automation', 'beginner', 'strategy', 'backtesting'],
  publishedAt: '2025-12-10T09:00:00Z',
  readTime: 8,
  featured: true,
  coverGradient: '#f59e0b, #f97316',
  seo: {
    title: 'How to Build Your First Automated Crypto Trading Strategy | zentaro',
    description:
      'Build your first automated crypto trading strategy step by step: turn an idea into rules, set your exits, backtest it, and try it with simulated money before you go live.',
    keywords:
      'automated crypto trading strategy, build a trading bot, crypto bot for beginners, no-code trading strategy, zentaro',
  },
  content: `
<h2>Why Automate at All?</h2>
<p>Most traders don’t fail because their ideas are bad. They fail because they don’t stick to them. They enter late, sell too early, or hold a loser in the hope that it comes back. A bot has none of these habits. It does what the rules say, at three in the morning as well as at noon.</p>
<p>That is also its weakness: <strong>a bot follows bad rules just as faithfully as good ones.</strong> So most of the work comes before you switch it on.</p>
<h2>Step 1: Say It in One Sentence</h2>
<p>Start with what you believe about the market. Write it down in a single sentence that a friend would understand:</p>
<blockquote><p>When a coin that has been rising takes a short breather, it often goes on rising.</p></blockquote>
<p>If you can’t put your idea into a sentence, no indicator will rescue it. If you can, every rule that follows has a purpose, and you will notice when one doesn’t.</p>
<h2>Step 2: Turn the Sentence into Rules</h2>
<p>A rule is a question with only two answers. “Is the price high?” is not a rule. “Is the price above its 200-candle average?” is one. Take the sentence apart and translate each piece:</p>
<ul>
<li><strong>“Has been rising”:</strong> the price is above its 200-candle moving average.</li>
<li><strong>“A short breather”:</strong> the RSI, which measures momentum from 0 to 100, has dropped below 36.</li>
</ul>
<p>Two conditions are plenty. Each one you add makes the strategy trade less often, and makes it easier to fool yourself when you test it.</p>
<h3>Choose a Timeframe You Can Live With</h3>
<p>On 1-minute candles a strategy trades a lot, and fees eat up much of what it earns. On daily candles it may take years until you have seen enough trades to judge it. For an idea about short breathers, 30 minutes is a good place to start.</p>
<h2>Step 3: Decide How You Leave</h2>
<p>Beginners spend all their time on the entry. But it is the exit that decides how much you win and how much you lose. You need an answer to three questions:</p>
<ol>
<li><strong>Where do I take my profit?</strong> Say, when the price is back above its 20-candle average: the breather is over.</li>
<li><strong>Where do I admit that I was wrong?</strong> Say, when the trade is down 8%. This is your stop-loss, and it is not optional.</li>
<li><strong>When is less enough?</strong> Say, 6% at any time, 3% after twelve hours and 1% after two days. Money in a trade that goes nowhere can’t be used elsewhere.</li>
</ol>
<p>Such exits win often, and little. If a won trade earns 0.5% on average and a lost one costs 1%, you have to win 67% of them to break even: 1 ÷ (1 + 0.5) = 0.67. Do this sum with the figures of your first test.</p>
<h2>Step 4: Test It on History</h2>
<p>A backtest replays your rules on past prices and adds up the trades they would have made. In zentaro you choose a strategy, a period and one of the bots that use it, and see the result within a minute or so. If it says that candles are missing, download them first. Don’t look at the profit first. Look at these:</p>
<ul>
<li><strong>Number of trades.</strong> Ten trades prove nothing. Try to get at least a hundred.</li>
<li><strong>Maximum drawdown.</strong> How far did the account fall from its peak? Imagine that with your own money.</li>
<li><strong>Profit factor.</strong> Gross profit divided by gross loss. Above 1.25 it gets interesting; above 3 you should be suspicious.</li>
</ul>
<p>Then test a period that you haven’t looked at yet. A strategy that only works in the months on which you built it doesn’t work.</p>
<h2>Step 5: Let It Trade with Simulated Money</h2>
<p>A dry run uses live prices and pretend money. It shows what no backtest can: whether orders are filled at the prices you expected, how often the bot really trades, and how you feel while it does. Give it at least two weeks.</p>
<p>When you go live, start with an amount whose loss wouldn’t change your month. You can always add more. What you lose by starting too large, you have to earn back.</p>
<h2>The Whole Strategy at a Glance</h2>
<p>Put together, your first strategy fits on a small piece of paper. That is a good sign: whatever fits there can be tested, explained and improved.</p>
<ul>
<li><strong>Market:</strong> a few large coins against a stablecoin, on 30-minute candles</li>
<li><strong>Buy when:</strong> RSI &lt; 36 and Close &gt; EMA (trend), the 200-candle average</li>
<li><strong>Sell when:</strong> Close &gt; EMA, the 20-candle average, or at the profits above</li>
<li><strong>Stop-loss:</strong> 8% below the entry</li>
<li><strong>Size:</strong> the same amount for each trade, and never more than three trades at once</li>
</ul>
<p>You don’t even have to type it: the template “RSI dip buyer” holds these very rules. Only the number of trades is a matter of your bot: set it to three open trades at most. Keep the paper all the same, and write down what you change, when and why.</p>
<h2>Common Mistakes</h2>
<ul>
<li><strong>Changing the rules after every loss.</strong> Losing trades are part of every strategy. Judge it after fifty trades, not after five.</li>
<li><strong>Copying settings without understanding them.</strong> You won’t know when they have stopped working.</li>
<li><strong>Running ten strategies at once.</strong> Begin with one. You will learn more from it.</li>
</ul>
<p>Your first strategy probably won’t be your best. It doesn’t have to be. It has to be clear enough that you can tell <em>why</em> it won or lost. Everything after that is improvement.</p>
`,
};
