import { deepestFall } from '../../../src/records/ratios.ts';
import type { Protection, ProtectionType } from '../../../src/records/strategy.ts';
import type { ClosedTrade } from './replay.ts';

/** For some time no trade is opened in a pair, or in any. */
export interface Lock {
  pair: string;
  from: number;
  until: number;
  reason: string;
}

/** What a protection goes by. */
export type EndedTrade = Pick<ClosedTrade, 'pair' | 'closeTime' | 'profit' | 'profitRatio'> & {
  reason: string;
};

/** Of a longer past, protections look at the newest trades only. */
const MOST_TRADES = 1000;
/** Stands in place of a pair's name. */
const ALL_PAIRS = 'All pairs';
const COOLDOWN = 'Cooldown period';
const NEXT_CANDLE = 'Waiting for the next candle';

/** Which kinds go by the trades of one pair, and lock no other; the rest can be told to. */
const PER_PAIR: Record<ProtectionType, boolean> = {
  coolDownPeriod: true,
  lowProfitPairs: true,
  stoplossGuard: false,
  maxDrawdown: false,
};

/** Whether a lock tells of bad trades; others follow on any. */
export function isWarning({ reason }: Lock): boolean {
  return reason !== COOLDOWN && reason !== NEXT_CANDLE;
}

/** Whether a lock keeps a pair from being bought. */
export function concerns(lock: Lock, pair: string): boolean {
  return lock.pair === pair || lock.pair === ALL_PAIRS;
}

function lookbackOf({ lookback_period_candles: candles }: Protection, step: number): number {
  return (Number(candles) || 0) * step;
}

function restOf(
  { stop_duration_candles: candles, stop_duration_in_seconds }: Protection,
  step: number,
): number {
  return (Number(candles) || 0) * step || (Number(stop_duration_in_seconds) || 0) * 1000;
}

/** For how long a closed trade has a say in what is locked; one that looks back by the clock needs a span of its own. */
export function memoryOf(protections: readonly Protection[], step: number): number {
  const spans = protections.map((one) => lookbackOf(one, step) + restOf(one, step));
  return Math.max(0, ...spans) + 2 * step; // whole candles
}

/** Watches the closed trades of a run or of a bot, and locks pairs by the strategy's protections. */
export class Guard {
  readonly locks: Lock[] = [];
  private readonly trades: EndedTrade[] = [];
  private readonly until = new Map<string, number>();
  private readonly protections: readonly Protection[];
  private readonly step: number;

  constructor(protections: readonly Protection[], step: number) {
    this.protections = protections.filter(({ enabled }) => enabled);
    this.step = step;
  }

  isLocked(pair: string, time: number): boolean {
    return time < Math.max(this.until.get(pair) ?? 0, this.until.get(ALL_PAIRS) ?? 0);
  }

  /** Takes the trades in the order of their closing. */
  afterClosing(trade: EndedTrade): void {
    const { trades } = this;
    const { pair, closeTime: time } = trade;
    // Whoever looks while a candle is forming ends a trade sooner than a test does, which knows whole candles.
    const end = Math.ceil(time / this.step) * this.step;
    trades.push({ ...trade, closeTime: end });
    for (const protection of this.protections) {
      const own = PER_PAIR[protection.type] || protection.only_per_pair;
      const since = end - lookbackOf(protection, this.step);
      const recent: EndedTrade[] = [];
      const first = Math.max(0, trades.length - MOST_TRADES);
      for (let index = trades.length - 1; index >= first && trades[index].closeTime > since; index--) {
        if (!own || trades[index].pair === pair) recent.push(trades[index]);
      }
      const reason = reasonToLock(protection, recent.reverse());
      const rest = restOf(protection, this.step);
      if (reason && rest) this.lock(own ? pair : ALL_PAIRS, time, rest, reason);
    }
    // Signals come with a candle's end, and so do the ends of all locks.
    this.lock(pair, time, 0, NEXT_CANDLE);
  }

  private lock(pair: string, from: number, duration: number, reason: string): void {
    const until = Math.ceil((from + duration) / this.step) * this.step;
    if (until <= Math.max(from, this.until.get(pair) ?? 0)) return;
    this.until.set(pair, until);
    this.locks.push({ pair, from, until, reason });
  }
}

/** Nothing where there is none. Limits may be stored as the text that was typed. */
function reasonToLock(protection: Protection, recent: readonly EndedTrade[]): string {
  const limit = Number(protection.trade_limit) || 0;
  switch (protection.type) {
    case 'coolDownPeriod':
      return COOLDOWN;
    case 'stoplossGuard': {
      const stopped = recent.filter(({ reason, profit }) => /stop_loss/.test(reason) && profit < 0).length;
      return stopped > limit ? `${stopped} stop-losses within the lookback period` : '';
    }
    case 'lowProfitPairs': {
      const profit = recent.reduce((sum, trade) => sum + trade.profitRatio, 0);
      const low =
        recent.length >= Math.max(limit, 1) && 100 * profit < Number(protection.required_profit || 0);
      return low ? `Profit of ${(profit * 100).toFixed(2)}% within the lookback period` : '';
    }
    case 'maxDrawdown': {
      const results = recent.map(({ profitRatio }) => profitRatio);
      const drawdown = deepestFall(0, results).amount;
      const deep = recent.length >= limit && drawdown > (Number(protection.max_allowed_drawdown) || 0);
      return deep ? `Drawdown of ${(drawdown * 100).toFixed(2)}% within the lookback period` : '';
    }
  }
}
