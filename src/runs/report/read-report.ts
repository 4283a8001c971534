import { numberOf } from '../../core/figures';
import type { ResearchMetrics } from '../../records/research';
import type {
  BacktestResults,
  BacktestRun,
  ExitReasonResult,
  HyperoptRun,
  PairResult,
} from '../../records/run';

/** A run's figures under one name and in one unit each: rates in percent, amounts in the stake currency. */
export interface RunFigures extends ResearchMetrics {
  profit?: number;
  /** Compound growth a year. */
  growth?: number;
  sortinoRatio?: number;
  expectancy?: number;
  draws?: number;
  bestPair?: PairResult;
  worstPair?: PairResult;
  /** The last row may be the sum, with the key "TOTAL". */
  resultsPerPair?: PairResult[];
  exits?: Exit[];
}

/** How the trades did that were closed for one reason. */
export type Exit = ExitReasonResult & { reason: string };

/** The engine's report of a run: a search has that of its best parameters. */
export function reportOf(run: BacktestRun | HyperoptRun | undefined): BacktestResults | undefined {
  return run && 'epochs' in run ? run.results?.results_metrics : run?.results;
}

/** What a run tests, in short: "RSI dip buyer on 30m candles". */
export function testOf({ strategyName, overrides }: Pick<BacktestRun, 'strategyName' | 'overrides'>): string {
  const candles = overrides?.interval;
  return [strategyName, candles && `on ${candles} candles`].filter(Boolean).join(' ');
}

/**
 * The report of a run, whichever engine wrote it: they name the same figure differently, and the first name that is
 * there counts. What is missing stays so, and reads as a dash.
 *
 * A screen that draws a report takes its figures from here, its rings and the line of days from `outcomesOf`, and
 * shows them with `outcome-ring`, `daily-profit` and `dl[figureStrip]`; `tested-range` says what was tested. The words,
 * their order and the decimals are its own.
 */
export function readReport(report: BacktestResults = {}): RunFigures {
  const fields = report as Readonly<Record<string, unknown>>;
  const given = <T>(...names: string[]) =>
    names.map((name) => fields[name]).find((value) => value !== undefined) as T | undefined;
  const read = (...names: string[]) => numberOf(given(...names));
  const inPercent = (...names: string[]) => {
    const fraction = read(...names);
    return fraction === undefined ? undefined : 100 * fraction;
  };
  const tradeCount = read('total_trades', 'trades_count', 'tradeCount', 'trade_count');
  const wins = read('wins');
  return {
    totalReturn:
      inPercent('profit_total') ??
      read('profit_total_pct', 'total_return_pct', 'totalReturn', 'profit_percent'),
    profit: read('profit_total_abs'),
    growth: inPercent('cagr'),
    sharpeRatio: read('sharpe', 'sharpeRatio', 'sharpe_ratio'),
    sortinoRatio: read('sortino', 'sortinoRatio'),
    maxDrawdown: read('max_drawdown_pct', 'maxDrawdown') ?? inPercent('max_drawdown_account', 'max_drawdown'),
    winRate:
      read('win_rate_pct', 'winRate') ??
      (wins !== undefined && tradeCount ? (100 * wins) / tradeCount : undefined) ??
      (tradeCount === 0 ? undefined : inPercent('winrate')),
    profitFactor: read('profit_factor', 'profitFactor'),
    calmarRatio: read('calmar', 'calmarRatio'),
    expectancy: read('expectancy'),
    tradeCount,
    totalVolume: read('total_volume'),
    holdingAvg: given<string>('holding_avg', 'avg_duration', 'avgTradeDuration'),
    stakeCurrency: given<string>('stake_currency'),
    stakeAmount: given<number>('stake_amount'),
    startingBalance: read('starting_balance'),
    finalBalance: read('final_balance'),
    backtestDays: read('backtest_days'),
    tradesPerDay: read('trades_per_day'),
    wins,
    draws: read('draws'),
    losses: read('losses'),
    winningDays: read('winning_days'),
    losingDays: read('losing_days'),
    drawDays: read('draw_days'),
    timeframe: given<string>('timeframe'),
    bestPair: given<PairResult>('best_pair'),
    worstPair: given<PairResult>('worst_pair'),
    resultsPerPair: given<PairResult[]>('results_per_pair'),
    exits: exitsOf(report),
  };
}

function exitsOf({ sell_reason_summary: sells, exit_reason_summary: exits }: BacktestResults) {
  const rows = sells?.length ? sells : (exits ?? sells);
  return rows?.map((row): Exit => ({
    ...row,
    trades: row.trades ?? row.count ?? 0,
    reason: row.sell_reason || row.exit_reason || 'Unknown',
  }));
}
