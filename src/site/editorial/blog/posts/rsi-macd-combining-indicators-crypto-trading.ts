import type { PostSource } from '../blog-tables';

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
<p>Every indicator looks at the past from one angle. From that angle it sees well, and it is blind to the rest. The RSI sees that a coin has been sold too hard, but not whether the selling is over. The MACD sees that the direction has changed, but not whether the move still has room to run.</p>
<p>Put the two together, and one covers the blind spot of the other. That only works because they measure <strong>different things</strong>. Two indicators that say the same are not a confirmation. They are an echo.</p>
<h2>RSI: Has It Gone Too Far?</h2>
<p>The Relative Strength Index compares the average gain of the last 14 candles with the average loss, and puts the result on a scale from 0 to 100. If there were only gains it would stand at 100, and if there were only losses at 0.</p>
<ul>
<li><strong>Below 30</strong> a market counts as oversold: sellers have been in control for a while.</li>
<li><strong>Above 70</strong> it counts as overbought: buyers may be running out of breath.</li>
<li><strong>Around 50</strong> neither side has the upper hand.</li>
</ul>
<h3>Where It Misleads</h3>
<p>In a strong trend the RSI can stay extreme for weeks. Whoever buys each time it drops below 30 in a crash buys all the way down. “Oversold” is a description, not a promise.</p>
<h2>MACD: Has the Direction Changed?</h2>
<p>The MACD is the distance between two moving averages, one over 12 candles and one over 26. When the fast one pulls ahead, the MACD rises. A third line, the signal line, is the average of the MACD itself over 9 candles.</p>
<p>What traders look for is the crossing. When the MACD crosses <em>above</em> its signal line, momentum is turning up. When it crosses below, momentum is turning down.</p>
<h3>Where It Misleads</h3>
<p>Moving averages lag. By the time they cross, part of the move is over. And when a market moves sideways, the lines cross again and again without meaning anything.</p>
<h2>Putting Them Together</h2>
<p>Let the RSI say <em>where</em> and the MACD say <em>when</em>. You wait until a coin has fallen far enough to be interesting, and buy once its momentum turns. Written as an entry rule:</p>
<pre><code>RSI(14) &lt; 40 AND MACD crosses above its signal line</code></pre>
<p>Why 40 and not 30? Because the MACD needs a few candles to turn. By then the RSI has usually left its lowest point. If you insist on 30, the two conditions hardly ever meet, and your bot sits idle for months.</p>
<h3>The Exit</h3>
<p>Use the same logic the other way round, and don’t rely on it alone:</p>
<ol>
<li>Sell when the RSI rises above 70, <strong>or</strong> when the MACD crosses below its signal line.</li>
<li>Set a stop-loss, for instance 4% below your entry. Indicators react to candles that have closed; a stop-loss reacts at once.</li>
<li>Take part of the profit early if you find it hard to wait.</li>
</ol>
<h2>A Trade from Start to Finish</h2>
<p>A coin drops from $110 to $95 within two days. This is what the bot sees on its 1-hour candles:</p>
<ol>
<li>At $97 the RSI falls to 28. The first condition is met, but the MACD is still below its signal line. The bot waits.</li>
<li>The price touches $95 and steadies. The MACD stops falling.</li>
<li>At $98 the MACD crosses above its signal line. The RSI stands at 38, which is still below 40. The bot buys, and puts its stop-loss at $94.08.</li>
<li>At $106 the RSI passes 70. The bot sells, and has made a little over 8% before fees.</li>
</ol>
<p>Note what it did <em>not</em> do: it missed the low by $3 and the old high by $4. A rule that catches both exists only in hindsight.</p>
<h2>Settings That Are Worth Testing</h2>
<p>The classic values of 14 for the RSI and 12, 26 and 9 for the MACD come from a time when people drew charts by hand. They are a sensible start, not a law. In zentaro you can leave the search to the optimiser. Give it ranges rather than single values:</p>
<h3>Ranges to Begin With</h3>
<ul>
<li>RSI period: 7 to 21</li>
<li>RSI threshold: 25 to 45</li>
<li>Candles: 1 hour or 4 hours</li>
</ul>
<p>Be wary of a result that only works with one exact value. If 14 earns a lot while 13 and 15 lose money, you have found a coincidence. Good settings have good neighbours.</p>
<h2>When to Leave Them Alone</h2>
<p>This pair buys dips. In a market that falls for months, most dips are followed by deeper ones. A simple filter helps: only allow entries while the price is above its 200-candle average. You will miss the very first days of a recovery, and you will also miss most of the crash.</p>
<p>The filter costs trades, so test the strategy with it and without it. If you can’t see a difference, leave it out.</p>
<h2>Summary</h2>
<ul>
<li>The RSI tells you how far a move has gone, the MACD whether it is turning.</li>
<li>Ask for both before you enter, and for only one of them to leave.</li>
<li>Always add a stop-loss, because both indicators look backwards.</li>
<li>Test on several pairs and periods before you trust any setting.</li>
</ul>
`,
};
