import { Component, input } from '@angular/core';

/** A card with a heading, and an action at its end. */
@Component({
  selector: 'manage-panel',
  template: `
    <div class="flex min-h-12 flex-wrap items-center justify-between gap-2 px-4 py-2">
      <h3 class="text-base font-semibold">{{ heading() }}</h3>
      <ng-content select="[panelEnd]" />
    </div>
    <div class="border-t"><ng-content /></div>
  `,
  host: { class: 'card block overflow-hidden', role: 'region', '[attr.aria-label]': 'heading()' },
})
export class PanelComponent {
  readonly heading = input.required<string>();
}
