/*
 * Turns the figures of one run into labelled texts for tiles and strips, and defines the columns
 * of the pair table. The functions hold no state, so they can be called again whenever the figures
 * change. Missing counts become 0, whereas missing ratios and balances reach the formatters as
 * undefined.
 */
import { digits, percent, smallPercent, toneOf } from '../../core/figures';
import type { Column } from '../../kit/table/column';
import type { PairResult } from '../../records/run';
import type { RunFigures } from '../../runs';

interface Tile {
  label: string;
  /** What it means; the full report says more. */
  hint: string;
  /**
   * Joined to `hint` only in the full report, so `hint` has to make sense without it.
   */
  more?: string;
  value: string;
  tone?: string;
}

export function ratios(figures: RunFigures): Tile[] {
  return [
    {
      label: 'Sharpe Ratio',
      hint: 'Risk-adjusted return. Above 1 is good, above 2 is very good, above 3 is excellent.',
      value: digits(figures.sharpeRatio),
    },
    {
      label: 'Max Drawdown',
      hint: 'Largest peak-to-trough drop. Below 20% is good, below 10% is excellent.',
      more: 'Lower is better.',
      value: smallPercent(figures.maxDrawdown, 1, 2),
      tone: 'text-loss',
    },
    {
      label: 'Win Rate',
      hint: 'Percentage of winning trades. Above 50% is decent, above 60% is good.',
      more: 'Depends on risk/reward.',
      value: percent(figures.winRate, 1),
    },
    {
      label: 'Profit Factor',
      hint: 'Gross profit ÷ gross loss. Above 1.5 is good, above 2 is very good.',
      more: 'Must be above 1 to be profitable.',
      value: digits(figures.profitFactor),
    },
    {
      label: 'Calmar Ratio',
      hint: 'Return ÷ max drawdown. Above 1 is acceptable, above 3 is good.',
      more: 'Higher means better risk-adjusted performance.',
      value: digits(figures.calmarRatio),
    },
    {
      label: 'Volume',
      hint: 'Total trading volume across all trades in the backtest period.',
      value: digits(figures.totalVolume, 0, 3),
    },
  ];
}

/**
 * A missing return gets no tone, while a missing trade count is written as 0. `||` turns an empty
 * duration into a dash as well as a missing one.
 */
export function summary({ totalReturn, tradeCount, holdingAvg }: RunFigures) {
  // A plus only above 0, so neither 0 nor a missing return gets one; a minus is left to the
  // formatter.
  const sign = (totalReturn ?? 0) > 0 ? '+' : '';
  return [
    {
      label: 'Profit',
      value: sign + smallPercent(totalReturn),
      tone: totalReturn === undefined ? '' : toneOf(totalReturn, 'text-loss'),
    },
    { label: 'Trades', value: digits(tradeCount ?? 0, 0) },
    { label: 'Avg. holding duration', value: holdingAvg || '—' },
  ];
}

/**
 * Only the two pair tiles set `isPair`, `coin` and `tone`; the others leave them out.
 */
interface Balance {
  label: string;
  value: string;
  caption: string;
  isPair?: boolean;
  coin?: string;
  tone?: string;
}

/**
 * Gives four tiles whatever is missing. A stake of 0 is treated like an unknown one, because `||`
 * replaces it with undefined, whereas a final balance of 0 is formatted as it is.
 */
export function balances(figures: RunFigures): Balance[] {
  // Without a result the tile remains, with a dash as its caption and no coin.
  const pair = (label: string, result: PairResult | undefined) => ({
    label,
    isPair: true,
    coin: result?.key,
    value: percent(result?.profit_mean_pct),
    tone: toneOf(result?.profit_mean_pct, ''),
    caption: result?.key || '—',
  });
  return [
    pair('Best Pair', figures.bestPair),
    pair('Worst Pair', figures.worstPair),
    {
      label: 'Stake Amount',
      value: digits(figures.stakeAmount || undefined, 0, 8),
      caption: `Each trade in ${figures.stakeCurrency ?? 'USDT'}`,
    },
    {
      label: 'Final Balance',
      value: digits(figures.finalBalance, 2, 6),
      caption: `Starting ${digits(figures.startingBalance, 2, 6)}`,
    },
  ];
}

/**
 * Values are raw numbers except the interval, which is text. `coloured` affects only winning and
 * losing trades.
 */
export function counts(figures: RunFigures, coloured: boolean) {
  return [
    { label: 'Days', value: figures.backtestDays ?? 0 },
    { label: 'Trades / day', value: figures.tradesPerDay ?? 0 },
    { label: 'Winning', value: figures.wins ?? 0, tone: coloured ? 'text-profit' : '' },
    { label: 'Losing', value: figures.losses ?? 0, tone: coloured ? 'text-loss' : '' },
    { label: 'Win days', value: figures.winningDays ?? 0 },
    { label: 'Lose days', value: figures.losingDays ?? 0 },
    { label: 'Draw days', value: figures.drawDays ?? 0 },
    { label: 'Interval', value: figures.timeframe || '—' },
  ];
}

/**
 * Has no `text`, unlike the other columns. It is the same object as the first entry of `PAIRS`, so
 * the two can be matched by reference; a copy would break that.
 */
export const PAIR: Column<PairResult> = { title: 'Pair' };

export const PAIRS: Column<PairResult>[] = [
  PAIR,
  { title: 'Trades', text: (row) => row.trades, end: true },
  { title: 'Wins', text: (row) => row.wins, end: true },
  { title: 'Draws', text: (row) => row.draws, end: true },
  { title: 'Losses', text: (row) => row.losses, end: true },
  {
    title: 'Profit %',
    text: (row) => percent(row.profit_mean_pct ?? 0),
    // Gets the raw mean, not the 0 that is written in place of a missing one, so `toneOf` can
    // still tell the two apart.
    tone: (row) => toneOf(row.profit_mean_pct, ''),
    end: true,
  },
  { title: 'Avg Duration', text: (row) => row.duration_avg, end: true },
];
