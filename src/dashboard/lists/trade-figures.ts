import { digits } from '../../core/figures';
import type { Trade } from '../../records/trader';
import type { TaggedTrade } from '../dashboard.record';

/** A trade with the trader that made it. */
export type OwnedTrade = Trade & Partial<TaggedTrade>;
export type TradeKind = 'open' | 'closed';

export function figuresOf(trade: OwnedTrade, kind: TradeKind) {
  const [base = '', quote = ''] = (trade.pair ?? '').split('/');
  return {
    base: base.toUpperCase(),
    quote,
    /** In the base currency, and with how many decimals at most. */
    amount: trade.amount ?? trade.amount_requested ?? 0,
    amountDigits: precisionDigits(trade.amount_precision),
    /** The result in percent, and as an amount of that currency. */
    percent: (kind === 'open' ? trade.profit_pct : trade.close_profit_pct) ?? 0,
    ...(kind === 'open'
      ? { profit: trade.profit_fiat, currency: trade.reportedIn ?? 'USD' }
      : { profit: trade.close_profit_abs, currency: quote }),
    /** Made with money that doesn't exist. */
    simulated: !!trade.simulated,
  };
}

/** The sum of all stakes as a whole number; only what would read as nothing has decimals. */
export function formatVolume(volume: number): string {
  return digits(volume, 0, Math.abs(volume) < 0.5 ? 8 : 0);
}

/** Numbers of trades repeat from trader to trader. */
export function keyOf({ traderId, trade_id, pair, open_timestamp }: OwnedTrade): string {
  return `${traderId} ${trade_id ?? `${pair} ${open_timestamp}`}`;
}

/** Exchanges give the precision of prices and amounts as a count of decimals, or as the smallest step. */
export function precisionDigits(precision: number | string | null | undefined, fallback = 8): number {
  const value = Number(precision);
  if (!(value > 0)) return fallback;
  return Number.isInteger(value) ? value : Math.max(0, Math.round(-Math.log10(value)));
}

export function formatExitReason(reason: string | null | undefined): string {
  if (!reason) return 'Manual';
  return reason.replaceAll('_', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase());
}

/** Whether a trade ended as planned, at its stop, or by a stop that had followed the price. */
export function exitInk(reason: string | undefined): string {
  return EXIT_INKS[reason ?? ''] ?? '';
}

const EXIT_INKS: Readonly<Record<string, string>> = {
  roi: 'text-profit',
  sell_signal: 'text-profit',
  stop_loss: 'text-loss',
  stoploss: 'text-loss',
  trailing_stop_loss: 'text-info',
};

const LOUD: Readonly<Record<string, string>> = {
  'text-profit': 'bg-profit-soft text-profit',
  'text-loss': 'bg-loss-soft text-loss',
  'text-info': 'bg-info-soft text-info',
};

/** The same as the colours of a badge, which also mark what was sold by force. */
export function exitBadge(reason: string | undefined): string {
  if (reason === 'force_sell' || reason === 'emergency_sell') return 'bg-warning-soft text-warning';
  return LOUD[exitInk(reason)] ?? '';
}
