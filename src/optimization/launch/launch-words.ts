/** How the form for a new backtest speaks; the other one says the same of its own kind. */
const BACKTEST = {
  title: 'New Backtest Execution',
  introduction: [
    'Create a new backtest run to evaluate your trading strategy performance against historical market data.',
    'Test your strategy with real market conditions and detailed performance metrics.',
  ],
  strategy:
    "Choose the trading strategy you want to backtest. The backtest will evaluate this strategy's performance against historical data.",
  period:
    'Choose the historical time range for backtesting. This data will be used to evaluate strategy performance.',
  parameters: 'Set up backtest parameters and trading options for your strategy evaluation.',
  /** Heading and explanation of the fields. */
  fields: ['Backtest Parameters', 'Configure trading constraints and simulation settings'],
  /** The field that only this kind of run has. */
  own: {
    control: 'fee',
    label: 'Trading Fee',
    hint: 'Exchange trading fee percentage',
    placeholder: '0.1',
    unit: '%',
  },
  protections: 'Activate built-in risk management protections during backtest',
  trader:
    'Select the trader configuration that will run the backtest. Each trader has specific settings and exchange connections.',
  data: 'Historical market data available for backtesting your strategy.',
  start: 'Start Backtest',
  icon: 'heroicons_outline:play',
  /** What a run of this kind is good for. */
  benefits: {
    heading: 'Performance Insights',
    text: 'Learn about the comprehensive performance metrics available after backtesting.',
    card: {
      title: 'Strategy Performance Analysis',
      text: "Get detailed insights into your strategy's performance with real historical data.",
    },
    rows: [
      { icon: 'currency-dollar', title: 'Profit & Loss', text: 'Total returns and drawdown analysis' },
      { icon: 'chart-bar', title: 'Trade Statistics', text: 'Win rate, trade frequency, and more' },
      { icon: 'shield-check', title: 'Risk Metrics', text: 'Sharpe ratio and risk assessment' },
    ],
  },
};

/**
 * Typed after BACKTEST, so a field added there has to be added here before the code compiles, and
 * a field that only this object has is refused. The type sees plain strings, though, and doesn't
 * check what they say: own.control has to name a control that launchForm creates for this kind,
 * 'fee' there and 'epochs' here. LaunchFrameComponent also compares it with 'fee' to choose the
 * step of the field. The placeholder repeats the starting value of that control, 0.1 or 300, and
 * has to be changed along with it.
 */
const HYPEROPT: typeof BACKTEST = {
  title: 'New Hyperopt Execution',
  introduction: [
    'Create a new hyperoptimization run to find the optimal parameter values for your trading strategy using advanced machine learning algorithms.',
    'What usually would take days and be accessible only for professionals is now available for you in minutes.',
  ],
  strategy:
    'Choose the trading strategy you want to optimize. The hyperoptimization process will find the best parameter values for this strategy.',
  period:
    'Choose the historical time range for backtesting during optimization. This data will be used to evaluate strategy performance.',
  parameters: 'Set up optimization parameters and trading options for your hyperoptimization execution.',
  fields: ['Optimization Parameters', 'Fine-tune the hyperoptimization process and trading constraints'],
  own: {
    control: 'epochs',
    label: 'Epochs',
    hint: 'Number of optimization cycles (higher = more thorough but slower)',
    placeholder: '300',
    unit: '',
  },
  protections: 'Activate built-in risk management protections during optimization',
  trader:
    'Select the trader configuration that will run the hyperoptimization. Each trader has specific settings and exchange connections.',
  data: 'Historical market data available for backtesting your strategy optimization.',
  start: 'Start Hyperopt',
  icon: 'heroicons_outline:cpu-chip',
  benefits: {
    heading: 'Infrastructure Info',
    text: 'Learn about the high-performance computing infrastructure powering your optimizations.',
    card: {
      title: 'Machine Learning Infrastructure',
      text: 'Find optimal parameters in minutes, not days. Accessible supercomputing without burning your CPU cores.',
    },
    rows: [
      { icon: 'cpu-chip', title: 'Up to 448 vCPU', text: 'Dedicated high-performance cores' },
      { icon: 'server-stack', title: 'Up to 6144 GB RAM', text: 'No memory limitations' },
      { icon: 'magnifying-glass', title: 'Bayesian Search', text: 'ML-powered parameter optimization' },
    ],
  },
};

/**
 * The keys are the kinds of run that RunLaunch carries, so LaunchFrameComponent finds the wording
 * by launch().kind without a condition; a further kind needs an entry here. Icon names come in two
 * forms: the one beside start is complete, while those in the rows lack their set, because
 * BenefitsComponent puts 'heroicons_outline:' in front. 'cpu-chip' in a row thus ends as the same
 * name that the hyperopt has at its top level. The card is an object here, whereas
 * BenefitsComponent takes a pair, so whoever passes it on has to convert it.
 */
export const LAUNCH_WORDS = { backtest: BACKTEST, hyperopt: HYPEROPT };
