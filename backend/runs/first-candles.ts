import { DAY, sourceOf } from '../../src/records/time.ts';
import type { Backend, Context } from '../core/backend.ts';
import { withCandles } from '../exchanges/exchanges.ts';
import type { StoredTrader } from '../traders/traders.ts';
import { pairsToStore } from './candles.ts';

/** Of the shortest interval, one run can take in as much. */
const DAYS = 180;
const PAIRS = 12;

/**
 * Stores candles as soon as a trader has a strategy whose interval its account has none for: whoever has just begun
 * can test the strategy before the first trade, without having heard of candles.
 */
export function firstCandles(backend: Backend): void {
  const exchanges = backend.records('exchanges');
  const traders = backend.records('traders');

  async function store({ exchangeId, strategyId, stake_currency: currency }: StoredTrader): Promise<void> {
    const exchange = exchanges.one(exchangeId);
    const interval = backend.records('strategies').one(strategyId)?.interval;
    if (!exchange?.which || !interval || sourceOf(exchange.downloaded?.pairs ?? {}, interval)) return;
    const downloaded = withCandles(exchange.downloaded, {
      pairs: pairsToStore(backend, exchange, { currency, most: PAIRS }).slice(0, PAIRS),
      timeframes: [interval],
      from: Date.now() - DAYS * DAY,
      to: Infinity,
    });
    // Its user has changed nothing: its date stays.
    await exchanges.patch(exchange._id, { downloaded, updatedAt: exchange.updatedAt });
  }

  traders.on('created', store);
  // What a user has deleted stays so until the next choice.
  traders.on('patched', (trader: StoredTrader, { data }: Context) => {
    if (data.strategyId || data.exchangeId) void store(trader);
  });
}
