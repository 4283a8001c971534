import { Component, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

/**
 * A report with its filters beside it; on small screens one covers the other. What is marked
 * `reportFilters` is a filter below the `reportSearch`, `reportAction` stands above them, all else is the report.
 */
@Component({
  selector: 'report-frame',
  imports: [MatButton, MatIcon],
  template: `
    <section
      class="flex shrink-0 flex-col lg:w-64 lg:overflow-y-auto lg:border-e"
      [class]="filtersOpened() ? 'min-h-0 max-lg:shrink max-lg:grow' : ''"
      aria-label="Filters"
    >
      <header class="flex min-h-14 items-center gap-2 px-4 pt-4 sm:px-6 lg:min-h-16 lg:pt-6">
        <h2 class="grow text-base font-semibold max-lg:sr-only">Filters</h2>
        <button
          matButton="tonal"
          class="lg:hidden"
          [attr.aria-expanded]="filtersOpened()"
          (click)="filtersOpened.set(!filtersOpened())"
        >
          <mat-icon [svgIcon]="filtersOpened() ? 'heroicons_outline:check' : 'heroicons_outline:funnel'" />
          {{ filtersOpened() ? 'Show results' : 'Filters' }}
        </button>
        <ng-content select="[reportAction]" />
      </header>
      <div
        class="flex-col gap-6 px-4 py-6 max-lg:min-h-0 max-lg:overflow-y-auto sm:px-6 lg:flex lg:pt-4"
        [class]="filtersOpened() ? 'flex' : 'hidden'"
      >
        <ng-content select="[reportSearch]" />
        @if (filtersKnown()) {
          <ng-content select="[reportFilters]" />
        } @else {
          @for (rows of [3, 5, 7]; track rows) {
            <div aria-hidden="true">
              <div class="h-5 w-24 skeleton"></div>
              <div class="mt-3 skeleton" [style.height.rem]="2 * rows"></div>
            </div>
          }
        }
      </div>
    </section>
    <div
      class="min-h-0 min-w-0 grow flex-col p-4 sm:p-6 lg:flex"
      [class]="filtersOpened() ? 'hidden' : 'flex'"
    >
      <ng-content />
    </div>
  `,
  host: { class: 'flex h-full flex-col lg:flex-row' },
})
export class ReportFrameComponent {
  /** None shows before all can: it would move away from under the pointer. */
  readonly filtersKnown = input(true);

  /** Only on small screens. */
  protected readonly filtersOpened = signal(false);
}
