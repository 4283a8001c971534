import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { RouterLink } from '@angular/router';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { StateComponent } from '../../kit/state/state.component';
import { StrategyHeaderComponent } from '../details-header/strategy-header.component';
import { StrategyTabsComponent } from '../details-tabs/strategy-tabs.component';
import { StrategySettingsComponent } from '../strategy-settings/strategy-settings.component';
import { TemplateChooserComponent } from '../template-chooser/template-chooser.component';
import { StrategyHistory } from './strategy-history';
import { StrategyPage } from './strategy-page';
import { StrategyRoute } from './strategy-route';
import { StrategyRuns } from './strategy-runs';

/** One strategy: its overview and rules, its settings, or the choice of a template to begin with. */
@Component({
  selector: 'strategies-details',
  imports: [
    MatButton,
    MatIcon,
    MatProgressSpinner,
    RouterLink,
    StateComponent,
    StrategyHeaderComponent,
    StrategySettingsComponent,
    StrategyTabsComponent,
    TemplateChooserComponent,
  ],
  templateUrl: './strategy-details.component.html',
  host: { class: 'flex h-full flex-col' },
  providers: [StrategyRoute, StrategyPage, StrategyRuns, StrategyHistory],
})
export class StrategyDetailsComponent {
  private readonly drawer = inject(ListDrawerComponent);
  protected readonly page = inject(StrategyPage);

  /** Resolves once the drawer is shut. */
  closeDrawer(): Promise<void> {
    return this.drawer.close();
  }
}
