import type { Trader } from '../../records/trader';

/** What the most visited pages ask for first. Early answers are found by their query, so there is one place for both. */

export const NEWEST_STEPS = { $sort: { _id: -1 }, $limit: 1 };
export const NEWEST_MESSAGES = { $sort: { time: -1 }, $limit: 20 };
export const NEWEST_RATES = { $sort: { timestamp: -1 }, $limit: 1 };

/** What all traders did last: as many events as most windows show. */
export const NEWEST_EVENTS = { $sort: { createdAt: -1 }, $limit: 15 };

/** The market that the dashboard follows until the user has chosen one. */
export const FIRST_MARKET = { exchange: 'binance', pair: 'BTC/USDT', timeframe: '1h' };
/** So many candles are kept. */
export const CANDLES = 120;

/** What a row of the traders' list shows; a whole trader comes with all its trades. */
export const traderRows = (direction: 1 | -1) => ({
  $sort: { updatedAt: direction },
  $select: [
    'name',
    'stake_currency',
    'dry_run',
    'running',
    'paused',
    'status',
    'healthy',
    'ping',
    'performance',
  ] satisfies (keyof Trader)[],
});
