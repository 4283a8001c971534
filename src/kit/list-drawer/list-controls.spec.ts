import { TestBed } from '@angular/core/testing';
import { ListControls } from './list-controls';

const order = { storageKey: 'direction', initial: -1, labels: { 1: 'A → Z', [-1]: 'Z → A' } } as const;
const openList = () => TestBed.runInInjectionContext(() => new ListControls(order));

afterEach(() => localStorage.clear());

it.each([
  [null, -1],
  ['0', -1],
  ['1', 1],
])('begins with the order kept as %s', (kept, direction) => {
  if (kept) localStorage.setItem('direction', kept);
  expect(openList().sortDirection()).toBe(direction);
});

it('keeps the order that was chosen', () => {
  openList().toggleSort();
  expect(openList().sortDirection()).toBe(1);
});

it('picks all rows that are shown, or none when all were picked', () => {
  const list = openList();
  list.toggleSelection('b');
  list.toggleSelectAll(['a', 'b']);
  expect([...list.selectedIds()]).toEqual(['a', 'b']);
  list.toggleSelectAll(['a', 'b']);
  expect(list.selectedIds().size).toBe(0);
});

it('keeps picked what could not be deleted, so that another try is about the rest', async () => {
  const list = openList();
  list.toggleSelectionMode();
  list.toggleSelectAll(['a', 'b', 'c']);
  const refusal = new Error('b is in use');
  const attempt = list.deleteSelected((id) => (id === 'b' ? Promise.reject(refusal) : Promise.resolve()));
  expect(list.isDeleting()).toBe(true);
  await expect(attempt).rejects.toBe(refusal);
  expect([...list.selectedIds()]).toEqual(['b']);
  expect([list.isSelectionMode(), list.isDeleting()]).toEqual([true, false]);

  await list.deleteSelected(() => Promise.resolve());
  expect([list.isSelectionMode(), list.selectedIds().size]).toEqual([false, 0]);
});
