/*
 * Holds the fixed wording that introduces strategies: a heading, a lead sentence and a set of
 * cards. The strategy list component hands it to its template unchanged.
 */
import type { Introduction } from '../../kit/list-drawer/introduction.component';

/**
 * `satisfies` checks the shape against `Introduction` while the constant keeps its own inferred
 * type. `StrategyIntroductionComponent` has its own cards and doesn't read these, so new wording
 * here leaves that view as it is.
 */
export const INTRODUCTION = {
  heading: 'What are Strategies?',
  text: 'Strategies define the logic behind your automated trades.',
  cards: [
    {
      icon: 'chart-bar',
      title: 'Indicators',
      text: 'Use technical indicators like RSI, MACD, Bollinger Bands and many more to analyze market data and identify trends before making a move.',
    },
    {
      icon: 'arrows-right-left',
      title: 'Buy & Sell Rules',
      text: 'Define precise entry and exit conditions using "Buy When" and "Sell When" rules. Combine multiple conditions with AND/OR logic to build powerful trading signals.',
    },
    {
      icon: 'link',
      title: 'Attach to a Trader',
      text: "Strategies must be linked to a Trader to go live. A Trader connects to your exchange, manages your stake, and executes the strategy's signals in real time.",
    },
    {
      icon: 'cpu-chip',
      title: 'Optimizations',
      text: 'Run backtests using real historical data from your exchange, or launch Hyperopt to run massive simulations and automatically discover the best parameters for your strategy.',
    },
  ],
} satisfies Introduction;
