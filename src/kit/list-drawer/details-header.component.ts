import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { KeepsFocusDirective } from '../focus/keeps-focus.directive';
import { RecordHeadingDirective } from './record-heading.directive';

type TrailPart = string | { text: string; link: unknown[] };

/**
 * The head of a record's page: where it belongs, or the way back on a phone, and its title. Its actions go inside;
 * what is marked `besideHeading` stands there.
 */
@Component({
  selector: 'kit-details-header',
  imports: [KeepsFocusDirective, MatIcon, RecordHeadingDirective, RouterLink],
  template: `
    <div class="min-w-0 grow basis-60 sm:basis-32">
      <p class="flex items-center gap-1 truncate text-xs text-secondary max-sm:hidden">
        <a class="hover:text-strong" routerLink="..">{{ parent() }}</a>
        @for (part of trail(); track $index) {
          <mat-icon class="size-3" svgIcon="heroicons_outline:chevron-right" />
          @if (typeof part === 'string') {
            <span class="truncate">{{ part }}</span>
          } @else {
            <a class="truncate hover:text-strong" [routerLink]="part.link">{{ part.text }}</a>
          }
        }
      </p>
      <a class="inline-flex min-h-6 items-center gap-1 text-secondary sm:hidden" routerLink="..">
        <mat-icon class="size-4" svgIcon="heroicons_outline:chevron-left" />Back
      </a>
      <div class="flex items-center gap-2 sm:mt-1">
        <h2
          kitRecordHeading
          class="text-2xl"
          [class]="
            singleLine() ? 'truncate' : 'max-sm:line-clamp-2 max-sm:[overflow-wrap:anywhere] sm:truncate'
          "
          [title]="heading()"
        >
          {{ heading() }}
        </h2>
        <ng-content select="[besideHeading]" />
      </div>
    </div>
    <div kitKeepsFocus class="flex flex-wrap items-center gap-2"><ng-content /></div>
  `,
  host: {
    class:
      'flex flex-wrap items-end gap-x-4 gap-y-3 px-4 pt-4 pb-2 sm:px-6 sm:pt-6 sm:pb-5 low:pt-2 low:pb-1',
  },
})
export class DetailsHeaderComponent {
  readonly heading = input.required<string>();
  /** Whether a long heading is cut on phones, too, rather than take a second line. */
  readonly singleLine = input(false);
  /** The word for what the list holds; it leads back there. */
  readonly parent = input.required<string>();
  /** What follows it, in one part or several; empty ones are left out. */
  readonly trail = input([], {
    transform: (parts: TrailPart | TrailPart[]) => [parts].flat().filter((part) => !!part),
  });
}
