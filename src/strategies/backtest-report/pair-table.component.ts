/*
 * Shows the results per pair in a table that can be sorted by its headers. The sort signal holds
 * the chosen column and direction, and the rows are derived from it and from the input, whose own
 * order is left alone.
 */
import { Component, computed, input, signal } from '@angular/core';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { toneOf } from '../../core/figures';
import type { PairResult } from '../../records/run';

/**
 * The id names the column in the table and in the sort state, the field is what is read from the
 * row. They differ for profit, which is why show treats that id separately.
 */
const COLUMNS: { id: string; field: keyof PairResult; header: string }[] = [
  { id: 'trades', field: 'trades', header: 'Trades' },
  { id: 'wins', field: 'wins', header: 'Wins' },
  { id: 'draws', field: 'draws', header: 'Draws' },
  { id: 'losses', field: 'losses', header: 'Losses' },
  { id: 'profit', field: 'profit_mean_pct', header: 'Profit' },
  { id: 'duration_avg', field: 'duration_avg', header: 'Avg. Duration' },
];

/** How a backtest did with each pair. */
@Component({
  selector: 'pair-table',
  imports: [CoinIconComponent, MatSortModule, MatTableModule],
  templateUrl: './pair-table.component.html',
  host: { class: 'card block overflow-x-auto' },
})
export class PairTableComponent {
  readonly pairs = input.required<PairResult[]>();

  protected readonly figures = COLUMNS;
  protected readonly columns = ['key', ...COLUMNS.map(({ id }) => id)];
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  protected readonly rows = computed(() => {
    const { active, direction } = this.sort();
    // With no direction chosen, the pairs appear in the order they came in.
    if (!direction) return this.pairs();
    // The pair column is not in COLUMNS, so sorting by it finds nothing here and falls back to
    // key.
    const field = COLUMNS.find(({ id }) => id === active)?.field ?? 'key';
    const sign = direction === 'asc' ? 1 : -1;
    // toSorted returns a new array; sorting in place would reorder the array that belongs to the
    // parent.
    return this.pairs().toSorted((one, other) => sign * compare(one[field], other[field]));
  });

  protected show(pair: PairResult, id: string): string {
    if (id === 'profit') return `${(pair.profit_mean_pct ?? 0).toFixed(2)}%`;
    return `${pair[id as keyof PairResult] ?? 0}`;
  }

  protected tone({ profit_mean_pct }: PairResult): string {
    return toneOf(profit_mean_pct);
  }
}

/**
 * Numbers are subtracted, anything else is compared as text with its digits read as numbers, so
 * 0:9 comes before 0:10. A missing value counts as empty text and comes first when ascending.
 */
function compare(one: unknown, other: unknown): number {
  if (typeof one === 'number' && typeof other === 'number') return one - other;
  return String(one ?? '').localeCompare(String(other ?? ''), 'en', { numeric: true });
}
