/*
 * Holds one blog post as plain data: title, tags and date, a second set of texts under seo, and
 * the whole article as one HTML string. Nothing is computed here; the constant is exported for
 * other modules to read. The article builds a single trading rule step by step: the RSI sets the
 * condition, the MACD picks the moment, and then come the exit, a worked trade, advice on tuning
 * and the markets to stay out of. Its numbers lean on each other, so a threshold changed in the
 * entry or exit rule has to be changed in the trade and the tuning advice too.
 */
import type { PostSource } from '../blog-tables';

/**
 * The article is a template literal: a backtick, or a dollar sign followed by an opening brace,
 * would need a backslash, while prices such as $95 are fine. As it is HTML, the greater-than sign
 * in the rule is written as an entity. The example trade must keep adding up. At $98 an RSI of 48
 * fails the test above 55; at $100 it is 60 and the lines cross, so both conditions hold. The stop
 * at $94 is 6% below $100, and selling at $108 gains 8%. The low of $95 and the high of $113 each
 * lie $5 away.
 */
export const RSI_MACD: PostSource = {
  slug: 'rsi-macd-combining-indicators-crypto-trading',
  title: 'RSI and MACD: Combining Indicators for Stronger Trade Signals',
  excerpt:
    'On its own, each of these two indicators gives plenty of false signals. Together they answer two different questions, and that is what makes the pair so useful. Here is how to combine them, and when not to.',
  category: 'technical-analysis',
  tags: ['rsi', 'macd', 'indicators', 'strategy'],
  publishedAt: '2026-01-08T09:00:00Z',
  readTime: 7,
  coverGradient: '#a855f7, #6366f1',
  seo: {
    title: 'RSI and MACD Combined Strategy for Crypto Trading | zentaro',
    description:
      'Learn how RSI and MACD work, why they complement each other, and how to combine them into one entry rule for your crypto trading bot, with settings, exits and pitfalls.',
    keywords:
      'RSI MACD strategy, combining indicators, crypto trading signals, RSI and MACD settings, zentaro indicators',
  },
  content: `
<h2>Why One Indicator Isn’t Enough</h2>
<p>Every indicator looks at the past from one angle. From that angle it sees well, and it is blind to the rest. The RSI sees which side is stronger, but not whether a move has just begun or is about to end. The MACD sees that momentum has turned, but not whether there is any strength behind it.</p>
<p>Put the two together, and one covers the blind spot of the other. That only works because they measure <strong>different things</strong>. Two indicators that say the same are not a confirmation. They are an echo.</p>
<h2>RSI: Who Is Stronger?</h2>
<p>The Relative Strength Index compares the average gain of the last 14 candles with the average loss, and puts the result on a scale from 0 to 100. If there were only gains it would stand at 100, and if there were only losses at 0.</p>
<ul>
<li><strong>Below 30</strong> a market counts as oversold: sellers have been in control for a while.</li>
<li><strong>Above 70</strong> it counts as overbought: buyers may be running out of breath.</li>
<li><strong>Around 50</strong> neither side has the upper hand. Clearly above, it is the buyers.</li>
</ul>
<h3>Where It Misleads</h3>
<p>In a strong trend the RSI can stay extreme for weeks. Whoever buys each time it drops below 30 in a crash buys all the way down. “Oversold” is a description, not a promise.</p>
<h2>MACD: Has Momentum Turned?</h2>
<p>The MACD is the distance between two moving averages, one over 12 candles and one over 26. When the fast one pulls ahead, the MACD rises. A third line, the signal line, is the average of the MACD itself over 9 candles.</p>
<p>What traders look for is the crossing. When the MACD crosses <em>above</em> its signal line, momentum is turning up. When it crosses below, momentum is turning down.</p>
<h3>Where It Misleads</h3>
<p>Moving averages lag. By the time they cross, part of the move is over. And when a market moves sideways, the lines cross again and again without meaning anything.</p>
<h2>Putting Them Together</h2>
<p>Let the RSI say <em>whether</em> and the MACD say <em>when</em>. You wait until buyers are in control, and enter once momentum turns their way. Written as an entry rule:</p>
<pre><code>RSI &gt; 55 AND MACD crosses above MACD Signal</code></pre>
<p>Why not buy where the RSI is low? Because a low RSI and a rising MACD seldom meet, and when they do, it is often a short pause in a fall that goes on. Why 55 and not 50? Because around 50 nobody is in control, and most crossings there lead nowhere.</p>
<h3>The Exit</h3>
<p>To leave, one of the two is enough:</p>
<ol>
<li>Sell when the RSI falls below 45: the buyers have lost control. The MACD turns too often to decide this.</li>
<li>Set a stop-loss, for instance 6% below your entry. Indicators react to candles that have closed; a stop-loss reacts at once.</li>
<li>Set no target, and remove those that a template has brought along. More than half of these trades lose a little, and a few large gains have to pay for them.</li>
</ol>
<h2>A Trade from Start to Finish</h2>
<p>A coin has climbed from $95 to $99 and pauses there. This is what the bot sees on its 2-hour candles:</p>
<ol>
<li>At $98 the RSI stands at 48, and the MACD is below its signal line. The bot waits.</li>
<li>At $100 the MACD crosses above its signal line. The RSI has risen to 60. The bot buys, with its stop-loss at $94.</li>
<li>Within five days the coin climbs to $113. Then it begins to slip.</li>
<li>At $108 the RSI falls below 45. The bot sells, and has made 8% before fees.</li>
</ol>
<p>Note what it did <em>not</em> do: it missed the low by $5 and the high by $5. A rule that catches both exists only in hindsight.</p>
<h2>Settings That Are Worth Testing</h2>
<p>The classic values of 14 for the RSI and 12, 26 and 9 for the MACD come from a time when people drew charts by hand. They are a sensible start, not a law. In zentaro you can leave the search to the optimiser, which tries out thresholds, periods and the stop-loss by itself. The candles it leaves alone, so compare 2 hours and 6 hours yourself.</p>
<p>Be wary of a result that only works with one exact value. If 55 earns a lot while 53 and 57 lose money, you have found a coincidence. Good settings have good neighbours.</p>
<h2>When to Leave Them Alone</h2>
<p>This pair follows trends. In a market that goes nowhere it buys the top of each small wave, and sells at the bottom. A filter helps: only enter while the line through the last 50 candles points upward. As a rule, that is “Slope, Linear Regression” above 0, with a period of 50.</p>
<p>A filter costs trades, so test the strategy with it and without it. If you can’t see a difference, leave it out.</p>
<h2>Summary</h2>
<ul>
<li>The RSI tells you who is stronger, the MACD when momentum turns.</li>
<li>Ask for both before you enter, and for only one of them to leave.</li>
<li>Always add a stop-loss, because both indicators look backwards.</li>
<li>Test on several pairs and periods before you trust any setting.</li>
</ul>
`,
};
