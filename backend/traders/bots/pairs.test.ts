/*
 * Runs the same coins through `pairsFor` as a fixed list and as a dynamic one, and expects the
 * filters to treat both alike. A second test sorts pairs by what closed trades have earned.
 */
import { expect, it } from 'vitest';
import type { ExchangeAccount, Market } from '../../../src/records/exchange.ts';
import type { TraderSettings } from '../../../src/records/trader.ts';
import type { LedgerTrade } from './ledger.ts';
import { byProfit, pairsFor } from './pairs.ts';
import { settingsOf } from './settings.ts';
import { sumsOf } from './sums.ts';

const COINS = ['ETH', 'BTC', 'SHIB', 'HYPE'];
const off = { sortByPerformance: false, ignoreLowValue: false, removeRecentlyListed: false };
const account = { whitelist: COINS.map((left) => ({ left, right: 'USDT' })) } as ExchangeAccount;
/**
 * Only the keys are read: a fixed list must find its pairs among them, a dynamic one takes them in
 * this order.
 */
const market = { pairs: Object.fromEntries(COINS.map((coin) => [`${coin}/USDT`, {}])) } as unknown as Market;

// SHIB falls below the lowest price of 0.001 dollars. Ages count back from the moment of the run;
// 5000 days are about 13.7 years.
it.each<[Partial<TraderSettings['plugins']>, string[]]>([
  [{}, ['ETH', 'BTC', 'SHIB', 'HYPE']],
  [{ ignoreLowValue: true }, ['ETH', 'BTC', 'HYPE']],
  [{ removeRecentlyListed: true, removeRecentlyListedDays: 20 }, ['ETH', 'BTC', 'SHIB', 'HYPE']],
  [{ removeRecentlyListed: true, removeRecentlyListedDays: 5000 }, ['BTC']],
])('filters fixed and dynamic lists alike: %j', (plugins, coins) => {
  for (const handling of ['StaticPairList', 'VolumePairList'] as const) {
    const settings = settingsOf({ handling, stake_currency: 'USDT', plugins: { ...off, ...plugins } as never });
    const pairs = pairsFor(settings, account, market);
    expect(pairs.map((pair) => pair.split('/')[0]), handling).toEqual(coins);
  }
}); // prettier-ignore

it('puts pairs that have earned something first, and those that have lost last', () => {
  const traded = { is_open: false, stake_amount: 100, fee_open_cost: 0 };
  const closed = [
    { pair: 'BTC/USDT', close_profit_abs: 5 },
    { pair: 'ETH/USDT', close_profit_abs: -5 },
  ].map((trade) => ({ ...traded, ...trade }) as LedgerTrade);
  // SHIB has no trades and counts as 0, between 5 and -5.
  expect(byProfit(['ETH/USDT', 'SHIB/USDT', 'BTC/USDT'], sumsOf(closed).pairs)).toEqual([
    'BTC/USDT',
    'SHIB/USDT',
    'ETH/USDT',
  ]);
});
