const UNDER_WAY = ['RUNNING', 'PENDING', 'SUBMITTED', 'RUNNABLE', 'STARTING', 'QUEUED'];

/** Whether a run still has its report before it. */
export function isUnderWay(status: string | undefined): boolean {
  return UNDER_WAY.includes(status ?? '');
}

/** Whether an id comes from made-up data, which the back end needn't be asked about. */
export function looksInvented(id: string): boolean {
  return /hyperopt_|backtest_|_.*_\d+$/.test(id);
}
