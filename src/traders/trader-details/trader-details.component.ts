import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTabsModule } from '@angular/material/tabs';
import { RouterLink } from '@angular/router';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { StateComponent } from '../../kit/state/state.component';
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
import { TraderRoute } from './trader-route';

/** One trader: how it does, its settings, or the choice of an exchange account to begin with. */
@Component({
  selector: 'trader-details',
  imports: [
    AccountChoiceComponent,
    MatButton,
    MatProgressSpinner,
    MatTabsModule,
    RouterLink,
    StateComponent,
    TraderActivityComponent,
    TraderFiltersComponent,
    TraderHeaderComponent,
    TraderOverviewComponent,
    TraderSettingsComponent,
    TraderTradesComponent,
    TraderWalletComponent,
  ],
  templateUrl: './trader-details.component.html',
  host: { class: 'flex h-full flex-col' },
  providers: [TraderRoute, TraderCharts, TraderPage, TraderEditor, TraderActions, StakeEstimate],
})
export class TraderDetailsComponent {
  private readonly drawer = inject(ListDrawerComponent);
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);
  protected readonly actions = inject(TraderActions);

  /** Resolves once the drawer is shut. */
  closeDrawer(): Promise<void> {
    return this.drawer.close();
  }
}
