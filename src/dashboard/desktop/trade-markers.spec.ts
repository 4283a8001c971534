/*
 * Checks which marks of trades fall within the chart and which of them have room for a name.
 */
import type { TaggedTrade } from '../dashboard.record';
import { tradeMarkers, withRoom, type TradeMarker } from './trade-markers';

it('marks where trades in the pair began and ended since the first candle', () => {
  const trade = { pair: 'BTC/USDT', open_timestamp: 5, open_rate: 100 } as TaggedTrade;
  // The second trade began at 1, before the first candle at 2, so only its end is marked. The
  // third differs in case and does not match.
  const trades = [
    trade,
    { ...trade, open_timestamp: 1, close_timestamp: 6, close_rate: 110 },
    { ...trade, pair: 'btc/usdt' },
  ] as TaggedTrade[];
  expect(tradeMarkers(trades, 'BTC/USDT', 2)).toEqual([
    { x: 5, y: 100, side: 'buy' },
    { x: 6, y: 110, side: 'sell' },
  ]);
});

it('names only those marks whose name covers no newer one', () => {
  const candles = [
    { time: 0, low: 100, high: 150 },
    { time: 1000, low: 120, high: 200 },
  ];
  const mark = (x: number, y: number, side: TradeMarker['side'] = 'buy') => ({ x, y, side });
  // Here a millisecond is a pixel: `hidden` is 20 from `newest`, less than the 30 of a label,
  // while `above` and `sold` differ enough in height.
  const [early, hidden, newest, above, sold] = [
    mark(100, 110),
    mark(880, 110),
    mark(900, 110),
    mark(900, 180),
    mark(905, 112, 'sell'),
  ];
  const named = withRoom([early, hidden, newest, above, sold], candles, 1000);
  expect(named).toEqual(new Set([sold, newest, above, early]));
});
