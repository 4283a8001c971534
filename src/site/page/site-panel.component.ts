import { booleanAttribute, Component, computed, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';
import type { SiteIconName } from './site-icons';
import { SiteTextComponent } from './site-text.component';

/** What is there, or what is missing; words may be linked or strong as in all running text. */
export type SitePoint = { yes: string } | { no: string } | { text: string };

/** A wide card that makes one point at length: icon, small line, title, text and a list. */
@Component({
  selector: 'site-panel',
  imports: [SiteIconComponent, SiteTextComponent],
  host: {
    class: 'block card p-6 sm:p-8',
    '[class]':
      "muted() ? 'bg-transparent' : 'border-accent transition duration-500 ease-in-out motion-safe:hover:scale-102'",
  },
  template: `
    @if (heading()) {
      <div class="flex items-center gap-4">
        @if (icon(); as name) {
          <span
            class="grid size-12 shrink-0 place-items-center rounded-full"
            [class]="muted() ? 'bg-muted text-secondary' : 'bg-accent text-on-accent'"
          >
            <site-icon class="size-6" [name]="name" />
          </span>
        }
        <div>
          @if (label()) {
            <p class="text-xs font-medium" [class]="muted() ? 'text-secondary' : 'text-primary'">
              {{ label() }}
            </p>
          }
          <h2 class="text-xl font-semibold">{{ heading() }}</h2>
        </div>
      </div>
    }
    @if (text()) {
      <p class="text-base text-secondary not-first:mt-5"><site-text [text]="text()" /></p>
    }
    @if (entries().length) {
      <ul class="divide-y not-first:mt-5 not-first:border-t">
        @for (entry of entries(); track entry.text) {
          <li class="flex items-start gap-3 py-3" [class.text-secondary]="muted()">
            @switch (entry.mark) {
              @case ('yes') {
                <site-icon
                  class="size-5 shrink-0 rounded-full bg-accent p-1 text-on-accent"
                  name="feather:check"
                />
              }
              @case ('no') {
                <site-icon class="size-5 shrink-0 p-0.5 text-loss" name="feather:x" />
              }
              @default {
                <span class="mx-1.5 mt-2 size-2 shrink-0 rounded-full bg-accent"></span>
              }
            }
            <site-text [text]="entry.text" />
          </li>
        }
      </ul>
    }
  `,
})
export class SitePanelComponent {
  readonly icon = input<SiteIconName>();
  readonly label = input('');
  readonly heading = input('');
  readonly text = input('');
  readonly points = input<SitePoint[]>([]);
  /** Stands back behind the panel beside it. */
  readonly muted = input(false, { transform: booleanAttribute });

  protected readonly entries = computed(() =>
    this.points().map((point) => {
      const [[mark, text]] = Object.entries(point) as [string, string][];
      return { mark, text };
    }),
  );
}
