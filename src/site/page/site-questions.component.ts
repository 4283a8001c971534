/*
 * Shows questions and answers in one of two forms, chosen by whether expanded is undefined.
 * Undefined gives cards with the answers in view; null or a position gives a list of buttons with
 * at most one answer open. A click writes the model, which redraws the list and informs a parent
 * bound to it. The wrapper of a closed answer stays in the page, so that the button's
 * aria-controls still has a target.
 */
import { Component, input, model } from '@angular/core';
import { GlossaryLinksModule } from '../glossary/glossary-links.module';
import type { FaqItem } from '../seo/seo.service';
import { innerLevel } from './site-section.component';

/** Questions and answers: all open, or one at a time where the page holds which one is. */
@Component({
  selector: 'site-questions',
  imports: [GlossaryLinksModule],
  host: { class: 'mx-auto mt-10 block max-w-3xl' },
  template: `
    @if (expanded() === undefined) {
      <div class="grid gap-4">
        @for (item of items(); track item.question) {
          <article class="card p-6">
            <h4 class="text-base font-semibold" [attr.aria-level]="level()">{{ item.question }}</h4>
            <p class="mt-2 text-base text-secondary">{{ item.answer }}</p>
          </article>
        }
      </div>
    } @else {
      <ul class="divide-y border-y">
        @for (item of items(); track item.question; let position = $index) {
          @let open = expanded() === position;
          <li>
            <button
              class="flex w-full cursor-pointer items-center justify-between gap-4 py-5 text-start text-base font-semibold"
              type="button"
              [attr.aria-expanded]="open"
              [attr.aria-controls]="'answer-' + position"
              (click)="expanded.set(open ? null : position)"
            >
              {{ item.question }}
              <span class="text-xl text-primary" aria-hidden="true">{{ open ? '−' : '+' }}</span>
            </button>
            <div [id]="'answer-' + position">
              @if (open) {
                <p class="pb-6 text-base text-secondary" glossaryLinks>{{ item.answer }}</p>
              }
            </div>
          </li>
        }
      </ul>
    }
  `,
})
export class SiteQuestionsComponent {
  /**
   * The open answer is known by position, so reordering the items opens a different one. The
   * questions are track keys and need to differ.
   */
  readonly items = input.required<FaqItem[]>();
  /** The position of the open answer, null when none is; left out, all answers stand open. */
  readonly expanded = model<number | null>();

  /**
   * Read by the cards alone; the buttons of the other form carry no heading level.
   */
  protected readonly level = innerLevel();
}
