/*
 * Renders the pair column of the trade grids. GridCell supplies the cell's parameters as a signal,
 * and the selling marks appear only where the column asks for them: a spinner while a forced sale
 * is under way, a badge once the trade has a requested close rate.
 */
import { Component, computed, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import type { ICellRendererParams } from 'ag-grid-community';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { GridCell } from '../../kit/grid/grid-cell';
import type { Trade } from '../../records/trader';
import { TraderActions } from '../trader-details/trader-actions';

interface Params extends ICellRendererParams<Partial<Trade>, string> {
  /**
   * Set by columnsOf for the two open kinds.
   */
  showSelling?: boolean;
}

/** A pair with the picture of its coin and, for open trades, whether it is being sold. */
@Component({
  selector: 'icon-pair-cell',
  imports: [CoinIconComponent, MatProgressSpinner],
  template: `
    @if (params(); as cell) {
      <coin-icon class="size-6" [currency]="cell.value ?? ''" />
      <span class="font-medium">{{ cell.value }}</span>
      @if (cell.showSelling) {
        @if (isSelling()) {
          <mat-spinner diameter="14" aria-label="Selling" />
        }
        @if (cell.data?.close_rate_requested) {
          <span class="badge bg-loss-soft text-loss">Sell</span>
        }
      }
    }
  `,
  host: { class: 'flex h-full items-center gap-1.5' },
})
export class IconPairCellComponent extends GridCell<Params> {
  /**
   * Null where no TraderActions is provided; the cell then shows no spinner.
   */
  private readonly actions = inject(TraderActions, { optional: true });

  /**
   * NaN stands in for a row without trade_id and matches no real trade.
   */
  protected readonly isSelling = computed(
    () => !!this.actions?.spinner.forcesell().has(this.params()?.data?.trade_id ?? NaN),
  );
}
