/*
 * Reads the newest token usage records as one capped list and derives the page from it through
 * computed signals. Summary figures, groups and recent calls share that list, so they stay in step
 * when it changes. Choosing another grouping touches only the groups and their columns; the query
 * does not depend on it, and the summary is left alone. Shares are taken from the token sum of the
 * same list, so they speak of the loaded calls and not of older ones.
 */
import { Component, computed, signal } from '@angular/core';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { formatMoney } from '../../core/currency/format-money';
import { CellDirective } from '../../kit/table/cell.directive';
import type { Column } from '../../kit/table/column';
import { TableComponent } from '../../kit/table/table.component';
import type { TokenUsage } from '../../records/manage';
import { ago } from '../parts/ago';
import { CountCardComponent } from '../parts/count-card.component';
import { FailureComponent } from '../parts/failure.component';
import { PanelComponent } from '../parts/panel.component';
import { ALL_USERS, injectRecords } from '../parts/records-query';
import {
  formatMs,
  formatNumber,
  groupUsage,
  summarize,
  type GroupBy,
  type TokenUsageGroup,
} from './token-usage';

/**
 * Bounds the totals as well as the list: with 600 calls stored, the oldest 100 count in neither
 * figures, groups nor shares.
 */
const MOST_CALLS = 500;
const MOST_RECENT = 50;
const CUT = 'block max-w-64 truncate font-mono';
const IN = 'text-info';
const OUT = 'text-violet';
const COST = 'text-warning';
const FIRST_HEADS: Record<GroupBy, string> = { model: 'Model', user: 'User ID', source: 'Source' };

/** What the newest calls of AI models have used, and roughly cost. */
@Component({
  selector: 'manage-tokens',
  imports: [
    CellDirective,
    CountCardComponent,
    MatButtonToggleModule,
    FailureComponent,
    MatProgressSpinner,
    PanelComponent,
    TableComponent,
  ],
  templateUrl: './manage-tokens.component.html',
  host: { class: 'flex flex-col gap-6 p-4 sm:p-6' },
})
export class ManageTokensComponent {
  protected readonly tokensQuery = injectRecords<TokenUsage>('tokens', () => ({
    key: ALL_USERS,
    query: { $sort: { createdAt: -1 }, $limit: MOST_CALLS },
  }));
  protected readonly allTokens = this.tokensQuery.records;
  protected readonly groupBy = signal<GroupBy>('model');
  protected readonly stats = computed(() => summarize(this.allTokens()));
  protected readonly grouped = computed(() => groupUsage(this.allTokens(), this.groupBy()));
  /**
   * Relies on the descending sort of the query: the first 50 are the newest only while that order
   * is kept.
   */
  protected readonly recentTokens = computed(() => this.allTokens().slice(0, MOST_RECENT));

  protected readonly figures = computed(() => {
    const stats = this.stats();
    // Counts of calls and users go out as plain numbers, while token sums are shortened, so 1250
    // input tokens read "1.3K".
    return [
      { label: 'Requests', value: stats.count },
      { label: 'Total Tokens', value: formatNumber(stats.totalTokens) },
      { label: 'Input', value: formatNumber(stats.totalInput), tone: IN },
      { label: 'Output', value: formatNumber(stats.totalOutput), tone: OUT },
      { label: 'Est. Cost', value: formatMoney(stats.totalCost, 'USD', 2), tone: COST },
      { label: 'Avg Response', value: formatMs(stats.avgResponseTime) },
      { label: 'Users', value: stats.uniqueUsers },
    ];
  });

  protected readonly most = MOST_CALLS;

  /**
   * Kept as a field so that the same object stands in groupColumns after each recomputation, while
   * the columns around it are built anew. It has no text function; the number comes from shareOf.
   */
  protected readonly shareColumn: Column<TokenUsageGroup> = { title: 'Share' };
  /**
   * Computed rather than fixed because the first head follows groupBy.
   */
  protected readonly groupColumns = computed((): Column<TokenUsageGroup>[] => [
    {
      title: FIRST_HEADS[this.groupBy()],
      text: ({ name }) => name,
      // The cell is cut off at a fixed width, so the hint carries the full name.
      hint: ({ name }) => name,
      tone: () => CUT,
    },
    { title: 'Requests', text: ({ count }) => count, end: true },
    { title: 'Input', text: (group) => formatNumber(group.inputTokens), tone: () => IN, end: true },
    { title: 'Output', text: (group) => formatNumber(group.outputTokens), tone: () => OUT, end: true },
    { title: 'Total', text: (group) => formatNumber(group.totalTokens), end: true },
    { title: 'Est. Cost', text: ({ cost }) => formatMoney(cost, 'USD', 2), tone: () => COST, end: true },
    this.shareColumn,
  ]);
  protected readonly callColumns: Column<TokenUsage>[] = [
    { title: 'When', text: ({ createdAt }) => ago(createdAt) },
    { title: 'Model', text: ({ model }) => model },
    { title: 'Source', text: ({ source }) => source, tone: () => 'badge' },
    { title: 'In', text: (call) => formatNumber(call.inputTokens), tone: () => IN, end: true },
    { title: 'Out', text: (call) => formatNumber(call.outputTokens), tone: () => OUT, end: true },
    { title: 'Total', text: (call) => formatNumber(call.totalTokens), end: true },
    { title: 'Time', text: ({ responseTime }) => formatMs(responseTime), end: true },
    { title: 'Tools', text: ({ toolCalls = 0 }) => toolCalls, end: true },
    {
      title: 'User',
      text: ({ userId }) => userId,
      hint: ({ userId }) => userId,
      tone: () => 'block max-w-32 truncate font-mono text-xs',
    },
  ];

  /** In percent of all tokens; nothing when there are none. */
  protected shareOf({ totalTokens }: TokenUsageGroup): number | undefined {
    const all = this.stats().totalTokens;
    // Without the check, no tokens at all would give 0 / 0, which is NaN. Each share is rounded by
    // itself, so they need not add up to 100: three groups of 10 tokens get 33 each, 99 together.
    return all ? Math.round((100 * totalTokens) / all) : undefined;
  }
}
