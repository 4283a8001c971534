/*
 * Draws the given questions as panels of a flat accordion. An answer sits in a lazy template, so
 * its markup is built only when its panel is first opened. The `markup` directive receives the
 * answer as text with tags.
 */
import { Component, input } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import type { Faq } from '../content/records';

/** Questions that open to their answers, one at a time. */
@Component({
  selector: 'faq-list',
  imports: [MarkupDirective, MatExpansionModule],
  template: `
    <mat-accordion displayMode="flat">
      @for (faq of faqs(); track faq.id) {
        <mat-expansion-panel>
          <mat-expansion-panel-header class="h-auto min-h-14 px-4 py-3">
            <mat-panel-title class="text-base font-medium">{{ faq.question }}</mat-panel-title>
          </mat-expansion-panel-header>
          <ng-template matExpansionPanelContent>
            <p
              class="-mx-2 max-w-2xl text-base text-secondary [&_strong]:font-semibold [&_strong]:text-strong"
              [markup]="faq.answer"
            ></p>
          </ng-template>
        </mat-expansion-panel>
      }
    </mat-accordion>
  `,
  host: { class: 'block' },
})
export class FaqListComponent {
  readonly faqs = input.required<Faq[]>();
}
