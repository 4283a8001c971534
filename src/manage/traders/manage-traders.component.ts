/*
 * Lists the most recently updated bots, narrows them by search text and state, and shows the
 * events of a selected one. The list query feeds the filtered list, the cards and the selected
 * bot, so a change in its records reaches them together. Selecting a bot sets one signal, from
 * which both the event query and the detail take their id. Searching and filtering work on the
 * loaded records and send no new query.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { QueryService } from '../../core/backend/query.service';
import type { Column } from '../../kit/table/column';
import { TableComponent } from '../../kit/table/table.component';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import type { Trader, TraderEvent } from '../../records/trader';
import { ago } from '../parts/ago';
import { BrowserComponent } from '../parts/browser.component';
import { FailureComponent } from '../parts/failure.component';
import { CountCardComponent } from '../parts/count-card.component';
import { PanelComponent } from '../parts/panel.component';
import { ALL_USERS, injectRecords } from '../parts/records-query';
import {
  filterTraders,
  isRunning,
  SHOWN_FIELDS,
  type ManagedTrader,
  type StateFilter,
} from './managed-trader';

/** The engine names some events with a state and a pair. */
type PodEvent = TraderEvent & { status?: string; pair?: string };

/**
 * Cards, search and filters see no more than these: with 250 bots stored, the 50 updated longest
 * ago are neither counted nor found.
 */
const MOST_TRADERS = 200;

/** All users' trading bots, as they are right now. */
@Component({
  selector: 'manage-traders',
  imports: [
    BrowserComponent,
    CountCardComponent,
    FailureComponent,
    MatProgressSpinner,
    PanelComponent,
    StatTileComponent,
    TableComponent,
    TitleCasePipe,
  ],
  templateUrl: './manage-traders.component.html',
  host: { class: 'flex flex-col gap-6 p-4 sm:p-6' },
})
export class ManageTradersComponent {
  protected readonly searchTerm = signal('');
  protected readonly stateFilter = signal<StateFilter>('all');
  protected readonly selected = signal<ManagedTrader | undefined>(undefined);

  protected readonly tradersQuery = injectRecords<ManagedTrader>('traders', () => ({
    key: ALL_USERS,
    query: { $sort: { updatedAt: -1 }, $limit: MOST_TRADERS, $select: SHOWN_FIELDS },
  }));
  protected readonly eventsQuery = injectRecords<PodEvent>('traders/pods/events', () => {
    // Only the id matters here, so a newer record of the same bot leaves the query as it is. With
    // nothing selected there is no id, and the query is switched off rather than sent without a
    // filter for the bot.
    const traderId = this.selected()?._id;
    return {
      key: { traderId },
      query: { traderId, $sort: { createdAt: -1 }, $limit: 20 },
      enabled: !!traderId,
    };
  });

  protected readonly filteredTraders = computed(() =>
    filterTraders(this.tradersQuery.records(), this.searchTerm(), this.stateFilter()),
  );
  /** As it is by now; one that has left the list stays as it was. */
  protected readonly selectedTrader = computed(() => {
    const selected = this.selected();
    // Looks up by id because the selected object is the one from the moment of the click; the list
    // may hold a newer object for the same bot.
    return selected && (this.tradersQuery.records().find(({ _id }) => _id === selected._id) ?? selected);
  });
  protected readonly cards = computed(() => {
    const traders = this.tradersQuery.records();
    // Passes an empty search text, so the cards keep counting all loaded bots while the user
    // searches. Running and stopped exclude each other, as do live and dry run: of 10 bots, 4
    // running leave 6 stopped, whatever their split between live and dry run.
    const count = (filter: StateFilter) => filterTraders(traders, '', filter).length;
    // Bots without an exchange are dropped by the empty array, so they do not add an undefined
    // entry to the set.
    const exchanges = new Set(traders.flatMap(({ which }) => which ?? [])).size;
    return [
      { filter: 'all', label: 'Total', value: traders.length, tone: '' },
      { filter: 'running', label: 'Running', value: count('running'), tone: 'text-profit' },
      { filter: 'stopped', label: 'Stopped', value: count('stopped'), tone: 'text-secondary' },
      { filter: 'live', label: 'Live', value: count('live'), tone: 'text-warning' },
      { filter: 'dry_run', label: 'Dry Run', value: count('dry_run'), tone: 'text-info' },
      { filter: undefined, label: 'Exchanges', value: exchanges, tone: 'text-violet' },
    ] as const;
  });

  protected readonly eventColumns: Column<PodEvent>[] = [
    { title: 'When', text: ({ createdAt }) => ago(createdAt) },
    { title: 'Event', text: ({ event }) => event, tone: () => 'badge' },
    { title: 'Status', text: ({ status }) => status },
    { title: 'Pair', text: ({ pair }) => pair, tone: () => 'font-mono' },
  ];
  protected readonly most = MOST_TRADERS;
  /**
   * Templates reach only members of the class, so the imported functions are handed on as fields.
   */
  protected readonly isRunning = isRunning;
  protected readonly ago = ago;

  constructor() {
    inject(QueryService).syncService('traders');
  }

  protected podStatus({ pod }: ManagedTrader): string | undefined {
    // The state may stand under either of two spellings; the flat one wins when both are there,
    // and a bot without a pod has none.
    return pod?.status ?? pod?.State?.Status;
  }

  protected settingsOf(trader: Trader): { label: string; value: string | number }[] {
    const { stake_currency, stake_amount, max_open_trades } = trader;
    // The amount may be text, and "0" is truthy, so it is converted before the comparison. Text
    // that is no number becomes NaN, which is not 0, and is shown as it stands.
    const none = !stake_amount || Number(stake_amount) === 0;
    return [
      { label: 'Stake Currency', value: stake_currency || '—' },
      { label: 'Stake Amount', value: none ? '—' : stake_amount },
      { label: 'Max Open Trades', value: max_open_trades ?? '—' },
    ];
  }
}
