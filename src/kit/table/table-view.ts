import { computed, linkedSignal, signal, type Signal, type WritableSignal } from '@angular/core';
import { inOrder, type Order } from './column';

/** What a paginator tells and is told. */
export interface Pages {
  readonly length: Signal<number>;
  readonly pageSize: Signal<number>;
  readonly pageIndex: Signal<number>;
  turnTo(page: { pageIndex: number; pageSize: number }): void;
}

/** The part of a list that a table shows: in the chosen order, one page at a time. */
export class TableView<Row> implements Pages {
  readonly order = signal<Order<Row> | undefined>(undefined);
  readonly pageSize = signal(25);
  readonly length: Signal<number>;
  readonly pageIndex: Signal<number>;
  readonly shown: Signal<readonly Row[]>;

  private readonly turnedTo: WritableSignal<number>;

  /** A change of `restart` leads back to the first page. */
  constructor(rows: Signal<readonly Row[]>, restart: Signal<unknown> = signal(0)) {
    this.turnedTo = linkedSignal<unknown, number>({ source: restart, computation: () => 0 });
    this.length = computed(() => rows().length);
    this.pageIndex = computed(() => {
      const last = Math.ceil(this.length() / this.pageSize()) - 1;
      return Math.min(this.turnedTo(), Math.max(0, last));
    });
    const ordered = computed(() => inOrder(rows(), this.order()));
    this.shown = computed(() => {
      const start = this.pageIndex() * this.pageSize();
      return ordered().slice(start, start + this.pageSize());
    });
  }

  turnTo({ pageIndex, pageSize }: { pageIndex: number; pageSize: number }): void {
    this.pageSize.set(pageSize);
    this.turnedTo.set(pageIndex);
  }
}
