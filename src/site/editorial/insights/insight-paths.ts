/**
 * Lists the insight pages' addresses once; the type below derives its union from them.
 */
export const INSIGHT_PATHS = [
  'fear-and-greed-index',
  'crypto-stress-index',
  'volume-24h',
  'market-cap',
  'btc-dominance',
  'bullish-news',
  'bearish-news',
] as const;

export type InsightPath = (typeof INSIGHT_PATHS)[number];
