/*
 * Provides the texts of a page on how much of an asset changed hands within a day and how to read
 * that next to its price. The class only stores the content and passes it through its template to
 * InsightPageComponent, which receives the sections, cards and closing call as one value. Nothing
 * here reads live volume, so the statements must hold without current numbers. Visitors arrive
 * through the volume-24h route of LandingInsightsModule.
 */
import { Component } from '@angular/core';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/**
 * The template consists of a single element, so layout changes belong in InsightPageComponent and
 * wording changes belong in this class. Putting markup here would make this page drift apart from
 * the other insight pages, which use the same one-line template. The component declares no inputs,
 * which lets the router create it without passing it anything.
 */
@Component({
  selector: 'landing-volume-24h',
  imports: [InsightPageComponent],
  template: '<insight-page [insight]="insight" />',
})
export class LandingVolume24hComponent {
  /**
   * The first panel crosses two volume levels with two price directions, giving four cases: high
   * or low volume on a rally, and high or low volume on a drop. Keep the four together, since the
   * sentence above them ends in a colon and leads into the list. The breakout card measures
   * against the asset's own average: with 10 million dollars on a usual day, 2–3 times means 20 to
   * 30 million. The first section fills panels and the second fills cards, so InsightTexts accepts
   * a section with either one. The type annotation also makes the compiler reject a misspelled key
   * in this literal.
   */
  protected readonly insight: InsightTexts = {
    path: 'volume-24h',
    title: 'Crypto 24h Trading Volume Explained — What It Means & How Traders Use It | zentaro',
    description:
      '24-hour trading volume shows how much of an asset has changed hands in a single day. Learn what high and low volume signals, how to read volume alongside price, and how traders exploit volume shifts.',
    keywords:
      'crypto trading volume, 24h volume, bitcoin volume analysis, volume indicator cryptocurrency, volume price analysis, crypto market activity',
    preview: {
      title: 'Crypto 24h Trading Volume Explained | zentaro',
      description:
        '24-hour trading volume reveals market conviction. Discover what rising or falling volume signals and how traders use it to confirm trends or spot reversals.',
    },
    name: 'Volume (24h)',
    heading: '24-Hour Trading Volume',
    lead: 'The value of an asset that was traded on all exchanges over the last 24 hours. It shows whether a move in price is backed by conviction.',
    sections: [
      {
        eyebrow: 'The Basics',
        heading: 'What Does 24h Volume Tell You?',
        panels: [
          {
            icon: 'heroicons_outline:presentation-chart-line',
            heading: 'What It Measures',
            text: 'Every buy and sell of an asset over the past 24 hours, across all exchanges, added up in US dollars. It measures how much conviction there is in the market, and it only speaks together with the price:',
            points: [
              { text: '**High volume on a rally:** genuine buying; the trend is likely to continue' },
              { text: '**Low volume on a rally:** a weak move, and possibly a fake-out' },
              { text: '**High volume on a drop:** panic selling or distribution; be careful' },
              { text: '**Low volume on a drop:** ordinary consolidation, not a breakdown' },
            ],
          },
          {
            icon: 'feather:info',
            heading: 'Why It Matters',
            text: 'One large order can move a price. Volume needs many participants, so it is much harder to push.',
            points: [
              {
                text: '**Liquidity indicator:** with high volume you can get in and out with little slippage',
              },
              { text: '**Trend health:** an uptrend that lasts needs rising volume' },
              {
                text: '**Manipulation filter:** a sudden spike on an obscure token often means pump-and-dump',
              },
              {
                text: '**Breakout confirmation:** a break of resistance only counts when volume expands with it',
              },
            ],
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'How Traders Use 24h Volume',
        cards: [
          {
            icon: 'feather:check-circle',
            title: 'Confirming Breakouts',
            text: 'A breakout above resistance on 2–3 times the average daily volume is a signal of high conviction. Without volume it is a false break, and professionals trade against it.',
          },
          {
            icon: 'feather:alert-triangle',
            title: 'Spotting Divergences',
            text: 'The price makes new highs while volume falls: fewer and fewer buyers carry the trend. It may be close to exhaustion.',
          },
          {
            icon: 'feather:clipboard',
            title: 'Screening Opportunities',
            text: 'Algorithmic traders scan for assets whose 24-hour volume has jumped well above its rolling average. The pattern often comes before large moves, and many momentum strategies build on it.',
          },
        ],
      },
    ],
    closing: {
      heading: 'Volume-Based Strategies, Fully Automated',
      lead: 'Our AI agents track volume spikes in real time and trigger entries and exits automatically.',
    },
  };
}
