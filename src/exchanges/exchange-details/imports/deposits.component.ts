import { DecimalPipe, SlicePipe, TitleCasePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { ExchangeImports } from './exchange-imports';
import { ImportFrameComponent } from './import-frame.component';

/** What was paid into the account, newest first. */
@Component({
  selector: 'exchange-deposits',
  imports: [DecimalPipe, ImportFrameComponent, MatTableModule, SlicePipe, TitleCasePipe, TzDatePipe],
  template: `
    <import-frame [import]="deposits" [filled]="!!deposits.data().length">
      <div class="card overflow-x-auto">
        <table mat-table class="w-full whitespace-nowrap" [dataSource]="deposits.data()">
          <ng-container matColumnDef="datetime">
            <th mat-header-cell *matHeaderCellDef>Date</th>
            <td mat-cell *matCellDef="let deposit">{{ deposit.datetime | tzDate: 'yyyy-MM-dd HH:mm' }}</td>
          </ng-container>
          <ng-container matColumnDef="currency">
            <th mat-header-cell *matHeaderCellDef>Currency</th>
            <td mat-cell *matCellDef="let deposit" class="font-medium">{{ deposit.currency }}</td>
          </ng-container>
          <ng-container matColumnDef="amount">
            <th mat-header-cell *matHeaderCellDef class="text-end">Amount</th>
            <td mat-cell *matCellDef="let deposit" class="text-end">
              {{ deposit.amount | number: '1.2-8' : 'en-US' }}
            </td>
          </ng-container>
          <ng-container matColumnDef="network">
            <th mat-header-cell *matHeaderCellDef>Network</th>
            <td mat-cell *matCellDef="let deposit">{{ deposit.network || '—' }}</td>
          </ng-container>
          <ng-container matColumnDef="txid">
            <th mat-header-cell *matHeaderCellDef>Tx Hash</th>
            <td mat-cell *matCellDef="let deposit" class="font-mono text-xs">
              @if (deposit.txid) {
                {{ deposit.txid | slice: 0 : 12 }}…
              } @else {
                <span class="text-secondary">—</span>
              }
            </td>
          </ng-container>
          <ng-container matColumnDef="status">
            <th mat-header-cell *matHeaderCellDef>Status</th>
            <td mat-cell *matCellDef="let deposit">{{ deposit.status || '—' | titlecase }}</td>
          </ng-container>
          <tr mat-header-row *matHeaderRowDef="depositsDisplayedColumns"></tr>
          <tr mat-row *matRowDef="let row; columns: depositsDisplayedColumns"></tr>
        </table>
      </div>
    </import-frame>
  `,
})
export class DepositsComponent {
  protected readonly deposits = inject(ExchangeImports).deposits;
  protected readonly depositsDisplayedColumns = [
    'datetime',
    'currency',
    'amount',
    'network',
    'txid',
    'status',
  ];
}
