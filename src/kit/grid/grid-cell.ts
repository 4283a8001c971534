import { Directive, signal } from '@angular/core';
import type { ICellRendererAngularComp } from 'ag-grid-angular';
import type { ICellRendererParams } from 'ag-grid-community';

/** For components that draw the cells of a column: they read what the grid tells of the cell. */
@Directive()
export abstract class GridCell<Params extends ICellRendererParams> implements ICellRendererAngularComp {
  protected readonly params = signal<Params | undefined>(undefined);

  agInit(params: Params): void {
    this.params.set(params);
  }

  refresh(params: Params): boolean {
    this.params.set(params);
    return true;
  }
}
