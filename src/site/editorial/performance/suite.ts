export type SuitePath = 'profit-factor' | 'sharpe' | 'sortino' | 'calmar' | 'expectancy' | 'cagr';

/** The explained figures, in the order in which their pages lead on. */
export const SUITE: { path: SuitePath; name: string; next: { title: string; link: string } }[] = [
  {
    path: 'profit-factor',
    name: 'Profit Factor',
    next: { title: 'Next: Sharpe Ratio', link: '/performance/sharpe' },
  },
  {
    path: 'sharpe',
    name: 'Sharpe Ratio',
    next: { title: 'Next: Sortino Ratio', link: '/performance/sortino' },
  },
  {
    path: 'sortino',
    name: 'Sortino Ratio',
    next: { title: 'Next: Calmar Ratio', link: '/performance/calmar' },
  },
  {
    path: 'calmar',
    name: 'Calmar Ratio',
    next: { title: 'Next: Expectancy', link: '/performance/expectancy' },
  },
  { path: 'expectancy', name: 'Expectancy', next: { title: 'Next: CAGR', link: '/performance/cagr' } },
  {
    path: 'cagr',
    name: 'CAGR',
    next: { title: 'Start Over: Profit Factor', link: '/performance/profit-factor' },
  },
];
