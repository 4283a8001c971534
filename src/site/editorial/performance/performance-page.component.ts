import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { SiteCard } from '../../page/site-cards.component';
import type { SiteFigure } from '../../page/site-figures.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, headOfTexts, type PageTexts } from '../../seo/describe-page';
import { SUITE, type SuitePath } from './suite';

export interface MetricTexts extends PageTexts {
  path: SuitePath;
  heading: string;
  lead: string;
  target?: { value: string; unit?: string };
  /** Stands in place of the target where no single figure would be fair. */
  invitation?: string;
  formula: {
    question: string;
    text: string;
    symbols: [symbol: string, meaning: string][];
    /** Its strong words are the result. */
    note: string;
    /** Whether the note is an example that stands apart. */
    example?: true;
  };
  reason: { title: string; text: string; quote: string; by?: string; closing: string };
  /** How good a value is, from failing to exceptional, or what money grows to. */
  scale: { eyebrow?: string; heading: string; lead?: string } & ({ bands: Band[] } | { rates: GrowthRate[] });
  depth: { eyebrow?: string; heading: string; cards: SiteCard[] };
  platform: { texts: string[]; figures: SiteFigure[] };
}

export interface Band {
  range: string;
  label: string;
  text: string;
}

export interface GrowthRate {
  /** Per cent a year. */
  rate: number;
  caption: string;
}

const dollars = new Intl.NumberFormat('en-US', {
  style: 'currency',
  currency: 'USD',
  maximumFractionDigits: 0,
});

/** What a figure of performance means, how it is worked out, and which values are good. */
@Component({
  selector: 'performance-page',
  imports: [RouterLink, SITE_PARTS],
  templateUrl: './performance-page.component.html',
})
export class PerformancePageComponent {
  readonly metric = input.required<MetricTexts>();

  protected readonly suite = SUITE;
  protected readonly name = computed(() => SUITE[this.place()].name);
  protected readonly actions = computed(() => {
    const next = SUITE[this.place() + 1];
    const { path, name } = next ?? SUITE[0];
    return [
      { title: 'Start Tracking for Free →', link: '/sign-up' },
      { title: `${next ? 'Next' : 'Start Over'}: ${name}`, link: `/performance/${path}` },
    ];
  });
  protected readonly bands = computed(() => {
    const { scale } = this.metric();
    return 'bands' in scale ? scale.bands : [];
  });
  protected readonly growth = computed(() => {
    const { scale } = this.metric();
    return 'rates' in scale ? scale.rates.map(grown) : [];
  });

  private readonly place = computed(() => SUITE.findIndex(({ path }) => path === this.metric().path));

  constructor() {
    describePage(() => {
      const page = this.metric();
      const head = headOfTexts(page, `/performance/${page.path}`, { 'og:type': 'article' });
      return { ...head, trail: ['Performance', this.name()] };
    });
  }
}

/** What $10,000 becomes at a steady yearly rate. */
function grown({ rate, caption }: GrowthRate) {
  const rows = [1, 5, 10].map((years) => ({
    period: years === 1 ? '1 year' : `${years} years`,
    value: dollars.format(10_000 * (1 + rate / 100) ** years),
  }));
  return { label: `${rate}% CAGR`, rows, caption };
}
