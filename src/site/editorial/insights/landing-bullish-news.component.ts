/*
 * Supplies the texts of the page on good news, as fixed data that the shared insight page turns
 * into a hero, two groups of cards and a closing block. The profit accent appears three times
 * because it isn't inherited: the page's own accent colours just the hero, and a section's accent
 * just its cards. Take one away, and that part alone returns to the theme's colour.
 */
import { Component } from '@angular/core';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/**
 * The object is created once with the component and isn't reassigned, so the insight page receives
 * the same reference for as long as this component lives.
 */
@Component({
  selector: 'landing-bullish-news',
  imports: [InsightPageComponent],
  template: '<insight-page [insight]="insight" />',
})
export class LandingBullishNewsComponent {
  /**
   * The path gives /insights/bullish-news and has to be one of the listed insight paths. Section
   * headings serve as tracking keys, so the two must remain different from each other. The
   * catalysts are six cards and get six columns; the trading advice has three cards and gets
   * three. Neither section has a lead, and the insight page passes an empty string in its place.
   * Icons come from two sets, told apart by the prefix before the colon, so a name has to keep its
   * prefix. With no start given, the hero's first button shows the default label.
   */
  protected readonly insight: InsightTexts = {
    path: 'bullish-news',
    title: 'Bullish Crypto News — What It Is & How Traders Profit From Positive Sentiment | zentaro',
    description:
      'Bullish news drives positive sentiment and price momentum in crypto markets. Learn what constitutes bullish news, how the market reacts, and how traders position ahead of and after positive catalysts.',
    keywords:
      'bullish crypto news, positive crypto news, crypto news trading, news-driven trading, bitcoin bullish catalyst, crypto sentiment trading',
    preview: {
      title: 'Bullish Crypto News Explained | zentaro',
      description:
        'Bullish news creates momentum. Discover the types of positive crypto catalysts that move markets and how experienced traders act on them.',
    },
    name: 'Bullish News',
    heading: 'Bullish Crypto News',
    lead: 'Good news brings buyers and optimism. Your edge is to know which news is really bullish, and how much of it the market has already priced in.',
    accent: 'profit',
    sections: [
      {
        eyebrow: 'Catalysts',
        heading: 'Types of Bullish News That Move Markets',
        accent: 'profit',
        cards: [
          {
            icon: 'heroicons_outline:building-office',
            title: 'Regulatory Clarity & Approval',
            text: 'ETF approvals, crypto-friendly laws and clear rules let institutions in. In January 2024 the US approved spot Bitcoin ETFs, and a rally followed.',
          },
          {
            icon: 'heroicons_outline:check-badge',
            title: 'Institutional Adoption',
            text: 'Companies put Bitcoin into their treasuries, banks offer custody, sovereign funds disclose positions. Each step makes the next one easier.',
          },
          {
            icon: 'feather:zap',
            title: 'Major Protocol Upgrades',
            text: 'Upgrades that improve scaling, fees or security give a network more to offer. Ethereum’s Merge and Dencun upgrades are examples.',
          },
          {
            icon: 'heroicons_outline:currency-dollar',
            title: 'Bitcoin Halving',
            text: 'About every four years the number of new coins is cut in half. So far, a major bull cycle has followed each halving within 12 to 18 months.',
          },
          {
            icon: 'feather:globe',
            title: 'Macro Tailwinds',
            text: 'Rate cuts, dovish central banks and the expectation of inflation push money into scarce assets, and crypto is one of them.',
          },
          {
            icon: 'feather:users',
            title: 'Mass Adoption Milestones',
            text: 'A country makes Bitcoin legal tender, a payment firm or a large retailer accepts crypto: more people can use it, and more will hold it.',
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'How Traders Profit From Bullish News',
        accent: 'profit',
        cards: [
          {
            icon: 'heroicons_outline:sparkles',
            title: '“Buy the Rumour, Sell the News”',
            text: 'Some dates are known in advance: ETF decisions, upgrade launches, halvings. Traders take their position before them, and their profit on the announcement.',
          },
          {
            icon: 'feather:clipboard',
            title: 'Momentum After Surprise News',
            text: 'Unexpected news can start a move that lasts for days. Algorithmic traders wait for the confirmation, enter, and ride the news cycle.',
          },
          {
            icon: 'feather:trending-up',
            title: 'Sentiment Trend Following',
            text: 'One good headline is noise, a stream of them is a trend. When it moves the Fear & Greed Index from Fear to Greed, trend followers hold on for longer.',
          },
        ],
      },
    ],
    closing: {
      heading: 'Automate Your Response to Bullish Catalysts',
      lead: 'Zentaro’s AI agents act on sentiment and news by themselves. They buy when the signals agree, and secure gains before the mood turns.',
    },
  };
}
