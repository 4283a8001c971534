import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';

/** The head of a page of the help centre, with the way back to the page above it. */
@Component({
  selector: 'help-header',
  imports: [MatIcon, RouterLink],
  template: `
    <a class="inline-flex items-center gap-1.5 text-secondary hover:text-strong" routerLink="..">
      <mat-icon class="size-4" svgIcon="heroicons_outline:arrow-left" />{{ back() }}
    </a>
    <h1 class="mt-3 text-2xl">{{ heading() }}</h1>
    @if (text()) {
      <p class="mt-1 text-base text-secondary">{{ text() }}</p>
    }
  `,
  host: { class: 'block' },
})
export class HelpHeaderComponent {
  readonly back = input.required<string>();
  readonly heading = input.required<string>();
  readonly text = input('');
}
