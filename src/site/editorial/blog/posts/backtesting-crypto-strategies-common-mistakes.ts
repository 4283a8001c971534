/*
 * Holds one blog post as a constant: the details that lists and metadata need, and the body as a
 * string of HTML. Category and tags are written as slugs here, while the service works with
 * category and tag objects, so each slug has to name an existing entry. The date places the post
 * second in the list, behind the DCA comparison. The slug is also its address and appears in the
 * spec, so changing it breaks existing links and the test.
 */
import type { PostSource } from '../blog-tables';

/**
 * The number seven appears in the title, the excerpt, both search texts and the numbered headings,
 * so adding or dropping a mistake touches all of them. The figures in the body are worked out:
 * 1.003 to the power of 500 is about 4.47, a profit of 347%, and with 0.2% in fees 1.001 to the
 * power of 500 is about 1.65, or 65%. Nine or more heads in twelve tosses come up in 299 of 4096
 * cases, about 7%, hence one in fourteen. Change an input and its result must be worked out again.
 */
export const BACKTESTING: PostSource = {
  slug: 'backtesting-crypto-strategies-common-mistakes',
  title: 'Backtesting Crypto Strategies: 7 Mistakes That Produce False Results',
  excerpt:
    'A backtest that looks too good usually is. These seven mistakes turn losing strategies into winners on paper. Each of them is easy to make, and easy to check for once you know what to look at.',
  category: 'trading-strategies',
  tags: ['backtesting', 'strategy', 'optimization'],
  publishedAt: '2026-02-05T09:00:00Z',
  readTime: 9,
  coverGradient: '#3b82f6, #06b6d4',
  seo: {
    title: 'Backtesting Crypto Strategies: 7 Common Mistakes to Avoid | zentaro',
    description:
      'Seven backtesting mistakes that make losing crypto strategies look like winners, from lookahead bias and missing fees to overfitting, and how to check your own results.',
    keywords:
      'backtesting crypto strategies, backtesting mistakes, overfitting trading strategy, lookahead bias, out-of-sample test',
  },
  content: `
<h2>Why Backtests Lie</h2>
<p>A backtest answers a simple question: what would these rules have done in the past? What you want to know is something else: what will they do next month? Between the two questions lies plenty of room for wishful thinking.</p>
<p>None of the mistakes below needs bad intentions. Most of them happen because we like good news, and stop looking once we have found some.</p>
<h2>Mistake 1: Looking into the Future</h2>
<p>Your rule says: buy when the candle closes above yesterday’s high. Your backtest buys at the <em>opening</em> price of that same candle. In reality you couldn’t have known yet how it would close.</p>
<p>This is called lookahead bias, and it makes almost any strategy look brilliant. <strong>How to check:</strong> take one trade and ask for each number in its rule, “Did I have this at that moment?” Signals from a closed candle can be traded on the next one at the earliest.</p>
<p>A subtler form hides in indicators that are computed over the whole chart at once, such as the highest price of the month. On the 3rd, nobody knows what happens on the 20th.</p>
<h2>Mistake 2: Forgetting the Fees</h2>
<p>A strategy gains 0.3% per trade, and makes 500 trades. With each gain reinvested that is a profit of 347%. Now take off 0.1% for buying and 0.1% for selling. What remains is 65%.</p>
<p>Slippage, the difference between the price you saw and the price you got, costs extra. The shorter your timeframe, the more it matters. <strong>How to check:</strong> double the fees. If the profit is gone, there never was much of an edge.</p>
<h2>Mistake 3: Fitting the Past Too Well</h2>
<p>Try enough combinations of settings, and one of them will have caught every turn of last year. It has learned last year by heart. It hasn’t learned to trade.</p>
<p>This is the most common mistake of all, because it feels like work. Each round of tuning improves the figures a little, and nothing tells you when improvement has turned into memory.</p>
<h3>Signs of Overfitting</h3>
<ul>
<li>The strategy has more than five or six settings.</li>
<li>A small change in one of them ruins the result.</li>
<li>The profit factor is above 3, or there are hardly any losing weeks.</li>
</ul>
<p><strong>How to check:</strong> move each setting a little. A real edge gets somewhat weaker. A coincidence disappears.</p>
<h2>Mistake 4: Testing Only the Survivors</h2>
<p>You test on today’s twenty largest coins. They are the largest <em>because</em> they did well. Those that went to zero are no longer on the list, and you would have traded them too.</p>
<p>The effect is large in crypto, where coins come and go. Of the coins that stood at the top in one bull market, many were forgotten by the next.</p>
<p><strong>How to check:</strong> choose your pairs as you would have chosen them at the start of the test, and include a few that disappointed.</p>
<h2>Mistake 5: Too Few Trades</h2>
<p>Twelve trades, nine of them won: a win rate of 75%! Toss a coin twelve times, and you get nine heads or more about once in fourteen tries. Out of a hundred strategies that know nothing, seven will look like this.</p>
<p><strong>How to check:</strong> wait for at least a hundred trades. If your strategy trades rarely, test a longer period or more pairs.</p>
<h2>Mistake 6: Only One Kind of Market</h2>
<p>In a year in which everything tripled, buying anything was a good strategy. What you measured was the market, not your rules.</p>
<p>The reverse happens as well. A careful strategy looks poor in a wild rally, and would have been the only one to survive the year after.</p>
<ol>
<li>Compare the result with simply holding the coin.</li>
<li>Test one period in which prices rose, one in which they fell, and one in which nothing happened.</li>
<li>Accept that a strategy may only suit one of them, and know which one it is.</li>
</ol>
<h2>Mistake 7: Testing and Tuning on the Same Data</h2>
<p>You adjust the strategy, test it, adjust it again, and test it on the same months. After twenty rounds those months are no longer a test. They are part of the recipe.</p>
<p>Think of a student who gets to see the exam beforehand. A perfect mark says nothing about what he knows.</p>
<p><strong>How to check:</strong> put the most recent third of your data aside. Build and tune on the rest. Then run the strategy on the part it has never seen, <em>once</em>. If you go back and change something, that part is used up.</p>
<h2>A Checklist for Honest Results</h2>
<ul>
<li>Signals are traded on the next candle, never on their own.</li>
<li>Fees and slippage are included.</li>
<li>There are at least a hundred trades.</li>
<li>Neighbouring settings give similar results.</li>
<li>Rising, falling and flat markets are covered.</li>
<li>The last test ran on data the strategy had never seen.</li>
</ul>
<p>A backtest that passes all this will look less exciting than your first one. Good. Its figures now have a chance of meaning something, and you have a chance of seeing them again in your account.</p>
`,
};
