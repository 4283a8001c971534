/*
 * Holds the wording of a page that explains how a coin's size is worked out and what it says about
 * risk. The component has no logic of its own: it passes one object to InsightPageComponent, which
 * the volume and sentiment pages also use, so a change to that shared page reaches them together.
 * The path in the object equals the segment under which LandingInsightsModule registers the class.
 * Prices and supplies in the text are fixed examples and don't follow the market.
 */
import { Component } from '@angular/core';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/**
 * The square brackets around insight make Angular evaluate the name as a class field; without them
 * the child would receive the literal word instead of the object. The field keeps the same
 * reference for the life of the component, so the input is set once and later change detection
 * passes find nothing new to hand down.
 */
@Component({
  selector: 'landing-market-cap',
  imports: [InsightPageComponent],
  template: '<insight-page [insight]="insight" />',
})
export class LandingMarketCapComponent {
  /**
   * The worked figure is price times circulating supply: 100,000 × 19.7 million = 1.97 trillion
   * dollars. Taking the maximum supply of 21 million instead gives a fully diluted value of 2.1
   * trillion, about 1.07 times as much, so little dilution is left in that example. The tiers meet
   * at 1 and 10 billion, and a new threshold has to be changed in both neighbouring points. The
   * preview description is in double quotes because it contains a straight apostrophe, which would
   * end a single-quoted string. Icons come from two sets, told apart by the prefix before the
   * colon, and both must be available to the page.
   */
  protected readonly insight: InsightTexts = {
    path: 'market-cap',
    title: 'Crypto Market Cap Explained — What It Tracks & How Traders Use It | zentaro',
    description:
      'Market capitalisation ranks cryptocurrencies by total value. Learn how market cap is calculated, what large-cap vs small-cap signals about risk and opportunity, and how traders use it in portfolio decisions.',
    keywords:
      'crypto market cap, cryptocurrency market capitalisation, bitcoin market cap, total crypto market cap, market cap vs price, crypto portfolio strategy',
    preview: {
      title: 'Crypto Market Cap Explained | zentaro',
      description:
        "Market capitalisation is the true measure of a cryptocurrency's size. Discover how it is calculated and how traders use it to assess risk and opportunity.",
    },
    name: 'Market Cap',
    heading: 'Cryptocurrency Market Cap',
    lead: 'The figure traders reach for first when they want to know how large, how mature and how risky a coin is.',
    sections: [
      {
        eyebrow: 'The Basics',
        heading: 'What Is Market Cap & How Is It Calculated?',
        panels: [
          {
            icon: 'heroicons_outline:calculator',
            heading: 'The Formula',
            text: 'Market cap is the current price times the circulating supply. With Bitcoin at $100,000 and 19.7 million coins in circulation, that makes $1.97 trillion.',
            points: [
              {
                text: '**Large Cap (>$10B):** Bitcoin, Ethereum; more stable prices and deep liquidity',
              },
              { text: '**Mid Cap ($1B–$10B):** established projects; higher risk and higher reward' },
              {
                text: '**Small Cap (<$1B):** early-stage projects; high volatility, with large gains or a total loss',
              },
            ],
          },
          {
            icon: 'feather:globe',
            heading: 'Total vs Circulating Supply',
            text: 'The fully diluted valuation (FDV) is the market cap at the maximum supply. If it is many times the circulating market cap, a lot of new tokens are still to come, and they will dilute yours.',
            points: [
              { text: '**Circulating Supply:** the tokens that can be traded now' },
              { text: '**Total Supply:** all tokens minted so far, locked and staked ones included' },
              { text: '**Max Supply:** the hard cap; 21 million for Bitcoin' },
              {
                text: '**FDV:** the current price times the maximum supply; a high ratio to market cap warns of dilution',
              },
            ],
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'How Traders Use Market Cap',
        cards: [
          {
            icon: 'heroicons_outline:scale',
            title: 'Risk-Tier Portfolio Allocation',
            text: 'Conservative traders hold 60–70% in large caps, and smaller amounts in mid and small caps. When the whole market sells off, the large caps steady the portfolio.',
          },
          {
            icon: 'feather:trending-up',
            title: 'Catching Undervalued Projects',
            text: 'Set the market cap against the fundamentals: developer activity, total value locked, revenue. A project that does as much as its rivals at a fraction of their size deserves a closer look.',
          },
          {
            icon: 'feather:repeat',
            title: 'Total Market Cap as Macro Signal',
            text: 'When the market cap of all coins together falls below its key moving averages, traders reduce their exposure. When it reclaims them, they read it as the start of a new bull cycle.',
          },
        ],
      },
    ],
    closing: {
      heading: 'Automate Your Market Cap Strategy',
      lead: 'Build automated strategies that adapt their allocation to market-cap tiers and to the state of the whole market.',
    },
  };
}
