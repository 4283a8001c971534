import { MediaMatcher } from '@angular/cdk/layout';
import { afterEveryRender, Directive, ElementRef, inject } from '@angular/core';
import { MatTabGroup, MatTabNav, MatTabsModule } from '@angular/material/tabs';

/**
 * Tabs are as wide as their names, and change at once. A finger pushes a row of them that is too long: it needs no
 * arrows, which take the room of a whole tab. What Material does with the arrows is done here: the chosen tab comes
 * into view.
 */
@Directive({ selector: 'mat-tab-group, [mat-tab-nav-bar]' })
export class TabRowDirective {
  constructor() {
    const tabs = inject(MatTabGroup, { self: true, optional: true }) ?? inject(MatTabNav, { self: true });
    tabs.stretchTabs = false;
    tabs.animationDuration = '0ms';
    tabs.disablePagination = inject(MediaMatcher).matchMedia('(pointer: coarse)').matches;
    if (!tabs.disablePagination) return;

    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let shown: Element | null = null;
    afterEveryRender({
      read: () => {
        const chosen = host.querySelector('[role=tab][aria-selected=true]');
        if (chosen !== shown) centre(chosen);
        shown = chosen;
      },
    });
  }
}

/** Moves the row alone: the page around it stays where it is. */
function centre(tab: Element | null): void {
  const row = tab?.closest('.mat-mdc-tab-label-container, .mat-mdc-tab-link-container');
  if (!tab || !row) return;
  const [own, whole] = [tab.getBoundingClientRect(), row.getBoundingClientRect()];
  row.scrollLeft += own.left + own.width / 2 - (whole.left + whole.width / 2);
}

/** Material's tabs, as all screens have them. */
export const TABS = [MatTabsModule, TabRowDirective];
