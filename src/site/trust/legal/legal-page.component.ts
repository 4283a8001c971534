/*
 * Draws a legal text as a centred title and date, an opening and headed sections. Each section
 * paragraph goes through one shared template, which splits it at {contact} and puts the address
 * between the pieces; site-text receives the pieces themselves.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, input } from '@angular/core';
import { environment } from '../../../core/environment';
import { SITE_PARTS } from '../../page/site-parts';

/** Paragraphs may hold **strong words** and {contact}, the address for legal matters. */
export interface LegalText {
  title: string;
  dated: string;
  /**
   * Shown as it stands, without the paragraph template, so a marker in it would appear literally.
   */
  opening: string;
  /**
   * Headings must be unique within a text, since the sections are tracked by them.
   */
  sections: { heading: string; paragraphs: string[] }[];
}

/** A legal text: plain, dated, without a link in it. */
@Component({
  selector: 'legal-page',
  imports: [NgTemplateOutlet, SITE_PARTS],
  template: `
    <ng-template #paragraph let-words>
      @for (piece of words.split('{contact}'); track $index; let last = $last) {
        <site-text [text]="piece" />
        @if (!last) {
          <em>{{ contact }}</em>
        }
      }
    </ng-template>
    <site-page>
      <article class="mx-auto max-w-3xl py-12 text-base text-pretty sm:py-20">
        <header class="text-center">
          <h1 class="text-4xl font-semibold tracking-tight sm:text-5xl">{{ text().title }}</h1>
          <p class="mt-3 text-secondary">{{ text().dated }}</p>
        </header>
        <p class="mt-10">{{ text().opening }}</p>
        @for (section of text().sections; track section.heading) {
          <section>
            <h2 class="mt-10 text-2xl font-semibold tracking-tight">{{ section.heading }}</h2>
            @for (words of section.paragraphs; track $index) {
              <p class="mt-4 text-secondary">
                <ng-container
                  [ngTemplateOutlet]="paragraph"
                  [ngTemplateOutletContext]="{ $implicit: words }"
                />
              </p>
            }
          </section>
        }
      </article>
    </site-page>
  `,
})
export class LegalPageComponent {
  readonly text = input.required<LegalText>();

  /**
   * Spells out the @ sign, so the page shows the address as words and not in its usual form.
   */
  protected readonly contact = environment.legalContact.replace('@', ' at ');
}
