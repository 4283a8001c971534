/**
 * Article addresses below /resources/; the type derived from them rejects misspelt paths.
 */
export const ARTICLE_PATHS = [
  'why-most-cryptocurrency-investor-fails',
  'future-of-cryptocurrency-investing',
  'hands-off-cryptocurrency-financial-freedom',
  'am-i-too-late-to-invest-in-crypto',
] as const;

export type ArticlePath = (typeof ARTICLE_PATHS)[number];
