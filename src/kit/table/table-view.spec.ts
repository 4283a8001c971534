/*
 * Checks how rows, order and restart move the page of a `TableView`, with plain signals and no
 * component.
 */
import { signal } from '@angular/core';
import { TableView } from './table-view';

const numbers = (count: number) => Array.from({ length: count }, (_, index) => index);

it('shows one page of all rows in the chosen order, and the last page when there are no longer as many', () => {
  const rows = signal(numbers(60));
  const restart = signal('');
  const view = new TableView(rows, restart);
  view.turnTo({ pageIndex: 2, pageSize: 25 });
  expect(view.shown()).toEqual(numbers(60).slice(50));
  view.order.set({ title: 'Size', key: (row) => row, down: true });
  // Page 2 starts at offset 50; downwards from 59, that is 9.
  expect(view.shown()[0]).toBe(9);

  rows.set(numbers(30));
  // 30 rows at 25 a page end at index 1, so the 2 turned to is capped.
  expect([view.pageIndex(), view.shown()]).toEqual([1, [4, 3, 2, 1, 0]]);
  restart.set('another search');
  expect([view.pageIndex(), view.shown()[0]]).toEqual([0, 29]);
  rows.set([]);
  expect([view.pageIndex(), view.shown()]).toEqual([0, []]);
});
