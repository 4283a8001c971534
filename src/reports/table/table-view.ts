/*
 * Derives one page of ordered rows from a signal of all rows. The whole list is sorted before it
 * is cut, so an order runs across pages, and turning a page does not sort again. `sortBy` and
 * `turnTo` merely write signals from which the rest follows.
 */
import { computed, linkedSignal, signal, type Signal, type WritableSignal } from '@angular/core';
import type { PageEvent } from '@angular/material/paginator';
import type { Sort } from '@angular/material/sort';

type Keys<Row> = Record<string, (row: Row) => number | string>;

/** The part of a list that a table shows: in the chosen order, one page at a time. */
export class TableView<Row> {
  readonly pageSize = signal(25);
  readonly length: Signal<number>;
  readonly pageIndex: Signal<number>;
  readonly shown: Signal<Row[]>;

  private readonly sort = signal<Sort>({ active: '', direction: '' });
  private readonly turnedTo: WritableSignal<number>;

  /** `keys` tells by what each column sorts; a change of `restart` leads back to the first page. */
  constructor(rows: Signal<Row[]>, keys: Keys<Row>, restart: Signal<unknown> = signal(0)) {
    // Writable for `turnTo`, yet back at 0 whenever `restart` changes; the default `restart` does
    // not change.
    this.turnedTo = linkedSignal<unknown, number>({ source: restart, computation: () => 0 });
    this.length = computed(() => rows().length);
    this.pageIndex = computed(() => {
      // 60 rows at 25 a page give ceil(2.4) - 1 = 2 as the last index; no rows give -1, which the
      // next line raises to 0.
      const last = Math.ceil(this.length() / this.pageSize()) - 1;
      return Math.min(this.turnedTo(), Math.max(0, last));
    });
    const ordered = computed(() => inOrder(rows(), this.sort(), keys));
    this.shown = computed(() => {
      const start = this.pageIndex() * this.pageSize();
      return ordered().slice(start, start + this.pageSize());
    });
  }

  sortBy(sort: Sort): void {
    this.sort.set(sort);
  }

  turnTo({ pageIndex, pageSize }: Pick<PageEvent, 'pageIndex' | 'pageSize'>): void {
    this.pageSize.set(pageSize);
    this.turnedTo.set(pageIndex);
  }
}

function inOrder<Row>(rows: Row[], { active, direction }: Sort, keys: Keys<Row>): Row[] {
  const key = keys[active];
  if (!key || !direction) return rows;
  const sign = direction === 'asc' ? 1 : -1;
  // `toSorted` copies, so the array held by the caller's signal keeps its order.
  return rows.toSorted((one, other) => {
    const [a, b] = [key(one), key(other)];
    return sign * (typeof a === 'string' ? a.localeCompare(String(b)) : a - Number(b));
  });
}
