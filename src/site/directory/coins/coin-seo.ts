import type { SiteRecords } from '../../data/site-data.service';
import { ownRecord } from '../../data/site-data.service';
import type { FaqItem } from '../../seo/seo.service';

export interface CoinSeo {
  slug: string;
  symbol: string;
  name: string;
  /** Other words for it in an address. */
  symbolAliases?: string[];
  title: string;
  metaDescription: string;
  metaKeywords: string;
  intro: string;
  exchanges?: { slug: string; name: string }[];
  topPairs?: CoinTopPair[];
  strategyExamples?: StrategyExample[];
  faqItems: FaqItem[];
  relatedCoins?: { symbol: string; slug: string; name: string }[];
  internalLinks?: { indicators: string[]; exchanges: string[] };
}

export interface CoinTopPair {
  symbol: string;
  exchange?: string;
  urlSymbol?: string;
  /** In US dollars. */
  volume24h?: number;
}

export interface StrategyExample {
  name: string;
  /** Of its main indicator. */
  slug: string;
  indicators: string[];
  description: string;
  howItWorks: string;
  /** The coin that it is told for, for those who read the file. */
  coinName?: string;
  coinSymbol?: string;
}

export const COINS = 'coins-seo';

/** By its own word, in small letters too, or else by another name of the coin. */
export function findCoin(coins: SiteRecords<CoinSeo>, word: string): CoinSeo | undefined {
  return (
    ownRecord(coins, word) ??
    ownRecord(coins, word.toLowerCase()) ??
    Object.values(coins).find(
      ({ symbol, symbolAliases }) => symbolAliases?.includes(word) || symbol === word.toUpperCase(),
    )
  );
}
