/** How the two forms for new runs speak. */
export interface LaunchWords {
  title: string;
  introduction: [string, string];
  strategy: string;
  period: string;
  parameters: string;
  /** Heading and explanation of the fields. */
  fields: [string, string];
  /** The field that only this kind of run has. */
  own: { control: 'fee' | 'epochs'; label: string; hint: string; placeholder: string; unit: string };
  protections: string;
  trader: string;
  data: string;
  start: string;
  icon: string;
}

export const BACKTEST_WORDS: LaunchWords = {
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
  fields: ['Backtest Parameters', 'Configure trading constraints and simulation settings'],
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
};

export const HYPEROPT_WORDS: LaunchWords = {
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
};
