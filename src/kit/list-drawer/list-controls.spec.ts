import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ConfirmationService } from '../confirmation/confirmation.service';
import { ListControls } from './list-controls';

const order = { storageKey: 'direction', initial: -1, labels: { 1: 'A → Z', [-1]: 'Z → A' } } as const;
const openList = () => TestBed.runInInjectionContext(() => new ListControls(order));
const ask = vi.fn<ConfirmationService['ask']>();

beforeEach(() => {
  ask.mockReset().mockResolvedValue(true);
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: ConfirmationService, useValue: { ask } }],
  });
});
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
  const remove = (id: string) => (id === 'b' ? Promise.reject(refusal) : Promise.resolve());
  await expect(list.deleteSelected('note', 'notes', remove)).rejects.toBe(refusal);
  expect(ask.mock.lastCall![0].message).toContain('3 selected notes');
  expect([...list.selectedIds()]).toEqual(['b']);
  expect([list.isSelectionMode(), list.isDeleting()]).toEqual([true, false]);

  ask.mockResolvedValueOnce(false);
  await list.deleteSelected('note', 'notes', () => Promise.resolve());
  expect([...list.selectedIds()]).toEqual(['b']);

  await list.deleteSelected('note', 'notes', () => Promise.resolve());
  expect([list.isSelectionMode(), list.selectedIds().size]).toEqual([false, 0]);
});
