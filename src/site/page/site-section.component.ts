import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, inject, input, type Signal } from '@angular/core';
import { SiteActionsComponent, type SiteAction } from './site-actions.component';
import { SiteLinkDirective } from './site-link.directive';
import { SiteTextComponent } from './site-text.component';

/** One section of a public page: a small line, a heading, a sentence, what to do next, and what follows. */
@Component({
  selector: 'site-section',
  imports: [NgTemplateOutlet, SiteActionsComponent, SiteLinkDirective, SiteTextComponent],
  host: { class: 'block', '[class]': 'frame()' },
  template: `
    <header class="mx-auto text-center" [class]="hero() ? 'max-w-6xl' : 'max-w-3xl'">
      <ng-content select="[above]" />
      @if (eyebrow()) {
        <h2 class="text-xs font-semibold tracking-widest text-primary uppercase">{{ eyebrow() }}</h2>
      }
      <ng-template #words>
        @if (link()) {
          <a class="hover:underline" [siteLink]="link()">{{ heading() }}</a>
        } @else {
          {{ heading() }}
        }
        @if (second()) {
          <br class="max-lg:hidden" />
          {{ second() }}
        }
      </ng-template>
      @if (hero()) {
        <h1 class="mt-4 text-4xl font-semibold tracking-tight text-balance sm:text-6xl">
          <ng-container [ngTemplateOutlet]="words" />
        </h1>
      } @else if (level() === 2) {
        <h2 [class]="HEADING"><ng-container [ngTemplateOutlet]="words" /></h2>
      } @else {
        <h3 [class]="HEADING"><ng-container [ngTemplateOutlet]="words" /></h3>
      }
      @if (lead()) {
        <p
          class="mx-auto mt-5 max-w-2xl text-pretty text-secondary"
          [class]="hero() ? 'text-base sm:text-xl' : 'text-base'"
        >
          <site-text [text]="lead()" />
        </p>
      }
    </header>
    @if (actions().length) {
      <site-actions [actions]="actions()" />
    }
    <ng-content />
  `,
})
export class SiteSectionComponent {
  readonly eyebrow = input('');
  readonly heading = input.required<string>();
  /** Where the heading leads, if anywhere. */
  readonly link = input('');
  /** Stands on a line of its own on wide screens. */
  readonly second = input('');
  /** May hold links. */
  readonly lead = input('');
  readonly actions = input<SiteAction[]>([]);
  /** The section that opens the page and holds its main heading. */
  readonly hero = input(false, { transform: booleanAttribute });
  /** Stands on a card of its own: what closes a page. */
  readonly boxed = input(false, { transform: booleanAttribute });
  /** The heading's level: 3 below the small line, which is one of level 2. */
  readonly level = input<2 | 3>(3);

  protected readonly HEADING = 'mt-3 text-3xl font-semibold tracking-tight text-balance sm:text-4xl';
  protected readonly frame = computed(() => {
    if (this.hero()) return 'pt-12 pb-10 sm:pt-20 sm:pb-14';
    return this.boxed() ? 'mb-16 card px-4 py-12 sm:mb-24 sm:py-16' : 'py-12 sm:py-20';
  });
}

/** The level of headings within the section that the caller stands in, so that a page reads as an outline. */
export function innerLevel(): Signal<number> {
  const section = inject(SiteSectionComponent, { optional: true });
  return computed(() => (section ? section.level() + 1 : 2));
}
