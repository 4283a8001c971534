import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { AgGridAngular } from 'ag-grid-angular';
import {
  CellStyleModule,
  ClientSideRowModelModule,
  ColumnApiModule,
  ModuleRegistry,
  RenderApiModule,
  TextFilterModule,
  themeQuartz,
  TooltipModule,
  type ColDef,
  type GridApi,
} from 'ag-grid-community';
import { currentTime } from '../clock/current-time';

ModuleRegistry.registerModules([
  CellStyleModule,
  ClientSideRowModelModule,
  ColumnApiModule,
  RenderApiModule,
  TextFilterModule,
  TooltipModule,
]);

/** By which column the rows are to be sorted. */
export interface GridSort {
  field: string;
  direction: 1 | -1;
}

/** The look of tables, in the colours of theme and scheme. */
const theme = themeQuartz.withParams({
  browserColorScheme: 'inherit',
  fontFamily: 'inherit',
  fontSize: 14,
  headerFontSize: 12,
  headerFontWeight: 500,
  wrapperBorderRadius: 12,
  backgroundColor: 'var(--mat-sys-surface-container-low)',
  headerBackgroundColor: 'transparent',
  headerColumnResizeHandleColor: 'transparent',
  foregroundColor: 'var(--mat-sys-on-surface)',
  headerTextColor: 'var(--mat-sys-on-surface-variant)',
  borderColor: 'var(--mat-sys-outline-variant)',
  rowHoverColor: 'var(--mat-sys-surface-container-high)',
  accentColor: 'var(--mat-sys-primary)',
  scrollbarWidth: 'thin',
});

/**
 * A table with many rows, to sort and to filter. It needs a height from outside. Load it with the screen
 * that shows it: the library is large. What the columns say may depend on more than the row, such as the
 * currency: then make them in a `computed` that reads it.
 */
@Component({
  selector: 'kit-grid',
  imports: [AgGridAngular],
  template: `
    <ag-grid-angular
      class="block size-full"
      enableCellTextSelection
      suppressDragLeaveHidesColumns
      [tabToNextCell]="leave"
      [theme]="theme()"
      [rowData]="rows()"
      [columnDefs]="fitted()"
      [defaultColDef]="everyColumn"
      [getRowId]="rowId()"
      [loading]="loading()"
      [overlayLoadingTemplate]="wait()"
      [overlayNoRowsTemplate]="empty() || '<span></span>'"
      [tooltipShowDelay]="500"
      (gridSizeChanged)="width.set($event.clientWidth)"
      (sortChanged)="reportSort($event.api)"
    />
  `,
  host: { class: 'block' },
})
export class GridComponent<Row> {
  readonly rows = input.required<Row[]>();
  /** As wide as they say at least; together they fill the grid. */
  readonly columns = input.required<ColDef<Row>[]>();
  /** Keeps rows in their place when the data is loaded anew. */
  readonly rowId = input<(row: { data: Row }) => string>();
  /** What an answer without rows means; nothing where there is no answer. */
  readonly empty = input('Nothing to show');
  readonly loading = input(false);
  readonly wait = input('Loading...');
  /** For grids with very many columns. */
  readonly dense = input(false, { transform: booleanAttribute });
  /** For grids that share a card with something else, such as their pages. */
  readonly inCard = input(false, { transform: booleanAttribute });
  /** For grids that hold one page of all rows; without a value they are in no order that the user has chosen. */
  readonly sortChanged = output<GridSort | undefined>();

  private readonly grid = viewChild.required<AgGridAngular<Row>>(AgGridAngular);
  protected readonly theme = computed(() =>
    theme.withParams({
      ...(this.dense()
        ? { rowHeight: 36, headerHeight: 36, cellHorizontalPadding: 6, fontSize: 13 }
        : { rowHeight: 40, headerHeight: 40, cellHorizontalPadding: 12 }),
      ...(this.inCard() && { wrapperBorder: false, wrapperBorderRadius: 0 }),
    }),
  );
  /** The user may have changed the widths: they are only where the columns begin. */
  protected readonly fitted = computed(() =>
    this.columns().map(({ width = 110, ...column }): ColDef<Row> => ({
      initialWidth: width,
      initialFlex: width,
      minWidth: width,
      ...column,
    })),
  );
  /** Known once it is drawn. */
  protected readonly width = signal(0);
  /** Whether below the last row there is a bar to scroll sideways. */
  readonly hasBar = computed(
    () => !!this.width() && this.fitted().reduce((sum, { minWidth = 0 }) => sum + minWidth, 0) > this.width(),
  );
  protected readonly everyColumn: ColDef<Row> = {
    // A cell may show more of its row than its own value.
    equals: () => false,
    // It may have no room for all that it says.
    tooltipValueGetter: ({ valueFormatted, value }) => valueFormatted || value,
  };

  /** Arrows move among the cells; Tab would stop at each of hundreds. */
  protected readonly leave = () => false;

  constructor() {
    // "5 minutes ago" goes on without a new row.
    afterRenderEffect(() => {
      currentTime();
      untracked(this.grid).api?.refreshCells();
    });
  }

  protected reportSort(grid: GridApi<Row>): void {
    const sorted = grid.getColumnState().find(({ sort }) => sort);
    this.sortChanged.emit(sorted && { field: sorted.colId, direction: sorted.sort === 'asc' ? 1 : -1 });
  }
}
