import { Component, inject, input } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RunListDrawer } from './run-list-drawer';

/** Opens the list of runs wherever it doesn't stand beside the page. */
@Component({
  selector: 'run-list-toggle',
  imports: [MatButton, MatIcon, MatIconButton],
  template: `
    @if (drawer.drawerMode() === 'over') {
      @if (worded()) {
        <button matButton="tonal" (click)="drawer.toggleDrawer()">
          <mat-icon svgIcon="heroicons_outline:queue-list" />All executions
        </button>
      } @else {
        <button matIconButton class="-ms-2" aria-label="All executions" (click)="drawer.toggleDrawer()">
          <mat-icon svgIcon="heroicons_outline:bars-3" />
        </button>
      }
    }
  `,
  host: { class: 'contents' },
})
export class RunListToggleComponent {
  protected readonly drawer = inject(RunListDrawer);

  /** With a word beside the icon, where nothing else tells what it opens. */
  readonly worded = input(false);
}
