/**
 * Holds example prompts and draws four different ones at random for each call. The prompts are
 * plain text, and their order here has no effect on the odds.
 */
export const PROMPTS = [
  'Find me profitable strategies for short timeframes',
  'Generate some RSI momentum variations',
  'Create a mean-reversion strategy using Bollinger Bands',
  'Build 3 scalping strategies for the 5m timeframe',
  'Design a trend-following strategy with MACD and EMA crossover',
  'Find swing trading strategies with low drawdown',
  'Generate strategies based on volume spikes and price action',
  'Create an EMA crossover strategy optimised for the 1h chart',
  'Build a breakout strategy for volatile markets',
  'Design a strategy using Stochastic RSI and MACD confluence',
  'Find strategies with more than 60% win rate',
  'Generate conservative strategies with tight stop-losses',
  'Create a dual-timeframe confirmation strategy',
  'Build a news-sentiment-neutral momentum strategy',
  'Design a reversal strategy using divergence signals',
  'Find strategies that perform well in sideways markets',
  'Generate a scalping strategy for the 1m timeframe',
  'Create a strategy combining ATR-based stops with trend filters',
  'Build a pullback strategy for trending markets',
  'Design a grid-like strategy for range-bound conditions',
  'Find strategies with a Sharpe ratio above 1.5',
  'Generate a carry-momentum hybrid strategy',
  'Create a volatility-breakout strategy',
  'Build strategies specifically tuned for bear markets',
  'Design a multi-indicator confluence strategy for 4h charts',
];

/** Four of them, in any order. */
export function pickSuggestions(): string[] {
  // Drawing removes what it takes, so it works on a copy; otherwise the shared list would shrink
  // with each call.
  const left = [...PROMPTS];
  // Each draw takes one entry out, so none comes twice. With 25 left and a random 0.5 the index is
  // 12; the next 0.5, of 24, is 12 again but now hits the entry that followed. The list must hold
  // at least four, or undefined would be among the results.
  return Array.from({ length: 4 }, () => left.splice(Math.floor(Math.random() * left.length), 1)[0]);
}
