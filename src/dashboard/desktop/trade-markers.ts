import type { TaggedTrade } from '../dashboard.record';

export interface TradeMarker {
  /** In milliseconds. */
  x: number;
  y: number;
  side: 'buy' | 'sell';
}

/** Where trades in the pair began and ended, as far as that was since the first candle. */
export function tradeMarkers(trades: readonly TaggedTrade[], pair: string, from: number): TradeMarker[] {
  return trades
    .filter((trade) => trade.pair === pair)
    .flatMap<TradeMarker>((trade) => [
      { x: trade.open_timestamp, y: trade.open_rate, side: 'buy' },
      ...(trade.close_timestamp && trade.close_rate
        ? [{ x: trade.close_timestamp, y: trade.close_rate, side: 'sell' as const }]
        : []),
    ])
    .filter(({ x }) => x >= from);
}
