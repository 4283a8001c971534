import { Component, input } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';

/** Pairs that traders may trade, or may not; what that means stands below. */
@Component({
  selector: 'pair-list',
  imports: [CoinIconComponent],
  template: `
    @if (pairs().length) {
      <ul class="grid grid-cols-2 gap-x-4 px-4 py-2">
        @for (pair of pairs(); track pair) {
          @let parts = pair.split('/');
          <li class="flex h-9 min-w-0 items-center gap-2">
            <coin-icon [currency]="pair" />
            <span class="truncate"
              >{{ parts[0] }}<span class="text-secondary">/{{ parts[1] }}</span></span
            >
          </li>
        }
      </ul>
    } @else {
      <ng-content />
    }
    <div class="space-y-2 border-t p-4 text-xs text-secondary">
      @for (text of texts(); track text) {
        <p>{{ text }}</p>
      }
    </div>
  `,
  host: { class: 'block h-full overflow-y-auto', tabindex: '0' },
})
export class PairListComponent {
  readonly pairs = input.required<readonly string[]>();
  readonly texts = input.required<readonly string[]>();
}
