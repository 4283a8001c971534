/*
 * Supplies the fixed texts of a page about a crypto sentiment score that runs from 0 to 100. Data
 * flows one way: the class builds a single object, its one-line template binds that object to the
 * insight input, and InsightPageComponent takes over from there. The scores, bands and weights are
 * prose inside strings, so nothing in this class calculates or fetches a reading.
 * LandingInsightsModule routes to the class under the same slug that the object carries as its
 * path.
 */
import { Component } from '@angular/core';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/**
 * The imports list is what makes the insight-page tag known to this template; without it the
 * Angular compiler rejects the element and its insight binding. InsightTexts is imported as a type
 * and vanishes from the emitted JavaScript, while InsightPageComponent is needed at run time. The
 * router finds this component through the class reference in the route table, so the selector
 * plays no part in navigation.
 */
@Component({
  selector: 'landing-fear-and-greed-index',
  imports: [InsightPageComponent],
  template: '<insight-page [insight]="insight" />',
})
export class LandingFearAndGreedIndexComponent {
  /**
   * The five bands have to cover 0 to 100 without gap or overlap: 24 is the last Extreme Fear
   * reading, 25 the first Fear, 50 stands alone, 51 opens Greed and 75 Extreme Greed. The six
   * source weights have to add up to 100: 25 + 25 + 15 + 15 + 10 + 10. Move one bound or weight
   * and a neighbour must follow. The cards use stricter marks, 20 and 80, so a reading of 22 is
   * Extreme Fear on the scale but not yet a contrarian's buying zone. The scale's points carry a
   * color, the sources' points do not, so color is optional.
   */
  protected readonly insight: InsightTexts = {
    path: 'fear-and-greed-index',
    title: 'Crypto Fear & Greed Index Explained — What It Tracks & How Traders Use It | zentaro',
    description:
      'The Crypto Fear & Greed Index measures market sentiment on a 0–100 scale. Learn what it tracks, how it is calculated, and how smart traders use extreme readings to time entries and exits.',
    keywords:
      'crypto fear and greed index, bitcoin fear greed, market sentiment indicator, crypto sentiment analysis, when to buy bitcoin, trading market sentiment',
    preview: {
      title: 'Crypto Fear & Greed Index Explained | zentaro',
      description:
        'The Crypto Fear & Greed Index measures market sentiment on a 0–100 scale. Discover what drives the score and how top traders use it to gain an edge.',
    },
    name: 'Fear & Greed Index',
    heading: 'Crypto Fear & Greed Index',
    lead: 'The mood of the market in a single number from 0 to 100, from extreme fear to extreme greed. What counts is what you do with it.',
    sections: [
      {
        eyebrow: 'The Basics',
        heading: 'What Is the Fear & Greed Index?',
        panels: [
          {
            icon: 'feather:bar-chart-2',
            heading: 'The Scale',
            text: 'The index runs from 0, Extreme Fear, to 100, Extreme Greed. At the low end panic rules and sellers are in control. At the high end there is euphoria, and buyers have overextended themselves.',
            points: [
              { text: '**0–24 — Extreme Fear:** panic; historically a time to buy', color: '#ef4444' },
              { text: '**25–49 — Fear:** caution, and steady selling pressure', color: '#f97316' },
              { text: '**50 — Neutral:** balance, with no edge either way', color: '#eab308' },
              { text: '**51–74 — Greed:** optimism is rising, and so is the risk', color: '#22c55e' },
              {
                text: '**75–100 — Extreme Greed:** euphoria, which has tended to come before corrections',
                color: '#059669',
              },
            ],
          },
          {
            icon: 'feather:settings',
            heading: 'How It Is Calculated',
            text: 'The score blends six sources, each with a weight of its own, and is updated daily.',
            points: [
              {
                text: '**Volatility (25%):** current volatility and maximum drawdowns against the averages of 30 and 90 days',
              },
              {
                text: '**Market Momentum & Volume (25%):** current volume and momentum against recent averages',
              },
              { text: '**Social Media (15%):** interaction rates on crypto hashtags on Twitter/X' },
              { text: '**Surveys (15%):** weekly sentiment polls across communities' },
              {
                text: '**Bitcoin Dominance (10%):** a rising share is read as fear, a falling one as greed for altcoins',
              },
              { text: '**Google Trends (10%):** how often people search for Bitcoin' },
            ],
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'How Traders Use the Fear & Greed Index',
        cards: [
          {
            icon: 'feather:trending-up',
            title: 'Contrarian Buying',
            text: 'Be greedy when others are fearful, says an old maxim. Contrarians start to buy when the index falls into Extreme Fear, below 20. Many of Bitcoin’s bottoms formed with the index between 10 and 20.',
          },
          {
            icon: 'feather:trending-down',
            title: 'Taking Profits at Greed',
            text: 'When Extreme Greed above 80 lasts for several days, traders trim their positions, tighten stop-losses and cut leverage. The reading doesn’t forecast a crash. It says that the risk of one has grown.',
          },
          {
            icon: 'feather:clipboard',
            title: 'Trend Confirmation',
            text: 'Algorithmic traders lay the index over their technical signals. A bullish crossover on the daily chart is worth more when sentiment moves from Fear to Greed at the same time.',
          },
        ],
      },
    ],
    closing: {
      heading: 'Let Zentaro Trade Market Sentiment For You',
      lead: 'Our AI agents watch the index around the clock and feed it into automated strategy logic.',
    },
  };
}
