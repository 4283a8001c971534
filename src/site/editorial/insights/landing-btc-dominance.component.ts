/*
 * Supplies the texts of the page on Bitcoin's market share and hands them to the shared insight
 * page, which does the drawing. The explanation comes first, as two panels that set rising against
 * falling dominance, and the trading advice follows as cards. No accent is set on the page or on a
 * section, so everything stays in the theme's own colours: neither direction is good or bad in
 * itself.
 */
import { Component } from '@angular/core';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/**
 * Pure wiring: the template holds one element and passes the field on by property binding. The
 * field is protected, which still lets this template read it but keeps other classes from doing
 * so.
 */
@Component({
  selector: 'landing-btc-dominance',
  imports: [InsightPageComponent],
  template: '<insight-page [insight]="insight" />',
})
export class LandingBtcDominanceComponent {
  /**
   * The path puts this page at /insights/btc-dominance, and the name ends its trail: Insights,
   * then BTC Dominance. The first section has panels and no cards, the second cards and no panels;
   * the insight page draws whichever is present. Three cards give three columns. The description
   * stands in double quotes because it contains a straight apostrophe; the other texts use the
   * curly one, which can't end a single-quoted string. A panel's points are objects with a text,
   * not bare strings, so a new point needs the same form.
   */
  protected readonly insight: InsightTexts = {
    path: 'btc-dominance',
    title: 'Bitcoin Dominance Explained — What It Tracks & How Traders Use It | zentaro',
    description:
      "Bitcoin dominance measures BTC's share of the total crypto market cap. Learn what rising and falling dominance signals about altcoin seasons, risk appetite, and how traders rotate capital.",
    keywords:
      'bitcoin dominance, BTC dominance chart, altcoin season indicator, crypto market dominance, bitcoin vs altcoins, altcoin season explained',
    preview: {
      title: 'Bitcoin Dominance Explained | zentaro',
      description:
        'Bitcoin dominance is a key macro signal for crypto traders. Discover how shifts in BTC dominance reveal altcoin opportunities and capital rotation.',
    },
    name: 'BTC Dominance',
    heading: 'Bitcoin Dominance (BTC.D)',
    lead: 'Bitcoin’s share of the total crypto market cap. No other signal shows as plainly whether capital is flowing into Bitcoin or rotating into altcoins.',
    sections: [
      {
        eyebrow: 'The Basics',
        heading: 'What Does BTC Dominance Track?',
        panels: [
          {
            icon: 'feather:star',
            heading: 'Rising Dominance',
            text: 'Bitcoin outperforms the altcoin market. It typically does so in times of fear, uncertainty and regulatory pressure, when traders sell their altcoins and take refuge in Bitcoin.',
            points: [
              { text: 'Altcoins are weak, or falling against their BTC pairs.' },
              { text: 'Institutions accumulate Bitcoin as a safe haven.' },
              {
                text: 'A bearish sign for portfolios full of altcoins: consider rotating into BTC or stablecoins.',
              },
            ],
          },
          {
            icon: 'feather:trending-down',
            heading: 'Falling Dominance — Altcoin Season',
            text: 'Capital rotates from Bitcoin into altcoins. Speculation runs high in an altcoin season, and small caps can return a lot and lose as much.',
            points: [
              { text: 'Altcoins outperform BTC: ETH/BTC and SOL/BTC are rising.' },
              { text: 'Retail buyers drive money into meme and narrative tokens.' },
              { text: 'The reward is higher, with far more volatility and deeper drawdowns.' },
            ],
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'How Traders Use BTC Dominance',
        cards: [
          {
            icon: 'feather:repeat',
            title: 'Capital Rotation Timing',
            text: 'Dominance peaks and turns down. For many traders that is the trigger to move profits from Bitcoin into Ethereum and selected altcoins, ahead of the late-cycle altcoin rally.',
          },
          {
            icon: 'feather:bar-chart-2',
            title: 'Market Cycle Positioning',
            text: 'Early in a bull cycle dominance rises, because Bitcoin leads. In the middle it levels off as Ethereum follows. Late in the cycle it collapses, when retail money pours into small caps.',
          },
          {
            icon: 'feather:shield',
            title: 'Risk-Off Signal',
            text: 'A sharp rise in dominance says risk-off, above all when the total market cap falls at the same time. Traders cut their speculative positions in favour of Bitcoin and stablecoins.',
          },
        ],
      },
    ],
    closing: {
      heading: 'Let AI Navigate the BTC Dominance Cycle',
      lead: 'Zentaro watches dominance live, and shifts your portfolio between Bitcoin, altcoins and stablecoins by itself.',
    },
  };
}
