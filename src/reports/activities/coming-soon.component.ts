/*
 * Renders a centred placeholder page from four optional inputs: an icon, a title, a description
 * and an estimated date. Below them come a list of expected features, the same on each page that
 * uses it, and a link to the notification settings. It loads nothing and keeps no state, and the
 * link only navigates.
 */
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';

/** Stands in the place of a feature that is still being made. */
@Component({
  selector: 'coming-soon',
  imports: [MatButton, MatIcon, RouterLink],
  template: `
    <div class="mx-auto flex max-w-lg flex-col items-center px-4 py-12 text-center">
      <span class="flex size-16 items-center justify-center rounded-full bg-muted text-secondary">
        <mat-icon class="size-8" [svgIcon]="icon()" />
      </span>
      <h2 class="mt-4 text-2xl font-semibold">{{ title() }}</h2>
      <p class="mt-1 text-secondary">{{ description() }}</p>
      @if (estimatedDate()) {
        <p class="mt-4 flex items-center gap-2">
          <mat-icon class="size-5 text-secondary" svgIcon="heroicons_outline:calendar" />
          Estimated release: {{ estimatedDate() }}
        </p>
      }
      <section class="card mt-8 w-full p-4 text-start">
        <h3 class="heading">What to expect:</h3>
        <ul class="space-y-2">
          @for (feature of features; track feature) {
            <li class="flex items-center gap-2">
              <mat-icon class="size-5 text-profit" svgIcon="heroicons_outline:check" />{{ feature }}
            </li>
          }
        </ul>
      </section>
      <p class="mt-8 text-secondary">Want to be notified when this feature is ready?</p>
      <a matButton="outlined" class="mt-3" routerLink="/settings/notifications">
        <mat-icon svgIcon="heroicons_outline:bell" />Notify Me
      </a>
    </div>
  `,
})
export class ComingSoonComponent {
  /**
   * Each input has a default, so the element also works without attributes.
   */
  readonly title = input('Coming Soon');
  readonly description = input('This feature is currently under development and will be available soon.');
  /**
   * Goes to `svgIcon` as "namespace:name", so it has to be an icon registered with Angular
   * Material.
   */
  readonly icon = input('heroicons_outline:clock');
  /**
   * An empty text is falsy and leaves out the whole release line, calendar icon included.
   */
  readonly estimatedDate = input('');

  /**
   * The template tracks these by their text, so no two should be equal.
   */
  protected readonly features = [
    'Real-time data updates',
    'Advanced filtering and search',
    'Export capabilities',
    'Interactive visualizations',
  ];
}
