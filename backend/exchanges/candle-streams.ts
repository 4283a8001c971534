import type { Backend } from '../core/backend.ts';
import { isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import type { GuardedParams } from '../core/rights.ts';
import { candles, formingCandle, TIMEFRAMES, type Candle } from '../world/market.ts';
import { marketOf } from './marketplaces.ts';

interface Wish {
  exchange: string;
  pair: string;
  timeframe: string;
}

const PATH = 'exchanges/ohlcv';
const BEAT = 1500;
const MOST_CANDLES = 1000;

/**
 * Candles of a market: past ones as an answer, and the forming one again and again to every connection
 * that asked for it. A connection follows one market at a time.
 */
export function candleStreams(backend: Backend): void {
  const { app, clock } = backend;
  const followed = new Map<object, Wish>();

  function read(wish: unknown): Wish {
    const { exchange, pair, timeframe } = isRecord(wish) ? wish : {};
    const known = marketOf(backend, exchange);
    if (typeof pair !== 'string' || !known || !Object.hasOwn(known.pairs, pair))
      refuse(`${String(pair)} is not traded at ${String(exchange)}`);
    if (typeof timeframe !== 'string' || !Object.hasOwn(TIMEFRAMES, timeframe))
      refuse(`There are no candles of ${String(timeframe)}`);
    return { exchange: known.exchange, pair, timeframe };
  }

  const service = {
    async find({ query = {} }: GuardedParams) {
      const { pair, timeframe } = read(query);
      const limit = Math.min(Math.max(Math.trunc(Number(query['limit'] ?? 60)) || 1, 1), MOST_CANDLES);
      const forming = formingCandle(pair, timeframe);
      const past = candles(
        pair,
        timeframe,
        forming.time - (limit - 1) * TIMEFRAMES[timeframe]!,
        forming.time,
      );
      return [...past, forming].map(inSeconds);
    },
    async create(data: unknown, { connection }: GuardedParams) {
      const wish = read(data);
      if (connection) followed.set(connection, wish);
      return wish;
    },
    /** Ends the stream of the market that the query names, unless the connection follows another by now. */
    async remove(_id: null, { query, connection }: GuardedParams) {
      if (connection && isSame(followed.get(connection), query as Partial<Wish>)) followed.delete(connection);
      return { ...query };
    },
  };
  app.use(PATH, service, { methods: ['find', 'create', 'remove'], events: ['candle'] });
  app
    .service(PATH)
    .publish('candle', (candle: Wish) =>
      app.channel('accounts').filter((connection) => isSame(followed.get(connection), candle)),
    );
  app.on('disconnect', (connection) => followed.delete(connection));
  app.on('logout', (_result, { connection }) => connection && followed.delete(connection));

  clock.every(BEAT, () => {
    const markets = new Map([...followed.values()].map((wish) => [Object.values(wish).join(), wish]));
    for (const wish of markets.values()) {
      app.service(PATH).emit('candle', { ...wish, ...inSeconds(formingCandle(wish.pair, wish.timeframe)) });
    }
  });
}

function isSame(a: Wish | undefined, b: Partial<Wish> | undefined): boolean {
  return a?.exchange === b?.exchange && a?.pair === b?.pair && a?.timeframe === b?.timeframe;
}

function inSeconds(candle: Candle): Candle {
  return { ...candle, time: candle.time / 1000 };
}
