/*
 * Draws a row of links shaped as chips, with the active one filled in and announced to screen
 * readers as the current page. The caller decides which chip is active.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';

export interface BlogChip {
  title: string;
  link: string;
  active?: boolean;
}

/** Categories or tags to choose from. */
@Component({
  selector: 'blog-chips',
  imports: [RouterLink],
  host: { class: 'flex flex-wrap gap-2' },
  template: `
    @for (chip of chips(); track chip.link) {
      <a
        class="rounded-full border px-3 py-1.5 text-sm font-medium transition-colors hover:border-accent"
        [class]="chip.active ? 'border-accent bg-accent text-on-accent' : 'text-secondary'"
        [routerLink]="chip.link"
        [attr.aria-current]="chip.active ? 'page' : null"
      >
        {{ chip.title }}
      </a>
    }
  `,
})
export class BlogChipsComponent {
  /**
   * Links must differ, since the loop tracks chips by them.
   */
  readonly chips = input.required<BlogChip[]>();
}
