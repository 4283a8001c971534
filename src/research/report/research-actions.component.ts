import { Component, inject } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { TipDirective } from '../../kit/tip/tip.directive';
import { isSimulated, type Trader } from '../../records/trader';
import { ResearchReport } from '../research-report';
import { ResearchSettings } from '../research-settings';

/** What can be done with the chosen strategy; it lies over the lower edge of whatever scrolls there. */
@Component({
  selector: 'research-actions',
  imports: [
    BusyDirective,
    DryRunComponent,
    KeepsFocusDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    TipDirective,
  ],
  templateUrl: './research-actions.component.html',
  host: { class: 'contents' },
})
export class ResearchActionsComponent {
  protected readonly report = inject(ResearchReport);
  protected readonly settings = inject(ResearchSettings);

  protected readonly isSimulated = isSimulated;

  protected nameOf(trader: Trader): string {
    return trader.exchange?.name || trader.name;
  }

  /** Traders follow their records, so this shows when a deployment has arrived. */
  protected isDeployed({ strategyId }: Trader): boolean {
    return strategyId === this.report.strategy()?.strategyId;
  }
}
