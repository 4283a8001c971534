import { isMoney } from '../../core/currency/format-money';
import { digits, share } from '../../core/figures';
import { formatDays } from '../../core/timezone/format-date';
import type { BacktestResults } from '../../records/run';

/** On which candles, over how many days and with how many trades at a time a run was made. */
export function chipsOf({
  timeframe,
  backtest_days: days,
  max_open_trades: most,
}: BacktestResults): string[] {
  return [timeframe, days && `${days}d`, most !== undefined && `${most} trades`].filter(
    (chip) => !!chip,
  ) as string[];
}

/** Under which settings it was made; what the report doesn't say is left out. */
export function runFacts(report: BacktestResults): { label: string; value: string }[] {
  const { backtest_start_ts: from, backtest_end_ts: to, stake_currency: currency = '' } = report;
  const { starting_balance: balance, enable_protections: isProtected, stoploss } = report;
  // A whole number of coins would be far from what there was.
  const most = isMoney(currency) ? 0 : 8;
  return [
    {
      label: 'Period',
      value: from !== undefined && to !== undefined && formatDays({ from, to }, 'dd MMM yy'),
    },
    { label: 'Stake', value: currency && `${report.stake_amount ?? '—'} ${currency}` },
    { label: 'Balance', value: balance !== undefined && `${digits(balance, 0, most)} ${currency}` },
    { label: 'Protections', value: isProtected !== undefined && (isProtected ? 'On' : 'Off') },
    { label: 'Stoploss', value: stoploss !== undefined && share(stoploss, 1) },
  ].filter((fact): fact is { label: string; value: string } => !!fact.value);
}
