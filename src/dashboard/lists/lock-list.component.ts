/*
 * Lists the locked pairs with the reason, the end of the lock and the time left. The store's locks
 * are asked for first, then whether they are loading, so rows that are there stay during a reload
 * and the note about no locks appears only when loading is over. The end is written as date and
 * time by the time zone pipe, while the time left is counted from the present moment.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { StateComponent } from '../../kit/state/state.component';
import { CryptoService } from '../crypto.service';
import { formatLockDuration } from './durations';
import { LoadingRowsComponent } from './loading-rows.component';
import { formatExitReason } from './trade-figures';

/** The pairs that some trader leaves alone for a while. */
@Component({
  selector: 'lock-list',
  imports: [CoinIconComponent, LoadingRowsComponent, MatIcon, StateComponent, TzDatePipe],
  template: `
    @if (locks().length) {
      <ul aria-label="Locked pairs">
        @for (lock of listed(); track $index) {
          <li class="flex min-h-12 items-center gap-3 border-b px-4 py-2">
            <coin-icon class="size-6" [currency]="lock.pair" />
            <span class="min-w-0 grow">
              <span class="block truncate font-medium">{{ lock.pair }}</span>
              <span class="flex items-center gap-1 text-xs text-secondary">
                <mat-icon class="size-4 shrink-0 text-warning" svgIcon="heroicons_outline:lock-closed" />
                <span class="truncate">{{ formatExitReason(lock.reason) }}</span>
              </span>
            </span>
            <span class="shrink-0 text-end text-xs text-secondary">
              <span class="flex items-center justify-end gap-1">
                <mat-icon class="size-4 text-warning" svgIcon="heroicons_outline:clock" />
                <span class="text-warning">{{ lock.lock_end_timestamp | tzDate: 'MMM d' }}</span>
                ({{ lock.lock_end_timestamp | tzDate: 'HH:mm' }})
              </span>
              {{ formatLockDuration(lock.lock_end_timestamp) }}
            </span>
          </li>
        }
      </ul>
    } @else if (isLoading()) {
      <loading-rows />
    } @else {
      <kit-state
        class="h-full justify-center"
        icon="heroicons_outline:lock-closed"
        heading="No Active Locks"
        text="No trading pairs are currently locked"
      />
    }
  `,
  host: { class: 'block h-full overflow-y-auto' },
})
export class LockListComponent {
  private readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('locks');
  protected readonly locks = this.store.locks;
  /**
   * A row is built around its pair, by icon and by name, so locks without one are left out. Rows
   * are tracked by place, which lets the same pair stand here more than once, for instance when
   * several traders have locked it.
   */
  protected readonly listed = computed(() => this.locks().filter(({ pair }) => pair));
  /**
   * The template can call only members of the class, hence this and the next one.
   */
  protected readonly formatExitReason = formatExitReason;
  /**
   * The template passes just the end, so the current time is the other side of the span. An end 3
   * hours and 12 minutes ahead reads "3h 12m"; one that has passed reads "Expired" for as long as
   * the store still lists the lock.
   */
  protected readonly formatLockDuration = formatLockDuration;
}
