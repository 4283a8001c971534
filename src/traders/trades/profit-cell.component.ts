/*
 * Renders the profit column: an arrow, the percentage and, if the column asks for it, the amount
 * in brackets. All of it derives from the cell's parameters.
 */
import { Component, computed } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import type { ICellRendererParams } from 'ag-grid-community';
import { formatMoney } from '../../core/currency/format-money';
import { toneOf } from '../../core/figures';
import { GridCell } from '../../kit/grid/grid-cell';
import type { Trade } from '../../records/trader';

interface Params extends ICellRendererParams<Partial<Trade>, number> {
  /**
   * Also decides whether the money is worked out at all, since the template reads it only then.
   */
  showFiat?: boolean;
  /** In which the trader reports its profits. */
  fiat?: string;
}

/** A profit in percent and, for open trades, in money. */
@Component({
  selector: 'profit-cell',
  imports: [MatIcon],
  template: `
    <mat-icon
      class="size-5 shrink-0"
      [svgIcon]="value() > 0 ? 'heroicons_solid:arrow-circle-up' : 'heroicons_solid:arrow-circle-down'"
    />
    <span class="flex flex-wrap gap-x-1.5 leading-4">
      <span>{{ params()?.value }}%</span>
      @if (params()?.showFiat) {
        <span>({{ money() }})</span>
      }
    </span>
  `,
  host: { class: 'flex min-h-[1lh] items-center gap-1.5', '[class]': 'ink()' },
})
export class ProfitCellComponent extends GridCell<Params> {
  /**
   * A missing value counts as 0 here, and 0 takes the down arrow, as only figures above it point
   * up.
   */
  protected readonly value = computed(() => this.params()?.value ?? 0);
  protected readonly ink = computed(() => toneOf(this.value(), ''));
  protected readonly money = computed(() => {
    const { data, fiat = 'USD' } = this.params() ?? {};
    // Tests for undefined, so a profit of exactly 0 is still formatted.
    return data?.profit_fiat === undefined ? '' : formatMoney(data.profit_fiat, fiat);
  });
}
