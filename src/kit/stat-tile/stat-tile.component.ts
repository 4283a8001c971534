import { Component, input } from '@angular/core';
import { HintComponent } from '../tip/hint.component';

/** One figure in a list of them: its name, what it means, and the value inside. A control may stand in its corner. */
@Component({
  selector: 'div[statTile]',
  imports: [HintComponent],
  template: `
    <dt class="flex h-5 items-center gap-1 text-xs text-secondary">
      <span class="truncate">{{ label() }}</span>
      @if (hint()) {
        <kit-hint
          class="size-3.5 opacity-50 group-hover:opacity-100 focus-visible:opacity-100"
          [text]="hint()"
        />
      }
      <ng-content select="[corner]" />
    </dt>
    <dd
      class="mt-1 font-medium wrap-break-word"
      [class]="large() ? 'text-[min(1.5rem,11.5cqi)]/8' : 'text-base'"
    >
      <ng-content />
    </dd>
  `,
  // Large values give way where millions of yen, or days with a time, wouldn't fit.
  host: { class: 'group min-w-0 px-3 py-4 sm:px-4', '[class]': "large() ? '@container' : ''" },
})
export class StatTileComponent {
  readonly label = input.required<string>();
  readonly hint = input('');
  readonly large = input(false);
}
