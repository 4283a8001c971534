/*
 * Describes the trades of an account as table columns and hands them, with the import that loads
 * the trades, to the import frame. Each column holds functions that take one trade and return its
 * text or its classes, so nothing is formatted until a cell asks for it.
 */
import { Component, inject } from '@angular/core';
import { digits, numberOf } from '../../../core/figures';
import { TimezoneService } from '../../../core/timezone/timezone.service';
import type { Column } from '../../../kit/table/column';
import type { ExchangeTransaction } from '../../../records/exchange';
import { ExchangeImports } from './exchange-imports';
import { ImportFrameComponent } from './import-frame.component';

/**
 * Partial makes the lookup possibly undefined, so a side other than these two has to be dealt with
 * where it is used. The keys are matched in lower case; the capitals on screen come from a class.
 */
const SIDES: Partial<Record<string, string>> = { buy: 'text-profit', sell: 'text-loss' };

/** The trades that were made with the account, newest first. */
@Component({
  selector: 'exchange-transactions',
  imports: [ImportFrameComponent],
  template: `<import-frame [import]="transactions" [columns]="transactionsDisplayedColumns" />`,
})
export class TransactionsComponent {
  private readonly zone = inject(TimezoneService);
  protected readonly transactions = inject(ExchangeImports).transactions;

  protected readonly transactionsDisplayedColumns: Column<ExchangeTransaction>[] = [
    { title: 'Date', text: (trade) => this.zone.format(trade.datetime, 'yyyy-MM-dd HH:mm') },
    { title: 'Symbol', text: (trade) => trade.symbol, tone: () => 'font-medium' },
    {
      title: 'Side',
      text: (trade) => trade.side,
      tone: (trade) => `text-xs font-semibold uppercase ${SIDES[trade.side] ?? ''}`,
    },
    { title: 'Amount', text: (trade) => digits(trade.amount, 2, 6), end: true },
    { title: 'Price', text: (trade) => digits(trade.price, 2, 8), end: true },
    { title: 'Cost', text: (trade) => digits(trade.cost, 2, 6), end: true },
    {
      title: 'Fee',
      // A fee that can't be read as a number leaves the cell empty instead of showing a lone
      // currency. A fee without a currency is shown as the bare figure.
      text: ({ fee, feeCurrency = '' }) =>
        numberOf(fee) === undefined ? '' : `${digits(fee, 2, 8)} ${feeCurrency}`,
      end: true,
    },
  ];
}
