/** Whether an id comes from made-up data, which the back end needn't be asked about. */
export function looksInvented(id: string): boolean {
  return /hyperopt_|backtest_|_.*_\d+$/.test(id);
}
