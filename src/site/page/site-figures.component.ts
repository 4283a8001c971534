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
        <div class="flex flex-col-reverse p-6 text-center">
          <dt class="mt-1 text-secondary">{{ figure.label }}</dt>
          <dd class="text-4xl font-medium text-primary">{{ figure.value }}</dd>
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

  protected readonly columns = computed(() => {
    if (this.square()) return 'grid-cols-2';
    return (
      { 2: 'sm:grid-cols-2', 3: 'sm:grid-cols-3' }[this.figures().length] ?? 'grid-cols-2 md:grid-cols-4'
    );
  });
}
