/*
 * Frames the four views of the chosen strategy with tabs, a title and a subtitle. The mode in
 * ResearchReport is the only state: title and subtitle are computed from it and from the
 * strategy's name, so they change together with the view.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TipDirective } from '../../kit/tip/tip.directive';
import { ResearchReport } from '../research-report';
import { ResearchBacktestComponent } from './research-backtest.component';
import { ResearchChangesComponent } from './research-changes.component';
import { ResearchHyperoptComponent } from './research-hyperopt.component';
import { ResearchOverviewComponent } from './research-overview.component';

/**
 * The "as const" keeps each mode a literal type, so that it can be compared with the report's mode
 * under type checking.
 */
const TABS = [
  { mode: 'overview', name: 'Overview', icon: 'squares-2x2' },
  { mode: 'backtest', name: 'Backtest', icon: 'chart-bar' },
  { mode: 'changes', name: 'Changes', icon: 'clock' },
  { mode: 'hyperopt', name: 'Hyperopt', icon: 'cpu-chip' },
] as const;

/** The chosen strategy in one of four ways. */
@Component({
  selector: 'research-report',
  imports: [
    MatIcon,
    ResearchBacktestComponent,
    ResearchChangesComponent,
    ResearchHyperoptComponent,
    ResearchOverviewComponent,
    TipDirective,
  ],
  templateUrl: './research-report.component.html',
  host: { class: '@container flex flex-col' },
})
export class ResearchReportComponent {
  protected readonly report = inject(ResearchReport);

  protected readonly tabs = TABS;
  /**
   * Undefined if no tab has the current mode.
   */
  protected readonly title = computed(() => TABS.find(({ mode }) => mode === this.report.reportMode())?.name);
  /**
   * Just the strategy's name, except under "changes", where "X" becomes "X — revision history" and
   * a hint takes its place while nothing is chosen.
   */
  protected readonly subtitle = computed(() => {
    const name = this.report.strategy()?.name;
    if (this.report.reportMode() !== 'changes') return name;
    return name ? `${name} — revision history` : 'Select a strategy to view its change log';
  });
}
