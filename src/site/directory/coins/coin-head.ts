import type { PageHead } from '../../seo/describe-page';
import type { CoinSeo } from './coin-seo';

/** All pages of a coin name its main one to search engines, and differ in their titles. */
export function headOfCoin(coin: CoinSeo, title: string, name = `${coin.name} Trading Bot`): PageHead {
  return {
    path: `/coins/${coin.slug}/trading-bot`,
    title,
    description: coin.metaDescription,
    keywords: coin.metaKeywords,
    type: 'article',
    home: '/',
    trail: [{ name: 'Coins', path: '/coins' }, name],
    questions: coin.faqItems,
  };
}
