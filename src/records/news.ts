/**
 * Shapes a news item, whose `newsType` has to be one of four words.
 */
export type NewsType = 'trending' | 'latest' | 'bullish' | 'bearish';

export interface NewsItem {
  _id?: string;
  newsType: NewsType;
  title: string;
  source: string;
  imgUrl?: string;
  feedDate: string;
  isFeatured?: boolean;
  coins?: { coinKeyWords: string }[];
  link?: string;
}
