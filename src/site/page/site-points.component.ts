/*
 * Shows a list of points, each with a mark in front that depends on the key its object carries.
 * The different shapes are first flattened into entries of mark, text and colour, and the template
 * then switches on the mark.
 */
import { Component, computed, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';
import { SiteTextComponent } from './site-text.component';

/** What is there, or what is missing; words may be linked or strong as in all running text. */
export type SitePoint =
  { yes: string } | { no: string } | { never: string } | { text: string; color?: string };

/**
 * Shorthand for lists where everything is present: ['Fast'] becomes [{ yes: 'Fast' }].
 */
export function ticked(texts: string[]): SitePoint[] {
  return texts.map((text) => ({ yes: text }));
}

/** A list of ticks, crosses or dots. */
@Component({
  selector: 'site-points',
  imports: [SiteIconComponent, SiteTextComponent],
  host: { class: 'block' },
  template: `
    <ul class="divide-y">
      @for (entry of entries(); track entry.text) {
        <li class="flex items-start gap-3 py-3">
          @switch (entry.mark) {
            @case ('yes') {
              <site-icon class="rounded-full bg-accent p-1 text-on-accent" name="feather:check" />
            }
            @case ('no') {
              <site-icon class="p-0.5 text-loss" name="feather:x" />
            }
            @case ('never') {
              <site-icon class="rounded-full bg-loss p-1 text-surface" name="feather:x" />
            }
            @default {
              <span
                class="mx-1.5 mt-2 size-2 shrink-0 rounded-full"
                [class.bg-accent]="!entry.color"
                [style.background]="entry.color"
              ></span>
            }
          }
          <site-text [text]="entry.text" />
        </li>
      }
    </ul>
  `,
})
export class SitePointsComponent {
  readonly points = input.required<SitePoint[]>();

  protected readonly entries = computed(() =>
    this.points().map((point) => {
      // Takes the first property as mark and text, so in { text: 'Fee', color: 'red' } the text
      // has to be written first; the other way round, 'color' would become the mark and 'red' the
      // words.
      const [[mark, text]] = Object.entries(point);
      return { mark, text, color: 'color' in point ? point.color : undefined };
    }),
  );
}
