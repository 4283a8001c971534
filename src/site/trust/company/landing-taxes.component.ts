/*
 * Draws the tax page from an inline template and describes it in the document's head. The template
 * feeds two fixed card lists, reports and sovereignty, to the card parts and leads to the sign-up
 * page from both its first and its last section. The constructor writes the page title, the
 * description and the social preview tags once for each instance. No data is requested, so the
 * page is complete as soon as it is created.
 */
import { Component, inject } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import type { SiteCard } from '../../page/site-cards.component';
import { SITE_PARTS } from '../../page/site-parts';

/** What the platform does for traders who file their taxes. */
@Component({
  selector: 'landing-taxes',
  imports: [SITE_PARTS],
  template: `
    <site-page>
      <site-section
        hero
        eyebrow="Tax Compliance & Optimization"
        heading="Complete Tax Solution — Built In"
        lead="Gather all your trading activity, produce compliant reports and use the tax optimisation strategies of the wealthy, without signing up for expensive outside tools."
        [actions]="[{ title: 'Get Started →', link: '/sign-up' }]"
      />
      <site-section
        [level]="2"
        heading="Tax Compliance Without the Hassle"
        lead="We handle the complexity so you don't have to pay for yet another expensive tool."
      >
        <site-cards filled [cards]="reports" />
      </site-section>
      <site-section
        class="relative isolate mb-12 before:absolute before:inset-y-0 before:left-1/2 before:-z-10 before:w-screen before:-translate-x-1/2 before:border-y before:bg-frame sm:mb-0"
        [level]="2"
        heading="Freedom Through Financial Sovereignty"
        lead="We believe in freedom, in decentralisation and in your right to keep what you earn. That includes paying less tax, legally. Tax optimisation used to be reserved for the very wealthy; we make it available to everyone who is active in crypto."
      >
        <site-cards filled [cards]="sovereignty" [columns]="2" />
      </site-section>
      <section
        class="flex flex-wrap items-center justify-center gap-x-8 pt-4 pb-12 text-center sm:pt-12 sm:pb-20"
      >
        <h2 class="mt-8 text-3xl font-semibold tracking-tight">
          Ready to take control of your crypto taxes?
        </h2>
        <site-actions [actions]="[{ title: 'Get Started', link: '/sign-up' }]" />
      </section>
    </site-page>
  `,
})
export class LandingTaxesComponent {
  /**
   * The texts promise definite behaviour: trades of bots are gathered automatically, while trades
   * made by hand outside the platform are imported and listed apart from the sums. Keep this
   * wording in step with what the tax reports do.
   */
  protected readonly reports: SiteCard[] = [
    {
      icon: 'heroicons_outline:arrows-right-left',
      title: 'All Exchanges in One Place',
      text: 'The trades of your bots are gathered automatically, on every connected exchange. Those that you made by hand outside the platform can be imported, and are listed apart from the sums.',
    },
    {
      icon: 'heroicons_outline:document-chart-bar',
      title: 'Out-of-the-Box Reports',
      text: 'Get tax reports on the trades of your bots at once: capital gains, realised and unrealised results, acquisition costs and more. No manual spreadsheets.',
    },
    {
      icon: 'heroicons_outline:calendar-days',
      title: 'Year-over-Year Visibility',
      text: 'Filter by tax year, review past transactions, and head into the filing season with an audit trail of all that your bots have traded.',
    },
  ];
  /**
   * The template passes 2 as the number of columns for these four cards, whereas the reports above
   * leave it at the default. Look at that number again when cards are added or removed.
   */
  protected readonly sovereignty: SiteCard[] = [
    {
      icon: 'heroicons_outline:globe-alt',
      title: 'Crypto-Friendly Jurisdictions',
      text: 'Some countries favour crypto investors, with no capital gains tax or with territorial tax systems. Specialists show you how international residency lets you keep more of your gains.',
    },
    {
      icon: 'heroicons_outline:building-library',
      title: 'International Structures',
      text: 'Protect your capital with the legal structures in which the wealthy hold their assets: offshore companies, trusts, foundations and international banking.',
    },
    {
      icon: 'heroicons_outline:shield-check',
      title: 'Defend Your Capital',
      text: 'Strategies across several jurisdictions, banking privacy and asset protection defend you against excessive taxation and instability.',
    },
    {
      icon: 'heroicons_outline:user-group',
      title: 'Specialized Consultation Team',
      text: 'A worldwide network of specialists designs a personal strategy around your citizenship, your residency and your goals.',
    },
  ];

  /**
   * The services are needed only while the constructor runs, so they are not kept in fields. A
   * call to inject works here because a constructor is an injection context; moved to a later
   * callback, it would throw.
   */
  constructor() {
    // Held in a constant because the browser title and the og:title tag must show the same words.
    const title = 'Tax Reporting & Optimization | Zentaro';
    const meta = inject(Meta);
    inject(Title).setTitle(title);
    // An existing tag with the same name attribute is overwritten, and one is created only if
    // there is none. The head therefore doesn't collect a second description when the visitor
    // comes from another page.
    meta.updateTag({
      name: 'description',
      content:
        'Complete crypto tax reporting and optimisation. Gather all your exchanges, comply with the rules, and use the strategies of the wealthy to reduce your tax burden legally.',
    });
    // Open Graph tags are identified by property instead of name, and updateTag uses that
    // attribute to find the tag to replace.
    meta.updateTag({ property: 'og:title', content: title });
    // A shorter text than the description above, written separately for link previews. A change to
    // one doesn't reach the other.
    meta.updateTag({
      property: 'og:description',
      content: 'Tax compliance and optimisation tools are built in. No expensive outside tools needed.',
    });
  }
}
