import { isRunning, type Trader } from '../../records/trader';

/** Stands where trades would, for whoever has just begun; empty unless one of these waits for its first trade. */
export function whyNoTrades(...traders: readonly (Trader | undefined)[]): string {
  return traders.some(awaitsFirstTrade)
    ? 'Waiting until the buy rules are true. The first trade may take hours or days.'
    : '';
}

/** Whether it could trade, but has had no reason to: what keeps it from trading is among its warnings. */
function awaitsFirstTrade(trader: Trader | undefined): boolean {
  const { paused, performance, warnings } = trader ?? {};
  const isKept = paused || warnings?.messages?.some(({ resolved }) => !resolved);
  return isRunning(trader) && performance?.trade_count === 0 && !isKept;
}
