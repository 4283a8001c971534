import type {
  CopilotSignal,
  CopilotSnapshot,
  CopilotTraderState,
  SnapshotAccount,
} from '../../src/records/copilot.ts';
import { deepestFall, profitFactor, resultsInTurn, sum } from '../../src/records/ratios.ts';
import { DAY, MINUTE } from '../../src/records/time.ts';
import { closedTradesOf, openTradesOf, type Trade } from '../../src/records/trader.ts';
import { profitAt } from '../world/engine/exits.ts';
import { USUAL_FEE } from '../world/engine/stakes.ts';
import { dollarPrice, priceOf } from '../world/market.ts';
import { fearAndGreed, gain, marketFigures, moodName, stress } from '../world/mood.ts';
import type { StoredTrader } from './bots/bots.ts';

/** An account at one time, as the client knows it from snapshots; here, nothing is missing. */
export type Assessment = Required<
  Pick<CopilotSnapshot, 'timestamp' | 'account' | 'market' | 'signals' | 'traders'>
> & {
  account: Required<SnapshotAccount>;
  market: ReturnType<typeof marketAt>;
  signals: Record<CopilotSignal, boolean>;
};

interface Reading {
  state: CopilotTraderState;
  /** In US dollars, as are the profit and the results of the trades. */
  balance: number;
  profit: number;
  /** As far back as the record lists them, what there was before the first of them, and before all trades. */
  closed: Trade[];
  before: number;
  capital: number;
}

/** How an account's traders and the market stand, or stood: that follows from their trades. */
export function assess(traders: readonly StoredTrader[], time = Date.now()): Assessment {
  const readings = traders
    .filter(({ createdAt }) => !createdAt || Date.parse(createdAt) <= time)
    .map((trader) => readingOf(trader, time));
  const states = readings.map(({ state }) => state);
  const running = readings.filter(({ state }) => state.running);
  const simulated = readings.filter(({ state }) => state.dryRun);
  const [capital, before] = [readings.map((one) => one.capital), readings.map((one) => one.before)].map(sum);
  const drawdown = fallOf(capital!, readings.flatMap(({ closed }) => closed).sort(byEnd), before! - capital!);
  const [weakest, strongest] = [weakestOf(states), compared(states).at(-1)];
  return {
    timestamp: new Date(time).toISOString(),
    account: {
      totalBalanceFiat: cents(sum(readings.map(({ balance }) => balance))),
      totalPnlFiat: cents(sum(readings.map(({ profit }) => profit))),
      combinedDrawdownPct: drawdown,
      traderCount: states.length,
      runningTraderCount: running.length,
      simulated: {
        balanceFiat: cents(sum(simulated.map(({ balance }) => balance))),
        pnlFiat: cents(sum(simulated.map(({ profit }) => profit))),
      },
    },
    market: marketAt(time),
    signals: {
      highDrawdown: drawdown > 10,
      consecutiveLosses: running.some(
        ({ closed }) => closed.length > 2 && closed.slice(-3).every(({ profit_fiat = 0 }) => profit_fiat < 0),
      ),
      underperforming: !!weakest && isFarBehind(weakest.pnl.closedFiat, strongest!.pnl.closedFiat),
      // Shorter ones belong to the usual course of trading.
      locksActive: states.some(({ locks }) =>
        locks?.lockedPairs.some(({ until }) => Date.parse(until) - time > DAY / 2),
      ),
      unhealthyTraders: running.some(({ state }) => state.healthy === false),
      capitalAtRisk: sharedCoins(states).length > 0,
    },
    traders: states,
  };
}

/** The running traders by what their closed trades have brought, the least first. Without any they can't be compared. */
export function compared(traders: readonly CopilotTraderState[]): CopilotTraderState[] {
  return traders
    .filter(({ running, winLoss }) => running && winLoss.totalTrades)
    .sort((a, b) => a.pnl.closedFiat - b.pnl.closedFiat);
}

/** The one among these that has brought less than each of the others; none where several have brought the least. */
export function weakestOf(traders: readonly CopilotTraderState[]): CopilotTraderState | undefined {
  const [weakest, next] = compared(traders);
  return weakest && next && weakest.pnl.closedFiat < next.pnl.closedFiat ? weakest : undefined;
}

/** By more than half of the larger of both results. */
function isFarBehind(result: number, best: number): boolean {
  return best - result > Math.max(Math.abs(result), Math.abs(best)) / 2;
}

/** The coins that several running traders hold at the same time, those with most holders first. */
export function sharedCoins(traders: readonly CopilotTraderState[]): [coin: string, names: string[]][] {
  const holders = new Map<string, Set<string>>();
  for (const { traderName, running, openTrades } of traders) {
    if (!running) continue;
    for (const pair of openTrades.pairs ?? []) {
      const coin = pair.split('/')[0]!;
      holders.set(coin, (holders.get(coin) ?? new Set()).add(traderName));
    }
  }
  return [...holders]
    .map(([coin, names]): [string, string[]] => [coin, [...names]])
    .filter(([, names]) => names.length > 1)
    .sort((a, b) => b[1].length - a[1].length);
}

function readingOf(trader: StoredTrader, time: number): Reading {
  const { wallet, performance } = trader;
  const isNow = isOfNow(time);
  const price = priceIn(trader);
  const dollars = (amount = 0) => amount * price;
  const valued = (trade: Trade) => ({ ...trade, profit_fiat: dollars(trade.profit_fiat) });
  const all = closedTradesOf(trader).map(valued).sort(byEnd);
  const closed = all.filter(({ close_timestamp = 0 }) => close_timestamp <= time);
  const later = all.slice(closed.length);
  const open = [...openTradesOf(trader), ...later].filter(({ open_timestamp }) => open_timestamp <= time);
  const rate = rateOf(trader);
  const unrealized = sum(open.map((trade) => broughtBy(trade, trader, time)));
  const closedFiat =
    dollars(performance?.profit_closed_fiat) - sum(later.map(({ profit_fiat }) => profit_fiat));
  const profit = closedFiat + unrealized;
  const balance = dollars(wallet?.value) - (isNow ? 0 : dollars(performance?.profit_all_fiat) - profit);

  const results = closed.map(({ profit_fiat }) => profit_fiat);
  const wonLater = later.filter(({ profit_fiat }) => profit_fiat > 0).length;
  const won = (performance?.winning_trades ?? 0) - wonLater;
  const lost = (performance?.losing_trades ?? 0) - (later.length - wonLater);
  const capital = dollars(wallet?.starting_capital_fiat);
  const before = capital + closedFiat - sum(results);
  // The list may hold the newest trades only, but the figures are those of all.
  const { max_drawdown: fall, profit_factor: factor } =
    isNow && performance?.max_drawdown !== undefined
      ? performance
      : { max_drawdown: undefined, profit_factor: profitFactor(results) };
  const locks = isNow ? (trader.filters?.locks?.locks ?? []) : [];
  const { which = '' } = trader;
  return {
    balance,
    profit,
    closed,
    before,
    capital,
    state: {
      traderId: trader._id,
      traderName: trader.name,
      exchange: which && which[0]!.toUpperCase() + which.slice(1),
      stakeCurrency: trader.stake_currency ?? '',
      running: trader.running === true,
      ...(trader.healthy !== undefined && { healthy: trader.healthy }),
      dryRun: trader.dry_run === true,
      balance: { total: Number((balance / rate).toPrecision(8)) },
      pnl: { closedFiat: cents(closedFiat) },
      openTrades: {
        count: open.length,
        unrealizedPnl: cents(unrealized),
        pairs: open.map(({ pair }) => pair),
      },
      winLoss: {
        winningTrades: won,
        losingTrades: lost,
        totalTrades: won + lost,
        winRate: won + lost ? cents((100 * won) / (won + lost)) : 0,
      },
      drawdown: {
        maxDrawdown: fall === undefined ? fallOf(before, closed) : cents(100 * fall),
        ...(factor !== undefined && { profitFactor: cents(factor) }),
      },
      ...(locks.length && {
        locks: {
          activeLockCount: locks.length,
          lockedPairs: locks.map(({ pair, lock_end_time, reason }) => ({
            pair,
            until: lock_end_time,
            reason,
          })),
        },
      }),
    },
  };
}

/** What a trade had brought at a time, in US dollars, with the fees of both its orders. */
export function broughtBy(trade: Trade, trader: StoredTrader, time: number): number {
  const { pair, open_rate: openRate, open_trade_value: paid = 0, profit_fiat = 0 } = trade;
  if (time < trade.open_timestamp) return 0;
  if (isOfNow(time) || time >= (trade.close_timestamp ?? Infinity)) return profit_fiat * priceIn(trader);
  return rateOf(trader) * paid * profitAt({ openRate, fee: USUAL_FEE }, priceOf(pair, time));
}

/** US dollars for one unit of the stake currency, as the bot has last reported. */
export function rateOf(trader: StoredTrader): number {
  const { value, total } = trader.wallet ?? {};
  return total ? (value! * priceIn(trader)) / total : 1;
}

/** US dollars for one unit of the currency in which the bot reports: each has its own. */
function priceIn({ wallet }: StoredTrader): number {
  return dollarPrice(wallet?.symbol ?? 'USD');
}

function isOfNow(time: number): boolean {
  return Date.now() - time < MINUTE;
}

function marketAt(time: number) {
  // The readings of the day, which other pages show too.
  const day = Math.floor(time / DAY) * DAY;
  const [now, before] = [marketFigures(time), marketFigures(time - DAY)];
  const value = fearAndGreed(day);
  const isTrending = Math.abs(gain('BTC', time, 7)) > 0.05;
  return {
    regime: stress(day).score > 65 ? 'volatile' : isTrending ? 'trending' : 'ranging',
    fearAndGreed: { value, classification: moodName(value) },
    global: {
      btcDominance: now.btcDominance,
      marketCap: now.marketCap,
      marketCapChange: cents(100 * (now.marketCap / before.marketCap - 1)),
    },
  };
}

/** In percent of the highest capital before. Of earlier trades only their result is known. */
function fallOf(capital: number, trades: readonly Trade[], earlier = 0): number {
  const results = resultsInTurn(
    trades,
    ({ close_timestamp }) => close_timestamp,
    ({ profit_fiat = 0 }) => profit_fiat,
  );
  return cents(100 * deepestFall(capital, [earlier, ...results]).ratio);
}

function byEnd(a: Trade, b: Trade): number {
  return (a.close_timestamp ?? 0) - (b.close_timestamp ?? 0);
}

function cents(value: number): number {
  return Number(value.toFixed(2));
}
