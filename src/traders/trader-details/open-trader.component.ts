/*
 * Shows one trader and sets up what its tabs share. The component provides its own page, editor,
 * actions, charts and stake estimate, so the children in its template inject the same instances,
 * and these are destroyed together with it. The actions and the estimate in turn inject the page
 * and the editor, so they work on the trader and the form values that the template reads.
 */
import { Component, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TABS } from '../../kit/tabs/tabs';
import { MissingRecordComponent } from '../../kit/state/missing-record.component';
import { AccountChoiceComponent } from '../account-choice/account-choice.component';
import { TraderActivityComponent } from '../activity/trader-activity.component';
import { TraderFiltersComponent } from '../filters/trader-filters.component';
import { TraderOverviewComponent } from '../overview/trader-overview.component';
import { TraderSettingsComponent } from '../settings/trader-settings.component';
import { TraderTradesComponent } from '../trades/trader-trades.component';
import { TraderWalletComponent } from '../wallet/trader-wallet.component';
import { StakeEstimate } from './stake-estimate';
import { TraderActions } from './trader-actions';
import { TraderCharts } from './trader-charts';
import { TraderEditor } from './trader-editor';
import { TraderHeaderComponent } from './trader-header.component';
import { TraderPage } from './trader-page';
import { TraderScreen } from './trader-screen';

/**
 * One trader: how it does, its settings, or the choice of an exchange account to begin with. Lives as long as the
 * trader is open.
 */
@Component({
  selector: 'open-trader',
  imports: [
    AccountChoiceComponent,
    MatProgressSpinner,
    TABS,
    MissingRecordComponent,
    TraderActivityComponent,
    TraderFiltersComponent,
    TraderHeaderComponent,
    TraderOverviewComponent,
    TraderSettingsComponent,
    TraderTradesComponent,
    TraderWalletComponent,
  ],
  templateUrl: './open-trader.component.html',
  host: { class: 'pane' },
  providers: [TraderCharts, TraderPage, TraderEditor, TraderActions, StakeEstimate],
})
export class OpenTraderComponent {
  /**
   * Not among the providers above, so it comes from further up and may outlive this component.
   */
  protected readonly screen = inject(TraderScreen);
  /**
   * The instance that TraderActions takes its id from, and StakeEstimate its exchange.
   */
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);
  protected readonly actions = inject(TraderActions);
}
