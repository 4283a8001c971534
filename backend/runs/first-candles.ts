import { DAY, sourceOf } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import { withCandles } from '../exchanges/exchanges.ts';
import type { Pod } from '../traders/traders.ts';
import { pairsToStore } from './candles.ts';

/** Of the shortest interval, one run can take in as much. */
const DAYS = 180;
const PAIRS = 12;

/**
 * Stores candles for what a bot trades by as soon as it starts, where its account has none: whoever waits for the
 * first trade can test the strategy meanwhile, without having heard of candles.
 */
export function firstCandles(backend: Backend): void {
  const exchanges = backend.records('exchanges');
  backend.records('traders/pods').on('created', async ({ _id, strategy }: Pod) => {
    const trader = backend.records('traders').one(_id);
    const exchange = exchanges.one(trader?.exchangeId);
    if (!exchange || !strategy || sourceOf(exchange.downloaded?.pairs ?? {}, strategy.interval)) return;
    const pairs = pairsToStore(backend, exchange, { currency: trader!.stake_currency, most: PAIRS });
    const downloaded = withCandles(exchange.downloaded, {
      pairs: pairs.slice(0, PAIRS),
      timeframes: [strategy.interval],
      from: Date.now() - DAYS * DAY,
      to: Infinity,
    });
    // Its user has changed nothing: its date stays.
    await exchanges.patch(exchange._id, { downloaded, updatedAt: exchange.updatedAt });
  });
}
