/*
 * Turns a string with a little markup into links, strong words and plain spans. `parts` cuts the
 * text anew whenever the input changes, and the template draws the pieces in order. Text is set
 * through `textContent`, so HTML inside it shows as characters and is never parsed.
 */
import { Component, computed, input } from '@angular/core';
import { SiteLinkDirective } from './site-link.directive';

interface Part {
  text: string;
  link?: string;
  strong?: boolean;
}

/** Running text whose links are written as [words](/path), and its strong words as **words**. */
@Component({
  selector: 'site-text',
  imports: [SiteLinkDirective],
  template: `
    @for (part of parts(); track $index) {
      @if (part.link) {
        <a
          class="text-primary underline decoration-1 underline-offset-3"
          [siteLink]="part.link"
          [textContent]="part.text"
        ></a>
      } @else if (part.strong) {
        <strong class="text-strong" [textContent]="part.text"></strong>
      } @else {
        <span [textContent]="part.text"></span>
      }
    }
  `,
})
export class SiteTextComponent {
  readonly text = input.required<string>();

  protected readonly parts = computed(() => readParts(this.text()));
}

/**
 * The outer group in the pattern makes `split` keep the marked pieces between the plain ones. 'See
 * [plans](/pricing) or **ask**' gives 'See ', the link, ' or ', the strong word and an empty end,
 * which the filter drops. Marks don't nest: in **[a](/b)** the inner brackets stay visible. A mark
 * that is never closed remains plain text.
 */
function readParts(text: string): Part[] {
  return text
    .split(/(\[[^\]]+\]\([^)]+\)|\*\*[^*]+\*\*)/)
    .filter(Boolean)
    .map((part) => {
      // Without a match `exec` returns null, and the empty array leaves `words` undefined, so the
      // piece goes on to the next test.
      const [, words, link] = /^\[(.+)\]\((.+)\)$/.exec(part) ?? [];
      if (words) return { text: words, link };
      const [, strong] = /^\*\*(.+)\*\*$/.exec(part) ?? [];
      return strong ? { text: strong, strong: true } : { text: part };
    });
}
