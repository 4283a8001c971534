/*
 * Turns the figures of a hyperopt report into plain descriptions of cards, tiles and table
 * columns, without touching the page. Callers pass the currency, and for locks a date formatter,
 * so the functions hold no state and need no services. Most missing figures are replaced by a zero
 * or a short placeholder on the way. Colours come from two shared classes, chosen by toneOf or by
 * a threshold.
 */
import { formatAmount, formatMoney } from '../../core/currency/format-money';
import { digits, percent, share, toneOf } from '../../core/figures';
import type { Column } from '../../kit/table/column';
import type { BacktestResults, PairResult } from '../../records/run';
import type { Exit, RunFigures } from '../../runs';

/**
 * Besides being a CSS class, this is the value that extremes() compares with to choose the word
 * "Profit", so both places must use the same constant.
 */
const PROFIT = 'text-profit';
const LOSS = 'text-loss';

/** The code of a currency without a sign stands directly before the amount. */
function money(amount: number | undefined, currency: string): string {
  // Removes the first no-break space, so "USDT", such a space and "6.67" become "USDT6.67". A
  // missing amount is shown as zero.
  return formatMoney(amount ?? 0, currency).replace('\u00a0', '');
}

export function cards(figures: RunFigures, currency: string) {
  // The defaults apply to undefined fields. The first card shows the return in percent, but its
  // colour and arrow follow the absolute profit; a profit of exactly 0 gets the upward arrow. With
  // 30 days and a timeframe of 5m the second card reads "30 days on 5m candles", and without a
  // timeframe just "30 days".
  const { totalReturn = 0, profit = 0, tradeCount = 0, backtestDays = 0, timeframe } = figures;
  const { wins = 0, losses = 0, draws = 0 } = figures;
  return [
    {
      title: 'Total Profit',
      value: percent(totalReturn),
      tone: toneOf(profit, PROFIT),
      text: money(profit, currency),
      icon: profit >= 0 ? 'arrow-trending-up' : 'arrow-trending-down',
    },
    {
      title: 'Total Trades',
      value: digits(tradeCount, 0),
      text: `${backtestDays} days${timeframe ? ` on ${timeframe} candles` : ''}`,
      icon: 'chart-bar',
    },
    {
      title: 'Win Rate',
      value: percent(figures.winRate ?? 0, 1),
      text: `${wins}W / ${losses}L / ${draws}D`,
      icon: 'trophy',
    },
    {
      title: 'Sharpe Ratio',
      value: digits(figures.sharpeRatio),
      text: 'Risk-adjusted return',
      icon: 'scale',
    },
    {
      title: 'Max Drawdown',
      value: percent(figures.maxDrawdown ?? 0),
      text: 'Risk exposure',
      icon: 'exclamation-triangle',
    },
  ];
}

/**
 * Only the holding time and the growth get their fallback here; the other figures go to the
 * formatters as they are, even when undefined.
 */
export function tiles(figures: RunFigures, currency: string) {
  return [
    { label: 'Trades/Day', value: digits(figures.tradesPerDay, 1) },
    { label: 'Avg Hold', value: figures.holdingAvg || '0h' },
    { label: 'Expectancy', value: formatAmount(figures.expectancy, currency) },
    { label: 'Sortino', value: digits(figures.sortinoRatio) },
    { label: 'Profit Factor', value: digits(figures.profitFactor) },
    { label: 'CAGR', value: percent(figures.growth ?? 0) },
  ];
}

/**
 * Returns the best pair first and the worst second, an order the spec relies on. The heading keeps
 * its fixed tone, while the first line follows the actual result: a worst pair with 3.17 is
 * labelled "Profit" in the profit colour, one with 0 or -3.17 "Loss". Without a pair the card
 * still appears, with "N/A" as its key and zeros as figures.
 */
export function extremes({ bestPair, worstPair }: RunFigures, currency: string) {
  const card = (heading: string, tone: string, pair?: PairResult) => {
    const ink = toneOf(pair?.profit_total_abs, tone); // the worst pair may have gained, too
    return {
      heading,
      tone,
      coin: pair?.key,
      key: pair?.key || 'N/A',
      lines: [
        {
          label: ink === PROFIT ? 'Profit' : 'Loss',
          value: `${money(pair?.profit_total_abs, currency)} (${percent(pair?.profit_mean_pct ?? 0)})`,
          tone: ink,
        },
        { label: 'Trades', value: pair?.trades ?? 0 },
        { label: 'Win Rate', value: share(pair?.winrate ?? 0, 1) },
        { label: 'Avg Duration', value: pair?.duration_avg || '0:00' },
      ],
    };
  };
  return [card('Best Performing Pair', PROFIT, bestPair), card('Worst Performing Pair', LOSS, worstPair)];
}

/**
 * The profit column has to stay last, since the spec picks it from the end. Its percentage prefers
 * profit_total_pct and turns to profit_sum_pct only when the former is null or undefined, so a
 * true 0 is kept.
 */
export function reasonColumns(currency: string): Column<Exit>[] {
  return [
    { title: 'Exit Reason', text: (row) => row.reason, tone: () => 'font-medium' },
    { title: 'Trades', text: (row) => row.trades, end: true },
    { title: 'Wins', text: (row) => row.wins, end: true },
    { title: 'Losses', text: (row) => row.losses, end: true },
    { title: 'Win Rate', text: (row) => share(row.winrate ?? 0, 1), end: true },
    {
      title: 'Total Profit',
      // Of the balance, as the total above: the sum over single trades would be another figure.
      text: ({ profit_total_abs, profit_total_pct, profit_sum_pct }) =>
        `${money(profit_total_abs, currency)} (${percent(profit_total_pct ?? profit_sum_pct ?? 0)})`,
      tone: (row) => toneOf(row.profit_total_abs, PROFIT),
      end: true,
    },
  ];
}

/**
 * "Pair" and "Wins/Losses" define no text, so the content of their cells has to come from whoever
 * uses these columns.
 */
export function pairColumns(currency: string): Column<PairResult>[] {
  return [
    { title: 'Pair' },
    { title: 'Trades', text: (row) => row.trades, end: true },
    {
      title: 'Profit',
      text: (row) => money(row.profit_total_abs, currency),
      tone: (row) => toneOf(row.profit_total_abs, PROFIT),
      // The mean profit in percent, a different measure from the total amount above it.
      below: (row) => percent(row.profit_mean_pct ?? 0),
      end: true,
    },
    {
      title: 'Win Rate',
      text: (row) => share(row.winrate ?? 0, 1),
      // The win rate is a fraction: 0.5 already counts as good, 0.49 does not, and a missing rate
      // is treated as 0.
      tone: (row) => ((row.winrate ?? 0) >= 0.5 ? PROFIT : LOSS),
      end: true,
    },
    { title: 'Avg Duration', text: (row) => row.duration_avg || '0:00', end: true },
    { title: 'Wins/Losses', end: true },
  ];
}

/**
 * The element type of the report's lock list; NonNullable is needed because a report may come
 * without that list.
 */
type Lock = NonNullable<BacktestResults['locks']>[number];

/**
 * The caller passes the date formatter, which keeps the choice of time zone out of these
 * functions.
 */
export function lockColumns(date: (time: string) => string): Column<Lock>[] {
  return [
    { title: 'Pair' },
    { title: 'Lock Start', text: (lock) => date(lock.lock_time) },
    { title: 'Lock End', text: (lock) => date(lock.lock_end_time) },
    { title: 'Reason', text: (lock) => lock.reason },
    {
      title: 'Status',
      text: (lock) => (lock.active ? 'Active' : 'Expired'),
      // An active lock wears the loss colours because it still blocks trading; an expired one
      // wears the profit colours.
      tone: (lock) => `badge ${lock.active ? 'bg-loss-soft text-loss' : 'bg-profit-soft text-profit'}`,
    },
  ];
}
