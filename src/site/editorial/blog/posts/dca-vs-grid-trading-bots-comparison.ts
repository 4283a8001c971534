/*
 * Holds the comparison of two kinds of bot, as data for the list and the detail page. It has the
 * latest date of the posts, so it leads the list, and it shares its category with the backtesting
 * post, which makes each the other's first related post. The search title is set, so the detail
 * page uses that for its head, while the structured data keeps the post's own title. Editing only
 * one of them leaves the two telling different stories.
 */
import type { PostSource } from '../blog-tables';

/**
 * The DCA example adds up: $100 buys 2, 2.5, 4 and 2.5 coins, 11 in all, so $400 ÷ 11 is $36.36
 * each, against an average price of 155 ÷ 4 = $38.75. In the grid example, fees of about $0.10 on
 * each side leave $1.80 of the $2 step. The body is a template literal, where a dollar sign before
 * a digit is plain text but one before an opening brace would start an expression. The indicator
 * rules near the end repeat those of the how-to post, so change both together.
 */
export const DCA_VS_GRID: PostSource = {
  slug: 'dca-vs-grid-trading-bots-comparison',
  title: 'DCA vs Grid Trading Bots: Which Strategy Is Right for You?',
  excerpt:
    'One buys at regular intervals and waits. The other buys low and sells high all day long. Both are simple, both are popular, and neither survives a long fall without recovery. Find out which suits you.',
  category: 'trading-strategies',
  tags: ['dca', 'grid-trading', 'strategy', 'comparison'],
  publishedAt: '2026-02-20T09:00:00Z',
  readTime: 6,
  coverGradient: '#22c55e, #14b8a6',
  seo: {
    title: 'DCA vs Grid Trading Bots: Full Comparison | zentaro',
    description:
      'DCA or grid trading? See how both crypto bots work, with worked examples, in which markets each of them earns or loses money, and which one fits your goals and your nerves.',
    keywords:
      'DCA vs grid trading, DCA bot crypto, grid trading bot, dollar cost averaging bitcoin, best crypto bot strategy',
  },
  content: `
<h2>Two Simple Ideas</h2>
<p>Most automated strategies try to predict something. These two don’t. A DCA bot doesn’t care where the price goes next, and a grid bot only cares <em>that</em> it moves. That makes both of them easy to understand, and good first bots.</p>
<p>They are often mentioned in the same breath, but they are made for opposite goals. One builds up a position. The other earns from the ups and downs and would rather not hold anything for long.</p>
<h2>How a DCA Bot Works</h2>
<p>DCA stands for dollar-cost averaging. You invest the same amount at regular intervals, whatever the price. When the coin is cheap your money buys more of it, and when it is expensive it buys less.</p>
<h3>An Example</h3>
<p>You invest $100 a month for four months. The price is $50, then $40, then $25, then $40 again.</p>
<ul>
<li>You get 2, 2.5, 4 and 2.5 coins: 11 coins for $400.</li>
<li>On average you paid $36.36 per coin, while the average price was $38.75.</li>
<li>At $40 your coins are worth $440. You are up 10%, though the price is 20% below where you started.</li>
</ul>
<h3>Settings That Matter</h3>
<p>There are only two. The <strong>amount</strong> should be one that you can spare every time, even in a bad month. The <strong>interval</strong> matters less than people think: whether you buy weekly or monthly hardly changes the result over several years, and fees are a share of the amount either way. Only very small purchases are a problem: exchanges have a minimum, and each one is another line in your tax records.</p>
<h3>Where It Fails</h3>
<p>DCA assumes that the price recovers. If it never does, you have bought a losing coin again and again, with great discipline. Use it only for assets that you would be willing to hold for years.</p>
<h2>How a Grid Bot Works</h2>
<p>A grid bot divides a price range into steps. At each step below the current price it places an order to buy, and at each step above it an order to sell. Whenever a purchase goes through, the bot offers the same coins one step higher.</p>
<h3>An Example</h3>
<p>A coin moves between $90 and $110, and your grid has steps of $2. The bot buys at $100 and sells at $102. That is $2 earned on a $100 order, or about $1.80 after fees of 0.1% on each side. If the price goes back and forth ten times, the bot earns this ten times.</p>
<h3>Settings That Matter</h3>
<p>The <strong>range</strong> should cover the highs and lows of the past few weeks with a little room on both sides. The <strong>steps</strong> are a compromise: narrow ones trade often and earn little each time, wide ones trade seldom and earn more. And set a <strong>stop-loss</strong> below the range. It is the only thing that ends the trade when the idea has failed.</p>
<h3>Where It Fails</h3>
<p>A grid needs a range. When the price breaks out at the bottom, the bot has bought at every step on the way down and sits on coins that are worth less than it paid. When it breaks out at the top, everything has been sold, and you watch the rally from the sidelines.</p>
<h2>Side by Side</h2>
<ul>
<li><strong>Best market:</strong> DCA likes a long rise with dips in between. A grid likes a market that goes nowhere.</li>
<li><strong>Worst market:</strong> for both, a long fall without recovery.</li>
<li><strong>Time horizon:</strong> years for DCA, days to weeks for a grid.</li>
<li><strong>Attention:</strong> DCA needs almost none. A grid has to be reset when the price leaves its range.</li>
<li><strong>Fees:</strong> hardly noticeable with DCA. With a grid they decide whether you earn anything, so each step must be clearly wider than two fees.</li>
<li><strong>Taxes:</strong> DCA makes few sales. A grid can make hundreds, and in many countries each of them has to be declared.</li>
</ul>
<h2>Which One Is Right for You?</h2>
<h3>Choose DCA if…</h3>
<ul>
<li>you believe in an asset for the long run,</li>
<li>you have a regular income to invest, and</li>
<li>you don’t want to look at prices every day.</li>
</ul>
<h3>Choose a Grid if…</h3>
<ul>
<li>a coin has been moving sideways for weeks,</li>
<li>your fees are low, and</li>
<li>you are ready to step in when the range breaks.</li>
</ul>
<p>If neither list describes you, that is an answer too. When a coin is in a clear trend, a strategy that follows it will usually do better than both. When you can’t say what the market is doing, the cheapest strategy is to wait.</p>
<h2>Our Recommendation</h2>
<p>If you choose between the two, begin with DCA. There is little to set up, and little that can go wrong overnight. Keep a grid for later, with a smaller amount and a budget of its own.</p>
<h3>If Your Bot Works with Rules</h3>
<p>DCA and grid bots are kinds of their own: one follows the calendar, the other a ladder of orders. A bot that works with indicators does neither, but it can serve the same goals:</p>
<ul>
<li><strong>In place of DCA:</strong> hold a coin only while it rises. On daily candles, buy when Close crosses above SMA (slow), its 50-day average, and sell when it crosses below. Set no target, and remove those that a template has brought along: they would end the rise early. That spares you most of a long fall.</li>
<li><strong>In place of a grid:</strong> on 30-minute candles, buy when the RSI is below 36 while the price is above its 200-candle average, and sell above the 20-candle average.</li>
</ul>
<p>Whichever you choose, <strong>test it first</strong>, on history or with simulated money, and through at least one bad phase. A strategy that you abandon in its first difficult week was the wrong one for you.</p>
`,
};
