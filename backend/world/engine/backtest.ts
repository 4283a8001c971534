import type { Strategy } from '../../../src/records/strategy.ts';
import type { Candles } from '../indicators/series.ts';
import {
  exitWithin,
  leavesBySignal,
  profitAt,
  type Exit,
  type ExitReason,
  type Exits,
  type Position,
} from './exits.ts';
import type { History } from './history.ts';
import { Guard, type Lock } from './protections.ts';
import { compileRules, type Signal } from './rules.ts';
import { limitOf, nextStake } from './stakes.ts';

export type TestedStrategy = Exits & Pick<Strategy, 'indicators' | 'buywhen' | 'sellwhen' | 'protections'>;

/** Amounts are in the stake currency. */
export interface TestSettings {
  wallet: number;
  /** The fraction of the wallet that may be traded with; all of it unless said. */
  tradable?: number;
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
  /** The places of its first candle, and behind its last one, among those of all pairs. */
  begins: number;
  ends: number;
  buys: Signal;
  sells: Signal;
  open: OpenTrade[];
}

/**
 * Replays a strategy candle by candle. A signal is known when its candle has closed, so the order fills at
 * the next opening price; within a candle only stops and targets end a trade.
 */
export function replay(strategy: TestedStrategy, history: History, settings: TestSettings): Outcome {
  const { wallet, fee, stake, tradable = 1 } = settings;
  const purse = { capital: wallet, tradable, stake, fee };
  const markets = [...history.pairs].map(([pair, candles]): Market => {
    const begins = history.begins?.get(pair) ?? 0;
    const compile = (tree: TestedStrategy['buywhen']): Signal => {
      const holds = compileRules(tree, strategy.indicators, candles);
      return (index) => holds(index - begins);
    };
    const [buys, sells] = [compile(strategy.buywhen), compile(strategy.sellwhen)];
    return { pair, candles, begins, ends: begins + candles.close.length, buys, sells, open: [] };
  });
  const lead = Math.max(1, history.warmUp);
  const length = Math.max(...markets.map(({ ends }) => ends));
  const most = limitOf(settings.maxOpenTrades);
  const guard = new Guard(settings.protections ? (strategy.protections ?? []) : [], history.step);
  const trades: ClosedTrade[] = [];
  let free = wallet;
  let openCount = 0;

  function close(market: Market, trade: OpenTrade, closeTime: number, { rate, reason }: Exit): void {
    const { openTime, openRate, amount } = trade;
    const paid = openRate * amount * (1 + fee);
    const profitRatio = profitAt(trade, rate);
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

  /** What is open where the candles end goes at their last price. */
  function closeAll(market: Market): void {
    const exit: Exit = { rate: market.candles.close.at(-1)!, reason: 'force_exit' };
    const end = history.start + market.ends * history.step;
    for (const trade of [...market.open]) close(market, trade, end, exit);
  }

  for (let index = lead; index < length; index++) {
    const time = history.start + index * history.step;
    for (const market of markets) {
      if (!market.open.length) continue;
      if (index === market.ends) closeAll(market);
      if (!strategy.exit_sell_signal || !market.sells(index - 1)) continue;
      const rate = market.candles.open[index - market.begins];
      for (const trade of [...market.open]) {
        if (leavesBySignal(trade, rate, strategy))
          close(market, trade, time, { rate, reason: 'exit_signal' });
      }
    }
    for (const market of markets) {
      const paid = nextStake(purse, free);
      if (openCount >= most || !paid) break;
      if (index < market.begins + lead || index >= market.ends) continue;
      if (market.open.length && !settings.stacking) continue;
      if (!market.buys(index - 1) || guard.isLocked(market.pair, time)) continue;
      if (strategy.exit_sell_signal && market.sells(index - 1)) continue;
      const openRate = market.candles.open[index - market.begins];
      market.open.push({ openTime: time, openRate, highest: openRate, fee, amount: paid / openRate });
      free -= paid * (1 + fee);
      openCount++;
    }
    if (!openCount) continue;
    for (const market of markets) {
      if (!market.open.length) continue;
      const { candles, begins } = market;
      const place = index - begins;
      const prices = { open: candles.open[place], high: candles.high[place], low: candles.low[place] };
      const moment = { time, buys: () => market.buys(index - 1) };
      for (const trade of [...market.open]) {
        const exit = exitWithin(trade, prices, strategy, moment);
        if (exit) close(market, trade, time + history.step, exit);
      }
    }
  }
  for (const market of markets) closeAll(market);
  return { trades, locks: guard.locks };
}
