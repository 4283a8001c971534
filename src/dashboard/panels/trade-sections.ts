/*
 * Builds the titled tiles for one trade, as plain data with no access to services: names and ids
 * come in through the context, and amounts and times go through the writer. The kind decides
 * between the current and the exit rate, how the duration is reckoned, and whether the exit is
 * shown. Tiles are listed with their conditions in place, and sectionsOf then drops the failed
 * ones and the sections left empty.
 */
import { formatTradeDuration, formatTradeDurationClosed } from '../lists/durations';
import {
  exitInk,
  figuresOf,
  formatExitReason,
  precisionDigits,
  type OwnedTrade,
  type TradeKind,
} from '../lists/trade-figures';
import { decimals, sectionsOf, titleCase, type TileSection, type Writer } from './tile';

/** What the dashboard knows about the strategy and the account that a trade names. */
export interface TradeContext {
  strategyName: string;
  /**
   * Null leaves the tile in place but without a link; the same holds for the exchange.
   */
  strategyId: string | null;
  exchangeId: string | null;
}

export function tradeSections(
  trade: OwnedTrade,
  kind: TradeKind,
  { strategyName, strategyId, exchangeId }: TradeContext,
  write: Writer,
): TileSection[] {
  const open = kind === 'open';
  const { base, quote, amount, amountDigits } = figuresOf(trade, kind);
  // Writes no more decimals than the price precision allows and adds no zeros: at 0.01, 3000.12345
  // gives 3,000.12 and 3100 gives 3,100. A missing rate counts as 0.
  const rate = (value = 0) => decimals(value, 0, precisionDigits(trade.price_precision, 6));
  // Between four and eight decimals, so a stake of 6000 USDT reads 6,000.0000 USDT.
  const inQuote = (value: number | string) => `${decimals(value, 4, 8)} ${quote}`;
  // An empty name falls through to the id as well, which ?? would not do.
  const bot = trade.traderName || trade.traderId || '';
  // The distance is compared with undefined further down because 0 is worth showing, whereas a
  // stop loss of 0 counts as none.
  const { stop_loss_abs, stop_loss_pct, stoploss_current_dist_pct: distance, leverage } = trade;
  const { open_timestamp: opened, close_timestamp: closed } = trade;
  // The order of the keys is the order of the sections. Spreading null or an empty text adds
  // nothing, which is how optional links and notes stay out of a tile.
  return sectionsOf({
    Prices: [
      { label: 'Entry Rate', value: rate(trade.open_rate) },
      open
        ? { label: 'Current Rate', value: rate(trade.current_rate) }
        : { label: 'Exit Rate', value: rate(trade.close_rate) },
      !!stop_loss_abs && {
        label: 'Stop Loss',
        value: rate(stop_loss_abs),
        ink: 'text-loss',
        ...(stop_loss_pct && { note: `${decimals(stop_loss_pct, 2)}%` }),
      },
      open &&
        distance !== undefined && {
          label: 'SL Distance',
          value: `${decimals(distance, 2)}%`,
          ink: 'text-warning',
          note: 'from current',
        },
    ],
    Position: [
      { label: 'Amount', value: `${decimals(amount, 0, amountDigits)} ${base}` },
      { label: 'Stake Amount', value: inQuote(trade.stake_amount) },
      !!leverage && leverage !== 1 && { label: 'Leverage', value: `${leverage}×` },
      !!trade.open_trade_value && { label: 'Trade Value', value: inQuote(trade.open_trade_value) },
    ],
    Context: [
      trade.strategy && {
        label: 'Strategy',
        value: strategyName,
        ...(strategyId && { link: `/strategies/${strategyId}` }),
      },
      trade.exchange && {
        label: 'Exchange',
        value: titleCase(trade.exchange),
        ...(exchangeId && { link: `/exchanges/${exchangeId}` }),
      },
      // Alone it would say little.
      (trade.strategy || trade.exchange || trade.traderId) &&
        trade.timeframe && { label: 'Timeframe', value: formatTimeframe(trade.timeframe) },
      trade.traderId && { label: 'Bot', value: bot, link: `/traders/${trade.traderId}` },
    ],
    Timing: [
      { label: 'Opened', value: write.time(opened) },
      !open && closed && { label: 'Closed', value: write.time(closed) },
      {
        label: 'Duration',
        value: open ? formatTradeDuration(opened) : formatTradeDurationClosed(opened, closed),
      },
    ],
    Exit:
      open || !trade.exit_reason
        ? []
        : [
            {
              label: 'Exit Reason',
              value: formatExitReason(trade.exit_reason),
              ink: exitInk(trade.exit_reason),
            },
            { label: 'Bot', value: bot },
          ],
  });
}

/** The engine gives minutes as a bare number. */
export function formatTimeframe(timeframe: string | number | null | undefined): string {
  // A number is accepted too: 15 becomes "15m", and 0 becomes "0m" since ?? lets it pass. Spaces
  // are cut off before the test for digits, so " 1h " comes out as "1h".
  const text = String(timeframe ?? '').trim();
  if (!text) return '—';
  return /^\d+$/.test(text) ? `${text}m` : text;
}
