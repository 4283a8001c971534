/** The explained figures, in the order in which their pages lead on. */
export const SUITE = [
  { path: 'profit-factor', name: 'Profit Factor' },
  { path: 'sharpe', name: 'Sharpe Ratio' },
  { path: 'sortino', name: 'Sortino Ratio' },
  { path: 'calmar', name: 'Calmar Ratio' },
  { path: 'expectancy', name: 'Expectancy' },
  { path: 'cagr', name: 'CAGR' },
] as const;

export type SuitePath = (typeof SUITE)[number]['path'];
