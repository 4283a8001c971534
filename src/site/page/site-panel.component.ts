/*
 * Draws one card from its inputs and leaves out what is empty, so a panel may hold just a text or
 * just a list. Tint and accent are keys into two tables of classes. Muted overrides both: icon and
 * small line take secondary colours, and the frame no longer reacts to the pointer.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';
import type { SiteIconName } from './site-icons';
import { SitePointsComponent, type SitePoint } from './site-points.component';
import { SiteTextComponent } from './site-text.component';

/**
 * Derived from the table, so a new entry there becomes a permitted value at once.
 */
export type PanelTint = keyof typeof TINTS;

const TINTS = {
  accent: 'bg-accent text-on-accent',
  loss: 'bg-loss-soft text-loss',
  orange: 'bg-orange-soft text-orange',
  warning: 'bg-warning-soft text-warning',
  profit: 'bg-profit-soft text-profit',
  info: 'bg-info-soft text-info',
  violet: 'bg-violet-soft text-violet',
};

export type PanelAccent = keyof typeof ACCENTS;

/**
 * Keep the hover classes whole: frame() pastes them into a longer string, but Tailwind needs each
 * name complete in the source.
 */
const ACCENTS = {
  accent: { label: 'text-primary', frame: 'hover:border-accent' },
  loss: { label: 'text-loss', frame: 'hover:border-loss' },
  profit: { label: 'text-profit', frame: 'hover:border-profit' },
};

/** A wide card that makes one point at length: icon, small line, title, text and a list. */
@Component({
  selector: 'site-panel',
  imports: [SiteIconComponent, SitePointsComponent, SiteTextComponent],
  host: {
    class: 'block card p-6 sm:p-8',
    '[class]': 'frame()',
  },
  template: `
    @if (heading()) {
      <div class="flex items-center gap-4">
        @if (icon(); as name) {
          <site-icon
            class="size-12 rounded-full p-3"
            [class]="muted() ? 'bg-muted text-secondary' : TINTS[tint()]"
            [name]="name"
          />
        }
        <div>
          @if (label()) {
            <p
              class="text-xs font-medium tracking-wider uppercase"
              [class]="muted() ? 'text-secondary' : ACCENTS[accent()].label"
            >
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
    @if (points().length) {
      <site-points
        class="not-first:mt-5 not-first:border-t"
        [class.text-secondary]="muted()"
        [points]="points()"
      />
    }
  `,
})
export class SitePanelComponent {
  /**
   * Icon and label are drawn inside the heading's block, so neither shows without a heading.
   */
  readonly icon = input<SiteIconName>();
  readonly label = input('');
  readonly heading = input('');
  /**
   * Without a heading above it, the text is the first child and gets no top margin; the points
   * likewise lose margin and border when they come first.
   */
  readonly text = input('');
  readonly points = input<SitePoint[]>([]);
  /** The icon's colour. */
  readonly tint = input<PanelTint>('accent');
  /** Colours the small line, and the frame under the pointer. */
  readonly accent = input<PanelAccent>('accent');
  /** Stands back behind the panel beside it. */
  readonly muted = input(false, { transform: booleanAttribute });

  /**
   * A template sees the members of its class, not the constants of the module, so both tables are
   * exposed here.
   */
  protected readonly TINTS = TINTS;
  protected readonly ACCENTS = ACCENTS;
  /**
   * For the accent 'loss' the string ends in 'hover:border-loss'. It is recomputed when muted or
   * accent changes.
   */
  protected readonly frame = computed(() =>
    this.muted()
      ? 'bg-transparent'
      : `transition duration-500 ease-in-out motion-safe:hover:scale-102 ${ACCENTS[this.accent()].frame}`,
  );
}
