/*
 * Draws the parts as a ring and lists them below with their colour, value and share. The ring and
 * the list read the same parts, while the total serves only for the shares.
 */
import { Component, computed, input } from '@angular/core';
import { percent } from '../../core/figures';
import { ChartComponent } from '../../kit/chart/chart.component';
import { ringChart, type RingPart } from './ring-chart';

/** How trades or days ended, as a ring with the figures below it. */
@Component({
  selector: 'outcome-ring',
  imports: [ChartComponent],
  template: `
    <h3 class="heading">{{ heading() }}</h3>
    <kit-chart class="mx-auto size-36" [label]="heading()" [options]="options()" />
    <ul class="mt-4 flex flex-col gap-1">
      @for (part of parts(); track $index) {
        <li class="flex items-center gap-2">
          <span class="dot size-2" [style.color]="'var(--' + part.colour + ')'"></span>
          <span class="min-w-0 grow truncate">{{ part.name }}</span>
          <span class="font-medium">{{ part.value }}</span>
          <span class="w-12 text-end text-secondary">{{ shareOf(part) }}</span>
        </li>
      }
    </ul>
  `,
  host: { class: 'card block p-4' },
})
export class OutcomeRingComponent {
  readonly heading = input.required<string>();
  /**
   * A colour is the name of a CSS variable without its leading dashes. Rows are tracked by
   * position, so two parts may have the same name.
   */
  readonly parts = input.required<RingPart[]>();
  /** All of them, of which each part is a share. */
  readonly total = input<number>();
  readonly unit = input('trades');

  protected readonly options = computed(() => ringChart(this.parts(), this.unit()));

  protected shareOf({ value }: RingPart): string {
    const total = this.total();
    // A part of 12 in a total of 48 gives 100 * 12 / 48 = 25. A total that is missing or 0 passes
    // undefined on instead of dividing by it.
    return percent(total ? (100 * value) / total : undefined, 0);
  }
}
