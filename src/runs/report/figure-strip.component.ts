import { Component, input } from '@angular/core';

/** Small figures side by side, each above its name. How many stand in a row, its place says. */
@Component({
  selector: 'dl[figureStrip]',
  template: `
    @for (figure of figureStrip(); track figure.label) {
      <div class="flex flex-col-reverse p-4">
        <dt class="truncate text-xs text-secondary">{{ figure.label }}</dt>
        <dd [class]="(large() ? 'text-2xl' : 'truncate text-base') + ' font-medium ' + (figure.tone ?? '')">
          {{ figure.value }}
        </dd>
      </div>
    }
  `,
  host: { class: 'ruled' },
})
export class FigureStripComponent {
  readonly figureStrip = input.required<{ label: string; value: string | number; tone?: string }[]>();
  readonly large = input(true);
}
