/*
 * Shows a coloured badge with the title of a category, given its slug. Title and colour come from
 * two places: the title from the categories that the service last loaded, the colour from a fixed
 * table. It makes no request, so the badge stays away until the categories have been loaded
 * elsewhere, as the academy's route does.
 */
import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AcademyService } from './academy.service';

/**
 * Keyed by slug, like the categories. The class names are written out in full because Tailwind
 * finds them by searching the source; names put together at run time would get no styles.
 */
const COLOURS: Record<string, string> = {
  web: 'bg-info-soft text-info',
  android: 'bg-profit-soft text-profit',
  cloud: 'bg-[color-mix(in_srgb,var(--chart-6)_12%,transparent)] text-(--chart-6)',
  firebase: 'bg-warning-soft text-warning',
};

/** The category of a course, by its slug. */
@Component({
  selector: 'category-chip',
  template: `
    @if (category(); as shown) {
      <span class="badge" [class]="colours()">{{ shown.title }}</span>
    }
  `,
  host: { class: 'flex' },
})
export class CategoryChipComponent {
  /**
   * Is null before the first load, as the stream begins with it. The subscription ends together
   * with the component.
   */
  private readonly categories = toSignal(inject(AcademyService).categories$);

  readonly slug = input.required<string>();

  /**
   * Looked up again when the slug or the categories change. Without categories or without a match
   * it is undefined, and the template shows nothing.
   */
  protected readonly category = computed(() => this.categories()?.find(({ slug }) => slug === this.slug()));
  /**
   * A category whose slug is not in the table still gets its badge, just without colours.
   */
  protected readonly colours = computed(() => COLOURS[this.slug()]);
}
