import type { LedgerTrade as ShownTrade } from '../../../src/records/ledger-trade.ts';
import type { Trade } from '../../../src/records/trader.ts';
import type { Stored } from '../../core/collection.ts';
import { stopOf, withoutDust, type Exits, type Position } from '../../world/engine/exits.ts';
import { round } from '../../world/engine/report.ts';
import { dollarPrice, priceOf } from '../../world/market.ts';

/** What is known of a trade once it has ended. */
type Ending = 'close_date' | 'close_rate' | 'fee_close_cost' | 'capitalGain' | 'fiatClosePrice';

/** One trade of a bot, as the ledger keeps it: all that lists can show, and what trading needs. */
export interface LedgerTrade extends Stored, Required<Omit<ShownTrade, Ending>>, Pick<ShownTrade, Ending> {
  userId: string;
  traderId: string;
  /** Counts up within one bot, from 1. */
  trade_id: number;
  base_currency: string;
  is_open: boolean;
  open_timestamp: number;
  close_timestamp?: number;
  /** The highest price at which the bot has seen it since the entry. */
  max_rate?: number;
  /** Present while an exit has been requested and not yet filled. */
  close_rate_requested?: number;
  /** Fraction of an order's value. */
  fee_open: number;
  fee_close: number;
  /** A fraction of what was paid. */
  close_profit?: number;
  /** Nothing while it is open. Lists are sorted by it, so each trade has one. */
  close_profit_abs: number;
  exit_reason?: string;
  /** The account at the exchange. */
  exchangeId?: string | undefined;
  timeframe: string;
}

/** What a new trade takes over from its bot. */
export type TradeOrigin = Pick<
  LedgerTrade,
  | 'userId'
  | 'traderId'
  | 'trade_id'
  | 'dry_run'
  | 'stake_currency'
  | 'exchange'
  | 'exchangeId'
  | 'strategy'
  | 'strategyId'
  | 'timeframe'
>;

/** A trade that begins now, or that has begun before somebody writes it down. */
export function openTrade(
  origin: TradeOrigin,
  { pair, stake, fee, time, rate }: { pair: string; stake: number; fee: number; time: number; rate: number },
): Omit<LedgerTrade, '_id'> {
  const date = new Date(time).toISOString();
  return {
    ...origin,
    pair,
    base_currency: pair.split('/')[0],
    is_open: true,
    is_short: false,
    open_date: date,
    open_timestamp: time,
    amount: exact(stake / rate),
    open_rate: rate,
    max_rate: rate,
    stake_amount: stake,
    fee_open: fee,
    fee_close: fee,
    fee_open_cost: exact(stake * fee),
    close_profit_abs: 0,
    realized_profit: 0,
    fiatOpenPrice: dollarPrice(origin.stake_currency, time),
    createdAt: date,
    updatedAt: date,
  };
}

export interface TradeEnd {
  time: number;
  rate: number;
  reason: string;
}

/** What changes in a trade that ends. */
export function closeTrade(trade: Omit<LedgerTrade, '_id'>, { time, rate: asked, reason }: TradeEnd) {
  const rate = Number(asked.toPrecision(8)); // as exchanges give them
  const profit = withoutDust(profitAt(trade, rate), costOf(trade));
  const fiatClosePrice = dollarPrice(trade.stake_currency, time);
  const date = new Date(time).toISOString();
  return {
    is_open: false,
    close_date: date,
    close_timestamp: time,
    close_rate: rate,
    close_rate_requested: undefined,
    fee_close_cost: exact(trade.amount * rate * trade.fee_close),
    close_profit: exact(profit / costOf(trade)),
    close_profit_abs: profit,
    realized_profit: profit,
    capitalGain: exact((costOf(trade) + profit) * fiatClosePrice - costOf(trade) * trade.fiatOpenPrice),
    fiatClosePrice,
    exit_reason: reason,
    updatedAt: date,
  } satisfies Partial<LedgerTrade> & Record<Ending, unknown>;
}

/** What was paid for a trade, the fee included. */
export function costOf({ stake_amount, fee_open_cost }: Omit<LedgerTrade, '_id'>): number {
  return stake_amount + fee_open_cost;
}

/** What a trade has moved in the balance of its bot. */
export function moveOf(trade: LedgerTrade) {
  const { open_timestamp: opened, close_timestamp: closed, close_profit_abs: profit } = trade;
  return { opened, closed, paid: costOf(trade), profit };
}

/** What a trade brings if it ends at that price, after both fees. */
export function profitAt(trade: Omit<LedgerTrade, '_id'>, rate: number): number {
  return exact(trade.amount * rate * (1 - trade.fee_close) - costOf(trade));
}

/** The open trade as the rules for ending it see it. */
export function positionOf(trade: Omit<LedgerTrade, '_id'>, time = Date.now()): Position {
  const { open_timestamp: openTime, open_rate: openRate, fee_open: fee } = trade;
  return { openTime, openRate, fee, highest: trade.max_rate ?? highestSince(trade, time) };
}

const HIGHS = 60;

/** What the market still tells of a trade whose highest price nobody has written down. */
function highestSince(
  { pair, open_timestamp: from, open_rate }: Omit<LedgerTrade, '_id'>,
  to: number,
): number {
  const times = Array.from({ length: HIGHS }, (_, index) => from + ((to - from) * (index + 1)) / HIGHS);
  return Math.max(open_rate, ...times.map((time) => priceOf(pair, time)));
}

/** What an amount of the stake currency is worth in the one that the bot reports in. */
type Valuer = (amount: number) => number;

/** An open trade as the engine reports it. */
export function openReport(trade: LedgerTrade, exits: Exits, valued: Valuer, time: number) {
  const current = priceOf(trade.pair, time);
  const profit = profitAt(trade, current);
  const stop = stopOf(positionOf(trade, time), exits).rate;
  const percent = round((100 * profit) / costOf(trade), 2);
  return {
    ...shared(trade),
    ...(trade.close_rate_requested && { close_rate_requested: trade.close_rate_requested }),
    current_rate: current,
    profit_pct: percent,
    profit_fiat: valued(profit),
    stop_loss_abs: exact(stop),
    stop_loss_pct: round(100 * (stop / trade.open_rate - 1), 2),
    stoploss_current_dist_pct: round(100 * (stop / current - 1), 2),
    trade_duration_s: Math.round((time - trade.open_timestamp) / 1000),
  } satisfies Trade;
}

/** A closed trade as the engine reports it: with all that there is to know of trades, but for what only open ones have. */
export function closedReport(trade: LedgerTrade, valued: Valuer) {
  const percent = round(100 * trade.close_profit!, 2);
  return {
    ...shared(trade),
    close_rate: trade.close_rate,
    close_date: trade.close_date,
    close_timestamp: trade.close_timestamp,
    close_profit_pct: percent,
    close_profit_abs: trade.close_profit_abs,
    profit_pct: percent,
    profit_fiat: valued(trade.close_profit_abs),
    exit_reason: trade.exit_reason,
    trade_duration_s: Math.round((trade.close_timestamp! - trade.open_timestamp) / 1000),
  } satisfies Trade & Record<Exclude<keyof Trade, keyof ReturnType<typeof openReport>>, unknown>;
}

function shared(trade: LedgerTrade) {
  const { trade_id, pair, open_rate, open_timestamp, open_date, stake_amount, amount } = trade;
  const { timeframe, strategy, exchange } = trade;
  return {
    trade_id,
    pair,
    open_rate,
    open_timestamp,
    open_date,
    stake_amount,
    amount,
    amount_requested: amount,
    amount_precision: 8,
    price_precision: precisionOf(open_rate),
    open_trade_value: exact(costOf(trade)),
    leverage: 1,
    timeframe,
    strategy,
    exchange,
  };
}

/** With how many decimals a price is written: coins that are worth next to nothing need more of them. */
export function precisionOf(price: number): number {
  if (price >= 1) return price >= 100 ? 2 : 4;
  return Math.max(8, 4 - Math.floor(Math.log10(price)));
}

/** Without the dust of binary fractions. */
export function exact(value: number): number {
  return Number(value.toFixed(10));
}
