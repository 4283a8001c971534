/*
 * Shows one opened strategy and owns the services that work on it. As the component provides them
 * itself, each instance gets a new set, the components in its view share that set, and it is
 * destroyed together with them. The details page makes a new instance for each id, so no state of
 * these services is carried from one strategy to the next.
 */
import { Component, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { RouterLink } from '@angular/router';
import { AlertComponent } from '../../kit/alert/alert.component';
import { MissingRecordComponent } from '../../kit/state/missing-record.component';
import { StrategyHeaderComponent } from '../details-header/strategy-header.component';
import { StrategyTabsComponent } from '../details-tabs/strategy-tabs.component';
import { StrategySettingsComponent } from '../strategy-settings/strategy-settings.component';
import { TemplateChooserComponent } from '../template-chooser/template-chooser.component';
import { StrategyEditor } from '../editing/strategy-editor';
import { StrategyHistory } from '../editing/strategy-history';
import { StrategyPage } from '../editing/strategy-page';
import { StrategyRuns } from '../editing/strategy-runs';

/**
 * One strategy: its overview and rules, its settings, or the choice of a template to begin with. Lives as long as
 * the strategy is open.
 */
@Component({
  selector: 'open-strategy',
  imports: [
    AlertComponent,
    MatIcon,
    MatProgressSpinner,
    MissingRecordComponent,
    RouterLink,
    StrategyHeaderComponent,
    StrategySettingsComponent,
    StrategyTabsComponent,
    TemplateChooserComponent,
  ],
  templateUrl: './open-strategy.component.html',
  host: { class: 'pane' },
  providers: [StrategyPage, StrategyEditor, StrategyRuns, StrategyHistory],
})
export class OpenStrategyComponent {
  protected readonly page = inject(StrategyPage);
  /**
   * Resolved from this component's own providers, so it is the same editor that the components in
   * its view are given.
   */
  protected readonly editor = inject(StrategyEditor);
}
