import { valuesIn, type Strategy } from '../../../src/records/strategy.ts';
import type { Candles } from '../indicators/series.ts';
import {
  exitWithin,
  leavesBySignal,
  profitAt,
  type Exit,
  type ExitReason,
  type Exits,
  type Position,
  type Prices,
} from './exits.ts';
import type { History } from './history.ts';
import { Guard, type EndedTrade, type Lock } from './protections.ts';
import { compileRules, type Signal } from './rules.ts';
import { evenShare, limitOf, nextStake, type Purse } from './stakes.ts';

export type TestedStrategy = Exits &
  Pick<Strategy, 'indicators' | 'buywhen' | 'sellwhen' | 'protections'> &
  Partial<Pick<Strategy, 'startup_candle_count'>>;

/** A strategy as the engine follows it; without a stop-loss nothing ends a trade at a loss. */
export function followed(strategy: Partial<Strategy>): TestedStrategy {
  const values = valuesIn(strategy);
  return { ...values, stoploss: Number(values.stoploss) || -1 };
}

/** Amounts are in the stake currency. */
export interface TestSettings extends Pick<Purse, 'shared'> {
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
  /** Whether pairs that have earned most so far come first, where not all can be bought. */
  byPerformance?: boolean;
}

export interface OpenTrade extends Position {
  pair: string;
  amount: number;
  /** Of one that a bot has had before. */
  id?: string;
}

export interface ClosedTrade extends Omit<OpenTrade, 'fee' | 'highest'> {
  closeTime: number;
  closeRate: number;
  /** What it brought after fees, and that as a fraction of what was paid. */
  profit: number;
  profitRatio: number;
  reason: ExitReason;
}

/** How a bot stands when it goes on. A test begins with nothing, and ends with nothing open. */
export interface Standing {
  /** What isn't tied up in trades. */
  free: number;
  open: readonly OpenTrade[];
  /** What all closed trades have brought, by pair. */
  earned: Readonly<Record<string, number>>;
  /** Those by which protections still go, in the order of closing. */
  closed: readonly EndedTrade[];
  /** The pairs that may be bought. */
  buys: readonly string[];
  /** Between which prices the first candle has still moved since somebody last looked, where that was within it. */
  rest: Readonly<Record<string, Prices>>;
  /** After so many ended trades it stops for a while. */
  enough?: number;
}

export interface Outcome {
  /** In the order of closing. */
  trades: ClosedTrade[];
  /** What a bot still holds. */
  open: OpenTrade[];
  locks: Lock[];
  /** Where a bot has stopped before the candles have ended. */
  until?: number;
}

interface Market {
  pair: string;
  candles: Candles;
  /** The places of its first candle, and behind its last one, among those of all pairs. */
  begins: number;
  ends: number;
  /** From which candle on it may be bought. */
  counts: number;
  buys: Signal;
  sells: Signal;
  open: OpenTrade[];
  /** What all trades in it have brought so far. */
  earned: number;
}

function paidFor({ openRate, amount, fee }: OpenTrade): number {
  return openRate * amount * (1 + fee);
}

/**
 * Pairs that have earned the same are equals, whatever the last digits of their prices say: those aren't the same in a
 * bot's ledger and in a test. So what they have earned is compared in such parts of what is paid for a trade.
 */
const PART = 1e-5;

/**
 * Trades by a strategy, candle by candle. Within a candle only stops and targets end a trade. Signals are known when it
 * has closed, and their orders fill at that price.
 */
export function replay(
  strategy: TestedStrategy,
  history: History,
  settings: TestSettings,
  standing?: Standing,
): Outcome {
  const { wallet, fee, stake, tradable = 1 } = settings;
  const purse = { capital: wallet, tradable, stake, fee };
  const most = limitOf(settings.maxOpenTrades);
  const guard = new Guard(settings.protections ? (strategy.protections ?? []) : [], history.step);
  const lead = Math.max(1, history.warmUp);
  const markets = [...history.pairs].map(([pair, candles]): Market => {
    const begins = history.begins?.get(pair) ?? 0;
    const compile = (tree: TestedStrategy['buywhen']): Signal => {
      const holds = compileRules(tree, strategy.indicators, candles);
      return (index) => holds(index - begins);
    };
    const [buys, sells] = [compile(strategy.buywhen), compile(strategy.sellwhen)];
    const needed = begins + (Number(strategy.startup_candle_count) || 1) - 1;
    const first = (history.counts?.get(pair) ?? lead) - 1;
    const isBought = !standing || standing.buys.includes(pair);
    return {
      pair,
      candles,
      begins,
      ends: begins + candles.close.length,
      counts: isBought ? Math.max(first, needed) : Infinity,
      buys,
      sells,
      open: standing?.open.filter((trade) => trade.pair === pair).map((trade) => ({ ...trade })) ?? [],
      earned: standing?.earned[pair] ?? 0,
    };
  });
  const length = Math.max(...markets.map(({ ends }) => ends));
  const trades: ClosedTrade[] = [];
  let free = standing?.free ?? wallet;
  let worth = (standing?.open ?? []).reduce((sum, trade) => sum + paidFor(trade), free);
  let openCount = standing?.open.length ?? 0;
  for (const trade of standing?.closed ?? []) guard.afterClosing(trade);
  const partsOf = ({ earned }: Market) => Math.round(earned / (PART * stake * (1 + fee)));
  const byPerformance = () => markets.toSorted((one, other) => partsOf(other) - partsOf(one));
  let ranked = settings.byPerformance ? byPerformance() : markets;

  function close(market: Market, trade: OpenTrade, closeTime: number, { rate, reason }: Exit): void {
    const { fee: _fee, highest, ...bought } = trade;
    const paid = paidFor(trade);
    const profitRatio = profitAt(trade, rate);
    const profit = paid * profitRatio;
    market.open.splice(market.open.indexOf(trade), 1);
    openCount--;
    free += paid + profit;
    worth += profit;
    if (settings.shared) purse.stake = evenShare({ ...purse, capital: worth }, settings.maxOpenTrades);
    const closed = { ...bought, closeTime, closeRate: rate, profit, profitRatio, reason };
    trades.push(closed);
    guard.afterClosing(closed);
    market.earned += profit;
    if (settings.byPerformance) ranked = [];
  }

  let index = lead - 1;
  for (; index < length && trades.length < (standing?.enough ?? Infinity); index++) {
    const time = history.start + index * history.step;
    const end = time + history.step;
    for (const market of openCount ? markets : []) {
      if (!market.open.length) continue;
      const { candles, begins } = market;
      const place = index - begins;
      const candle = { open: candles.open[place], high: candles.high[place], low: candles.low[place] };
      const prices = (index === lead - 1 && standing?.rest[market.pair]) || candle;
      const moment = { time, buys: () => market.buys(index - 1) };
      for (const trade of [...market.open]) {
        const exit = exitWithin(trade, prices, strategy, moment);
        if (exit) close(market, trade, end, exit);
      }
    }
    for (const market of openCount ? markets : []) {
      if (!market.open.length) continue;
      const rate = market.candles.close[index - market.begins];
      if (!standing && index === market.ends - 1) {
        // What is open where the candles end goes at their last price.
        for (const trade of [...market.open]) close(market, trade, end, { rate, reason: 'force_exit' });
      } else if (strategy.exit_sell_signal && market.sells(index)) {
        for (const trade of [...market.open]) {
          if (leavesBySignal(trade, rate, strategy))
            close(market, trade, end, { rate, reason: 'exit_signal' });
        }
      }
    }
    if (openCount >= most) continue;
    if (!ranked.length) ranked = byPerformance();
    for (const market of ranked) {
      const paid = nextStake(purse, free);
      if (openCount >= most || !paid) break;
      if (index < market.counts || index >= (standing ? market.ends : market.ends - 1)) continue;
      if (market.open.length && !settings.stacking) continue;
      if (!market.buys(index) || guard.isLocked(market.pair, end)) continue;
      if (strategy.exit_sell_signal && market.sells(index)) continue;
      const { pair } = market;
      const openRate = market.candles.close[index - market.begins];
      market.open.push({ pair, openTime: end, openRate, highest: openRate, fee, amount: paid / openRate });
      free -= paid * (1 + fee);
      openCount++;
    }
  }
  const until = history.start + index * history.step;
  const open = markets.flatMap((market) => market.open);
  return { trades, open, locks: guard.locks, ...(index < length && { until }) };
}
