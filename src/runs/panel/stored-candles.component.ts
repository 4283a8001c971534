import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { DaysPipe } from '../../core/timezone/date.pipes';
import type { DownloadedRange, ExchangeAccount } from '../../records/exchange';
import type { Trader } from '../../records/trader';

const UNITS: Record<string, number> = { m: 1, h: 60, d: 24 * 60, w: 7 * 24 * 60 };
const minutesOf = (interval: string) => parseInt(interval) * (UNITS[interval.slice(-1)] ?? NaN);

/** The candles on which a run of this account can draw. */
@Component({
  selector: 'stored-candles',
  imports: [CoinIconComponent, DaysPipe, MatIcon, RouterLink],
  template: `
    <details class="group card" [open]="open()">
      <summary
        class="flex cursor-pointer list-none items-center gap-4 rounded-lg px-4 py-3 font-medium hover:bg-raised"
      >
        <span class="grow">
          @if (account()?.name; as name) {
            Exchange data (<a
              class="text-primary hover:underline"
              [routerLink]="['/exchanges', account()!._id]"
              >{{ name }}</a
            >)
          } @else {
            Downloaded data
          }
          <span class="block text-xs font-normal text-secondary">{{ total() }}</span>
        </span>
        <mat-icon
          class="size-4 text-secondary group-open:rotate-180"
          svgIcon="heroicons_outline:chevron-down"
        />
      </summary>
      <ul class="max-h-48 overflow-y-auto">
        @for (entry of candles(); track entry.key) {
          <li class="flex items-center gap-3 border-t px-4 py-2">
            <coin-icon [currency]="entry.key" />
            <span class="font-medium">{{ entry.key }}</span>
            <span class="ml-auto text-xs text-secondary">
              (From {{ entry | days: 'dd/MM/yy' : ' to ' }})
            </span>
          </li>
        } @empty {
          @if (account()) {
            <li class="border-t px-4 py-3 text-secondary">
              @if (source(); as shorter) {
                Made of the stored {{ shorter }} candles.
              } @else {
                No candles of the strategy's interval yet. Download them on the account's page.
              }
            </li>
          }
        }
      </ul>
    </details>
  `,
})
export class StoredCandlesComponent {
  readonly account = input<ExchangeAccount>();
  readonly candles = input.required<DownloadedRange[]>();
  /** That of the strategy. */
  readonly interval = input.required<string>();
  readonly open = input(false);
  /** Whose account it is. */
  readonly trader = input<Trader>();

  protected readonly total = computed(() => {
    if (this.account() || !this.trader()) return `Total of ${this.account()?.downloaded?.size || '0.00mb'}`;
    return this.trader()?.exchangeId ? 'Loading…' : 'This trader has no exchange account';
  });
  /** Candles that aren't stored themselves are made of the longest that are shorter. */
  protected readonly source = computed(() => {
    const stored = Object.entries(this.account()?.downloaded?.pairs ?? {})
      .filter(([, ranges]) => ranges.length)
      .map(([interval]) => interval);
    const longest = (one: string, other: string) => minutesOf(other) - minutesOf(one);
    return stored
      .filter((one) => minutesOf(one) < minutesOf(this.interval()))
      .sort(longest)
      .at(0);
  });
}
