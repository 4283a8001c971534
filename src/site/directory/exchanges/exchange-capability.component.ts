/*
 * Renders the page of one capability at one exchange, with links to the others that the exchange
 * has. The record found by slug and the cap input meet in shown, which is defined only if the
 * record lists that capability; the template and describePage both draw from it. If the record is
 * there but lacks the capability, the callback of leaveFor gives the path of the exchange. An
 * address with an invented capability therefore gets no article that calls it supported.
 */
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { SitePageComponent } from '../../page/site-page.component';
import { leaveFor } from '../../leave-for';
import { describePage, plainPreviews } from '../../seo/describe-page';
import { CAPABILITY_TEXTS } from './capability-texts';
import { ENRICHED, humanizeCap, type ExchangeEnriched } from './exchange-records';

/** One thing that an exchange can do for a bot. */
@Component({
  selector: 'exchange-capability',
  imports: [MatButton, RouterLink, SitePageComponent],
  template: `
    <site-page>
      @if (shown(); as page) {
        <article class="py-12 text-base sm:py-20">
          <p class="text-sm text-secondary">
            <a class="hover:underline" [routerLink]="'/marketplaces/' + slug()">{{ page.exchangeName }}</a>
            &nbsp;/&nbsp; API Capabilities &nbsp;/&nbsp; {{ page.label }}
          </p>
          <h1 class="mt-4 text-4xl font-semibold tracking-tight sm:text-6xl">{{ page.label }}</h1>
          <p class="mt-5 max-w-3xl text-secondary sm:text-xl">{{ page.capDescription }}</p>
          @if (cap() === 'withdraw') {
            <p class="mt-3 max-w-3xl text-secondary">
              Bots never need it: leave the right to withdraw switched off in the API key that you give to
              zentaro.
            </p>
          }

          <dl class="mt-10 grid gap-4 sm:grid-cols-2">
            <div class="card p-5">
              <dt class="text-secondary">Exchange</dt>
              <dd class="mt-1 text-xl font-semibold">{{ page.exchangeName }}</dd>
            </div>
            <div class="card p-5">
              <dt class="text-secondary">Status</dt>
              <dd class="mt-1 text-xl font-semibold text-profit">✓ Supported</dd>
            </div>
          </dl>

          <h2 class="mt-12 text-2xl font-semibold">All API Capabilities on {{ page.exchangeName }}</h2>
          <ul class="mt-4 flex flex-wrap gap-2">
            @for (capability of page.allCapabilities; track capability.name) {
              <li>
                <a
                  class="block rounded-md border px-3 py-1.5 text-sm transition-colors hover:border-accent"
                  [class]="capability.name === cap() ? 'border-accent font-semibold ring-1 ring-accent' : ''"
                  [routerLink]="'/marketplaces/' + slug() + '/capabilities/' + capability.name"
                >
                  {{ capability.label }}
                </a>
              </li>
            }
          </ul>

          <section class="mt-12 card border-accent p-6 text-center sm:p-10">
            <h2 class="text-2xl font-semibold">Use {{ page.label }} in automated strategies</h2>
            <p class="mx-auto mt-3 max-w-2xl text-secondary">
              zentaro connects to {{ page.exchangeName }}'s API and uses capabilities like {{ page.label }} to
              execute AI-powered trading strategies 24/7. Build, backtest and deploy strategies using dozens
              of technical indicators — no code required.
            </p>
            <a class="mt-6" matButton="filled" routerLink="/home">Get Started</a>
          </section>
          <a class="mt-8 inline-block text-primary hover:underline" [routerLink]="'/marketplaces/' + slug()">
            ← Back to {{ page.exchangeName }}
          </a>
        </article>
      }
    </site-page>
  `,
})
export class ExchangeCapabilityComponent {
  /** From the address, as is the capability. */
  readonly slug = input.required<string>();
  /**
   * The raw name, such as "createOrder". It is compared letter for letter with the list in the
   * record, so case matters.
   */
  readonly cap = input.required<string>();

  /**
   * The whole article hangs on this record, as shown stays undefined without it. The detail page
   * reads the same set without these options, because it can do without the record.
   */
  private readonly exchange = injectSiteRecord<ExchangeEnriched>(ENRICHED, this.slug, {
    missing: '/marketplaces',
    leaveOnFailure: true,
  });
  /**
   * One check here covers both the template and the description. Undefined can mean that there is
   * no record or that the capability is not in it; the constructor tells the two apart by asking
   * for the exchange as well.
   */
  protected readonly shown = computed(() => {
    const exchange = this.exchange();
    // A record without a list of capabilities ends here too, since the optional chain gives
    // undefined. Past this line the list is known to exist, so the map below needs no fallback.
    if (!exchange?.capabilities?.includes(this.cap())) return undefined;
    // With || an empty name falls back to the slug as well, which ?? would not do.
    const exchangeName = exchange.name || this.slug();
    const label = humanizeCap(this.cap());
    // A capability without a text of its own gets a sentence built from its label, such as "Create
    // Order is a supported API capability on Kraken." The names in allCapabilities stay raw,
    // because the template builds links from them and compares them with cap to mark the current
    // one.
    return {
      exchangeName,
      label,
      capDescription:
        CAPABILITY_TEXTS.get(this.cap()) ?? `${label} is a supported API capability on ${exchangeName}.`,
      allCapabilities: exchange.capabilities.map((name) => ({ name, label: humanizeCap(name) })),
    };
  });

  constructor() {
    // The chain stops at a record that is not there yet, so the page is not left while it loads. A
    // path results only when the record exists and shown is still undefined.
    leaveFor(() => this.exchange() && !this.shown() && `/marketplaces/${this.slug()}`);
    describePage(() => {
      const shown = this.shown();
      if (!shown) return undefined;
      const { exchangeName, label, capDescription } = shown;
      // Kept in a constant because the same three texts are used twice: as the description itself
      // and as the input of plainPreviews.
      const page = {
        path: `/marketplaces/${this.slug()}/capabilities/${this.cap()}`,
        title: `${label} — ${exchangeName} API Capability | zentaro`,
        description: `${exchangeName} supports ${label}. ${capDescription} Available through zentaro's automated trading platform.`,
      };
      return {
        ...page,
        keywords: `${this.cap()}, ${label}, ${exchangeName}, ${exchangeName} API, ${exchangeName} automated trading, crypto trading bot, algorithmic trading, zentaro`,
        tags: { 'og:type': 'article', ...plainPreviews(page) },
      };
    });
  }
}
