/*
 * Draws a static introduction to strategies: a heading, a lead sentence and a grid of cards. It
 * takes no input and calls no service; the template loops over one constant field, while the
 * heading and lead are written in the template itself. The host is a CSS container, so the switch
 * to two columns follows the width of this component and not that of the window.
 */
import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** Fills the space beside the list until a strategy is opened. */
@Component({
  selector: 'strategy-introduction',
  imports: [MatIcon],
  template: `
    <section class="m-auto max-w-3xl p-12">
      <mat-icon class="size-8 text-secondary" svgIcon="heroicons_outline:light-bulb" />
      <h2 class="mt-4 text-2xl">What are Strategies?</h2>
      <p class="mt-2 text-base text-secondary">Strategies define the logic behind your automated trades.</p>
      <div class="mt-8 grid gap-4 @2xl:grid-cols-2">
        @for (card of cards; track card.title) {
          <article class="card p-6">
            <mat-icon class="size-6 text-secondary" [svgIcon]="'heroicons_outline:' + card.icon" />
            <h3 class="mt-4 text-base font-semibold">{{ card.title }}</h3>
            <p class="mt-1 text-secondary">{{ card.text }}</p>
          </article>
        }
      </div>
    </section>
  `,
  host: { class: '@container flex min-h-full' },
})
export class StrategyIntroductionComponent {
  /**
   * Icons are named without their set, because the template puts `heroicons_outline:` in front:
   * `link` becomes `heroicons_outline:link`. Titles must differ from each other, as the loop
   * tracks the cards by title.
   */
  protected readonly cards = [
    {
      icon: 'chart-bar',
      title: 'Indicators',
      text: 'Use technical indicators like RSI, MACD, Bollinger Bands and many more to analyze market data and identify trends before making a move.',
    },
    {
      icon: 'arrows-right-left',
      title: 'Buy & Sell Rules',
      text: 'Define precise entry and exit conditions using "Buy When" and "Sell When" rules. Combine multiple conditions with AND/OR logic to build powerful trading signals.',
    },
    {
      icon: 'link',
      title: 'Attach to a Trader',
      text: "Strategies must be linked to a Trader to go live. A Trader connects to your exchange, manages your stake, and executes the strategy's signals in real time.",
    },
    {
      icon: 'cpu-chip',
      title: 'Optimizations',
      text: 'Run backtests using real historical data from your exchange, or launch Hyperopt to run massive simulations and automatically discover the best parameters for your strategy.',
    },
  ];
}
