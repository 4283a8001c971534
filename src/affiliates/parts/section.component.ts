/*
 * Lays out a heading, a text, an optional action, projected content and a grid of figures for the
 * affiliate tables. The lists handed in do not appear themselves: they decide the coverage note
 * and whether the figures are shown as failed.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FigureComponent } from '../../kit/state/figure.component';
import { AffiliatesService } from '../affiliates.service';
import { coverageOf, type Lists } from '../figures';

export interface Figure {
  /**
   * Serves as the key by which the template tracks figures, so it must be unique within a section.
   */
  label: string;
  value: string | number;
  /** Of the label, and of the value where that is said. */
  tone?: string;
  /**
   * Without it the tone colours the label alone; with it the value takes the same tone.
   */
  toned?: boolean;
}

/** The head of a section of the affiliate area, and its figures. */
@Component({
  selector: 'affiliates-section',
  imports: [FigureComponent],
  template: `
    <div class="flex flex-wrap items-start justify-between gap-3">
      <div>
        <h2 class="text-base font-semibold">{{ heading() }}</h2>
        <p class="text-secondary">{{ text() }}</p>
      </div>
      <ng-content select="[sectionAction]" />
    </div>
    <ng-content />
    @if (figures().length) {
      <dl class="ruled" [class]="figures().length === 3 ? 'sm:grid-cols-3' : 'grid-cols-2 sm:grid-cols-4'">
        @for (figure of figures(); track figure.label) {
          <div class="p-4">
            <dt class="text-xs font-medium uppercase" [class]="figure.tone ?? 'text-secondary'">
              {{ figure.label }}
            </dt>
            <dd class="mt-1 text-2xl font-medium" [class]="figure.toned ? figure.tone : ''">
              <kit-figure [failed]="isUnknown()">{{ figure.value }}</kit-figure>
            </dd>
          </div>
        }
      </dl>
    }
    @if (coverage()) {
      <p class="text-xs text-secondary">{{ coverage() }}</p>
    }
  `,
  host: { class: 'flex flex-col gap-4' },
})
export class SectionComponent {
  private readonly store = inject(AffiliatesService);

  readonly heading = input.required<string>();
  readonly text = input.required<string>();
  /**
   * An empty array leaves the grid out. Three figures share one row on wider screens, while other
   * counts use four columns.
   */
  readonly figures = input<readonly Figure[]>([]);
  /** What the section tells of. */
  readonly lists = input<Lists>({});

  protected readonly coverage = computed(() => coverageOf(this.lists()));
  /**
   * Passes on the names of the lists and not their contents, so { payouts: undefined } still asks
   * the store about payouts.
   */
  protected readonly isUnknown = computed(() =>
    this.store.isUnknown(...(Object.keys(this.lists()) as (keyof Lists)[])),
  );
}
