/**
 * The ratios by which strategies are compared, each by the formula that the public pages explain. A ratio that can't
 * be formed, because there is nothing to divide by, is left out: it is no 0.
 */

/** The days a year that markets trade by convention: strategies then compare with funds and shares. */
const TRADING_DAYS = 252;

/** Gross profit ÷ gross loss. */
export function profitFactor(profits: readonly number[]): number | undefined {
  return divided(sum(profits.filter((profit) => profit > 0)), -sum(profits.filter((profit) => profit < 0)));
}

/**
 * (Share of wins × average win) − (share of losses × average loss): what a trade brings on average, after fees, as an
 * amount.
 */
export function expectancy(profits: readonly number[]): number | undefined {
  return divided(sum(profits), profits.length);
}

/** (Rp − Rf) ÷ σp over a year, from the returns of all days, as fractions; Rf is 0. */
export function sharpeRatio(returns: readonly number[]): number | undefined {
  const average = expectancy(returns) ?? 0;
  return yearly(average, rootMeanSquare(returns.map((value) => value - average)));
}

/** As the Sharpe ratio, but only days with a loss count as risk. */
export function sortinoRatio(returns: readonly number[]): number | undefined {
  return yearly(expectancy(returns) ?? 0, rootMeanSquare(returns.map((value) => Math.min(value, 0))));
}

/** (End ÷ start)^(1 ÷ years) − 1, as a fraction. */
export function cagr(start: number, end: number, years: number): number {
  return Math.max(0, end / start) ** (1 / years) - 1;
}

/** CAGR ÷ largest drawdown, both as fractions. */
export function calmarRatio(growth: number, drawdown: number): number | undefined {
  return divided(growth, Math.abs(drawdown));
}

/** What trades have brought at each moment at which some were closed: of several, none was the first. */
export function resultsInTurn<T>(
  trades: readonly T[],
  closeTime: (trade: T) => number | undefined,
  profit: (trade: T) => number,
): number[] {
  return [...Map.groupBy(trades, closeTime).values()].map((together) => sum(together.map(profit)));
}

/** The largest loss since a balance was at its highest, and that as a fraction of the highest balance. */
export function deepestFall(start: number, results: readonly number[]): { amount: number; ratio: number } {
  let [balance, top] = [start, start];
  const deepest = { amount: 0, ratio: 0 };
  for (const result of results) {
    balance += result;
    top = Math.max(top, balance);
    deepest.amount = Math.max(deepest.amount, top - balance);
    if (top > 0) deepest.ratio = Math.max(deepest.ratio, 1 - balance / top);
  }
  return deepest;
}

function yearly(average: number, risk: number): number | undefined {
  return divided(average * Math.sqrt(TRADING_DAYS), risk);
}

/** Differences of equal figures may leave a trace that is no spread. */
function divided(value: number, by: number): number | undefined {
  return by > 1e-12 ? value / by : undefined;
}

function rootMeanSquare(values: readonly number[]): number {
  return Math.sqrt(sum(values.map((value) => value ** 2)) / (values.length || 1));
}

export function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}
