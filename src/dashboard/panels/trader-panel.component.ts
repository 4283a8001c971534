/*
 * Shows the trader that is selected in DashboardPanels, and draws nothing while none is. The head
 * gives its health, name and state, and the tiles come from traderSections. Both links lead to the
 * trader's own page and close the panel on the same click, so that the selection doesn't outlast
 * the step to that page. A simulated trader is marked DRY even if it is also left alone, because
 * that test comes first.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { healthInk } from '../../core/figures';
import { TipDirective } from '../../kit/tip/tip.directive';
import { isLeftAlone, isSimulated } from '../../records/trader';
import { DashboardPanels } from './dashboard-panels';
import { DetailPanelComponent } from './detail-panel.component';
import { PanelWriter } from './panel-writer';
import { traderSections } from './trader-sections';

/** One trader at a glance, and the way to its own page. */
@Component({
  selector: 'trader-panel',
  imports: [DetailPanelComponent, MatButton, MatIcon, MatIconButton, RouterLink, TipDirective],
  template: `
    @if (panels.selectedTrader(); as trader) {
      <detail-panel [sections]="sections()" (dismiss)="panels.closeTraderDetail()">
        <div panelHead class="flex min-w-0 grow items-center gap-3">
          <span class="dot size-2" [class]="healthInk(trader.healthy)"></span>
          <div class="min-w-0 grow">
            <h2 class="text-base font-semibold wrap-anywhere">{{ trader.name }}</h2>
            <p class="text-xs text-secondary">
              @if (isSimulated(trader)) {
                <span class="font-medium text-warning">DRY</span>
              } @else if (isLeftAlone(trader)) {
                <span class="font-medium text-warning">STOPPED</span>
              }
              {{ trader.which }}
            </p>
          </div>
          <a
            matIconButton
            tip="Open full page"
            [routerLink]="['/traders', trader._id]"
            (click)="panels.closeTraderDetail()"
          >
            <mat-icon svgIcon="heroicons_outline:arrow-top-right-on-square" />
          </a>
        </div>
        <a
          panelAction
          matButton="filled"
          class="w-full"
          [routerLink]="['/traders', trader._id]"
          (click)="panels.closeTraderDetail()"
        >
          Open Bot Details<mat-icon iconPositionEnd svgIcon="heroicons_solid:arrow-right" />
        </a>
      </detail-panel>
    }
  `,
})
export class TraderPanelComponent {
  protected readonly panels = inject(DashboardPanels);
  /**
   * Handed to traderSections, which is a plain function and can't inject it itself.
   */
  private readonly writer = inject(PanelWriter);

  /**
   * Follows the selected trader and whatever signals strategyOf reads. Without a selection it
   * gives an empty list, so traderSections can rely on having a trader.
   */
  protected readonly sections = computed(() => {
    const trader = this.panels.selectedTrader();
    return trader ? traderSections(trader, this.panels.strategyOf(trader), this.writer) : [];
  });
  /**
   * This function and the two below are imports, which a template can't reach; the fields make
   * them available to it.
   */
  protected readonly healthInk = healthInk;
  protected readonly isLeftAlone = isLeftAlone;
  protected readonly isSimulated = isSimulated;
}
