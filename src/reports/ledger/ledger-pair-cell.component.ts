import { Component } from '@angular/core';
import type { ICellRendererParams } from 'ag-grid-community';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import type { LedgerTrade } from '../../records/ledger-trade';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';
import { GridCell } from '../../kit/grid/grid-cell';

/** A pair with the picture of its coin, and whether it was traded with simulated money. */
@Component({
  selector: 'ledger-pair-cell',
  imports: [DryRunComponent, CoinIconComponent],
  template: `
    @if (params()?.data; as trade) {
      <coin-icon [currency]="trade.pair" />
      <span class="truncate font-medium">{{ trade.pair }}</span>
      @if (trade.dry_run) {
        <kit-dry-run>Dry<span class="sr-only"> run</span></kit-dry-run>
      }
    }
  `,
  host: { class: 'flex h-full items-center gap-2' },
})
export class LedgerPairCellComponent extends GridCell<ICellRendererParams<LedgerTrade>> {}
