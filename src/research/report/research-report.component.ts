import { Component, computed, inject } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { isSimulated, type Trader } from '../../records/trader';
import { ResearchReport } from '../research-report';
import { ResearchSettings } from '../research-settings';
import { ResearchBacktestComponent } from './research-backtest.component';
import { ResearchChangesComponent } from './research-changes.component';
import { ResearchHyperoptComponent } from './research-hyperopt.component';
import { ResearchOverviewComponent } from './research-overview.component';

const TABS = [
  { mode: 'overview', name: 'Overview', icon: 'squares-2x2' },
  { mode: 'backtest', name: 'Backtest', icon: 'chart-bar' },
  { mode: 'changes', name: 'Changes', icon: 'clock' },
  { mode: 'hyperopt', name: 'Hyperopt', icon: 'cpu-chip' },
] as const;

/** The chosen strategy in one of four ways, and what can be done with it. */
@Component({
  selector: 'research-report',
  imports: [
    DryRunComponent,
    MatButton,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatProgressSpinner,
    ResearchBacktestComponent,
    ResearchChangesComponent,
    ResearchHyperoptComponent,
    ResearchOverviewComponent,
    TipDirective,
  ],
  templateUrl: './research-report.component.html',
  host: { class: 'relative flex flex-col' },
})
export class ResearchReportComponent {
  protected readonly report = inject(ResearchReport);
  protected readonly settings = inject(ResearchSettings);

  protected readonly tabs = TABS;
  protected readonly title = computed(() => TABS.find(({ mode }) => mode === this.report.reportMode())?.name);
  protected readonly subtitle = computed(() => {
    const name = this.report.strategy()?.name;
    if (this.report.reportMode() !== 'changes') return name;
    return name ? `${name} — revision history` : 'Select a strategy to view its change log';
  });

  protected readonly isSimulated = isSimulated;

  protected nameOf(trader: Trader): string {
    return trader.exchange?.name || trader.name;
  }

  /** Traders follow their records, so this shows when a deployment has arrived. */
  protected isDeployed({ strategyId }: Trader): boolean {
    return strategyId === this.report.strategy()?.strategyId;
  }
}
