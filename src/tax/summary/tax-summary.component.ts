/*
 * Shows the tax figures of a chosen year next to a table of its trades. Year, order and page are
 * signals, and two queries follow them: one fetches the visible page of trades, the other reads
 * the whole year and adds it up. Both take their bounds from tradesOfYear, so table and sums cover
 * the same trades. The second depends on the year and the time zone alone, so turning pages or
 * sorting does not start it again.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { injectQuery, keepPreviousData, queryOptions } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { ConvertCurrencyPipe } from '../../core/currency/convert-currency.pipe';
import { CurrencyService } from '../../core/currency/currency.service';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { toneOf } from '../../core/figures';
import type { GridSort } from '../../kit/grid/grid.component';
import type { Pages } from '../../kit/table/table-view';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { FigureComponent } from '../../kit/state/figure.component';
import { StateComponent } from '../../kit/state/state.component';
import { LedgerGridComponent } from '../../reports';
import { MAY_BE_SIMULATED, type LedgerTrade } from '../../records/ledger-trade';
import { MINUTE } from '../../records/time';
import { readFigures, tradesOfYear, type TaxFigures } from './tax-figures';

/** How many years can be chosen, the current one included. */
const YEARS = 6;

interface Card {
  label: string;
  /**
   * isReal is left out because it is a boolean, while a card shows a number and may be coloured by
   * its sign.
   */
  figure: Exclude<keyof TaxFigures, 'isReal'>;
  /** Always of one colour, or of that of its sign. */
  tone?: 'text-profit' | 'text-loss' | 'sign';
}

/** A year's figures for the tax return, and the trades behind them. */
@Component({
  selector: 'tax-summary',
  imports: [
    ConvertCurrencyPipe,
    DecimalPipe,
    FigureComponent,
    LedgerGridComponent,
    MatButton,
    MatIcon,
    MatProgressSpinner,
    MatSelectModule,
    StateComponent,
    StatTileComponent,
  ],
  templateUrl: './tax-summary.component.html',
  host: { class: '@container block' },
})
export class TaxSummaryComponent {
  private readonly queries = inject(QueryService);
  private readonly zone = inject(TimezoneService);
  protected readonly currencies = inject(CurrencyService);

  /**
   * parseInt stops at the first character that is not a digit, so a day such as 2025-03-14 gives
   * 2025, and the list runs from 2025 down to 2020. It is made once, when the component is
   * created.
   */
  protected readonly availableYears = Array.from({ length: YEARS }, (_, index) =>
    String(parseInt(this.zone.dayOf()) - index),
  );
  /**
   * The second entry is the previous year, the latest one that is complete.
   */
  protected readonly selectedYear = signal(this.availableYears[1]);
  protected readonly pageSize = signal(25);
  protected readonly sort = signal<GridSort>({ field: 'open_date', direction: -1 });
  /** Another year or order begins at its first page. */
  protected readonly pageIndex = linkedSignal<unknown, number>({
    // The array is a new one each time, so it never equals the last, and any change of year or
    // order sends the index back to 0. The page size is left out on purpose: see turnTo.
    source: () => [this.selectedYear(), this.sort()],
    computation: () => 0,
  });

  /**
   * Volume and net gains each appear on two cards, so a card is told apart by its label and not by
   * its figure.
   */
  protected readonly cards: readonly Card[] = [
    { label: 'Total Trades', figure: 'trades' },
    { label: 'Total Volume', figure: 'volume' },
    { label: 'Realized Gains', figure: 'gains', tone: 'text-profit' },
    { label: 'Realized Losses', figure: 'losses', tone: 'text-loss' },
    { label: 'Net Capital Gains', figure: 'netGains', tone: 'sign' },
    { label: 'Acquisition Costs', figure: 'volume' },
    { label: 'Total Fees', figure: 'fees' },
    { label: 'Taxable Income', figure: 'netGains', tone: 'sign' },
  ];

  // Both have keys of their own: a busy trader would otherwise have the year added up anew all the time.
  protected readonly tradesQuery = injectQuery(() => {
    // The third page of 25 has index 2 and skips 50 trades. The signals read here make the query
    // follow them, and as the whole object is part of the key, each page and order is cached
    // separately.
    const query = {
      $limit: this.pageSize(),
      $skip: this.pageIndex() * this.pageSize(),
      $sort: { [this.sort().field]: this.sort().direction },
      ...tradesOfYear(this.selectedYear(), this.zone.timezone),
    };
    // While another page loads, the rows and the total of the last one stay, so the table does not
    // collapse in between.
    return queryOptions({
      queryKey: ['tax-trades', 'find', query],
      queryFn: () => this.ledger.find<Page<LedgerTrade>>({ query }),
      placeholderData: keepPreviousData,
    });
  });
  protected readonly figuresQuery = injectQuery(() => {
    const conditions = tradesOfYear(this.selectedYear(), this.zone.timezone);
    return queryOptions({
      queryKey: ['tax-trades', 'aggregate', conditions],
      // readFigures decides on the paging and calls this function as often as the year needs. If
      // one of the calls fails, the whole query fails, so a partial sum is never shown as the
      // year's.
      queryFn: () => readFigures((query) => this.ledger.find({ query }), conditions),
      staleTime: MINUTE,
    });
  });

  protected readonly mayBeSimulated = MAY_BE_SIMULATED;
  protected readonly trades = computed(() => this.tradesQuery.data()?.data ?? []);
  protected readonly total = computed(() => this.tradesQuery.data()?.total ?? 0);
  /**
   * An error with an empty message gets the general text too; otherwise the failure would look
   * like none.
   */
  protected readonly failure = computed(() =>
    this.tradesQuery.isError() ? this.tradesQuery.error()?.message || 'An unexpected error occurred' : '',
  );
  /**
   * Length, size and index are handed over as signals, not as values, so the table stays in step
   * with them.
   */
  protected readonly pages: Pages = {
    length: this.total,
    pageSize: this.pageSize,
    pageIndex: this.pageIndex,
    // Index and size are set together. This works because the size is no source of pageIndex: if
    // it were, changing it would throw away the index that was just set.
    turnTo: ({ pageIndex, pageSize }) => {
      this.pageIndex.set(pageIndex);
      this.pageSize.set(pageSize);
    },
  };

  /**
   * A getter, so the service is looked up at each call and not while the fields are being set up.
   */
  private get ledger() {
    return this.queries.backend.app.service('trades');
  }

  /**
   * Either query may have failed, so both are asked again, even if the figures are less than a
   * minute old. The promises can be dropped because refetch puts an error into the query's state
   * instead of rejecting.
   */
  protected tryAgain(): void {
    void this.tradesQuery.refetch();
    void this.figuresQuery.refetch();
  }

  protected toneOf({ tone }: Card, value: number): string {
    // Without `this`, toneOf is the imported function and not this method, so nothing calls
    // itself. A fixed tone ignores the value, and a card without one gets no class.
    return tone === 'sign' ? toneOf(value) : (tone ?? '');
  }
}
