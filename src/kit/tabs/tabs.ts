import { MediaMatcher } from '@angular/cdk/layout';
import { Directive, inject } from '@angular/core';
import { MatTabGroup, MatTabNav, MatTabsModule } from '@angular/material/tabs';

/** A finger pushes a row of tabs that is too long: it needs no arrows, which take the room of a whole tab. */
@Directive({ selector: 'mat-tab-group, [mat-tab-nav-bar]' })
export class PushedTabsDirective {
  constructor() {
    const tabs = inject(MatTabGroup, { self: true, optional: true }) ?? inject(MatTabNav, { self: true });
    tabs.disablePagination = inject(MediaMatcher).matchMedia('(pointer: coarse)').matches;
  }
}

/** Material's tabs, as all screens have them. */
export const TABS = [MatTabsModule, PushedTabsDirective];
