/*
 * Draws a menu as a panel that stands beside the page or lies over it, and keeps its state in
 * signals: whether it is open, and the key of the aside shown next to it. Inputs and methods
 * change these signals; the entries, the host's classes, the focus trap and the outputs follow
 * from them. Every completed navigation closes the aside, and in "over" mode the whole panel.
 * Between init and destruction the component is in the registry under its name, so that others can
 * toggle it.
 */
import { FocusTrapFactory } from '@angular/cdk/a11y';
import { createBlockScrollStrategy } from '@angular/cdk/overlay';
import { NgComponentOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  InjectionToken,
  Injector,
  input,
  linkedSignal,
  type OnDestroy,
  type OnInit,
  signal,
  type Type,
  untracked,
  viewChild,
} from '@angular/core';
import { outputFromObservable, takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { skip } from 'rxjs';
import { CurrentPlace } from './current-place';
import { arrange } from './navigation-entries';
import type { NavigationItem } from './navigation-item';
import { NavigationListComponent, type NavigationAppearance } from './navigation-list.component';
import { NavigationRegistry } from './navigation-registry.service';

/** What the application shows at the foot of every vertical navigation. */
export const NAVIGATION_FOOTER = new InjectionToken<Type<unknown> | null>('NAVIGATION_FOOTER', {
  // Without a provider in the application there is no footer.
  factory: () => null,
});

/** How long nothing moves after a change between the two modes. */
const STILL = 500;

/**
 * The panel that carries a menu, beside the page or over it. It has places for more above the scrolling
 * list (`navigationHeader`), at its two ends (`navigationContentHeader`, `navigationContentFooter`) and
 * below it (`navigationFooter`).
 */
@Component({
  selector: 'vertical-navigation',
  exportAs: 'verticalNavigation',
  imports: [NavigationListComponent, NgComponentOutlet],
  templateUrl: './vertical-navigation.component.html',
  styleUrl: './vertical-navigation.component.css',
  host: {
    class: 'print:hidden',
    '[class]': 'classes()',
    '(keydown.escape)': 'leave()',
  },
})
export class VerticalNavigationComponent implements OnInit, OnDestroy {
  private readonly registry = inject(NavigationRegistry);
  private readonly place = inject(CurrentPlace);
  private readonly focusTraps = inject(FocusTrapFactory);
  private readonly pageScroll = createBlockScrollStrategy(inject(Injector));
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');

  readonly navigation = input<readonly NavigationItem[]>();
  /**
   * The transform replaces an empty name, so two unnamed navigations don't share one key in the
   * registry.
   */
  readonly name = input(randomName(), { transform: (name: string) => name || randomName() });
  readonly mode = input<'side' | 'over'>('side');
  readonly opened = input(true, { transform: booleanAttribute });
  readonly appearance = input<NavigationAppearance>('default');
  readonly position = input<'left' | 'right'>('left');
  readonly autoCollapse = input(true);
  readonly inner = input(false, { transform: booleanAttribute });
  readonly transparentOverlay = input(false, { transform: booleanAttribute });

  /**
   * Follows the input but can also be set from inside. If the user closes the panel while the
   * input stays true, it stays closed until the input changes.
   */
  protected readonly isOpen = linkedSignal(() => this.opened());

  /**
   * The first value is the initial state and no change, so each of these outputs skips it.
   */
  readonly appearanceChanged = outputFromObservable(toObservable(this.appearance).pipe(skip(1)));
  readonly modeChanged = outputFromObservable(toObservable(this.mode).pipe(skip(1)));
  readonly positionChanged = outputFromObservable(toObservable(this.position).pipe(skip(1)));
  readonly openedChanged = outputFromObservable(toObservable(this.isOpen).pipe(skip(1)));

  protected readonly footer = inject(NAVIGATION_FOOTER);
  /**
   * Its number means nothing; a new one makes the entries compute again.
   */
  private readonly changesInside = signal(0);
  protected readonly entries = computed(() => {
    this.changesInside();
    return arrange(this.navigation());
  });
  private readonly asideKey = signal('');
  /**
   * Searches the top level only. An empty key matches nothing, as an entry without an id gets its
   * place as key; if the entry disappears from the menu, so does the aside.
   */
  protected readonly aside = computed(() => this.entries().find(({ key }) => key === this.asideKey()));
  readonly overPage = computed(() => this.mode() === 'over' && this.isOpen());
  private readonly animated = signal(false);
  protected readonly classes = computed(() => [
    this.appearance(),
    this.mode(),
    this.position(),
    this.isOpen() ? 'open' : 'closed',
    this.inner() ? 'inner' : '',
    this.animated() ? 'animated' : '',
  ]);

  constructor() {
    // Depends on the mode alone. The class "animated" goes at once and comes back after 500 ms;
    // another change within that time clears the timer and starts the wait again.
    effect((onCleanup) => {
      this.mode();
      untracked(() => this.closeAside());
      this.animated.set(false);
      const timer = setTimeout(() => this.animated.set(true), STILL);
      onCleanup(() => clearTimeout(timer));
    });

    // This also fires when the user chooses the page he is already on, so the panel gets out of
    // the way then too.
    this.place.changed$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.mode() === 'over') this.close();
      else this.closeAside();
    });

    // A menu over the page has the keyboard to itself, and gives it back.
    afterRenderEffect((onCleanup) => {
      if (!this.overPage()) return;
      // Has to be read before the trap moves the focus, or there would be nothing to return to.
      const before = document.activeElement as HTMLElement | null;
      const trap = this.focusTraps.create(this.panel().nativeElement);
      trap.focusInitialElement();
      if (!this.inner()) this.pageScroll.enable();
      // Runs when the panel closes, leaves "over" mode or is destroyed. The trap goes first, then
      // the focus returns to where it was.
      onCleanup(() => {
        trap.destroy();
        this.pageScroll.disable();
        before?.focus();
      });
    });

    // Once it is painted: before, the browser would have to lay out the half-drawn page for it.
    afterNextRender(() =>
      setTimeout(() =>
        this.panel().nativeElement.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' }),
      ),
    );
  }

  /**
   * Not in the constructor, because the name given by the parent is only set by now.
   */
  ngOnInit(): void {
    this.registry.register(this.name(), this);
  }

  /**
   * The instance goes along with the name, so a navigation that has since registered under the
   * same name is kept.
   */
  ngOnDestroy(): void {
    this.close();
    this.registry.withdraw(this.name(), this);
  }

  open(): void {
    this.isOpen.set(true);
  }

  /**
   * The aside goes too, so that it isn't there again at the next opening.
   */
  close(): void {
    this.closeAside();
    this.isOpen.set(false);
  }

  toggle(): void {
    if (this.isOpen()) this.close();
    else this.open();
  }

  /** Draws all entries anew after something was changed inside the list. */
  refresh(): void {
    // Needed when items were altered in place: the array is still the same one, so the input
    // reports no change, and "hidden" would not be asked again.
    this.changesInside.update((count) => count + 1);
  }

  /**
   * An item without an id is ignored, since the empty key stands for "no aside".
   */
  openAside({ id, disabled }: NavigationItem): void {
    if (id && !disabled) this.asideKey.set(id);
  }

  closeAside(): void {
    this.asideKey.set('');
  }

  /**
   * Choosing another aside replaces the open one, as there is just one key.
   */
  toggleAside(item: NavigationItem): void {
    if (item.id && item.id === this.asideKey()) this.closeAside();
    else this.openAside(item);
  }

  /**
   * Escape takes one layer at a time: first the aside, then a panel over the page. A panel beside
   * the page stays.
   */
  protected leave(): void {
    if (this.aside()) this.closeAside();
    else if (this.mode() === 'over') this.close();
  }
}

/**
 * Ten characters from 0-9 and a-z, one for each random byte: 47 % 36 is 11, which is "b" in base
 * 36.
 */
function randomName(): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(10)), (byte) => (byte % 36).toString(36)).join('');
}
