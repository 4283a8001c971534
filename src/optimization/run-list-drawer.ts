import type { Signal } from '@angular/core';

/** The drawer with the list of runs, for the pages beside it. */
export abstract class RunListDrawer {
  /** "over" on narrow screens, where it covers the page. */
  abstract readonly drawerMode: Signal<'side' | 'over'>;
  abstract toggleDrawer(): void;
  /** Gives the page free; beside it the drawer stays. */
  abstract uncoverPage(): void;
  /** Leads to where new runs begin. */
  abstract showHub(): void;
}
