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

/** How much of the chart a label covers: so many pixels of its width, and that part of its height. */
const [LABEL_WIDTH, LABEL_HEIGHT] = [30, 0.06];

/** The markers whose label covers no other one; the newest come first. */
export function withRoom(
  markers: readonly TradeMarker[],
  candles: readonly { time: number; high: number; low: number }[],
  width: number,
): ReadonlySet<TradeMarker> {
  const duration = candles.length && candles[candles.length - 1].time - candles[0].time;
  const height = Math.max(...candles.map(({ high }) => high)) - Math.min(...candles.map(({ low }) => low));
  // A label stands below what was bought, and above what was sold.
  const middle = ({ y, side }: TradeMarker) => y / height + (side === 'buy' ? -LABEL_HEIGHT : LABEL_HEIGHT);
  const chosen: TradeMarker[] = [];
  for (const marker of markers.toSorted((a, b) => b.x - a.x)) {
    const isFree = chosen.every(
      (other) =>
        (Math.abs(other.x - marker.x) / duration) * width > LABEL_WIDTH ||
        Math.abs(middle(other) - middle(marker)) > LABEL_HEIGHT,
    );
    if (isFree) chosen.push(marker);
  }
  return new Set(chosen);
}
