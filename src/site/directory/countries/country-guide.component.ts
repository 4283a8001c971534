/*
 * Draws one of three guides for one country. The slug picks the country's record and `guide` picks
 * an entry in a fixed table, which in turn names the part of the record that holds the guide's
 * texts. The page and the head for search engines are both put together from these two, so a new
 * guide needs a table entry, texts in the records and a route.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { COUNTRIES, type CountrySeo } from './country-seo';

/**
 * These words are the keys of the table and also the last part of the guides' addresses, so they
 * must match the routes.
 */
type GuidePath = 'best-crypto-bot' | 'best-crypto-exchanges' | 'crypto-tax';

interface Guide {
  label: string;
  /**
   * The field of the country's record with this guide's texts.
   */
  text: 'bestBot' | 'bestExchanges' | 'cryptoTax';
  /**
   * The wording that names a country is kept as functions, since the table is made once, before
   * any country is known.
   */
  keywords: (country: string) => string;
  /** The guide's short points. */
  points: { eyebrow: string; heading: (country: string) => string };
  closing: { heading: (country: string) => string; text: (country: string) => string };
}

/**
 * The type demands an entry for each guide. Their order here is the order of the links to the
 * other guides.
 */
const GUIDES: Record<GuidePath, Guide> = {
  'best-crypto-bot': {
    label: 'Best Crypto Bot',
    text: 'bestBot',
    keywords: (name) => `best crypto bot ${name}, automated trading ${name}, crypto trading bot`,
    points: { eyebrow: 'Why Zentaro', heading: () => 'Key Features' },
    closing: {
      heading: (name) => `Start Automated Trading in ${name}`,
      text: (name) => `Join traders from ${name} using Zentaro to automate their crypto strategy.`,
    },
  },
  'best-crypto-exchanges': {
    label: 'Best Crypto Exchanges',
    text: 'bestExchanges',
    keywords: (name) => `best crypto exchanges ${name}, cryptocurrency exchange ${name}`,
    points: { eyebrow: 'Why Use Zentaro', heading: (name) => `Features for Traders in ${name}` },
    closing: {
      heading: (name) => `Trade Smarter in ${name}`,
      text: () => 'Connect your favourite exchange and start automated trading with Zentaro.',
    },
  },
  'crypto-tax': {
    label: 'Crypto Tax Guide',
    text: 'cryptoTax',
    keywords: (name) => `crypto tax ${name}, cryptocurrency tax guide ${name}, crypto regulations`,
    points: { eyebrow: 'Key Information', heading: () => 'Tax Highlights' },
    closing: {
      heading: (name) => `Automate Your Crypto Trading in ${name}`,
      text: () => 'Use Zentaro to trade smarter — no coding required.',
    },
  },
};

/** One guide for one country: bots, exchanges or taxes. */
@Component({
  selector: 'country-guide',
  imports: [RouterLink, SITE_PARTS],
  templateUrl: './country-guide.component.html',
})
export class CountryGuideComponent {
  readonly slug = input.required<string>();
  readonly guide = input.required<GuidePath>();

  /**
   * The slug is read inside a function because the required input has no value yet while fields
   * are set.
   */
  private readonly country = injectSiteRecord<CountrySeo>(COUNTRIES, () => this.slug(), {
    missing: '/countries',
  });
  /** Each is drawn anew: links to terms cut up the texts of the one before. */
  protected readonly pages = computed(() => {
    // No record means an empty list, so nothing is drawn; otherwise the list has exactly one page.
    const country = this.country();
    if (!country) return [];
    const { label, text, points, closing } = GUIDES[this.guide()];
    const { name, slug, availableExchanges } = country;
    // One of three texts: the bot and exchange guides carry `features`, the tax guide
    // `highlights`. The cards below are made from whichever is there, so a fourth kind of text
    // needs one of these two fields. The links to other guides leave out the current one: on
    // 'crypto-tax' they lead to 'best-crypto-bot' and 'best-crypto-exchanges'.
    const texts = country[text];
    return [
      {
        name,
        texts,
        current: `${name} — ${label}`,
        points: { eyebrow: points.eyebrow, heading: points.heading(name) },
        cards: ('features' in texts ? texts.features : texts.highlights).map((title) => ({ title })),
        exchanges: availableExchanges.map((exchange) => ({
          title: exchange.name,
          link: `/marketplaces/${exchange.slug}`,
        })),
        closing: { heading: closing.heading(name), text: closing.text(name) },
        others: Object.entries(GUIDES)
          .filter(([path]) => path !== this.guide())
          .map(([path, other]) => ({ title: other.label, link: `/countries/${slug}/${path}` })),
      },
    ];
  });

  constructor() {
    describePage(() => {
      const country = this.country();
      // Without a record there is no title to give, so the head is left undefined.
      if (!country) return undefined;
      const { label, text, keywords } = GUIDES[this.guide()];
      // Title, description and questions come from the country's own text; only keywords and trail
      // are built from the table.
      const { title, metaDescription, faqItems } = country[text];
      return {
        path: `/countries/${this.slug()}/${this.guide()}`,
        title,
        description: metaDescription,
        keywords: keywords(country.name),
        trail: [{ name: 'Countries', path: '/countries' }, country.name, label],
        questions: faqItems,
      };
    });
  }
}
