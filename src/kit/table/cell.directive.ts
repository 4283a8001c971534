import { Directive, inject, input, TemplateRef } from '@angular/core';
import type { Column } from './column';

/** What the cells of one column show where a text isn't enough: a picture, a link, buttons. */
@Directive({ selector: 'ng-template[kitCell]' })
export class CellDirective<Row> {
  readonly kitCell = input.required<Column<Row>>();
  readonly template = inject<TemplateRef<{ $implicit: Row }>>(TemplateRef);

  static ngTemplateContextGuard<Row>(
    _cell: CellDirective<Row>,
    _context: unknown,
  ): _context is { $implicit: Row } {
    return true;
  }
}
