/*
 * Lists the stored series of one account in a dialog, or says that there are none. It loads
 * nothing itself and shows the finished item that its opener hands over.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogModule } from '@angular/material/dialog';
import { TableComponent } from '../../kit/table/table.component';
import { SERIES_COLUMNS, type StorageItem } from './storage-items';

/** A dialog with all that is stored for one exchange account. */
@Component({
  selector: 'stored-series',
  imports: [MatButton, MatDialogModule, TableComponent],
  template: `
    <h2 mat-dialog-title>{{ item.exchangeName }}: {{ item.totalSize }}</h2>
    <mat-dialog-content class="max-h-[60vh]">
      @if (item.pairs.length) {
        <kit-table label="Stored series" [columns]="columns" [rows]="item.pairs" />
      } @else {
        Nothing is stored for this account yet.
      }
    </mat-dialog-content>
    <mat-dialog-actions><button matButton mat-dialog-close>Close</button></mat-dialog-actions>
  `,
})
export class StoredSeriesComponent {
  /**
   * The type is only stated here, not checked, so the opener must pass a StorageItem as the
   * dialog's data.
   */
  protected readonly item = inject<StorageItem>(MAT_DIALOG_DATA);
  /**
   * The template can reach only members of the class, not imports.
   */
  protected readonly columns = SERIES_COLUMNS;
}
