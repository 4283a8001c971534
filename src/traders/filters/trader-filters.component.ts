/*
 * Prepares the trader's pair lists, pair locks and warnings for display. Lists and locks are
 * computed from the filters of the trader that TraderPage holds, so they follow it when it
 * changes, and missing data becomes empty lists. The looks of warnings and the columns of the lock
 * table are fixed.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { calendarTime } from '../../core/timezone/relative-time';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { AlertComponent } from '../../kit/alert/alert.component';
import { StateComponent } from '../../kit/state/state.component';
import { CellDirective } from '../../kit/table/cell.directive';
import type { Column } from '../../kit/table/column';
import { TableComponent } from '../../kit/table/table.component';
import { TraderPage } from '../trader-details/trader-page';
import type { PairLock, TraderWarning } from '../../records/trader';

/**
 * Levels are matched exactly, capitals included; lookOf gives any level without an entry the look
 * in OTHER.
 */
const LOOKS: Record<string, { icon: string; ink: string }> = {
  CRITICAL: { icon: 'heroicons_outline:x-circle', ink: 'text-loss' },
  ERROR: { icon: 'heroicons_outline:exclamation-circle', ink: 'text-loss' },
  WARNING: { icon: 'heroicons_outline:information-circle', ink: 'text-warning' },
};
const OTHER = { icon: 'heroicons_outline:information-circle', ink: '' };

/**
 * The same object stands in lockColumns and in lockedPair, so the template can point at this very
 * column. A second literal with the same title would be a different object. Unlike its neighbours,
 * it brings no text function.
 */
const LOCKED_PAIR: Column<PairLock> = { title: 'Lock' };

/** Which pairs the trader looks at, which it leaves alone, and what keeps it from trading. */
@Component({
  selector: 'trader-filters',
  imports: [
    AlertComponent,
    CellDirective,
    CoinIconComponent,
    MatIcon,
    RelativeTimePipe,
    StateComponent,
    TableComponent,
    TzDatePipe,
  ],
  templateUrl: './trader-filters.component.html',
  host: { id: 'walk-filters-tab', class: 'block' },
})
export class TraderFiltersComponent {
  private readonly zone = inject(TimezoneService);

  protected readonly page = inject(TraderPage);

  protected readonly lockedPair = LOCKED_PAIR;
  /**
   * The two time columns read the timezone when a cell's text is made, not when this array is.
   */
  protected readonly lockColumns: Column<PairLock>[] = [
    { title: 'Number', text: ({ id }) => `#${id}`, tone: () => 'text-secondary' },
    LOCKED_PAIR,
    { title: 'Started', text: (lock) => calendarTime(lock.lock_time, this.zone.timezone) },
    { title: 'Ends', text: (lock) => calendarTime(lock.lock_end_time, this.zone.timezone) },
    { title: 'Reason', text: (lock) => lock.reason },
  ];
  /**
   * The locks lie one level deeper than the name suggests, in filters.locks.locks; a gap at any
   * step gives an empty list.
   */
  protected readonly locks = computed(() => this.page.trader()?.filters?.locks?.locks ?? []);
  protected readonly pairLists = computed(() => {
    // Without a trader or its filters, both entries are still returned with no pairs, so each
    // keeps its title and its message for an empty list.
    const { whitelist = [], blacklist = [] } = this.page.trader()?.filters ?? {};
    return [
      {
        title: 'Whitelist',
        pairs: whitelist,
        icon: 'heroicons_outline:list-bullet',
        empty: 'No whitelist pairs',
      },
      {
        title: 'Blacklist',
        pairs: blacklist,
        icon: 'heroicons_outline:no-symbol',
        empty: 'No blacklist pairs',
      },
    ];
  });

  protected lookOf({ level }: TraderWarning): { icon: string; ink: string } {
    return LOOKS[level] ?? OTHER;
  }
}
