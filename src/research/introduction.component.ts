/*
 * Lays out the given cards in a grid, two abreast once the container is wide enough, with a hint
 * below them.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** What a tab is for, as long as no strategy is chosen. */
@Component({
  selector: 'research-introduction',
  imports: [MatIcon],
  template: `
    <ul class="grid gap-4 @2xl:grid-cols-2">
      @for (card of cards(); track card.title) {
        <li class="card p-4">
          <mat-icon class="size-6 text-secondary" [svgIcon]="'heroicons_outline:' + card.icon" />
          <h2 class="mt-2 text-base font-semibold">{{ card.title }}</h2>
          <p class="mt-1 text-secondary">{{ card.text }}</p>
        </li>
      }
    </ul>
    <p class="mt-6 flex items-center justify-center gap-2 text-secondary">
      <mat-icon class="size-4 shrink-0" svgIcon="heroicons_outline:arrow-left" />{{ hint() }}
    </p>
  `,
  host: { class: 'mx-auto block max-w-3xl pt-6' },
})
export class ResearchIntroductionComponent {
  /**
   * Titles are the track keys, so they should differ. `icon` is the bare name, since the template
   * puts `heroicons_outline:` in front.
   */
  readonly cards = input.required<readonly { icon: string; title: string; text: string }[]>();
  readonly hint = input.required<string>();
}
