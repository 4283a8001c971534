import { isRunning, type Trader } from '../../records/trader';

/** What a trader that has only just started may have to do for long. */
export const AWAITS_FIRST_TRADE =
  'Waiting until the buy rules are true. The first trade may take hours or days.';

/** Whether it could trade, but has had no reason to: what keeps it from trading is among its warnings. */
export function awaitsFirstTrade(trader: Trader | undefined): boolean {
  const { paused, performance, warnings } = trader ?? {};
  const isKept = paused || warnings?.messages?.some(({ resolved }) => !resolved);
  return isRunning(trader) && performance?.trade_count === 0 && !isKept;
}
