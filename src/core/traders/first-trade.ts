import { isRunning, type Trader } from '../../records/trader';

/** Stands where trades would, while one of these waits for its first trade and none has made any. */
export function whyNoTrades(...traders: readonly (Trader | undefined)[]): string {
  return traders.some(awaitsFirstTrade) && !traders.some((trader) => trader?.performance?.trade_count)
    ? "Waiting until the buy rules are true and the sell rules aren't. That may take hours or days."
    : '';
}

/** Whether it could trade, but has had no reason to: what keeps it from trading is among its warnings. */
function awaitsFirstTrade(trader: Trader | undefined): boolean {
  const { paused, performance, warnings } = trader ?? {};
  const isKept = paused || warnings?.messages?.some(({ resolved }) => !resolved);
  return isRunning(trader) && performance?.trade_count === 0 && !isKept;
}
