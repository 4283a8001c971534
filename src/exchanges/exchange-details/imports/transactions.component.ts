import { DecimalPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { ExchangeImports } from './exchange-imports';
import { ImportFrameComponent } from './import-frame.component';

/** The trades that were made with the account, newest first. */
@Component({
  selector: 'exchange-transactions',
  imports: [DecimalPipe, ImportFrameComponent, MatTableModule, TzDatePipe],
  templateUrl: './transactions.component.html',
})
export class TransactionsComponent {
  protected readonly transactions = inject(ExchangeImports).transactions;
  protected readonly transactionsDisplayedColumns = [
    'datetime',
    'symbol',
    'side',
    'amount',
    'price',
    'cost',
    'fee',
  ];
  protected readonly tones: Partial<Record<string, string>> = { buy: 'text-profit', sell: 'text-loss' };
}
