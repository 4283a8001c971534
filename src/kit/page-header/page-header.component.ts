import { Component, input } from '@angular/core';

/**
 * The head of a page, at the same height on all of them: a small line, the title, a second line and the page's
 * actions. What is marked `headerBelow` (tabs, a search) stands under them and makes it one step higher; what is
 * marked `headerStart` comes before the title.
 */
@Component({
  selector: 'kit-page-header',
  template: `
    <div
      class="flex sm:min-h-23.75 items-start gap-x-4 gap-y-3 px-4 pt-4 pb-3 max-sm:flex-wrap sm:px-6"
      [class]="above() ? 'sm:pt-3.5' : 'sm:pt-6'"
    >
      <ng-content select="[headerStart]" />
      <div class="min-w-0 grow max-sm:basis-48">
        @if (above()) {
          <p class="truncate text-xs/4 text-secondary">{{ above() }}</p>
        }
        <h1 class="truncate text-2xl/8 font-semibold">{{ heading() }}</h1>
        @if (text()) {
          <p class="truncate text-secondary max-sm:whitespace-normal">{{ text() }}</p>
        }
      </div>
      <div class="flex flex-wrap items-center gap-2 empty:hidden"><ng-content /></div>
    </div>
    <ng-content select="[headerBelow]" />
  `,
  host: { class: 'block shrink-0 border-b' },
})
export class PageHeaderComponent {
  readonly heading = input.required<string>();
  readonly above = input('');
  readonly text = input('');
}
