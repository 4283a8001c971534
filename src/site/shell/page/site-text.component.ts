/*
 * Splits a text into plain and linked parts and renders them in order. If the sitePage pipe gives
 * nothing for a link, its words still appear as plain text.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SitePagePipe } from './site-pages';

interface Part {
  text: string;
  link?: string;
}

/** Running text whose links are written as [words](/path). */
@Component({
  selector: 'site-text',
  imports: [RouterLink, SitePagePipe],
  template: `
    @for (part of parts(); track $index) {
      @if (part.link | sitePage; as link) {
        <a
          class="text-primary underline decoration-1 underline-offset-3"
          [routerLink]="link"
          [textContent]="part.text"
        ></a>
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

function readParts(text: string): Part[] {
  // The capturing group keeps the links in the result: 'See [it](/app) now' gives 'See ',
  // '[it](/app)' and ' now'. The filter drops empty pieces around a link at either end.
  return text
    .split(/(\[[^\]]+\]\([^)]+\))/)
    .filter(Boolean)
    .map((part) => {
      const [, words, link] = /^\[(.+)\]\((.+)\)$/.exec(part) ?? [];
      return words ? { text: words, link } : { text: part };
    });
}
