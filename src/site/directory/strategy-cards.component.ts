/*
 * Draws a card for each of the first eight strategies it is given. Each card links its title to
 * the indicator page of the strategy's slug, and each badge to the page of its own indicator,
 * whose slug in capitals is also the label.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { SITE_PARTS } from '../page/site-parts';
import type { StrategyExample } from './coins/coin-seo';

/** Strategies to begin with, eight at most, each with the indicators that it uses. */
@Component({
  selector: 'strategy-cards',
  imports: [SITE_PARTS],
  host: { class: 'grid gap-4 sm:grid-cols-2 lg:grid-cols-4' },
  template: `
    @for (strategy of shown(); track strategy.name) {
      <article class="flex flex-col card p-5">
        <h3 class="text-base font-semibold">
          <a class="text-primary hover:underline" [siteLink]="'/indicators/' + strategy.slug">
            {{ strategy.name }}
          </a>
        </h3>
        <p class="mt-2 text-secondary" glossaryLinks>{{ strategy.description }}</p>
        @if (rules()) {
          <p class="mt-2 text-secondary italic">{{ strategy.howItWorks }}</p>
        }
        <ul class="mt-auto flex flex-wrap gap-1.5 pt-4">
          @for (indicator of strategy.indicators; track indicator) {
            <li>
              <a class="badge hover:text-primary" [siteLink]="'/indicators/' + indicator">
                {{ indicator.toUpperCase() }}
              </a>
            </li>
          }
        </ul>
      </article>
    }
  `,
})
export class StrategyCardsComponent {
  /**
   * Names have to differ, since the loop tracks cards by name; within a strategy the same holds
   * for its indicators.
   */
  readonly strategies = input.required<StrategyExample[]>();
  /** Whether the rules for entry and exit are shown, too. */
  readonly rules = input(false, { transform: booleanAttribute });

  /**
   * Copies instead of cutting the caller's array: of twelve strategies the first eight show, of
   * three all three, and an empty list draws nothing.
   */
  protected readonly shown = computed(() => this.strategies().slice(0, 8));
}
