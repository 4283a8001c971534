/*
 * Shows a fixed heading and a grid of cards, with no inputs, services or state. The template loops
 * over one array and builds each icon's name from a prefix and the card's own part. The host is a
 * CSS container, so the step to two columns follows the width of this panel and not that of the
 * window, which matters beside a list that takes up part of the screen.
 */
import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** Fills the space beside the list until a trader is opened. */
@Component({
  selector: 'trader-introduction',
  imports: [MatIcon],
  template: `
    <section class="m-auto max-w-3xl p-12">
      <mat-icon class="size-8 text-secondary" svgIcon="heroicons_outline:light-bulb" />
      <h2 class="mt-4 text-2xl">What are Traders?</h2>
      <p class="mt-2 text-base text-secondary">
        Traders connect your strategies to an exchange and execute trades automatically.
      </p>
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
export class TraderIntroductionComponent {
  /**
   * Titles have to differ, as the loop tracks cards by them. Icons are given without their set:
   * 'play' becomes 'heroicons_outline:play' in the template.
   */
  protected readonly cards = [
    {
      icon: 'globe-alt',
      title: 'Exchange Connection',
      text: 'Each trader connects to your exchange via API keys. It securely manages authentication and communicates with the exchange in real time.',
    },
    {
      icon: 'play',
      title: 'Strategy Execution',
      text: 'Assign a strategy to your trader and it will automatically place buy and sell orders based on the rules you defined.',
    },
    {
      icon: 'chart-bar',
      title: 'Live Monitoring',
      text: "Track CPU, RAM, ping and health status in real time. Get instant visibility into your trader's performance and system health.",
    },
    {
      icon: 'server',
      title: 'Pod Management',
      text: 'Each trader runs in its own isolated container. Start, stop and manage pods independently — no trader affects another.',
    },
  ];
}
