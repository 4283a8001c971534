import { FocusTrapFactory, InputModalityDetector } from '@angular/cdk/a11y';
import { Directive, ElementRef, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDrawer } from '@angular/material/sidenav';

/**
 * On a drawer that leaves the focus where it is, but lies over the page where there is no room beside it. The page
 * can't be reached then: a keyboard goes on in the drawer, and closing it leads back.
 */
@Directive({
  selector: 'mat-drawer[kitDrawerFocus]',
  host: { '(document:keydown.escape)': 'close($event)', '(document:keydown.tab)': 'enter($event)' },
})
export class DrawerFocusDirective {
  /** Whether the keyboard goes on in the drawer at once; else only its next Tab does. */
  readonly takes = input(true, {
    alias: 'kitDrawerFocus',
    transform: (takes: boolean | '') => takes !== false,
  });
  private readonly drawer = inject(MatDrawer);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly inside = inject(FocusTrapFactory).create(this.element, true);

  constructor() {
    const { drawer } = this;
    const modality = inject(InputModalityDetector);
    drawer.autoFocus = false;
    drawer.openedStart.pipe(takeUntilDestroyed()).subscribe(() => {
      const isTyping = modality.mostRecentModality === 'keyboard';
      drawer.autoFocus = this.takes() && drawer.mode === 'over' && isTyping && 'first-tabbable';
    });
  }

  protected enter(event: Event): void {
    const { drawer, element } = this;
    if (this.takes() || !drawer.opened || drawer.mode !== 'over') return;
    // A dialog above the page keeps the keyboard.
    const { activeElement, body } = document;
    const isBehind = activeElement === body || element.parentElement!.contains(activeElement);
    if (!isBehind || element.contains(activeElement)) return;
    event.preventDefault();
    if (!this.inside.focusFirstTabbableElement()) element.focus();
  }

  /** Opened with the pointer, the drawer hasn't got the keyboard, and so hears no Escape itself. */
  protected close({ defaultPrevented }: Event): void {
    const { drawer } = this;
    if (drawer.mode === 'over' && !drawer.disableClose && !defaultPrevented) void drawer.close();
  }
}
