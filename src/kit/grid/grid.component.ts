import { Component, input } from '@angular/core';
import { AgGridAngular } from 'ag-grid-angular';
import {
  CellStyleModule,
  ClientSideRowModelModule,
  ColumnAutoSizeModule,
  ModuleRegistry,
  TextFilterModule,
  themeQuartz,
  type AutoSizeStrategy,
  type ColDef,
} from 'ag-grid-community';

ModuleRegistry.registerModules([
  CellStyleModule,
  ClientSideRowModelModule,
  ColumnAutoSizeModule,
  TextFilterModule,
]);

/** The look of tables, in the colours of theme and scheme. */
export const gridTheme = themeQuartz.withParams({
  browserColorScheme: 'inherit',
  fontFamily: 'inherit',
  fontSize: 14,
  headerFontSize: 12,
  headerFontWeight: 500,
  rowHeight: 40,
  headerHeight: 40,
  cellHorizontalPadding: 16,
  wrapperBorderRadius: 12,
  backgroundColor: 'var(--mat-sys-surface-container-low)',
  headerBackgroundColor: 'transparent',
  headerColumnResizeHandleColor: 'transparent',
  foregroundColor: 'var(--mat-sys-on-surface)',
  headerTextColor: 'var(--mat-sys-on-surface-variant)',
  borderColor: 'var(--mat-sys-outline-variant)',
  rowHoverColor: 'var(--mat-sys-surface-container-high)',
  accentColor: 'var(--mat-sys-primary)',
});

/**
 * A table with many rows, to sort and to filter. It needs a height from outside. Load it with the screen
 * that shows it: the library is large.
 */
@Component({
  selector: 'kit-grid',
  imports: [AgGridAngular],
  template: `
    <ag-grid-angular
      class="block size-full"
      enableCellTextSelection
      suppressDragLeaveHidesColumns
      [theme]="theme"
      [rowData]="rows()"
      [columnDefs]="columns()"
      [autoSizeStrategy]="fit()"
      [getRowId]="rowId()"
      [overlayNoRowsTemplate]="empty()"
    />
  `,
  host: { class: 'block' },
})
export class GridComponent<Row> {
  readonly rows = input.required<Row[]>();
  readonly columns = input.required<ColDef<Row>[]>();
  /** Keeps rows in their place when the data is loaded anew. */
  readonly rowId = input<(row: { data: Row }) => string>();
  readonly fit = input<AutoSizeStrategy>();
  readonly empty = input('Nothing to show');

  protected readonly theme = gridTheme;
}
