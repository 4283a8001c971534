import { inject, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { debounceTime } from 'rxjs';
import { ConfirmationService } from '../confirmation/confirmation.service';
import { WHILE } from '../second-press/second-press';
import { remember } from '../storage/remembered';

export type SortDirection = 1 | -1;

export interface ListOrder {
  /** The key of local storage under which the direction is kept. */
  storageKey: string;
  initial: SortDirection;
  labels: Record<SortDirection, string>;
}

/** How the user has last ordered the list. */
export function keptDirection({ storageKey, initial }: ListOrder): SortDirection {
  const kept = localStorage.getItem(storageKey);
  return kept === '1' ? 1 : kept === '-1' ? -1 : initial;
}

/** What the user has set on a list: the search, the order, and which rows are picked to be deleted. */
export class ListControls {
  readonly searchText = signal('');
  /** The search text, once the typing has paused. */
  readonly searchTerm = toSignal(toObservable(this.searchText).pipe(debounceTime(300)), { initialValue: '' });
  readonly sortDirection = signal<SortDirection>(1);
  readonly isSelectionMode = signal(false);
  readonly selectedIds = signal<ReadonlySet<string>>(new Set());
  readonly isDeleting = signal(false);
  private addsAgainAt = 0;
  private readonly questions = inject(ConfirmationService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  constructor(readonly order: ListOrder) {
    this.sortDirection.set(keptDirection(order));
  }

  toggleSort(): void {
    this.sortDirection.update((direction) => (direction === 1 ? -1 : 1));
    remember(this.order.storageKey, this.sortDirection());
  }

  toggleSelectionMode(): void {
    this.isSelectionMode.update((on) => !on);
    this.selectedIds.set(new Set());
  }

  toggleSelection(id: string): void {
    const ids = new Set(this.selectedIds());
    if (!ids.delete(id)) ids.add(id);
    this.selectedIds.set(ids);
  }

  isSelected(id: string): boolean {
    return this.selectedIds().has(id);
  }

  /** Picks exactly the rows that are shown, or none when there are as many picked. */
  toggleSelectAll(shown: readonly string[]): void {
    this.selectedIds.set(new Set(this.selectedIds().size === shown.length ? [] : shown));
  }

  /** Whoever presses "Add" twice means one record, also where the first press has opened it by then. */
  get isAdding(): boolean {
    return performance.now() < this.addsAgainAt;
  }

  /** Makes a new record and opens it. */
  async add(create: () => Promise<{ _id: string }>): Promise<void> {
    this.addsAgainAt = Infinity;
    try {
      const { _id } = await create();
      await this.router.navigate(['./', _id], { relativeTo: this.route });
    } finally {
      this.addsAgainAt = performance.now() + WHILE;
    }
  }

  /**
   * Asks, and deletes what is picked, all at once; the page of what is gone closes. What can't be deleted stays picked,
   * and its error is thrown. `one` and `many` are what the list calls its records, such as "trader" and "traders".
   */
  async deleteSelected(one: string, many: string, remove: (id: string) => Promise<unknown>): Promise<void> {
    const count = this.selectedIds().size;
    const isSure =
      count > 0 &&
      (await this.questions.ask({
        title: `Delete ${many[0]!.toUpperCase()}${many.slice(1)}`,
        message: `Are you sure you want to delete ${count} selected ${count === 1 ? one : many}? This action cannot be undone.`,
        icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'danger' },
        confirm: { label: 'Delete', danger: true },
      }));
    if (!isSure) return;
    this.isDeleting.set(true);
    const deletions = [...this.selectedIds()].map(async (id) => {
      await remove(id);
      if (this.isSelected(id)) this.toggleSelection(id);
      const isOpen = this.route.snapshot.firstChild?.paramMap.get('id') === id;
      if (isOpen) await this.router.navigate(['./'], { relativeTo: this.route });
    });
    const failure = (await Promise.allSettled(deletions)).find(({ status }) => status === 'rejected');
    this.isDeleting.set(false);
    if (failure) throw (failure as PromiseRejectedResult).reason;
    if (this.isSelectionMode()) this.toggleSelectionMode();
  }
}
