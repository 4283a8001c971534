/*
 * Supplies the texts of the page on bad news and leaves all layout to the shared insight page. The
 * component has no logic and takes no inputs: its one field goes through the template into the
 * insight input, and from there into the page and its head. The hero and the first group of cards
 * take the loss colour, while the second group keeps the theme's own, which sets the dangers apart
 * from the advice.
 */
import { Component } from '@angular/core';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/**
 * The square brackets bind the field itself; without them the insight page would get the word
 * insight as a string. Nothing is placed between the tags, so both content slots of the insight
 * page stay empty.
 */
@Component({
  selector: 'landing-bearish-news',
  imports: [InsightPageComponent],
  template: '<insight-page [insight]="insight" />',
})
export class LandingBearishNewsComponent {
  /**
   * The type annotation is needed: without it path and accent would widen to string and no longer
   * fit the insight page's input. No start is given, so the first button falls back to "Start for
   * Free →". The first section's six cards fill six columns, and adding or removing one would
   * switch it to three. The recovery figures follow from loss / (1 − loss): after a drawdown of
   * 70%, 30 of 100 remain, and 70 / 30 is a gain of 233%; after 78%, 22 remain, and 78 / 22 is
   * about 355%.
   */
  protected readonly insight: InsightTexts = {
    path: 'bearish-news',
    title: 'Bearish Crypto News — What It Is & How Traders Navigate Negative Sentiment | zentaro',
    description:
      'Bearish news triggers fear and sell pressure in crypto markets. Learn what constitutes bearish news, how prices typically react, and how sophisticated traders protect capital and find opportunity during downturns.',
    keywords:
      'bearish crypto news, negative crypto news, crypto market crash news, bitcoin bearish catalyst, trading crypto downturns, short selling crypto news',
    preview: {
      title: 'Bearish Crypto News Explained | zentaro',
      description:
        'Bearish news creates panic and opportunity. Discover what triggers negative crypto sentiment and how seasoned traders use downturns to their advantage.',
    },
    name: 'Bearish News',
    heading: 'Bearish Crypto News',
    lead: 'Bad news brings fear and sell-offs, and sometimes a long bear market. Recognise it early and know how you will respond, and you can protect your capital and spot the chance to buy.',
    accent: 'loss',
    sections: [
      {
        eyebrow: 'Catalysts',
        heading: 'Types of Bearish News That Move Markets',
        accent: 'loss',
        cards: [
          {
            icon: 'feather:slash',
            title: 'Regulatory Bans & Crackdowns',
            text: 'A large market bans trading, mining or exchanges. China did so repeatedly, and corrections of 40 to 60 per cent followed.',
          },
          {
            icon: 'feather:alert-triangle',
            title: 'Exchange Hacks & Collapses',
            text: 'Insolvencies, hacks and DeFi exploits take customers’ money and everybody’s trust with them. The collapse of FTX in 2022 is the best-known case.',
          },
          {
            icon: 'feather:info',
            title: 'Stablecoin De-Pegging',
            text: 'A stablecoin loses its peg to the dollar, and whoever relied on it has to sell something else. UST did in May 2022, and took LUNA down with it.',
          },
          {
            icon: 'feather:bar-chart-2',
            title: 'Macro Economic Headwinds',
            text: 'When rates rise, money tightens or a recession looms, investors sell their riskiest assets first. The rate hikes of 2022 weighed on the whole market.',
          },
          {
            icon: 'feather:file-text',
            title: 'High-Profile Security Breaches',
            text: 'A drained protocol shakes confidence far beyond its own users. The hacks of Ronin Network and Poly Network are examples.',
          },
          {
            icon: 'feather:users',
            title: 'Whale & Insider Selling',
            text: 'Large transfers to exchanges, token unlocks and the liquidation of a fund are early signs that somebody is about to sell a lot.',
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'How Traders Navigate Bearish News',
        cards: [
          {
            icon: 'feather:shield',
            title: 'Capital Preservation First',
            text: 'Cut losses fast, and move into stablecoins. The way back is longer than the way down: after a drawdown of 70% you need a gain of 233%, after a loss of 78% more than 350%.',
          },
          {
            icon: 'feather:trending-down',
            title: 'Short Selling the Panic',
            text: 'Experienced traders open short positions or buy inverse instruments at resistance. They close them as the Fear & Greed Index nears Extreme Fear.',
          },
          {
            icon: 'feather:shopping-cart',
            title: 'Accumulation at Extreme Fear',
            text: 'When fear is at its greatest and the news doesn’t touch the technology itself, patient traders buy quality assets, step by step.',
          },
        ],
      },
    ],
    closing: {
      heading: 'Protect Capital & Find Opportunity in Any Market',
      lead: 'Zentaro watches sentiment, news and market conditions without pause. It cuts your exposure when the news is bad, and prepares for the recovery.',
    },
  };
}
