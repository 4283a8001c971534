import type { ResearchMetrics } from '../../records/research';
import type { BacktestResults, PairResult } from '../../records/run';

/** A run's figures under one name and in one unit each: rates in percent, amounts in the stake currency. */
export interface RunFigures extends ResearchMetrics {
  bestPair?: PairResult;
  worstPair?: PairResult;
  resultsPerPair?: PairResult[];
}

/**
 * The report of a run, whichever engine wrote it: they name the same figure differently, and the first name that is
 * there counts. What is missing stays so, and reads as a dash.
 *
 * A screen that draws a report takes its figures from here, its rings and the line of days from `outcomesOf`, and
 * shows them with `outcome-ring`, `daily-profit` and `dl[figureStrip]`. The words, their order and the decimals are
 * its own.
 */
export function readReport(report: BacktestResults): RunFigures {
  const fields = report as Readonly<Record<string, unknown>>;
  const read = <T = number>(...names: string[]) =>
    names.map((name) => fields[name]).find((value) => value !== undefined && value !== null) as T | undefined;
  const inPercent = (name: string) => {
    const fraction = read(name);
    return fraction === undefined ? undefined : 100 * fraction;
  };
  const tradeCount = read('total_trades', 'trades_count', 'tradeCount', 'trade_count') ?? 0;
  const wins = read('wins');
  return {
    totalReturn: inPercent('profit_total') ?? read('profit_total_pct', 'totalReturn', 'profit_percent'),
    sharpeRatio: read('sharpe', 'sharpeRatio'),
    maxDrawdown: read('max_drawdown_pct', 'maxDrawdown') ?? inPercent('max_drawdown'),
    winRate:
      read('win_rate_pct', 'winRate') ??
      (wins !== undefined && tradeCount ? (100 * wins) / tradeCount : undefined),
    profitFactor: read('profit_factor', 'profitFactor'),
    calmarRatio: read('calmar', 'calmarRatio'),
    tradeCount,
    totalVolume: read('total_volume'),
    holdingAvg: read<string>('holding_avg', 'avg_duration', 'avgTradeDuration'),
    stakeCurrency: read<string>('stake_currency') ?? 'USDT',
    stakeAmount: read('stake_amount'),
    startingBalance: read('starting_balance'),
    finalBalance: read('final_balance'),
    backtestDays: read('backtest_days'),
    tradesPerDay: read('trades_per_day'),
    wins: wins ?? 0,
    losses: read('losses') ?? 0,
    winningDays: read('winning_days'),
    losingDays: read('losing_days'),
    drawDays: read('draw_days'),
    timeframe: read<string>('timeframe'),
    bestPair: read<PairResult>('best_pair'),
    worstPair: read<PairResult>('worst_pair'),
    resultsPerPair: read<PairResult[]>('results_per_pair'),
  };
}
