import type { Strategy } from '../../../src/records/strategy.ts';
import type { Candles } from '../indicators/series.ts';
import { stopOf, targetOf, type Exit, type ExitReason, type Position } from './exits.ts';
import type { History } from './history.ts';
import { Guard, type Lock } from './protections.ts';
import { compileRules, type Signal } from './rules.ts';

export type TestedStrategy = Pick<
  Strategy,
  | 'indicators'
  | 'buywhen'
  | 'sellwhen'
  | 'stoploss'
  | 'minimal_roi'
  | 'trailing'
  | 'protections'
  | 'exit_sell_signal'
  | 'exit_profit_only'
  | 'exit_profit_offset'
  | 'ignore_roi_if_entry_signal'
>;

/** Amounts are in the stake currency. */
export interface TestSettings {
  wallet: number;
  stake: number;
  /** -1 for no limit. */
  maxOpenTrades: number;
  /** Fraction of each order's value. */
  fee: number;
  /** Whether a pair may be bought again while a trade in it is open. */
  stacking: boolean;
  protections: boolean;
}

export interface ClosedTrade {
  pair: string;
  openTime: number;
  closeTime: number;
  openRate: number;
  closeRate: number;
  amount: number;
  /** What it brought after fees, and that as a fraction of what was paid. */
  profit: number;
  profitRatio: number;
  reason: ExitReason;
}

export interface Outcome {
  /** In the order of closing. */
  trades: ClosedTrade[];
  locks: Lock[];
}

interface OpenTrade extends Position {
  amount: number;
}

interface Market {
  pair: string;
  candles: Candles;
  buys: Signal;
  sells: Signal;
  open: OpenTrade[];
}

/**
 * Replays a strategy candle by candle. A signal is known when its candle has closed, so the order fills at
 * the next opening price; within a candle only stops and targets end a trade.
 */
export function replay(strategy: TestedStrategy, history: History, settings: TestSettings): Outcome {
  const { fee, stake } = settings;
  const markets = [...history.pairs].map(([pair, candles]): Market => {
    const compile = (tree: TestedStrategy['buywhen']) => compileRules(tree, strategy.indicators, candles);
    return { pair, candles, buys: compile(strategy.buywhen), sells: compile(strategy.sellwhen), open: [] };
  });
  const length = Math.min(...markets.map(({ candles }) => candles.close.length));
  const most = settings.maxOpenTrades < 0 ? Infinity : settings.maxOpenTrades;
  const guard = new Guard(settings.protections ? (strategy.protections ?? []) : [], history.step);
  const trades: ClosedTrade[] = [];
  let free = settings.wallet;
  let openCount = 0;

  const profitAt = (rate: number, openRate: number) => (rate * (1 - fee)) / (openRate * (1 + fee)) - 1;

  function close(market: Market, trade: OpenTrade, closeTime: number, { rate, reason }: Exit): void {
    const { openTime, openRate, amount } = trade;
    const paid = openRate * amount * (1 + fee);
    const profitRatio = profitAt(rate, openRate);
    const profit = paid * profitRatio;
    market.open.splice(market.open.indexOf(trade), 1);
    openCount--;
    free += paid + profit;
    const { pair } = market;
    const prices = { openRate, closeRate: rate };
    const closed = { pair, openTime, closeTime, ...prices, amount, profit, profitRatio, reason };
    trades.push(closed);
    guard.afterClosing(closed);
  }

  function leavesBySignal({ openRate }: OpenTrade, rate: number): boolean {
    if (!strategy.exit_profit_only) return true;
    return profitAt(rate, openRate) > (Number(strategy.exit_profit_offset) || 0) / 100;
  }

  /** When stop and target lie within one candle, the stop counts: a test must not flatter. */
  function exitWithin(market: Market, trade: OpenTrade, index: number, time: number): Exit | undefined {
    const { candles } = market;
    const [open, high, low] = [candles.open[index], candles.high[index], candles.low[index]];
    const stop = stopOf(trade, strategy);
    if (low <= stop.rate) return { ...stop, rate: Math.min(stop.rate, open) };
    const target = targetOf(time - trade.openTime, strategy.minimal_roi);
    const rate = (trade.openRate * (1 + fee) * (1 + target)) / (1 - fee);
    if (high >= rate && !(strategy.ignore_roi_if_entry_signal && market.buys(index - 1))) {
      return { rate: Math.max(rate, open), reason: 'roi' };
    }
    trade.highest = Math.max(trade.highest, high);
    return undefined;
  }

  for (let index = Math.max(1, history.warmUp); index < length; index++) {
    const time = history.start + index * history.step;
    for (const market of markets) {
      if (!market.open.length || !strategy.exit_sell_signal || !market.sells(index - 1)) continue;
      const rate = market.candles.open[index];
      for (const trade of [...market.open]) {
        if (leavesBySignal(trade, rate)) close(market, trade, time, { rate, reason: 'exit_signal' });
      }
    }
    for (const market of markets) {
      // The last money may be less than a whole stake, but not much less.
      const paid = Math.min(stake, free / (1 + fee));
      if (openCount >= most || paid < stake / 2) break;
      if (market.open.length && !settings.stacking) continue;
      if (!market.buys(index - 1) || guard.isLocked(market.pair, time)) continue;
      if (strategy.exit_sell_signal && market.sells(index - 1)) continue;
      const openRate = market.candles.open[index];
      market.open.push({ openTime: time, openRate, highest: openRate, amount: paid / openRate });
      free -= paid * (1 + fee);
      openCount++;
    }
    if (!openCount) continue;
    for (const market of markets) {
      for (const trade of [...market.open]) {
        const exit = exitWithin(market, trade, index, time);
        if (exit) close(market, trade, time + history.step, exit);
      }
    }
  }
  const end = history.start + length * history.step;
  for (const market of markets) {
    const rate = market.candles.close[length - 1];
    for (const trade of [...market.open]) close(market, trade, end, { rate, reason: 'force_exit' });
  }
  return { trades, locks: guard.locks };
}
