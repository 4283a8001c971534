/*
 * Turns the name of a mark into an inline SVG that takes its size from the host's classes and its
 * colour from the text around it. The table of drawings also defines which names are allowed, so
 * the two can't drift apart.
 */
import { Component, computed, input } from '@angular/core';

/**
 * Each drawing is a single path within a 24 by 24 box. Under the even-odd rule an inner outline
 * becomes a hole, as with the screen of the monitor.
 */
const MARKS = {
  apple:
    'M16.4 12.6c0-2.3 1.9-3.4 2-3.5a4.3 4.3 0 0 0-3.4-1.8c-1.4-.2-2.8.8-3.5.8s-1.8-.8-3-.8a4.5 4.5 0 0 0-3.8 2.3c-1.6 2.8-.4 7 1.2 9.3.8 1.1 1.7 2.4 2.9 2.3s1.6-.7 3-.7 1.8.7 3 .7 2-1.1 2.8-2.2a9.4 9.4 0 0 0 1.3-2.6 4 4 0 0 1-2.5-3.8zM14.1 5.8a4.1 4.1 0 0 0 1-3 4.2 4.2 0 0 0-2.7 1.4 3.9 3.9 0 0 0-1 2.9 3.5 3.5 0 0 0 2.7-1.3z',
  'google-play':
    'M4 2.6v18.8c0 .4.2.6.5.8l9.7-10.2L4.5 1.8c-.3.2-.5.4-.5.8zm11.1 8.5 2.6-2.7L7 2.2zm0 1.8L7 21.8l10.7-6.2zm3.7-3.9L16 12l2.8 3 2.6-1.5c1.1-.7 1.1-2.3 0-3z',
  windows: 'M3 5.5 10.5 4.4v7.1H3zM11.5 4.3 21 3v8.5h-9.5zM3 12.5h7.5v7.1L3 18.5zM11.5 12.5H21V21l-9.5-1.3z',
  monitor:
    'M4 3h16a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2h-7v2h3v2H8v-2h3v-2H4a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2zm0 2v10h16V5z',
  linux:
    'M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2zm1.3 5.3L9.9 12l-3.6 3.7 1.4 1.4 5-5.1-5-5.1zM12 15v2h6v-2z',
} as const;

/**
 * A new entry in the table extends this type without further changes.
 */
export type MarkName = keyof typeof MARKS;

/** The sign of a store or a platform, filled with the colour of the text. */
@Component({
  selector: 'site-mark',
  host: { class: 'inline-block shrink-0', 'aria-hidden': 'true' },
  template: `<svg class="size-full" viewBox="0 0 24 24" fill="currentColor" fill-rule="evenodd">
    <path [attr.d]="path()" />
  </svg>`,
})
export class MarkComponent {
  readonly name = input.required<MarkName>();

  protected readonly path = computed(() => MARKS[this.name()]);
}
