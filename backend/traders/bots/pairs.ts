import { pairText, type ExchangeAccount, type Market } from '../../../src/records/exchange.ts';
import { DAY } from '../../../src/records/time.ts';
import type { TraderSettings } from '../../../src/records/trader.ts';
import { COINS } from '../../world/market.ts';
import { exact } from './ledger.ts';
import type { Sums } from './sums.ts';

/** Coins below this price in US dollars can't be given a useful stop-loss. */
const LOWEST_PRICE = 0.001;

/** Whose price stands still against the dollar: nothing to trade. */
const STEADY = new Set(['USD', 'USDT', 'USDC', 'FDUSD', 'BUSD', 'TUSD', 'DAI', 'EUR', 'GBP']);

/** The pairs that a bot may buy, by its settings and by its account's lists. */
export function pairsFor(
  settings: TraderSettings,
  account: ExchangeAccount | undefined,
  market: Market | undefined,
): string[] {
  const { stake_currency: stake, handling, plugins } = settings;
  const offered = market?.pairs ?? {};
  const own = (account?.whitelist ?? []).map(pairText);
  const banned = new Set(blacklistOf(account));
  const fixed = handling === 'StaticPairList';
  const allowed = (fixed ? own.filter((pair) => Object.hasOwn(offered, pair)) : Object.keys(offered)).filter(
    (pair) => pair.endsWith(`/${stake}`) && !banned.has(pair) && isWorthBuying(pair, plugins),
  );
  // The market lists its pairs by volume.
  return fixed ? allowed : allowed.slice(0, plugins.number_assets);
}

/**
 * In which order a bot looks at its pairs, which decides who gets the last free place: in that of a fixed list, else by
 * what is traded. Its tests follow that, too.
 */
export function inBuyingOrder(
  pairs: readonly string[],
  { handling }: TraderSettings,
  { whitelist = [] }: Pick<ExchangeAccount, 'whitelist'>,
): string[] {
  const listed = whitelist.map(pairText);
  const volume = (pair: string) => COINS[pair.split('/')[0]]?.volume ?? 0;
  if (handling === 'StaticPairList') return pairs.toSorted((a, b) => listed.indexOf(a) - listed.indexOf(b));
  return pairs.toSorted((a, b) => volume(b) - volume(a));
}

/** Those that have earned something first, then those without a trade. */
export function byProfit(pairs: readonly string[], traded: Sums['pairs']): string[] {
  const profitOf = (pair: string) => exact(traded[pair]?.profit ?? 0);
  return pairs.toSorted((a, b) => profitOf(b) - profitOf(a));
}

/** Whether a pair passes the filters of a bot, which its tests follow too. */
export function isWorthBuying(
  pair: string,
  { ignoreLowValue, removeRecentlyListed, removeRecentlyListedDays }: TraderSettings['plugins'],
): boolean {
  const [base] = pair.split('/');
  if (STEADY.has(base)) return false;
  const coin = COINS[base];
  if (!coin) return true;
  const days = (Date.now() - Date.parse(coin.since)) / DAY;
  return (
    (!ignoreLowValue || coin.price >= LOWEST_PRICE) &&
    (!removeRecentlyListed || days >= removeRecentlyListedDays)
  );
}

export function blacklistOf(account: ExchangeAccount | undefined): string[] {
  return (account?.blacklist ?? []).map(pairText);
}
