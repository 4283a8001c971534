import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTableModule } from '@angular/material/table';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { CalendarTimePipe, RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { StateComponent } from '../../kit/state/state.component';
import { TraderPage } from '../trader-details/trader-page';
import type { TraderWarning } from '../../records/trader';

const LOOKS: Record<string, { icon: string; ink: string }> = {
  CRITICAL: { icon: 'heroicons_outline:x-circle', ink: 'text-loss' },
  ERROR: { icon: 'heroicons_outline:exclamation-circle', ink: 'text-loss' },
  WARNING: { icon: 'heroicons_outline:information-circle', ink: 'text-warning' },
};
const OTHER = { icon: 'heroicons_outline:information-circle', ink: '' };

/** Which pairs the trader looks at, which it leaves alone, and what keeps it from trading. */
@Component({
  selector: 'trader-filters',
  imports: [
    AlertComponent,
    CalendarTimePipe,
    CoinIconComponent,
    MatIcon,
    MatTableModule,
    RelativeTimePipe,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './trader-filters.component.html',
  host: { id: 'walk-filters-tab', class: 'block' },
})
export class TraderFiltersComponent {
  protected readonly page = inject(TraderPage);

  protected readonly lockColumns = ['lock_id', 'pair', 'lock_time', 'lock_end_time', 'reason'];
  protected readonly locks = computed(() => this.page.trader()?.filters?.locks?.locks ?? []);
  protected readonly pairLists = computed(() => {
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
