/*
 * Shows the trade that is selected in DashboardPanels, and draws nothing while none is. The
 * selection and its kind are signals held there; the head, the result line and the sections are
 * computed from them, so a new selection updates the whole panel. Closing and selling are handed
 * back to the same service. The sell button appears for open trades and is disabled while a sale
 * is under way or when the trade has no trader id.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { percentTone } from '../../core/figures';
import { figuresOf } from '../lists/trade-figures';
import { DashboardPanels } from './dashboard-panels';
import { DetailPanelComponent } from './detail-panel.component';
import { PanelWriter } from './panel-writer';
import { decimals } from './tile';
import { tradeSections } from './trade-sections';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';

/** One trade in full; an open one can be sold from here. */
@Component({
  selector: 'trade-panel',
  imports: [BusyDirective, DryRunComponent, CoinIconComponent, DetailPanelComponent, MatButton, MatIcon],
  template: `
    @if (panels.selectedTrade(); as trade) {
      <detail-panel [sections]="sections()" (dismiss)="panels.closeTradeDetail()">
        <div panelHead class="flex min-w-0 items-center gap-3">
          @if (trade.pair) {
            <coin-icon class="size-8" [currency]="trade.pair" />
          }
          <div class="min-w-0">
            <h2 class="flex items-center gap-2 text-base font-semibold">
              {{ trade.pair }}
              <span class="badge" [class]="isOpen() ? 'bg-info-soft text-info' : ''">{{
                isOpen() ? 'OPEN' : 'CLOSED'
              }}</span>
              @if (figures()?.simulated) {
                <kit-dry-run>DRY</kit-dry-run>
              }
            </h2>
            <p [class]="percentTone(figures()?.percent)">{{ result() }}</p>
          </div>
        </div>
        @if (trade.trade_id) {
          <p class="text-xs text-secondary">Trade ID: {{ trade.trade_id }}</p>
        }
        @if (isOpen()) {
          <button
            panelAction
            matButton="filled"
            class="danger w-full"
            [disabled]="panels.forceSellLoading() || !trade.traderId"
            (click)="panels.forceSellTrade()"
          >
            <mat-icon svgIcon="heroicons_solid:lightning-bolt" [kitBusy]="panels.forceSellLoading()" />
            Force Sell
          </button>
        }
      </detail-panel>
    }
  `,
})
export class TradePanelComponent {
  protected readonly panels = inject(DashboardPanels);
  private readonly writer = inject(PanelWriter);

  protected readonly isOpen = computed(() => this.panels.selectedTradeType() === 'open');
  /**
   * Passes an absent trade through as it is, which is why the template and the result read the
   * figures with care for a missing value.
   */
  protected readonly figures = computed(() => {
    const trade = this.panels.selectedTrade();
    return trade && figuresOf(trade, this.panels.selectedTradeType());
  });
  protected readonly result = computed(() => {
    // The defaults replace undefined values, and all of them apply while no trade is selected. A
    // profit without a value stays undefined and is left to the writer.
    const { percent = 0, profit, currency = 'USD' } = this.figures() ?? {};
    // The non-breaking spaces hold the percentage, the dot and the amount together on one line. A
    // percent of -7.5 is written as -7.50%.
    return `${decimals(percent, 2)}%\u00a0•\u00a0${this.writer.money(profit, currency)}`;
  });
  protected readonly sections = computed(() => {
    const trade = this.panels.selectedTrade();
    if (!trade) return [];
    // Looking up the context inside the computation means that signals read on the way are tracked
    // too, so the sections are rebuilt when those change.
    return tradeSections(trade, this.panels.selectedTradeType(), this.panels.contextOf(trade), this.writer);
  });
  /**
   * Templates see members of the class, not imports, so the function needs a field.
   */
  protected readonly percentTone = percentTone;
}
