/*
 * Lists the deposits copied from the exchange as plain table columns. The data comes from the
 * import shared through ExchangeImports, and the frame takes both and decides between table,
 * loading, failure and empty state, so nothing but the columns is settled here.
 */
import { Component, inject } from '@angular/core';
import { digits } from '../../../core/figures';
import { TimezoneService } from '../../../core/timezone/timezone.service';
import { inWords } from '../../../core/words';
import type { Column } from '../../../kit/table/column';
import type { DepositRecord } from '../../../records/exchange';
import { ExchangeImports } from './exchange-imports';
import { ImportFrameComponent } from './import-frame.component';

/** What was paid into the account, newest first. */
@Component({
  selector: 'exchange-deposits',
  imports: [ImportFrameComponent],
  template: `<import-frame [import]="deposits" [columns]="depositsDisplayedColumns" />`,
})
export class DepositsComponent {
  private readonly zone = inject(TimezoneService);
  protected readonly deposits = inject(ExchangeImports).deposits;

  protected readonly depositsDisplayedColumns: Column<DepositRecord>[] = [
    {
      title: 'Date',
      // Goes through the service, so the time is written in the zone it keeps and not simply in
      // the browser's.
      text: (deposit) => this.zone.format(deposit.datetime, 'yyyy-MM-dd HH:mm'),
    },
    { title: 'Currency', text: (deposit) => deposit.currency, tone: () => 'font-medium' },
    { title: 'Amount', text: (deposit) => digits(deposit.amount, 2, 8), end: true },
    { title: 'Network', text: (deposit) => deposit.network },
    {
      title: 'Tx Hash',
      // A missing hash is passed on as it is, which avoids cutting nothing and showing a lone
      // ellipsis. A longer one is cut to its first 12 characters, and the hint holds it in full.
      text: ({ txid }) => txid && `${txid.slice(0, 12)}…`,
      tone: () => 'font-mono text-xs',
      hint: ({ txid }) => txid ?? '',
    },
    { title: 'Status', text: ({ status }) => status && inWords(status) },
  ];
}
