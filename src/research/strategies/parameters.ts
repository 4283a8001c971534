/*
 * Turns a stored run into label and text pairs for display. Each value is looked up in the run's
 * overrides first, then in its results, and for the timeframe at last in the strategy; rows that
 * come out undefined, empty or zero are dropped at the end.
 */
import type { ResearchStrategy } from '../../records/research';
import type { BacktestRun } from '../../records/run';

/** What a run was tested with, as stored; what isn't known is left out. */
export function parametersOf(
  run: BacktestRun | undefined,
  strategy: ResearchStrategy | null,
): { label: string; value: string }[] {
  if (!run) return [];
  const { overrides = {}, results = {}, options, took } = run;
  // An empty currency counts as missing here, whereas a stake of 0 in the overrides is kept and
  // hides that of the results.
  const currency = overrides.stake_currency || results.stake_currency || '';
  const stake = overrides.stake_amount ?? results.stake_amount;
  const wallet = overrides.dry_run_wallet;
  const protections = options?.protections;
  const rows = [
    { label: 'Timeframe', value: overrides.interval || results.timeframe || strategy?.timeframe },
    { label: 'Stake Currency', value: currency },
    { label: 'Stake Per Trade', value: stake && `${stake} ${currency}` },
    { label: 'Max Open Trades', value: overrides.max_open_trades ?? results.max_open_trades },
    { label: 'Wallet Balance', value: wallet && `${wallet} ${currency}` },
    { label: 'Protections', value: protections === undefined ? '' : protections ? 'Enabled' : 'Disabled' },
    { label: 'Duration', value: took && `${took}s` },
  ];
  // A stake of 0 stays the number 0 through `&&` and is dropped, while 0 open trades is kept as
  // "0".
  return rows.flatMap(({ label, value }) =>
    value === undefined || value === '' || (value === 0 && label !== 'Max Open Trades')
      ? []
      : [{ label, value: String(value) }],
  );
}
