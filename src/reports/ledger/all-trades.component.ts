/*
 * Builds a query from the filter, sort and page signals, and shows the page of trades that comes
 * back. A changed signal changes the query, which fetches by itself; the handlers therefore only
 * set signals, and go back to the first page where the set of trades or its order changes. The
 * options for exchanges and strategies come from queries of their own, and strategy names from a
 * separate load. The export asks the service afresh with the same filters and saves the answer as
 * a CSV file.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { injectQuery, keepPreviousData, queryOptions } from '@tanstack/angular-query-experimental';
import { debounceTime, Subject } from 'rxjs';
import { messageOf } from '../../core/backend/failure';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { QueryService, type Query } from '../../core/backend/query.service';
import { NoticesService } from '../../core/notices/notices.service';
import { recordsOf } from '../../core/store/queries';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { BusyDirective } from '../../kit/busy/busy.directive';
import type { GridSort } from '../../kit/grid/grid.component';
import { StateComponent } from '../../kit/state/state.component';
import { ToComeComponent } from '../../kit/state/to-come.component';
import type { Pages } from '../../kit/table/table-view';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { remember } from '../../kit/storage/remembered';
import { DATE_RANGES } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { FilterSearchComponent } from '../filters/filter-search.component';
import { ReportFrameComponent } from '../filters/report-frame.component';
import { ReportsService } from '../reports.service';
import { LedgerGridComponent } from './ledger-grid.component';
import { MAY_BE_SIMULATED, tellMoney, tokenOf, type LedgerTrade } from '../../records/ledger-trade';
import { MINUTE } from '../../records/time';
import { gapIn, type KeptTrades } from './kept-trades';
import { limitsOf, tradesCsv } from './trades-csv';
import { tradesQuery } from './trades-query';

/**
 * An answer is either a page with a total or a bare list; `recordsOf` takes both.
 */
type TradesAnswer = KeptTrades | LedgerTrade[];

const RANGE_KEY = 'allTrades_dateRange';
/**
 * Bounds the export as well as the trades read to collect filter values.
 */
const MOST_TRADES = 5000;
const FIVE_MINUTES = 5 * MINUTE;

/** The trades of all the user's traders, which the back end filters, sorts and pages. */
@Component({
  selector: 'all-trades',
  imports: [
    BusyDirective,
    FilterChoiceComponent,
    FilterSearchComponent,
    LedgerGridComponent,
    MatButton,
    MatCheckbox,
    MatIcon,
    ReportFrameComponent,
    StateComponent,
    ToComeComponent,
  ],
  templateUrl: './all-trades.component.html',
  host: { class: 'block h-full' },
})
export class AllTradesComponent {
  private readonly queries = inject(QueryService);
  private readonly strategies = inject(StrategiesService);
  private readonly reports = inject(ReportsService);
  private readonly zone = inject(TimezoneService);
  private readonly notices = inject(NoticesService);
  protected readonly isLow = inject(MediaWatcherService).isLow;

  protected readonly searchQuery = signal('');
  protected readonly selectedExchanges = signal<readonly string[]>([]);
  protected readonly selectedStrategies = signal<readonly string[]>([]);
  /**
   * Read once at the start; without a remembered range the last resort is 'week', the same as
   * after clearing the filters.
   */
  protected readonly selectedDateRange = signal(localStorage.getItem(RANGE_KEY) || 'week');
  protected readonly selectedMoney = signal('');
  protected readonly pageSize = signal(25);
  protected readonly pageIndex = signal(0);
  protected readonly sort = signal<GridSort>({ field: 'open_date', direction: -1 });
  protected readonly isExporting = signal(false);

  protected readonly dateRanges = DATE_RANGES;
  protected readonly money = [
    { value: 'real', label: 'Real money' },
    { value: 'simulated', label: 'Dry run' },
  ];

  private readonly today = computed(() => this.zone.dayOf());
  /** It holds the moment at which it was made, so that reading again asks the same question until the day is over. */
  private readonly query = computed(() => {
    // Read only to depend on it: a new day makes the query anew though no filter has changed.
    this.today();
    return this.queryNow();
  });
  private readonly find = this.queries.find<KeptTrades>('trades', this.query);
  /**
   * The rows of the last query stay in view while those of the next are fetched, so turning a page
   * doesn't empty the table.
   */
  protected readonly tradesQuery = injectQuery(() => ({ ...this.find(), placeholderData: keepPreviousData }));
  protected readonly trades = computed(() => recordsOf(this.tradesQuery.data()));
  /** Whether they can be filtered by their money, as far as any have been seen. */
  protected readonly tellMoney = linkedSignal<LedgerTrade[], boolean>({
    source: this.trades,
    // An empty page tells nothing about the money, so the earlier finding stands; before there is
    // one, it is true.
    computation: (trades, previous) => (trades.length ? tellMoney(trades) : (previous?.value ?? true)),
  });
  protected readonly total = computed(() => this.tradesQuery.data()?.total ?? 0);
  protected readonly note = computed(() =>
    this.tellMoney() ? gapIn(this.tradesQuery.data(), this.query(), this.zone.timezone) : MAY_BE_SIMULATED,
  );
  /**
   * Passes on the signals themselves, so the pager follows them without a copy that could fall
   * behind.
   */
  protected readonly pages: Pages = {
    length: this.total,
    pageSize: this.pageSize,
    pageIndex: this.pageIndex,
    turnTo: (page) => this.onPageChange(page),
  };
  /**
   * Holds only for a failure with no data to show. If a later fetch of the same query fails, its
   * trades stay in view and this stays empty.
   */
  protected readonly failure = computed(() =>
    this.tradesQuery.isLoadingError() ? messageOf(this.tradesQuery.error()) : '',
  );

  private readonly exchangesQuery = this.distinctValues('exchange');
  private readonly strategiesQuery = this.distinctValues('strategy');
  protected readonly exchangeOptions = computed(() => this.exchangesQuery.data() ?? []);
  protected readonly strategyOptions = computed(() => this.strategiesQuery.data() ?? []);

  /**
   * Undefined means still loading; once loading has ended there is a map, be it empty.
   * `filtersKnown` rests on that difference.
   */
  private readonly strategyNames = signal<ReadonlyMap<string, string> | undefined>(undefined);
  protected readonly filtersKnown = computed(
    () =>
      !!this.strategyNames() &&
      !this.tradesQuery.isPending() &&
      !this.exchangesQuery.isPending() &&
      !this.strategiesQuery.isPending(),
  );
  /**
   * Gives a function that is made anew when the names arrive, so what is bound to it notices. It
   * tries the name for the trade's strategy id, then the trade's own strategy text, then a dash.
   */
  protected readonly strategyName = computed(() => {
    const names = this.strategyNames();
    return ({ strategyId = '', strategy }: LedgerTrade) => names?.get(strategyId) ?? (strategy || '—');
  });

  private readonly typed = new Subject<void>();

  constructor() {
    // Without an argument, `takeUntilDestroyed` works only in an injection context such as this
    // constructor. Quick keystrokes together cause one return to the first page.
    this.typed.pipe(debounceTime(300), takeUntilDestroyed()).subscribe(() => this.pageIndex.set(0));
    void this.loadStrategies();
  }

  protected onSearchChange(text: string): void {
    this.searchQuery.set(text);
    this.typed.next();
  }

  protected toggleExchange(exchange: string): void {
    this.selectedExchanges.update((chosen) => toggled(chosen, exchange));
    // The old page may not exist under the new filter: at 25 a page, index 3 starts with the 76th
    // trade, while a filter that leaves 30 has only the indexes 0 and 1.
    this.pageIndex.set(0);
  }

  protected toggleStrategy(token: string): void {
    this.selectedStrategies.update((chosen) => toggled(chosen, token));
    this.pageIndex.set(0);
  }

  protected onDateRangeChange(range: string): void {
    this.selectedDateRange.set(range);
    // Of the filters, this one alone outlasts the visit.
    remember(RANGE_KEY, range);
    this.pageIndex.set(0);
  }

  protected onMoneyChange(money: string): void {
    this.selectedMoney.set(money);
    this.pageIndex.set(0);
  }

  protected onSortChanged(sort: GridSort): void {
    this.sort.set(sort);
    this.pageIndex.set(0);
  }

  protected onPageChange({ pageIndex, pageSize }: { pageIndex: number; pageSize: number }): void {
    this.pageIndex.set(pageIndex);
    this.pageSize.set(pageSize);
  }

  protected clearFilters(): void {
    this.searchQuery.set('');
    this.selectedExchanges.set([]);
    this.selectedStrategies.set([]);
    this.selectedMoney.set('');
    // Also remembers 'week' and returns to the first page. Sorting and page size stay as they are.
    this.onDateRangeChange('week');
  }

  protected resolveStrategyFilterName(token: string): string {
    // The filter holds tokens, not ids, so each id is turned into its token to compare. With no
    // match, or while the names are loading, the token itself is shown.
    for (const [id, name] of this.strategyNames() ?? []) if (tokenOf(id) === token) return name;
    return token;
  }

  protected async exportTrades(): Promise<void> {
    // A second press while an export runs is ignored.
    if (this.isExporting()) return;
    this.isExporting.set(true);
    this.notices.withdraw();
    try {
      // Starts at the first trade whatever page is open, but keeps the filters and the sorting. It
      // is made now, not taken from `query`, so that it holds the moment of the press.
      const query = { ...this.queryNow(), $limit: MOST_TRADES, $skip: 0 };
      const answer = await this.reports.backend.app.service('trades').find<TradesAnswer>({ query });
      const trades = recordsOf(answer);
      download('trades.csv', tradesCsv(trades));
      // A bare list has neither a total nor a date, so the count of trades read stands in for the
      // total. With a page, 5000 trades read of 7200 reach `limitsOf` as both numbers.
      const kept: Partial<KeptTrades> = Array.isArray(answer) ? {} : answer;
      // Empty texts drop out, so there is a notice only if one of the two has something to say.
      const limits = [
        limitsOf(trades, kept.total ?? trades.length),
        gapIn(kept, query, this.zone.timezone),
      ].filter(Boolean);
      if (limits.length) this.notices.tell(limits.join(' '), 'warning', 8000);
    } catch (error) {
      console.error('Failed to export trades:', error);
      this.notices.failed('Your trades could not be exported', error);
    }
    // Reached after a failure too, since the catch doesn't throw again; otherwise the export would
    // stay locked.
    this.isExporting.set(false);
  }

  /**
   * Called inside the computed `query`, its reads make the signals dependencies; called by the
   * export, they are plain reads.
   */
  private queryNow(): Query {
    const filters = {
      searchQuery: this.searchQuery(),
      exchanges: this.selectedExchanges(),
      strategies: this.selectedStrategies(),
      dateRange: this.selectedDateRange(),
      money: this.selectedMoney(),
    };
    const { field: sortField, direction: sortDirection } = this.sort();
    const page = { pageIndex: this.pageIndex(), pageSize: this.pageSize(), sortField, sortDirection };
    return tradesQuery(filters, page, this.zone.timezone);
  }

  private async loadStrategies(): Promise<void> {
    try {
      const strategies = await this.strategies.getAllStrategies();
      // Strategies without an id or a name are skipped. Ids become strings, as the map is searched
      // with strings.
      this.strategyNames.set(
        new Map(strategies.flatMap(({ _id, name }) => (_id && name ? [[String(_id), name]] : []))),
      );
    } catch (error) {
      console.error('Failed to load strategies for name resolution:', error);
      // An empty map rather than undefined, so that the filters still appear, with tokens in place
      // of names.
      this.strategyNames.set(new Map());
    }
  }

  /** The values that a field has in the ledger, or in its newest part where it is very long. */
  private distinctValues(field: 'exchange' | 'strategy') {
    return injectQuery(() =>
      queryOptions({
        queryKey: ['trades', 'distinct', field],
        queryFn: async () => {
          // Newest first, so that the limit cuts off the oldest trades; only the one field is
          // asked for, to keep the answer small.
          const query = { $limit: MOST_TRADES, $sort: { open_date: -1 }, $select: [field] };
          const trades = await this.queries.readRecords('trades', query);
          // Absent and empty values drop out, doubles merge: 'b', 'a', 'b' become 'a', 'b'.
          return [...new Set(trades.flatMap((trade) => trade[field] || []))].sort();
        },
        staleTime: FIVE_MINUTES,
      }),
    );
  }
}

function toggled(chosen: readonly string[], value: string): string[] {
  // Makes a new array in both cases, since a signal given the same array back would tell nobody of
  // a change. Toggling 'b' in ['a', 'b'] gives ['a'], and toggling it again ['a', 'b'].
  return chosen.includes(value) ? chosen.filter((one) => one !== value) : [...chosen, value];
}

function download(name: string, text: string): void {
  // The link isn't put on the page; pressing it in code is enough to start the download under the
  // given name.
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([text], { type: 'text/csv' }));
  link.download = name;
  link.click();
  // Browsers may read it a moment after the press, or once somebody has agreed.
  setTimeout(() => URL.revokeObjectURL(link.href), 40_000);
}
