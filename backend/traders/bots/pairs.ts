import type { ExchangeAccount, Market } from '../../../src/records/exchange.ts';
import { COINS } from '../../world/market.ts';
import type { BotSettings } from './settings.ts';

/** Coins below this price in US dollars can't be given a useful stop-loss. */
const LOWEST_PRICE = 0.001;

/** Whose price stands still against the dollar: nothing to trade. */
const STEADY = new Set(['USD', 'USDT', 'USDC', 'FDUSD', 'BUSD', 'TUSD', 'DAI', 'EUR', 'GBP']);

/** The pairs that a bot may buy, by its settings and by its account's lists. */
export function pairsFor(
  settings: BotSettings,
  account: ExchangeAccount | undefined,
  market: Market | undefined,
  profits: ReadonlyMap<string, number> = new Map(),
): string[] {
  const { stake_currency: stake, handling, plugins } = settings;
  const offered = market?.pairs ?? {};
  const own = (account?.whitelist ?? []).map(({ left, right }) => `${left}/${right}`);
  const banned = new Set(blacklistOf(account));
  const fixed = handling === 'StaticPairList';
  const traded = (fixed ? own.filter((pair) => Object.hasOwn(offered, pair)) : Object.keys(offered)).filter(
    (pair) => {
      const [base, quote] = pair.split('/');
      return quote === stake && !STEADY.has(base) && !banned.has(pair);
    },
  );
  if (fixed) return traded;

  const priced = traded.filter(
    (pair) => !plugins.ignoreLowValue || (COINS[pair.split('/')[0]]?.price ?? 1) >= LOWEST_PRICE,
  );
  // The market lists its pairs by volume.
  const largest = priced.slice(0, plugins.number_assets);
  if (!plugins.sortByPerformance) return largest;
  return largest.sort((a, b) => (profits.get(b) ?? 0) - (profits.get(a) ?? 0));
}

export function blacklistOf(account: ExchangeAccount | undefined): string[] {
  return (account?.blacklist ?? []).map(({ left, right }) => `${left}/${right}`);
}
