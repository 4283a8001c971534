import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

export interface IntroductionCard {
  /** Cards without one are numbered. */
  icon?: string;
  title: string;
  text: string;
  /** The icon's colour, where the cards have several. */
  tone?: string;
  /** A few words at the card's end. */
  badge?: string;
}

export interface Introduction {
  icon?: string;
  heading: string;
  text: string;
  cards: IntroductionCard[];
}

/**
 * Fills the space beside a list until something is opened: what the list holds, and what it is good for. What is
 * marked `kitBegin` is the way to begin; cards of the page's own go inside.
 */
@Component({
  selector: 'kit-introduction',
  imports: [MatIcon],
  template: `
    <section class="m-auto max-w-3xl p-4 sm:p-6 @3xl:p-12">
      <mat-icon class="size-8 text-secondary" [svgIcon]="'heroicons_outline:' + icon()" />
      <h2 class="mt-4 text-2xl">{{ heading() }}</h2>
      <p class="mt-2 text-base text-secondary">{{ text() }}</p>
      <ng-content select="[kitBegin]" />
      @if (subheading()) {
        <h3 class="heading mt-8">{{ subheading() }}</h3>
      }
      <div class="grid gap-4 @2xl:grid-cols-2" [class.mt-8]="!subheading()">
        @for (card of cards(); track card.title) {
          <article class="flex flex-col items-start card p-4">
            @if (card.icon) {
              <mat-icon
                class="size-6"
                [class]="card.tone ?? 'text-secondary'"
                [svgIcon]="'heroicons_outline:' + card.icon"
              />
            } @else {
              <span class="badge">{{ $index + 1 }}</span>
            }
            <h3 class="mt-3 text-base font-semibold">{{ card.title }}</h3>
            <p class="mt-1 text-secondary">{{ card.text }}</p>
            @if (card.badge) {
              <div class="mt-auto pt-4">
                <span class="badge text-secondary">{{ card.badge }}</span>
              </div>
            }
          </article>
        }
        <ng-content />
      </div>
    </section>
  `,
  host: { class: '@container flex min-h-full' },
})
export class IntroductionComponent {
  readonly icon = input('light-bulb');
  readonly heading = input.required<string>();
  readonly text = input.required<string>();
  readonly subheading = input('');
  readonly cards = input<IntroductionCard[]>([]);
}
