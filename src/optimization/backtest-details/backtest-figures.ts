/*
 * Turns the figures of a backtest into labelled, formatted entries for tiles, strips and tables.
 * The functions take the figures and return plain data with values, captions and tone classes; the
 * column lists do the same for each row of a table. Nothing is stored, and missing figures mostly
 * fall back to zero or a placeholder, so that a run without a report can be shown as well.
 * Percentages and ratios both occur: the former go through percent, the latter through share.
 */
import type { Column } from '../../kit/table/column';
import type { BacktestResults, ExitReasonResult, PairResult } from '../../records/run';
import type { Exit, RunFigures } from '../../runs';
import { isMoney } from '../../core/currency/format-money';
import { digits, duration, percent, share, toneOf } from '../../core/figures';

/**
 * The defaults replace undefined only; the average duration has none and gets its fallback below,
 * which also covers an empty text.
 */
export function headlines({
  totalReturn = 0,
  tradeCount = 0,
  winRate = 0,
  maxDrawdown = 0,
  holdingAvg,
}: RunFigures) {
  // The win rate is a percentage here, not a ratio, as the comparison with 50 shows. Exactly 50
  // still gets the loss tone.
  return [
    {
      label: 'Total Return',
      hint: 'Total profit percentage for the backtest period',
      value: percent(totalReturn),
      tone: toneOf(totalReturn),
    },
    { label: 'Total Trades', hint: 'Number of completed trades during backtest', value: tradeCount },
    {
      label: 'Win Rate',
      hint: 'Percentage of profitable trades',
      value: percent(winRate, 1),
      tone: winRate > 50 ? 'text-profit' : 'text-loss',
    },
    {
      label: 'Avg Trade Duration',
      hint: 'Average time trades were held',
      value: holdingAvg || '0h',
    },
    {
      label: 'Max Drawdown',
      hint: 'Maximum portfolio decline from peak to trough',
      value: percent(maxDrawdown),
      tone: 'text-loss',
    },
  ];
}

export function tiles(figures: RunFigures) {
  const { bestPair: best, worstPair: worst } = figures;
  // An empty currency falls back too, which the operator ?? would not do.
  const currency = figures.stakeCurrency || 'BTC';
  // Without a best or worst pair the tile still has a coin to draw, while its caption says N/A and
  // its value is zero.
  return [
    {
      label: 'Best Pair',
      coin: best?.key || 'BTC',
      value: percent(best?.profit_mean_pct ?? 0),
      caption: best?.key || 'N/A',
    },
    {
      label: 'Worst Pair',
      coin: worst?.key || 'BTC',
      value: percent(worst?.profit_mean_pct ?? 0),
      caption: worst?.key || 'N/A',
      tone: 'text-loss',
    },
    {
      label: 'Final Balance',
      coin: currency,
      value: digits(figures.finalBalance ?? 0, 6),
      caption: `Start: ${digits(figures.startingBalance ?? 0, 6)}`,
    },
    { label: 'Sharpe Ratio', value: digits(figures.sharpeRatio, 3), caption: 'Risk Adjusted' },
  ];
}

export function dayCounts({ backtestDays, winningDays, losingDays, drawDays }: RunFigures) {
  // With 12 of 30 days, 100 * 12 / 30 passes 40 to percent. Missing or zero days divide by 1
  // instead, so that no count gives 0 rather than NaN.
  const part = (count = 0) => `${digits(count, 0)} (${percent((100 * count) / (backtestDays || 1), 0)})`;
  return [
    { label: 'Winning Days', value: part(winningDays), tone: 'text-profit' },
    { label: 'Losing Days', value: part(losingDays), tone: 'text-loss' },
    { label: 'Draw Days', value: part(drawDays), tone: 'text-secondary' },
  ];
}

export function strip(figures: RunFigures) {
  // Zero counts are kept as they are by ??, whereas an empty timeframe is replaced.
  return [
    { label: 'Days', value: figures.backtestDays ?? 0, tone: 'text-info' },
    { label: 'Trades/Day', value: digits(figures.tradesPerDay ?? 0, 1) },
    { label: 'Winning', value: figures.wins ?? 0, tone: 'text-profit' },
    { label: 'Losing', value: figures.losses ?? 0, tone: 'text-loss' },
    { label: 'Win Days', value: figures.winningDays ?? 0, tone: 'text-profit' },
    { label: 'Loss Days', value: figures.losingDays ?? 0, tone: 'text-loss' },
    { label: 'Draw Days', value: figures.drawDays ?? 0, tone: 'text-info' },
    { label: 'Interval', value: figures.timeframe || 'N/A' },
  ];
}

/** The columns that figures by exit reason and by pair end with. */
const PROFITS: Column<PairResult | ExitReasonResult>[] = [
  {
    title: 'Avg Profit %',
    text: (row) => percent(row.profit_mean_pct ?? 0),
    // The tone gets the raw value, so a missing profit reaches toneOf as undefined although the
    // text shows it as zero.
    tone: (row) => toneOf(row.profit_mean_pct),
    end: true,
  },
  {
    title: 'Total %',
    text: (row) => percent(row.profit_total_pct ?? 0),
    tone: (row) => toneOf(row.profit_total_pct),
    end: true,
  },
];

export const REASONS: Column<Exit>[] = [
  {
    title: 'Exit Reason',
    // Takes the first name that isn't empty, since the reason may stand in either field.
    text: (row) => row.sell_reason || row.exit_reason || 'N/A',
    tone: () => 'font-medium',
  },
  { title: 'Sells', text: (row) => row.trades || 0, end: true },
  { title: 'Wins', text: (row) => row.wins || 0, end: true },
  { title: 'Losses', text: (row) => row.losses || 0, end: true },
  ...PROFITS,
];

/**
 * The rank is not part of a pair's result, so the caller has to add it to each row. The win rate
 * is formed as a ratio: 7 wins in 20 trades give 0.35. Without trades the divisor is 1, which
 * avoids a division by zero.
 */
export const PAIRS: Column<PairResult & { rank: number }>[] = [
  { title: 'Rank', text: (row) => row.rank, tone: () => 'text-secondary' },
  { title: 'Pair' },
  { title: 'Trades', text: (row) => row.trades || 0, end: true },
  { title: 'Win Rate', text: (row) => share((row.wins || 0) / (row.trades || 1), 0), end: true },
  ...PROFITS,
];

/**
 * The list is optional in the results, so undefined has to be removed before its element type can
 * be taken.
 */
type Trade = NonNullable<BacktestResults['trades']>[number];

/**
 * The caller supplies the date formatter, which keeps the time zone out of these columns.
 */
export function tradeColumns(currency: string, date: (time: string) => string): Column<Trade>[] {
  // Depends on whether the stake currency counts as money; the result goes to digits for the
  // absolute profit.
  const most = isMoney(currency) ? 4 : 8;
  return [
    { title: 'Pair' },
    { title: 'Open', text: (trade) => date(trade.open_date) },
    { title: 'Close', text: (trade) => date(trade.close_date) },
    {
      title: 'Duration',
      text: ({ trade_duration: minutes }) =>
        typeof minutes === 'number' && minutes ? duration(60 * minutes, 'dhm', 3) : minutes || 'N/A',
      end: true,
    },
    {
      title: 'Profit',
      text: (trade) => digits(trade.profit_abs || 0, 2, most),
      tone: (trade) => toneOf(trade.profit_abs),
      end: true,
    },
    {
      title: 'Profit %',
      // A ratio, hence share and not percent as in the profit columns above.
      text: (trade) => share(trade.profit_ratio || 0),
      tone: (trade) => toneOf(trade.profit_ratio),
      end: true,
    },
  ];
}
