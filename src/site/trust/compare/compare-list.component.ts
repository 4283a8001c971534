/*
 * Lists the competitors as cards that link to their comparison pages. The records come from the
 * same shared source as the detail page, so going from here to a competitor needs no second read.
 * While they are being read a placeholder shows; after a failure it disappears and only the
 * heading section and an empty list remain.
 */
import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SiteData } from '../../data/site-data.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { COMPARISONS } from './competitor-comparison';
import { injectComparisons } from './competitor-comparisons.service';

/** All competitors that we are compared with. */
@Component({
  selector: 'compare-list',
  imports: [RouterLink, SITE_PARTS],
  template: `
    <site-page>
      <site-section
        hero
        eyebrow="Comparisons"
        heading="Zentaro vs Competitors"
        lead="See why traders choose Zentaro over other crypto trading bots."
      />
      @if (!comparisons() && !failed()) {
        <site-to-come />
      }
      <ul class="grid gap-4 pb-16 sm:grid-cols-2 sm:pb-24 lg:grid-cols-3">
        @for (competitor of competitors(); track competitor.competitorSlug) {
          <li>
            <a
              class="block h-full card p-6 transition-colors hover:border-accent"
              [routerLink]="'/compare/' + competitor.competitorSlug"
            >
              <h2 class="text-xl font-semibold">Zentaro vs {{ competitor.competitorName }}</h2>
              <p class="mt-2 text-secondary">{{ competitor.metaDescription }}</p>
            </a>
          </li>
        }
      </ul>
    </site-page>
  `,
})
export class CompareListComponent {
  /**
   * Called without an address, so there is no change of address that would start another read
   * after a failure.
   */
  protected readonly comparisons = injectComparisons();
  /**
   * Must name the same data file that the comparisons are read from, or the placeholder would not
   * react to its failure.
   */
  protected readonly failed = inject(SiteData).hasFailed(COMPARISONS);
  /**
   * Sorted by name for display, unlike the sibling links, which keep the file's order.
   * Object.values builds a new array, so sorting in place leaves the shared records untouched.
   */
  protected readonly competitors = computed(() =>
    Object.values(this.comparisons() ?? {}).sort((a, b) => a.competitorName.localeCompare(b.competitorName)),
  );

  /**
   * The description is fixed text and doesn't wait for the records.
   */
  constructor() {
    describePage({
      path: '/compare',
      title: 'Zentaro vs Competitors — Trading Bot Comparisons | Zentaro',
      description:
        'How does Zentaro compare with other crypto trading bots? See feature comparisons side by side with Pionex, 3Commas, Cryptohopper and more.',
      keywords: 'crypto bot comparison, trading bot alternative, Zentaro vs',
      trail: ['Compare'],
    });
  }
}
