/*
 * Lists the runs and lets the user narrow them by text, kind and strategy. The store delivers runs
 * grouped by strategy; signals hold the filters, and computed values derive the visible rows, the
 * filter menu and the number of active filters from both. Choosing a row records it in the store
 * and then tells the parent, which is left to open the page. Loading starts with the component and
 * can be repeated through `refresh`.
 */
import { LocationStrategy } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { RowWindowDirective } from '../../kit/list-drawer/row-window.directive';
import { SearchFieldComponent } from '../../kit/search-field/search-field.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { Strategy } from '../../records/strategy';
import { UNKNOWN_STRATEGY, type OptimizationExecution, type RunKind } from '../execution.record';
import { OptimizationService } from '../optimization.service';
import { RunListDrawer } from '../run-list-drawer';
import { ALL, filterRuns, getStatusColorClass, getTypeColorClass, toggleStrategy } from './run-filters';

/**
 * The order here is the order of the rows in the filter menu. Each id is compared with a run's
 * `type`.
 */
const KINDS: { id: RunKind; label: string }[] = [
  { id: 'backtest', label: 'Backtests' },
  { id: 'hyperopt', label: 'Hyperopts' },
];

/** All runs of both kinds, latest activity first. */
@Component({
  selector: 'optimization-list',
  imports: [
    MatButton,
    MatCheckbox,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    RowWindowDirective,
    SearchFieldComponent,
    StateComponent,
    TipDirective,
    TzDatePipe,
  ],
  templateUrl: './optimization-list.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class OptimizationListComponent {
  protected readonly store = inject(OptimizationService);
  protected readonly drawer = inject(RunListDrawer);
  private readonly location = inject(LocationStrategy);

  readonly strategies = input<Strategy[]>([]);
  /** The run whose page is open, if any. */
  readonly openId = input<string | null>(null);

  readonly optimizationSelected = output<OptimizationExecution>();

  protected readonly searchQuery = signal('');
  protected readonly selectedType = signal<RunKind | ''>('');
  /**
   * `ALL` in the set stands for no limit by strategy; both the count of active filters and the
   * reset rely on it.
   */
  protected readonly selectedStrategyIds = signal<ReadonlySet<string>>(new Set([ALL]));
  protected readonly showFilterDropdown = signal(false);
  protected readonly isExecutionsSectionExpanded = signal(true);
  protected readonly isLoading = signal(false);
  /** The row chosen last, at most one. */
  protected readonly selectedExecutions = linkedSignal<ReadonlySet<string>>(() => {
    // Set anew whenever the open id changes. In between, a click may overwrite it, so the row is
    // marked before the address has followed.
    const id = this.openId();
    return new Set(id ? [id] : []);
  });

  /**
   * Starts as an empty list, so that the computed values below can run before the store has
   * delivered.
   */
  private readonly groups = toSignal(this.store.strategyOptimizations$, { initialValue: [] });
  protected readonly filteredExecutions = computed(() =>
    filterRuns(this.groups(), {
      search: this.searchQuery(),
      type: this.selectedType(),
      strategyIds: this.selectedStrategyIds(),
    }),
  );
  /**
   * Counts are taken from all groups and not from the filtered runs, so they don't shrink when a
   * filter is set.
   */
  protected readonly filterGroups = computed(() => {
    const strategies = this.groups().map(({ strategy: { _id, name: label }, executions }) => {
      // The set of chosen ids holds strings and compares strictly, so an id of another type would
      // never be found in it.
      const id = String(_id);
      const checked = this.selectedStrategyIds().has(id);
      return { id, label, count: executions.length, checked, toggle: () => this.onStrategyFilterChange(id) };
    });
    const runs = this.groups().flatMap(({ executions }) => executions);
    const kinds = KINDS.map(({ id, label }) => {
      const count = runs.filter(({ type }) => type === id).length;
      const checked = this.selectedType() === id;
      return { id, label, count, checked, toggle: () => this.toggleTypeFilter(id) };
    });
    // Without groups the strategy section is left out, heading included. Both kinds stay, if need
    // be with a count of 0.
    return [
      ...(strategies.length ? [{ heading: 'Filter by Strategy', rows: strategies }] : []),
      { heading: 'Filter by Type', rows: kinds },
    ];
  });
  /**
   * Counts the sorts of filter in use, not the values chosen: a type, a search text and two
   * strategies make 3.
   */
  protected readonly activeFilters = computed(
    () =>
      [this.selectedType(), this.searchQuery(), !this.selectedStrategyIds().has(ALL)].filter(Boolean).length,
  );

  /** In pixels, of 6.75 rem. */
  protected readonly rowHeight = 6.75 * parseFloat(getComputedStyle(document.documentElement).fontSize);
  /**
   * This and the next two are fields because a template can reach only members of its class, not
   * imports.
   */
  protected readonly unknownStrategy = UNKNOWN_STRATEGY;
  protected readonly getStatusColorClass = getStatusColorClass;
  protected readonly getTypeColorClass = getTypeColorClass;

  constructor() {
    void this.loadData();
  }

  /**
   * The promise settles once loading is over, so a caller can wait for it.
   */
  refresh(): Promise<void> {
    return this.loadData();
  }

  selectOptimization(execution: OptimizationExecution): void {
    this.selectedExecutions.set(new Set([execution._id]));
    // The store must know the run before the parent hears of it: the run's page takes its first
    // heading from the store's current run until its own request is answered.
    this.store.setCurrentOptimization(execution);
    this.optimizationSelected.emit(execution);
  }

  protected addressOf({ type, _id }: OptimizationExecution): string {
    // Adds the base path of the app, which a real link needs when the browser opens it without the
    // router.
    return this.location.prepareExternalUrl(`/optimization/${type}/${_id}`);
  }

  protected open(event: MouseEvent, execution: OptimizationExecution): void {
    if (event.ctrlKey || event.metaKey || event.shiftKey) return; // the browser opens another tab
    // Otherwise a plain click would make the browser follow the link and load the whole app again.
    event.preventDefault();
    this.selectOptimization(execution);
  }

  onStrategyFilterChange(id: string): void {
    this.selectedStrategyIds.update((chosen) => toggleStrategy(chosen, id));
  }

  toggleTypeFilter(type: RunKind): void {
    // Choosing the active type again clears it, and another one replaces it, so at most one type
    // is set.
    this.selectedType.update((chosen) => (chosen === type ? '' : type));
  }

  clearAllFiltersAndStrategies(): void {
    this.searchQuery.set('');
    this.selectedType.set('');
    // A new set each time, since a signal notices a changed reference but not a change inside the
    // same set.
    this.selectedStrategyIds.set(new Set([ALL]));
  }

  private async loadData(): Promise<void> {
    this.isLoading.set(true);
    await this.store.loadOptimizations();
    this.isLoading.set(false);
  }
}
