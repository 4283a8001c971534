/*
 * Holds the guide to risk, built from five numbered pillars, a worked example that joins them and
 * a checklist. It is featured and newer than the how-to post, so it comes first in the featured
 * list. The slug 'risk-management' serves as both its category and one of its tags. These are
 * separate lookups with separate pages, one under '/blog/category' and one under '/blog/tag', so
 * renaming one leaves the other as it is.
 */
import type { PostSource } from '../blog-tables';

/**
 * The sums build on each other. Ten losses of 1% leave 0.99 to the power of 10, about 0.904, so
 * less than 10% is gone, while ten of 10% leave about 0.349, a loss of 65%. Recovering from a loss
 * takes 1 ÷ (1 − loss) − 1, so 80% needs 400%. The $10,000 account with $100 at risk returns in
 * the closing example, where four stop-losses cost $400, or 4%. A different account size or risk
 * has to be carried through both places. The body uses bare elements only, down to h4, the lowest
 * heading that the spec accepts.
 */
export const RISK_MANAGEMENT: PostSource = {
  slug: 'risk-management-crypto-trading-bots',
  title: 'The Complete Guide to Risk Management for Crypto Trading Bots',
  excerpt:
    'A good strategy can still ruin you if you bet too much on it. Position size, stop-losses and a limit for bad days decide whether you are still there when your edge pays off. Here is how to set them.',
  category: 'risk-management',
  tags: ['risk-management', 'stop-loss', 'portfolio', 'strategy'],
  publishedAt: '2026-01-22T09:00:00Z',
  readTime: 10,
  featured: true,
  coverGradient: '#ef4444, #f43f5e',
  seo: {
    title: 'Risk Management for Crypto Trading Bots: Complete Guide | zentaro',
    description:
      'Position sizing, stop-losses, diversification and drawdown limits for crypto trading bots, explained with worked examples and a checklist to go through before you go live.',
    keywords:
      'crypto risk management, trading bot stop loss, position sizing crypto, maximum drawdown, portfolio diversification',
  },
  content: `
<h2>Why Risk Comes First</h2>
<p>Losses and gains are not symmetrical. Lose 10%, and you need 11% to get back to where you were. Lose 50%, and you need 100%. Lose 80%, and you need 400%. The deeper the hole, the faster the ladder grows.</p>
<p>So the first task of risk management isn’t to earn more. It is to <strong>keep you out of holes you can’t climb out of</strong>. A bot makes this easier, because it doesn’t negotiate with its own rules. But you have to give it those rules.</p>
<h2>Pillar 1: Position Size</h2>
<p>How much of your account can a single trade cost you? Many traders settle on 1%. It sounds timid until you do the sums. Ten losses in a row, which happens to every strategy sooner or later, then cost you less than 10% of your account. If you risk 10% each time, the same streak costs you 65%.</p>
<h3>From Risk to Position</h3>
<p>Risking 1% doesn’t mean investing 1%. It depends on how far away your stop-loss is:</p>
<ol>
<li>Your account holds $10,000, so you risk $100.</li>
<li>Your stop-loss lies 5% below the entry.</li>
<li>Your position is $100 ÷ 0.05 = $2,000.</li>
</ol>
<p>With a stop-loss at 10% the position would be $1,000. The risk stays the same, and only the size changes.</p>
<h2>Pillar 2: The Stop-Loss</h2>
<p>A stop-loss is the price at which you admit that the idea was wrong. Set it <em>before</em> you enter, while you can still think clearly.</p>
<h3>Three Kinds of Stop-Loss</h3>
<ul>
<li><strong>Fixed:</strong> a set percentage below the entry. Simple, and easy to test.</li>
<li><strong>Trailing:</strong> it follows the price upward and never goes back down. It protects profits, but a nervous market will throw you out early.</li>
<li><strong>Based on volatility:</strong> wide when a coin moves a lot, tight when it is calm. As a sell rule, the Chandelier Exit does this.</li>
</ul>
<p>Don’t place it so close that ordinary noise sets it off. If a coin moves 3% on a normal day, a stop-loss at 2% is a coin toss with fees.</p>
<h4>What a Stop-Loss Can’t Do</h4>
<p>It is an order, not a guarantee. In a crash the next buyer may be far below your price. Calculate with a loss somewhat larger than planned.</p>
<h2>Pillar 3: Real Diversification</h2>
<p>Five open trades in five altcoins are not five independent bets. When Bitcoin drops, most of them drop together. In practice you hold one large position under five names.</p>
<ul>
<li>Limit the number of trades that can be open at the same time.</li>
<li>Mix strategies that earn in different markets, for instance one that follows trends and one that buys dips.</li>
<li>Keep part of your capital out of coins that rise and fall. A stablecoin doesn’t move with them, but it can lose its peg and take your money with it, so don’t rely on a single one.</li>
</ul>
<h2>Pillar 4: A Limit for Bad Days</h2>
<p>Every strategy has a worst stretch. Look up the maximum drawdown in your backtest and expect to see one and a half times as much in real life. If you couldn’t sleep through that, trade smaller.</p>
<p>Then decide at which point you pull the plug. A sensible rule: when the live drawdown is clearly deeper than anything in the backtest, stop the bot and find out why. The market may have changed, or the backtest was too kind.</p>
<h2>Pillar 5: Automatic Protections</h2>
<p>Some mistakes can only be caught while they happen. Let the bot watch for them:</p>
<ul>
<li><strong>A pause after losses:</strong> no new trades for a few hours after several stop-losses in a row.</li>
<li><strong>A cooldown per pair:</strong> after a trade has closed, leave that coin alone for a while.</li>
<li><strong>A drawdown guard:</strong> stop entering when the account has lost too much within a set time.</li>
</ul>
<p>These rules look like lost opportunities in a good month. They earn their keep in the one week of the year when everything goes wrong.</p>
<p>In zentaro you switch them on in the strategy itself, so a backtest shows at once what they would have cost you and what they would have saved.</p>
<h2>How the Pillars Work Together</h2>
<p>Take the account with $10,000 again. You risk 1% per trade and allow four open trades. Now the worst morning of the year arrives: Bitcoin drops, and all four stop-losses are hit within an hour.</p>
<ul>
<li>You lose about $400, or 4% of the account. With some slippage it may be 5%.</li>
<li>The protection sees four stop-losses in a row and pauses the bot, so it doesn’t buy into the next wave down.</li>
<li>The drawdown is still within what the backtest has shown. You leave the strategy as it is.</li>
</ul>
<p>It was a bad day, and nothing more than that. Without these limits, the same morning could have ended your year.</p>
<h2>A Checklist Before You Go Live</h2>
<ol>
<li>I know what a single trade can cost me, in dollars.</li>
<li>Every trade has a stop-loss.</li>
<li>I know how many trades can be open at once, and what happens if all of them lose.</li>
<li>I have seen the worst drawdown of the backtest, and I could bear more than that.</li>
<li>My API key can trade, but <strong>not withdraw</strong>.</li>
<li>I have written down when I will stop.</li>
</ol>
<p>None of this makes a bad strategy good. It gives a good one the time it needs. You can’t control what the market does next. You can always control how much it costs you.</p>
`,
};
