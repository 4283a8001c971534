/*
 * Shows the allowed or the blocked pairs in two columns, with an explanation beneath that stays
 * even when there are none. The one input decides both which of the page's lists is read and which
 * words go with it, so the two cannot disagree. The blocked pairs are turned round in a copy,
 * which leaves the page's own list in its order. Each pair is its own tracking key, so a list
 * should hold none twice.
 */
import { Component, computed, inject, input } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { StateComponent } from '../../kit/state/state.component';
import { DashboardPage } from '../dashboard-page';

/**
 * The keys also form the type of `kind`. A further key would be accepted there at once, but
 * `pairs` asks only for 'whitelist' and would give it the blocked pairs, so it has to be extended
 * as well.
 */
const KINDS = {
  whitelist: {
    icon: 'heroicons_outline:check-circle',
    heading: 'No Whitelisted Pairs',
    text: 'Configure trading pairs to allow',
    notes: [
      'Trading pairs that are approved for automated trading. Only these cryptocurrency pairs will be considered for trade execution.',
      'You can configure your whitelist to control which assets can be traded inside each exchange or set a dynamic whitelist on top pairs by volume in each trader.',
    ],
  },
  blacklist: {
    icon: 'heroicons_outline:x-circle',
    heading: 'No Blacklisted Pairs',
    text: 'Configure trading pairs to block',
    notes: [
      'Trading pairs that are blocked from automated trading. These cryptocurrency pairs will be excluded from trade execution.',
      'Configure your blacklist to prevent trading specific assets the bot should avoid.',
    ],
  },
};

/** Pairs that traders may trade, or may not; what that means stands below. */
@Component({
  selector: 'pair-list',
  imports: [CoinIconComponent, StateComponent],
  template: `
    @let words = KINDS[kind()];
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
      <kit-state [icon]="words.icon" [heading]="words.heading" [text]="words.text" />
    }
    <div class="space-y-2 border-t p-4 text-xs text-secondary">
      @for (note of words.notes; track note) {
        <p>{{ note }}</p>
      }
    </div>
  `,
  host: { class: 'block h-full overflow-y-auto', tabindex: '0' },
})
export class PairListComponent {
  private readonly page = inject(DashboardPage);

  readonly kind = input.required<keyof typeof KINDS>();

  /**
   * A template reaches only members of its class, so the constant is repeated as one.
   */
  protected readonly KINDS = KINDS;
  /** Those that are blocked stand from the end of the alphabet on. */
  protected readonly pairs = computed(() =>
    this.kind() === 'whitelist' ? this.page.whitelist() : this.page.blacklist().toReversed(),
  );
}
