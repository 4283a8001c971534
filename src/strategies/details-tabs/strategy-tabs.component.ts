import { Component, inject } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { StrategyPage } from '../strategy-details/strategy-page';

/** What the strategy does, how it did, and how it has changed. */
@Component({
  selector: 'strategy-tabs',
  imports: [MatTabsModule],
  template: `
    <mat-tab-group
      class="h-full"
      animationDuration="0"
      mat-stretch-tabs="false"
      [(selectedIndex)]="page.selectedTabIndex"
    >
      <mat-tab label="Overview" />
      <mat-tab label="Indicators" />
      <mat-tab label="Buy when" />
      <mat-tab label="Sell when" />
      <mat-tab label="Backtests" />
      <mat-tab label="Changes" />
    </mat-tab-group>
  `,
  host: { class: 'block' },
})
export class StrategyTabsComponent {
  protected readonly page = inject(StrategyPage);
}
