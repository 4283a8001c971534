import type { Trade, Trader } from './trader.record';

/** Whether there is a pod that runs, whatever the user has asked for since. */
export function isRunning(trader: Trader | undefined): boolean {
  const { State, taskArn } = trader?.['traders/pods']?.pod ?? {};
  return !!State?.Running || !!taskArn;
}

/** Whether no real money is at stake: a trader has to be told to use some. */
export function isSimulated(trader: Trader): boolean {
  return trader.dry_run ?? true;
}

export function openTradesOf(trader: Trader | undefined): Trade[] {
  return readTrades(trader?.trades?.open);
}

export function closedTradesOf(trader: Trader | undefined): Trade[] {
  const closed = trader?.trades?.closed;
  return readTrades(Array.isArray(closed) ? closed : closed?.trades);
}

/** Engines deliver some trades as text. */
function readTrades(trades: readonly (Trade | string)[] = []): Trade[] {
  return trades.map((trade) => (typeof trade === 'string' ? (JSON.parse(trade) as Trade) : trade));
}
