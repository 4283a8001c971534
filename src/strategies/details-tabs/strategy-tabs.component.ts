/*
 * Arranges the views of a strategy as six tabs. Their contents are lazy templates, so a tab's
 * component is created when the tab is opened and not with the group. The rule tab is used twice
 * and differs only in its side.
 */
import { Component, inject } from '@angular/core';
import { TABS } from '../../kit/tabs/tabs';
import { BacktestsTabComponent } from '../backtest-report/backtests-tab.component';
import { ChangesTabComponent } from '../history/changes-tab.component';
import { IndicatorsTabComponent } from '../indicators/indicators-tab.component';
import { OverviewTabComponent } from '../overview/overview-tab.component';
import { RuleTabComponent } from '../rules/rule-tab.component';
import { StrategyScreen } from '../editing/strategy-screen';

/** What the strategy does, how it did, and how it has changed. */
@Component({
  selector: 'strategy-tabs',
  imports: [
    BacktestsTabComponent,
    ChangesTabComponent,
    IndicatorsTabComponent,
    TABS,
    OverviewTabComponent,
    RuleTabComponent,
  ],
  template: `
    <mat-tab-group class="h-full" [(selectedIndex)]="screen.selectedTabIndex">
      <mat-tab label="Overview"><overview-tab *matTabContent /></mat-tab>
      <mat-tab label="Indicators"><indicators-tab *matTabContent /></mat-tab>
      <mat-tab label="Buy when"><rule-tab *matTabContent side="buy" /></mat-tab>
      <mat-tab label="Sell when"><rule-tab *matTabContent side="sell" /></mat-tab>
      <mat-tab label="Backtests"><backtests-tab *matTabContent /></mat-tab>
      <mat-tab label="Changes"><changes-tab *matTabContent /></mat-tab>
    </mat-tab-group>
  `,
  host: { class: 'block' },
})
export class StrategyTabsComponent {
  /**
   * Bound in both directions: a click writes the index, and setting the index elsewhere switches
   * the tab. Indexes follow the order in the template, with Overview at 0 and Backtests at 4, so a
   * tab inserted earlier shifts those after it.
   */
  protected readonly screen = inject(StrategyScreen);
}
