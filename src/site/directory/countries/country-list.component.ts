/*
 * Lists the countries under their first letters, each with links to its three guides. The records
 * are cut down to slug and name, then sorted, given their links and grouped. Until the data
 * arrives or fails, a placeholder shows and there are no groups.
 */
import { Component, computed, inject } from '@angular/core';
import { injectSiteData, SiteData } from '../../data/site-data.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { COUNTRIES, type CountrySeo } from './country-seo';

/**
 * All that the list needs of a country; the guides' long texts are left out.
 */
type Country = Pick<CountrySeo, 'slug' | 'name'>;

/** All countries with their guides, by first letter. */
@Component({
  selector: 'country-list',
  imports: [SITE_PARTS],
  template: `
    <site-page>
      <site-section
        hero
        eyebrow="Global Coverage"
        heading="Crypto Trading by Country"
        lead="Find the best crypto trading bots, exchanges, and tax guides for your country."
      />
      @if (!data() && !failed()) {
        <site-to-come />
      }
      @for (group of groups(); track group.letter) {
        <section class="pb-10">
          <h2 class="text-2xl font-semibold text-primary">{{ group.letter }}</h2>
          <ul class="mt-4 grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
            @for (country of group.countries; track country.slug) {
              <li class="card p-5">
                <h3 class="text-base font-semibold">{{ country.name }}</h3>
                <site-links class="mt-2" [links]="country.links" />
              </li>
            }
          </ul>
        </section>
      }
    </site-page>
  `,
})
export class CountryListComponent {
  /**
   * Lets the placeholder go when reading fails, as `data` then stays without a value.
   */
  protected readonly failed = inject(SiteData).hasFailed(COUNTRIES);
  protected readonly data = injectSiteData<CountrySeo, Country[]>(COUNTRIES, (records) =>
    Object.values(records).map(({ slug, name }) => ({ slug, name })),
  );
  /**
   * Brazil, Austria and Belgium become the group A with Austria and the group B with Belgium, then
   * Brazil. No data gives no groups.
   */
  protected readonly groups = computed(() => {
    // `toSorted` makes a new array; sorting in place would change the value that the `data` signal
    // holds.
    const countries = (this.data() ?? [])
      .toSorted((a, b) => a.name.localeCompare(b.name))
      .map(({ slug, name }) => ({
        slug,
        name,
        letter: name.charAt(0).toUpperCase(),
        links: [
          { title: 'Best Bot', link: `/countries/${slug}/best-crypto-bot` },
          { title: 'Exchanges', link: `/countries/${slug}/best-crypto-exchanges` },
          { title: 'Tax Guide', link: `/countries/${slug}/crypto-tax` },
        ],
      }));
    // The set keeps each letter once, so `group.letter` can serve as the key that the template
    // tracks.
    const letters = [...new Set(countries.map(({ letter }) => letter))].sort();
    // Filtering keeps the order by name within a group. Only letters taken from the countries
    // occur, so no group is empty.
    return letters.map((letter) => ({
      letter,
      countries: countries.filter((country) => country.letter === letter),
    }));
  });

  constructor() {
    describePage({
      path: '/countries',
      title: 'Crypto Trading by Country — Best Bots, Exchanges & Tax Guides | Zentaro',
      description:
        'Find the best crypto trading bots, exchanges, and tax guides for your country. 200+ country-specific guides for automated cryptocurrency trading.',
      keywords: 'crypto trading by country, best crypto bot, crypto exchanges, crypto tax, automated trading',
      trail: ['Countries'],
    });
  }
}
