/*
 * Holds the texts of the course on technical indicators as markup in template strings. The steps
 * build on each other: two introductions, one step for each of five indicators, and a summary.
 * They refer to one another in words, so moving or adding one touches others: the Bollinger step
 * announces the ADX for later, the MACD step relies on its level of 25, and the last one counts
 * five indicators and lists them.
 */
import type { CourseStep } from './records';

/**
 * Each order equals the position in the array, from 0 to 7, and the course's totalSteps has to
 * follow when a step is added. The markup begins with an h2 and a paragraph of class "lead", and
 * its tags carry no attribute but class; links, pictures, scripts and styles are left out. Line
 * breaks inside pre are shown as typed, so the formulas keep their alignment. They can be checked
 * by hand: an average gain of 3 against a loss of 1 gives an RS of 3 and an RSI of 100 - 100 / 4 =
 * 75.
 */
export const demoCourseSteps: CourseStep[] = [
  {
    order: 0,
    title: 'Introduction',
    subtitle: 'Welcome to Technical Indicators - Your Trading Analysis Foundation',
    content: `
<h2 class="text-2xl">Welcome to Technical Indicators</h2>
<p class="lead">A chart shows everything and explains nothing. Indicators ask it simple questions: is the price rising, how fast, and is that unusual?</p>

<h3>What is a technical indicator?</h3>
<p>A technical indicator is a figure that is calculated from past prices, and sometimes from the traded volume. It has a value for every candle, so that it can be drawn along with the chart and used in a rule such as “buy when the value rises above 30”.</p>
<p>An indicator knows nothing about the future, about news or about the worth of a coin. It describes what has happened in a way that is the same every time, for you and for a trading bot.</p>

<h3>What this course helps you with</h3>
<ul>
	<li><strong>Trends:</strong> see whether the market is moving in one direction, and how firmly.</li>
	<li><strong>Timing:</strong> find sensible moments to enter and to leave a trade.</li>
	<li><strong>Risk:</strong> adapt stop-loss and position size to how restless the market is.</li>
	<li><strong>Confirmation:</strong> check one signal with another before you act on it.</li>
</ul>

<blockquote>
	<p>“The most important rule of trading is to play great defense, not great offense.”</p>
	<p><strong>Paul Tudor Jones</strong>, in “Market Wizards”</p>
</blockquote>

<h3>No indicator fits every market</h3>
<p>Markets change between two moods, and most indicators are made for one of them:</p>
<ul>
	<li>In a <strong>trending market</strong>, prices make new highs or new lows for weeks. Averages, the MACD and the ADX are at home here.</li>
	<li>In a <strong>ranging market</strong>, prices swing between two levels. Oscillators such as the RSI and the CCI show where a swing may be tiring.</li>
</ul>
<p>Many losses come from a good indicator in the wrong market. That is why each of the following steps also says when <em>not</em> to rely on it.</p>`,
  },
  {
    order: 1,
    title: 'Technical Indicators Overview',
    subtitle: 'Understanding the categories and types of technical indicators',
    content: `
<h2 class="text-2xl">Technical Indicators at a Glance</h2>
<p class="lead">There are hundreds of indicators, but only four questions that they answer. Know the question, and you know what to expect from the answer.</p>

<h3>Four kinds of indicators</h3>
<ul>
	<li>
		<strong>Trend:</strong> where is the market going?
		<ul>
			<li>Simple and exponential moving averages (SMA, EMA)</li>
			<li>Moving Average Convergence/Divergence (MACD)</li>
			<li>Average Directional Movement Index (ADX), which measures how strong the trend is</li>
		</ul>
	</li>
	<li>
		<strong>Oscillators:</strong> has the last move gone unusually far or fast?
		<ul>
			<li>Relative Strength Index (RSI)</li>
			<li>Commodity Channel Index (CCI)</li>
			<li>Stochastic oscillator</li>
		</ul>
	</li>
	<li>
		<strong>Volatility:</strong> how wide are the swings?
		<ul>
			<li>Bollinger Bands</li>
			<li>Average True Range (ATR)</li>
		</ul>
	</li>
	<li>
		<strong>Volume:</strong> how many take part in the move?
		<ul>
			<li>On-Balance Volume (OBV)</li>
			<li>Volume-Weighted Average Price (VWAP)</li>
		</ul>
	</li>
</ul>

<h3>Principles that hold for all of them</h3>
<ol>
	<li><strong>Lagging or leading.</strong> Averages follow the price: they are late, but seldom fooled. Oscillators can turn before the price does: they are early, and often wrong.</li>
	<li><strong>Confirmation.</strong> Combine indicators of different kinds. RSI and CCI together are not two opinions, but one opinion told twice.</li>
	<li><strong>Market context.</strong> Ask first whether the market trends or ranges, and only then what an indicator says.</li>
	<li><strong>Timeframe.</strong> The same indicator can point up on the daily chart and down on the hourly one. Both are right, each for its own timeframe.</li>
</ol>

<div class="callout bg-info-soft">
	<h4><strong>Tip</strong></h4>
	<p>Two or three indicators are enough for most strategies: one for the direction, one for the moment and, if you like, one for the volume. Every further rule makes it easier to fit the past and harder to understand a loss.</p>
</div>`,
  },
  {
    order: 2,
    title: 'Bollinger Bands',
    subtitle: 'Measuring volatility and identifying price extremes',
    content: `
<h2 class="text-2xl">Bollinger Bands</h2>
<p class="lead">Is a price high or low? Bollinger Bands answer by comparison with the recent past: they draw a channel that is wide in restless markets and narrow in quiet ones.</p>

<h3>The three bands</h3>
<ul>
	<li><strong>Middle band:</strong> the simple moving average of the last 20 closing prices.</li>
	<li><strong>Upper band:</strong> the middle band plus two standard deviations.</li>
	<li><strong>Lower band:</strong> the middle band minus two standard deviations.</li>
</ul>
<p>The standard deviation says how far prices usually lie from their average. Most closing prices therefore fall between the outer bands, and one outside of them is worth a look.</p>

<h3>What to look for</h3>
<ul>
	<li><strong>Squeeze:</strong> the bands come close together. The market is quiet, and quiet times tend to end with a larger move. The squeeze doesn’t say in which direction.</li>
	<li><strong>Expansion:</strong> the bands move apart quickly. A move has begun and has strength.</li>
	<li><strong>Touches:</strong> in a ranging market, a price at the lower band often returns to the middle, and so does one at the upper band.</li>
	<li><strong>Walking the bands:</strong> in a strong trend, the price touches the same band again and again. Those who sell at every touch of the upper band then sell much too early.</li>
</ul>

<blockquote>
	<p>“Tags of the bands are just that, tags not signals.”</p>
	<p><strong>John Bollinger</strong>, who developed the bands in the 1980s</p>
</blockquote>

<h3>Good practice</h3>
<ol>
	<li>Find out first whether the market trends. The ADX, which comes later in this course, helps with that.</li>
	<li>Wait for a second sign after a touch, for instance an RSI that turns, or a close back inside the bands.</li>
	<li>Let the width of the bands guide your stop-loss: a stop that lies within the usual swings is hit by chance.</li>
	<li>Keep 20 periods and two deviations to begin with. If you change them, test the change over several months.</li>
</ol>`,
  },
  {
    order: 3,
    title: 'Relative Strength Index (RSI)',
    subtitle: 'Measuring momentum and identifying overbought/oversold conditions',
    content: `
<h2 class="text-2xl">Relative Strength Index (RSI)</h2>
<p class="lead">The RSI weighs recent gains against recent losses and puts the result on a scale from 0 to 100. J. Welles Wilder published it in 1978, and it is still one of the first indicators that traders learn.</p>

<h3>How it is calculated</h3>
<pre><code>n   = 14 periods
RS  = average gain / average loss
RSI = 100 - 100 / (1 + RS)</code></pre>
<p>Both averages cover the last n periods. When gains and losses are equal, RS is 1 and the RSI stands at 50. Without any loss among them, it would reach 100.</p>

<h3>The levels</h3>
<ul>
	<li><strong>Above 70, overbought:</strong> the price has risen unusually fast.</li>
	<li><strong>Between 30 and 70, neutral:</strong> nothing out of the ordinary.</li>
	<li><strong>Below 30, oversold:</strong> the price has fallen unusually fast.</li>
</ul>

<h3>Signals</h3>
<ul>
	<li><strong>Divergence:</strong> the price makes a new high, but the RSI stays below its last one. The move is losing pace. The same holds the other way round at lows.</li>
	<li><strong>Failure swing:</strong> the RSI rises above 70, falls back, fails to reach its former high and then drops below the low in between. This hints at a turn downwards; the mirrored pattern around 30 hints at one upwards.</li>
	<li><strong>Centerline crossing:</strong> above 50, gains outweigh losses; below it, losses do. Many strategies only buy while the RSI is above 50.</li>
	<li><strong>Support and resistance:</strong> the RSI often turns at the same level several times. When it finally passes, the price may follow.</li>
</ul>

<div class="callout bg-warning-soft">
	<h4><strong>Warning</strong></h4>
	<p>Overbought doesn’t mean “about to fall”. In a strong upward trend the RSI can stay above 70 for weeks, while the price keeps rising. Never sell, and never bet on falling prices, for this reason alone.</p>
</div>

<h3>Levels that suit the market</h3>
<table class="bordered striped">
	<thead>
		<tr><th>Market</th><th>Usual range</th><th>What it means for you</th></tr>
	</thead>
	<tbody>
		<tr><td>Upward trend</td><td>40 to 90</td><td>Falls to 40–50 are often places to buy</td></tr>
		<tr><td>Ranging</td><td>30 to 70</td><td>The usual levels work best here</td></tr>
		<tr><td>Downward trend</td><td>10 to 60</td><td>Rises to 50–60 often end there</td></tr>
	</tbody>
</table>`,
  },
  {
    order: 4,
    title: 'Commodity Channel Index (CCI)',
    subtitle: 'Identifying cyclical trends and extreme price movements',
    content: `
<h2 class="text-2xl">Commodity Channel Index (CCI)</h2>
<p class="lead">The CCI tells how far the price has moved away from its average, measured by how far it usually does. In spite of its name, it works for coins as well as for commodities.</p>

<h3>How it is calculated</h3>
<pre><code>TP  = (high + low + close) / 3
MD  = average of |TP - SMA(TP)|
CCI = (TP - SMA(TP))
      / (0.015 * MD)</code></pre>
<p>TP is the typical price of a candle, SMA its simple moving average, and MD the mean deviation from it. Donald Lambert, who introduced the CCI in 1980, chose the constant 0.015 so that roughly three quarters of all values fall between -100 and +100. Unlike the RSI, the CCI has no upper or lower end.</p>

<h3>The levels</h3>
<ul>
	<li><strong>Above +100:</strong> the price is well above its average. A strong upward move is under way.</li>
	<li><strong>Between -100 and +100:</strong> the usual back and forth.</li>
	<li><strong>Below -100:</strong> the price is well below its average. A strong downward move is under way.</li>
</ul>

<h3>Four ways to use it</h3>
<ol>
	<li><strong>Follow the breakout:</strong> buy when the CCI rises above +100, and leave when it falls back below. This was Lambert’s own idea, and it needs a trending market.</li>
	<li><strong>Trade the return:</strong> in a ranging market, buy when the CCI comes back above -100 from below, and sell when it comes back below +100 from above.</li>
	<li><strong>Watch the zero line:</strong> a crossing shows that the price has changed to the other side of its average. These signals are frequent, so use them together with others.</li>
	<li><strong>Look for divergence:</strong> a new high of the price without a new high of the CCI says that the move is tiring.</li>
</ol>

<h3>Advantages</h3>
<ul>
	<li>It reacts quickly and shows early when a new move begins.</li>
	<li>It serves in trends and in ranges, as long as you know in which one you are.</li>
	<li>Without fixed ends, it can still tell strong moves from extreme ones.</li>
</ul>

<blockquote>
	<p>“The elements of good trading are: (1) cutting losses, (2) cutting losses, and (3) cutting losses. If you can follow these three rules, you may have a chance.”</p>
	<p><strong>Ed Seykota</strong>, in “Market Wizards”</p>
</blockquote>

<h3>Good practice</h3>
<ul>
	<li>Start with 20 periods. With 14 the CCI reacts sooner and gives more false signals.</li>
	<li>Treat values beyond +200 or -200 as extremes: a bad moment to enter in the same direction, and a good one to check your stop-loss.</li>
	<li>Combine it with a trend indicator, so that you know which of the four ways fits.</li>
</ul>`,
  },
  {
    order: 5,
    title: 'Average Directional Movement Index (ADX)',
    subtitle: 'Measuring trend strength and direction',
    content: `
<h2 class="text-2xl">Average Directional Movement Index (ADX)</h2>
<p class="lead">Before you ask where a trend is going, ask whether there is one. The ADX answers just that, and so tells you which of your other indicators to listen to.</p>

<h3>Three lines</h3>
<ul>
	<li><strong>ADX:</strong> the strength of the trend from 0 to 100, whether it goes up or down.</li>
	<li><strong>+DI:</strong> the force of upward moves.</li>
	<li><strong>-DI:</strong> the force of downward moves.</li>
</ul>
<p>The direction comes from the two DI lines: with +DI on top the market is rising, with -DI on top it is falling. A rising ADX in a falling market means that the fall is gaining strength.</p>

<h3>Reading the ADX</h3>
<table class="bordered striped">
	<thead>
		<tr><th>ADX</th><th>Trend strength</th><th>Market condition</th></tr>
	</thead>
	<tbody>
		<tr><td>0-25</td><td>Absent or weak</td><td>Ranging; oscillators work better than trend rules</td></tr>
		<tr><td>25-50</td><td>Strong</td><td>Trending; follow the direction</td></tr>
		<tr><td>50-75</td><td>Very strong</td><td>Moving fast; protect what you have gained</td></tr>
		<tr><td>75-100</td><td>Extremely strong</td><td>Rare, and seldom lasting; a late moment to enter</td></tr>
	</tbody>
</table>

<h3>Signals</h3>
<ul>
	<li><strong>+DI crosses above -DI:</strong> buyers take over.</li>
	<li><strong>-DI crosses above +DI:</strong> sellers take over.</li>
	<li><strong>The ADX rises above 25:</strong> a trend is forming, and crossings count for more.</li>
	<li><strong>The ADX turns down from a high value:</strong> the trend is losing strength. It may pause, and needn’t reverse.</li>
</ul>

<h3>Strategies</h3>
<ol>
	<li><strong>Trend following:</strong> buy when +DI is above -DI and the ADX is above 25 and rising. Leave when the DI lines cross back.</li>
	<li><strong>Filter:</strong> keep your own buy rules, and let them act only above 25 if they follow trends, or only below it if they trade swings.</li>
	<li><strong>Breakout:</strong> after a long time below 20, the first rise above 25 often comes with a move out of the range.</li>
</ol>

<div class="callout bg-info-soft">
	<h4><strong>Tip</strong></h4>
	<p>The ADX is smoothed twice and therefore late. Use it to decide <em>whether</em> to trade, and a quicker indicator to decide <em>when</em>.</p>
</div>`,
  },
  {
    order: 6,
    title: 'Moving Average Convergence/Divergence (MACD)',
    subtitle: 'Identifying trend changes and momentum shifts',
    content: `
<h2 class="text-2xl">Moving Average Convergence/Divergence (MACD)</h2>
<p class="lead">Two averages of the same price, one quick and one slow: when they move apart, a trend gains pace, and when they come together, it loses it. The MACD draws this distance.</p>

<h3>The parts</h3>
<pre><code>MACD      = EMA(12) - EMA(26)
Signal    = EMA(9) of the MACD
Histogram = MACD - Signal</code></pre>
<ul>
	<li>The <strong>MACD line</strong> is above zero while recent prices are higher than earlier ones.</li>
	<li>The <strong>signal line</strong> follows it more slowly.</li>
	<li>The <strong>histogram</strong> shows the distance between the two. It shrinks before they cross, and so gives a first hint.</li>
</ul>

<h3>Signals</h3>
<ul>
	<li><strong>Signal line crossing:</strong> the MACD line crosses its signal line from below (upwards) or from above (downwards). This is the most used signal, and the most frequent one.</li>
	<li><strong>Zero line crossing:</strong> the quick average crosses the slow one. It comes later and stands for a larger change.</li>
	<li><strong>Divergence:</strong> the price makes a new high, the MACD doesn’t. The trend goes on with less and less force.</li>
</ul>

<h3>Settings by trading style</h3>
<table class="bordered striped">
	<thead>
		<tr><th>Style</th><th>Fast</th><th>Slow</th><th>Signal</th></tr>
	</thead>
	<tbody>
		<tr><td>Day trading</td><td>8</td><td>17</td><td>6</td></tr>
		<tr><td>Standard</td><td>12</td><td>26</td><td>9</td></tr>
		<tr><td>Swing trading</td><td>19</td><td>39</td><td>14</td></tr>
	</tbody>
</table>
<p>Smaller numbers react sooner and are wrong more often. Change all three together, and test them before you trade with them.</p>

<blockquote>
	<p>“It never was my thinking that made the big money for me. It always was my sitting.”</p>
	<p><strong>Edwin Lefèvre</strong>, “Reminiscences of a Stock Operator”</p>
</blockquote>

<h3>Limitations, and what helps</h3>
<ul>
	<li><strong>It is late,</strong> since it is made of averages. Watch the histogram for an earlier hint.</li>
	<li><strong>It gives many false signals in a range.</strong> Act on crossings only while the ADX is above 25.</li>
	<li><strong>It has no fixed scale.</strong> Its values depend on the price of the coin, so never compare them between pairs. Compare crossings instead.</li>
</ul>`,
  },
  {
    order: 7,
    title: 'Congratulations!',
    subtitle: 'You have mastered the fundamentals of technical indicators',
    content: `
<h2 class="text-2xl">Congratulations!</h2>
<p class="lead">You know five indicators now, and the question that each of them answers. What is left is practice, and for that no money needs to be at stake.</p>

<h3>What you have learned</h3>
<ul class="list-none ps-0">
	<li>✔️ <strong>Bollinger Bands</strong> show how wide the swings are and when a price is unusual.</li>
	<li>✔️ <strong>RSI</strong> compares recent gains and losses on a scale from 0 to 100.</li>
	<li>✔️ <strong>CCI</strong> measures how far the price has left its average.</li>
	<li>✔️ <strong>ADX</strong> tells whether there is a trend at all, and how strong it is.</li>
	<li>✔️ <strong>MACD</strong> shows when a trend gains or loses pace.</li>
</ul>

<h3>Next steps</h3>
<ol>
	<li><strong>Practice.</strong> Open the chart of a coin that you know, add one indicator and look for its signals in the last few months. Note those that failed as well.</li>
	<li><strong>Combine.</strong> Pick one indicator for the direction and one for the moment, for instance ADX and RSI, and write your rule down in one sentence.</li>
	<li><strong>Backtest.</strong> Build a strategy from that sentence and run it on past prices, in good months and in bad ones. Then let a trader follow it with simulated money.</li>
	<li><strong>Go on learning.</strong> Further courses appear in the academy’s list, and the guides of the help center explain each tool step by step.</li>
</ol>

<div class="callout bg-profit-soft">
	<h4><strong>Remember</strong></h4>
	<p>Indicators describe the past; none of them knows the next candle. Decide what a trade may cost before you enter it, and only use money that you can afford to lose.</p>
</div>

<h3>Further reading</h3>
<ul>
	<li><em>Technical Analysis of the Financial Markets</em>, John J. Murphy</li>
	<li><em>New Concepts in Technical Trading Systems</em>, J. Welles Wilder Jr.</li>
	<li><em>Bollinger on Bollinger Bands</em>, John Bollinger</li>
	<li><em>Technical Analysis: Power Tools for Active Investors</em>, Gerald Appel</li>
</ul>

<blockquote>
	<p>“The investor’s chief problem – and even his worst enemy – is likely to be himself.”</p>
	<p><strong>Benjamin Graham</strong>, “The Intelligent Investor”</p>
</blockquote>

<p class="mt-10 text-center"><strong>Well done for coming this far.</strong><br><em>Take your time, keep your losses small, and stay curious.</em></p>`,
  },
];
