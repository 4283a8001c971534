import { expect, it } from 'vitest';
import type { ExchangeAccount, Market } from '../../../src/records/exchange.ts';
import type { TraderSettings } from '../../../src/records/trader.ts';
import { pairsFor } from './pairs.ts';
import { settingsOf } from './settings.ts';

const COINS = ['ETH', 'BTC', 'SHIB', 'HYPE'];
const off = { sortByPerformance: false, ignoreLowValue: false, removeRecentlyListed: false };
const account = { whitelist: COINS.map((left) => ({ left, right: 'USDT' })) } as ExchangeAccount;
const market = { pairs: Object.fromEntries(COINS.map((coin) => [`${coin}/USDT`, {}])) } as unknown as Market;
const profits = new Map([['BTC/USDT', 5], ['ETH/USDT', -5]]); // prettier-ignore

it.each<[Partial<TraderSettings['plugins']>, string[]]>([
  [{}, ['ETH', 'BTC', 'SHIB', 'HYPE']],
  [{ ignoreLowValue: true }, ['ETH', 'BTC', 'HYPE']],
  [{ sortByPerformance: true }, ['BTC', 'SHIB', 'HYPE', 'ETH']],
  [{ removeRecentlyListed: true, removeRecentlyListedDays: 20 }, ['ETH', 'BTC', 'SHIB', 'HYPE']],
  [{ removeRecentlyListed: true, removeRecentlyListedDays: 5000 }, ['BTC']],
])('filters fixed and dynamic lists alike: %j', (plugins, coins) => {
  for (const handling of ['StaticPairList', 'VolumePairList'] as const) {
    const settings = settingsOf({ handling, stake_currency: 'USDT', plugins: { ...off, ...plugins } as never });
    const pairs = pairsFor(settings, account, market, profits);
    expect(pairs.map((pair) => pair.split('/')[0]), handling).toEqual(coins);
  }
}); // prettier-ignore
