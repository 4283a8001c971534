/*
 * Lays out the capital protection page in an inline template and describes it for search engines
 * and link previews when the component is created. The wording of the cards and panels comes from
 * the content module, while headings and leads stand in the template itself. Sections follow the
 * course of the argument, from single trades over the market and performance to AI oversight, and
 * then sum up the layers in four columns. That column count is bound in square brackets, so it
 * arrives as a number and not as a string.
 */
import { Component } from '@angular/core';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import * as texts from './protections-content';

/** How the platform guards a trader's capital, layer by layer. */
@Component({
  selector: 'landing-protections',
  imports: [SITE_PARTS],
  template: `
    <site-page glossaryLinks>
      <site-section
        hero
        eyebrow="Capital Protection"
        heading="Multi-Layer Defense"
        second="for Your Portfolio"
        lead="Trading safeguards, live market indicators, AI analysis and risk indexes of our own guard your capital before, during and after each trade."
      />
      <site-section eyebrow="Trade-Level Safeguards" heading="Built-In Risk Controls on Every Trade">
        <site-cards [cards]="texts.SAFEGUARDS" />
      </site-section>
      <site-section eyebrow="Market-Aware Defense" heading="Protections That Adapt to Market Conditions">
        <site-cards [cards]="texts.MARKET" />
      </site-section>
      <site-section eyebrow="Performance Analytics" heading="Risk-Adjusted Performance You Can Trust">
        <site-cards [cards]="texts.PERFORMANCE" />
      </site-section>
      <site-section eyebrow="AI-Powered Oversight" heading="Copilot Account Snapshot Assessment">
        <site-panels [panels]="texts.OVERSIGHT" />
      </site-section>
      <site-section
        eyebrow="Defense in Depth"
        heading="Layers of Protection Working Together"
        lead="No single mechanism is enough. That is why several independent layers back each other up."
      >
        <site-cards [columns]="4" [cards]="texts.LAYERS" />
      </site-section>
      <site-section
        [level]="2"
        heading="Trade With Confidence"
        lead="Start protecting your capital today."
        [actions]="[
          { title: 'Get Started Free', link: '/sign-up' },
          { title: 'Learn About Copilot', link: '/revedi-dozodiz' },
        ]"
      />
    </site-page>
  `,
})
export class LandingProtectionsComponent {
  /**
   * Angular templates see members of the class, not imports, so the namespace needs this field
   * before the template can read texts.SAFEGUARDS and the rest. Protected access is enough for a
   * template.
   */
  protected readonly texts = texts;

  constructor() {
    // Shared by the page title and og:title, which therefore stay identical; the two descriptions
    // are written separately and need editing one by one.
    const title = 'Capital Protections | Multi-Layer Defense for Your Portfolio | zentaro';
    // The path is a literal that nothing here ties to the router, so it has to be changed by hand
    // if the page moves to another URL.
    describePage({
      path: '/protections',
      title,
      description:
        'zentaro guards your capital with stop-losses, trailing stops, automated safeguards, sentiment filters, Sharpe-ratio monitoring, copilot assessments and risk indexes.',
      keywords:
        'capital protection, stop loss, trailing stop, crypto risk management, sharpe ratio, algorithmic trading protections, automated safeguards, AI copilot, portfolio protection, risk indexes',
      tags: {
        'og:title': title,
        'og:description':
          'Stop-losses, trailing stops, sentiment filters, Sharpe-ratio monitoring, copilot snapshots and risk indexes work together to guard your capital.',
      },
      trail: ['Protections'],
    });
  }
}
