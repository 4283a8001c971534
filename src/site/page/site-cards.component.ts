/*
 * Lays out a list of cards in a grid whose columns grow in number with the window. A card shows
 * what its data holds and leaves out the optional pieces that are missing. The column key is
 * looked up in a table of class strings and bound on the host, while flags set for the whole grid
 * decide centring, hover and icon colour. Titles without a label take their outline level from the
 * section around the grid.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';
import type { SiteIconName } from './site-icons';
import { innerLevel } from './site-section.component';
import { SiteTextComponent } from './site-text.component';

export interface SiteCard {
  /**
   * With an icon, a step becomes a badge such as "Step 2"; without one, it is drawn as a large
   * circle and the card's text is centred. A numeric step of 0 counts as no step.
   */
  icon?: SiteIconName;
  /** The number of a step, in place of an icon or beside it. */
  step?: number | string;
  /**
   * Changes the heading too: with a label the title is a larger h2, without one an h4 whose
   * aria-level comes from the section.
   */
  label?: string;
  title: string;
  text?: string;
  /**
   * Leave it out rather than passing an empty array, which is truthy and would still draw the
   * list's top border. Each point is its own track key, so they need to differ within a card.
   */
  points?: string[];
}

/**
 * Class names are written out in full because Tailwind finds them by scanning the source; a name
 * put together at run time would get no CSS.
 */
const COLUMNS = {
  2: 'md:grid-cols-2',
  3: 'md:grid-cols-3',
  4: 'sm:grid-cols-2 lg:grid-cols-4',
  5: 'sm:grid-cols-2 md:grid-cols-5',
  /** Three that wrap; then the last one stands in the middle. */
  '2-3':
    'sm:grid-cols-2 lg:grid-cols-3 sm:max-lg:*:last:col-span-2 sm:max-lg:*:last:w-1/2 sm:max-lg:*:last:justify-self-center',
  /** Two rows of three. */
  6: 'md:grid-cols-2 lg:grid-cols-3',
};

/** What a section tells in pieces: features, steps, agents. */
@Component({
  selector: 'site-cards',
  imports: [SiteIconComponent, SiteTextComponent],
  host: { class: 'mt-10 grid gap-4', '[class]': 'columnClass()' },
  template: `
    @for (card of cards(); track card.title) {
      <article
        class="flex flex-col card p-6"
        [class.text-center]="centered() || (card.step && !card.icon)"
        [class]="
          raised()
            ? 'transition duration-500 ease-in-out hover:border-accent motion-safe:hover:scale-102'
            : 'transition-colors hover:border-accent'
        "
      >
        <div class="mb-4 flex items-center justify-between gap-3 empty:hidden">
          @if (card.icon) {
            <site-icon
              class="size-10 rounded-full p-2.5"
              [class.mx-auto]="centered()"
              [class]="filled() ? 'bg-accent text-on-accent' : 'bg-muted text-primary'"
              [name]="card.icon"
            />
          }
          @if (card.step) {
            @if (card.icon) {
              <span class="badge text-primary">Step {{ card.step }}</span>
            } @else {
              <span
                class="mx-auto grid size-12 place-items-center rounded-full bg-accent text-xl font-semibold text-on-accent"
              >
                {{ card.step }}
              </span>
            }
          }
        </div>
        @if (card.label) {
          <p class="text-xs font-medium text-primary">{{ card.label }}</p>
          <h2 class="mt-1 text-xl font-semibold">{{ card.title }}</h2>
        } @else {
          <h4 class="text-base font-semibold" [attr.aria-level]="level()">{{ card.title }}</h4>
        }
        @if (card.text) {
          <p class="mt-2 grow text-secondary"><site-text [text]="card.text" /></p>
        }
        @if (card.points) {
          <ul class="mt-4 space-y-2 border-t pt-4">
            @for (point of card.points; track point) {
              <li class="flex gap-2">
                <site-icon class="mt-0.5 size-4 text-primary" name="feather:check" /><span>{{ point }}</span>
              </li>
            }
          </ul>
        }
      </article>
    }
  `,
})
export class SiteCardsComponent {
  readonly cards = input.required<SiteCard[]>();
  readonly columns = input<keyof typeof COLUMNS>(3);
  /** Whether a card comes forward under the pointer. */
  readonly raised = input(false, { transform: booleanAttribute });
  /**
   * Cards with a step and no icon have centred text even when this is off.
   */
  readonly centered = input(false, { transform: booleanAttribute });
  /** Whether the icons stand on the accent colour. */
  readonly filled = input(false, { transform: booleanAttribute });

  /**
   * Set in a field initialiser because innerLevel() calls inject(), which needs an injection
   * context. In a section of level 3 this gives 4, outside a section 2.
   */
  protected readonly level = innerLevel();
  protected readonly columnClass = computed(() => COLUMNS[this.columns()]);
}
