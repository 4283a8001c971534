/*
 * Checks what a screen reader would get from the table's cells, rather than how they look.
 */
import { TestBed } from '@angular/core/testing';
import { SiteTableComponent } from './site-table.component';

it('says yes and no also to those who only hear the page', () => {
  const table = TestBed.createComponent(SiteTableComponent);
  // Required inputs have to be set before the first `detectChanges()`, which renders the template
  // and reads them. `own` keeps its default.
  table.componentRef.setInput('other', 'Others');
  table.componentRef.setInput('rows', [
    { capability: 'Backtests', theirs: false, ours: true },
    { capability: 'Exchanges', theirs: '12', ours: true },
  ]);
  table.detectChanges();
  const cells: HTMLElement[] = Array.from(table.nativeElement.querySelectorAll('td'));
  // An icon counts by its label, and only if it isn't hidden from assistive technology. A cell
  // without such an icon counts by its trimmed text, as '12' does.
  const heard = cells.map(
    (cell) =>
      cell.querySelector('[role=img]:not([aria-hidden])')?.getAttribute('aria-label') ??
      cell.textContent.trim(),
  );
  expect(heard).toEqual(['No', 'Yes', '12', 'Yes']);
});
