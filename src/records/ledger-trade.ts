/** One trade of the user's ledger. Amounts are in the stake currency unless said. */
export interface LedgerTrade {
  _id: string;
  open_date: string;
  /** Absent while the trade is open, like every other figure of its end. */
  close_date?: string;
  /** Base and quote currency, such as "BTC/USDT". */
  pair: string;
  is_short?: boolean;
  /** Made with simulated money; see `tellMoney`. */
  dry_run?: boolean;
  /** In the base currency. */
  amount: number;
  /** In the quote currency, as is the other rate. */
  open_rate: number;
  close_rate?: number;
  stake_amount: number;
  stake_currency: string;
  fee_open_cost?: number;
  fee_close_cost?: number;
  close_profit_abs?: number;
  /** Stands in for a missing `close_profit_abs`. */
  realized_profit?: number;
  /** In US dollars. */
  capitalGain?: number;
  /** US dollars for one unit of the stake currency. */
  fiatOpenPrice?: number;
  fiatClosePrice?: number;
  exchange: string;
  /** The name under which the engine knows the strategy. */
  strategy?: string;
  strategyId?: string;
}

export function profitOf({ close_profit_abs, realized_profit }: Partial<LedgerTrade>): number {
  return Number(close_profit_abs ?? realized_profit) || 0;
}

export function feeOf({ fee_open_cost, fee_close_cost }: Partial<LedgerTrade>): number {
  return (Number(fee_open_cost) || 0) + (Number(fee_close_cost) || 0);
}

/** Whether trades say which money they were made with. Not every service tells: then some may be simulated. */
export function tellMoney(trades: readonly Partial<LedgerTrade>[]): boolean {
  return !trades.length || trades.some(({ dry_run }) => typeof dry_run === 'boolean');
}

/** What stands beside trades or their sums then. */
export const MAY_BE_SIMULATED = "Dry runs may be included: the service doesn't tell them apart.";

/** The name under which the engine knows a strategy. */
export function tokenOf(strategyId: string): string {
  return `Str${strategyId.slice(0, 8)}`;
}
