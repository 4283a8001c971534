/*
 * Checks which coin `findCoin` gives for a word from an address, or that it gives none.
 */
import { findCoin, type CoinSeo } from './coin-seo';

const coin = (slug: string, symbol: string, ...symbolAliases: string[]) =>
  ({ slug, symbol, symbolAliases }) as Partial<CoinSeo> as CoinSeo;
/**
 * Both share the symbol BTC: 'Btc' is no key and no alias, so the symbol decides and the first
 * record wins.
 */
const COINS = {
  bitcoin: coin('bitcoin', 'BTC', 'BTC', 'btc'),
  'wrapped-bitcoin': coin('wrapped-bitcoin', 'BTC', 'wbtc'),
};

// 'constructor' is inherited by every plain object and must not pass for a coin.
it.each([
  ['bitcoin', 'bitcoin'],
  ['Bitcoin', 'bitcoin'],
  ['Btc', 'bitcoin'],
  ['wbtc', 'wrapped-bitcoin'],
  ['constructor', undefined],
  ['nocoin', undefined],
])('finds the coin that an address calls %s', (word, slug) => {
  expect(findCoin(COINS, word)?.slug).toBe(slug);
});
