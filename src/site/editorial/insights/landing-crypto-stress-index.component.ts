/*
 * Supplies the data of the stress index page: a scale of five bands, three notes on what the index
 * is and isn't, and the texts for the shared insight page. The bands and notes are fields of their
 * own because the insight texts have no place for them. The template is a separate HTML file, and
 * the component imports the general site parts next to the insight page so that it can use both.
 * No score is computed or looked up here; all of it is text for display.
 */
import { Component } from '@angular/core';
import type { SiteIconName } from '../../page/site-icons';
import { SITE_PARTS } from '../../page/site-parts';
import { InsightPageComponent, type InsightTexts } from './insight-page.component';

/** The product's own index: its scale, its pillars, and what it can't do. */
@Component({
  selector: 'landing-crypto-stress-index',
  imports: [InsightPageComponent, SITE_PARTS],
  templateUrl: './landing-crypto-stress-index.component.html',
})
export class LandingCryptoStressIndexComponent {
  /**
   * The bands run from low to high without gap or overlap for whole numbers: each starts one above
   * the end of the one before, so 45 is Elevated and 46 is Stressed. Move one limit and its
   * neighbour has to move too. The range is a string for display, not a pair of numbers to compare
   * with. Colours are fixed hex values and don't follow the theme.
   */
  protected readonly bands = [
    { name: 'Calm', range: '1 – 20', color: '#22c55e', text: 'Normal conditions, healthy liquidity' },
    {
      name: 'Elevated',
      range: '21 – 45',
      color: '#eab308',
      text: 'Early stress: tighten your risk controls',
    },
    { name: 'Stressed', range: '46 – 65', color: '#f97316', text: 'Liquidity thins, volatility clusters' },
    { name: 'Severe', range: '66 – 85', color: '#ef4444', text: 'A strong warning of a major turn' },
    {
      name: 'Extreme',
      range: '86 – 100',
      color: '#be123c',
      text: 'Pre-black-swan territory: maximum defence',
    },
  ];

  /**
   * The type is spelled out because of the icon: inferred from the literals, it would widen to
   * string and no longer count as a SiteIconName. It also lets the compiler reject a misspelled
   * icon. The bands above hold nothing but free strings and can do without.
   */
  protected readonly limits: { icon: SiteIconName; title: string; text: string }[] = [
    {
      icon: 'feather:alert-triangle',
      title: 'Not a Price Predictor',
      text: 'It measures fragility, not direction. A high score does not guarantee a fall.',
    },
    {
      icon: 'feather:trending-up',
      title: 'Leading, Not Lagging',
      text: 'Fragility builds up before the price reacts.',
    },
    {
      icon: 'feather:lock',
      title: 'Exclusive Signal',
      text: 'The index is our own. We built it, and we maintain it.',
    },
  ];

  /**
   * There is no closing, so the insight page skips its last block, and start relabels the hero's
   * first button as "Unlock Access →". Without an accent, hero and cards keep the theme's colours.
   * The first section's heading and lead both speak of three pillars, so they have to change if a
   * card is added or removed; each section has three cards and thus three columns. Only the first
   * section has a lead of its own.
   */
  protected readonly insight: InsightTexts = {
    path: 'crypto-stress-index',
    title: 'Crypto Stress Index — Proprietary Early-Warning Signal for Market Turning Points | zentaro',
    description:
      'The zentaro Crypto Stress Index is a proprietary, multi-signal algorithm that detects rising systemic stress in crypto markets before major reversals and black-swan events occur.',
    keywords:
      'crypto stress index, crypto market stress, black swan crypto, crypto early warning, market turning point indicator, crypto systemic risk, crypto volatility signal',
    preview: {
      title: 'Crypto Stress Index — Proprietary Market Early-Warning | zentaro',
      description:
        'Detect crypto market stress before it erupts. Our proprietary Crypto Stress Index aggregates liquidity, derivatives, and volatility signals into a single actionable score.',
    },
    name: 'Crypto Stress Index',
    heading: 'Crypto Stress Index',
    lead: 'Our own algorithm detects rising systemic stress across crypto markets, and warns you before major reversals and black-swan events.',
    start: 'Unlock Access →',
    sections: [
      {
        eyebrow: 'Signal Architecture',
        heading: 'Three Pillars. One Score.',
        lead: 'Each pillar is computed on its own, then all are fused. The index only escalates when the three of them agree.',
        cards: [
          {
            icon: 'feather:box',
            title: 'Liquidity Stress',
            text: 'Watches order-book depth, its imbalance, and bid-ask spreads. It fires first, when liquidity drains away before prices move.',
          },
          {
            icon: 'feather:trending-down',
            title: 'Derivatives Pressure',
            text: 'Watches funding rates, changes in open interest, and liquidations. It detects a futures market that is ready to cascade.',
          },
          {
            icon: 'feather:zap',
            title: 'Volatility Regime',
            text: 'Watches the z-scores of returns, ratios of realised volatility, and surges in the correlation between assets. It catches contagion as it starts.',
          },
        ],
      },
      {
        eyebrow: 'Trading Edge',
        heading: 'Why the Crypto Stress Index Matters',
        cards: [
          {
            icon: 'feather:bell',
            title: 'Early-Warning Before Price Moves',
            text: 'Most indicators lag. This one leads, by hours or days before a significant move.',
          },
          {
            icon: 'feather:check-circle',
            title: 'Bot Risk Gating',
            text: 'Zentaro builds the index into strategy logic. When stress spikes, bots widen their stops, scale down their positions or pause their entries.',
          },
          {
            icon: 'feather:calendar',
            title: 'Regime-Aware Trading',
            text: 'Run aggressive strategies while the market is calm, and defensive ones as stress builds up.',
          },
        ],
      },
    ],
  };
}
