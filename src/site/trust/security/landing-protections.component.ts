import { Component } from '@angular/core';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { INDEXES, LAYERS, MARKET, PERFORMANCE, REVIEW, SAFEGUARDS } from './protections-content';

/** How the platform guards a trader's capital, layer by layer. */
@Component({
  selector: 'landing-protections',
  imports: [SITE_PARTS],
  template: `
    <site-page>
      <div glossaryLinks>
        <site-section
          hero
          eyebrow="Capital Protection"
          heading="Multi-Layer Defense"
          second="for Your Portfolio"
          lead="Trading safeguards, live market indicators, AI analysis and risk indexes of our own guard your capital before, during and after each trade."
        />
        <site-section eyebrow="Trade-Level Safeguards" heading="Built-In Risk Controls on Every Trade">
          <site-cards [cards]="safeguards" />
        </site-section>
        <site-section eyebrow="Market-Aware Defense" heading="Protections That Adapt to Market Conditions">
          <site-cards [cards]="market" />
        </site-section>
        <site-section eyebrow="Performance Analytics" heading="Risk-Adjusted Performance You Can Trust">
          <site-cards [cards]="performance" />
        </site-section>
        <site-section eyebrow="AI-Powered Oversight" heading="Copilot Account Snapshot Assessment">
          <div class="mt-10 grid gap-4 md:grid-cols-2">
            <site-panel
              icon="feather:eye"
              label="AI Copilot"
              heading="Intelligent Portfolio Review"
              text="The copilot takes regular snapshots of your account: positions, realised profit and loss, exposure and strategies. It assesses their risk with language models and quantitative analysis."
              [points]="review"
            />
            <site-panel
              icon="feather:compass"
              label="Proprietary"
              heading="Custom Risk Indexes"
              text="We develop indexes of our own for algorithmic crypto trading, which spot threats to the whole market early."
              [points]="indexes"
            />
          </div>
        </site-section>
        <site-section
          eyebrow="Defense in Depth"
          heading="Layers of Protection Working Together"
          lead="No single mechanism is enough. That is why several independent layers back each other up."
        >
          <site-cards [columns]="4" [cards]="layers" />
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
      </div>
    </site-page>
  `,
})
export class LandingProtectionsComponent {
  protected readonly safeguards = SAFEGUARDS;
  protected readonly market = MARKET;
  protected readonly performance = PERFORMANCE;
  protected readonly review = REVIEW;
  protected readonly indexes = INDEXES;
  protected readonly layers = LAYERS;

  constructor() {
    const title = 'Capital Protections | Multi-Layer Defense for Your Portfolio | zentaro';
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
