/*
 * Lays out values and labels as a description list. The label comes first in the markup, as such a
 * list wants it, and a reversed column puts the value on top.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';

export interface SiteFigure {
  value: string;
  label: string;
}

/** A strip of large figures with a word below each. */
@Component({
  selector: 'site-figures',
  template: `
    <dl class="ruled" [class]="columns()">
      @for (figure of figures(); track figure.label) {
        <div class="flex flex-col-reverse p-4 text-center sm:p-6">
          <dt class="mt-1 text-secondary">{{ figure.label }}</dt>
          <dd class="font-medium text-primary" [class]="square() ? 'text-2xl sm:text-3xl' : 'text-4xl'">
            {{ figure.value }}
          </dd>
        </div>
      }
    </dl>
  `,
  host: { class: 'block' },
})
export class SiteFiguresComponent {
  readonly figures = input.required<SiteFigure[]>();
  /** Two by two, beside a text. */
  readonly square = input(false, { transform: booleanAttribute });

  /**
   * Two or three figures share one row from the sm width on. Other counts miss the table and fall
   * back: four stand two by two, then in one row from md. The square form wins over the count.
   */
  protected readonly columns = computed(() => {
    if (this.square()) return 'grid-cols-2';
    return (
      { 2: 'sm:grid-cols-2', 3: 'sm:grid-cols-3' }[this.figures().length] ?? 'grid-cols-2 md:grid-cols-4'
    );
  });
}
