/*
 * Lists the stored candle ranges of an exchange account in a card that can be folded, and explains
 * an empty list. The caller passes the ranges already picked for the strategy's interval, while
 * the account and the trader serve for the title, the size and the reason why nothing is there.
 * For an empty list, source looks among the account's stored intervals for one from which the
 * candles can be made, and that decides between the two hints.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { DaysPipe } from '../../core/timezone/date.pipes';
import type { DownloadedRange, ExchangeAccount } from '../../records/exchange';
import { sourceOf } from '../../records/time';
import type { Trader } from '../../records/trader';

/** The candles on which a run of this account can draw. */
@Component({
  selector: 'stored-candles',
  imports: [CoinIconComponent, DaysPipe, MatIcon, NgTemplateOutlet, RouterLink],
  template: `
    <details class="group card" [open]="open()">
      <summary
        class="flex cursor-pointer list-none items-center gap-4 rounded-lg px-4 py-3 font-medium hover:bg-raised"
      >
        <span class="min-w-0 grow [overflow-wrap:anywhere]">
          @if (!account()?.name) {
            Downloaded data
          } @else if (open()) {
            Exchange data (<ng-container [ngTemplateOutlet]="name" />)
          } @else {
            <ng-container [ngTemplateOutlet]="name" /> ({{ size() }})
          }
          @if (open() || !account()?.name) {
            <span class="block text-xs font-normal text-secondary">{{ total() }}</span>
          }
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
    <ng-template #name
      ><a class="text-primary hover:underline" [routerLink]="['/exchanges', account()!._id]">{{
        account()!.name
      }}</a></ng-template
    >
  `,
})
export class StoredCandlesComponent {
  /**
   * Undefined while the account is loading or when the trader has none. The name template asserts
   * that there is an account, so it may be rendered only in branches where the account's name has
   * been checked.
   */
  readonly account = input<ExchangeAccount>();
  /**
   * The key of an entry is its label and also identifies its row, so no two entries should share
   * one.
   */
  readonly candles = input.required<DownloadedRange[]>();
  /** That of the strategy. */
  readonly interval = input.required<string>();
  /** Whether the list is shown at first; where it isn't, the title already says how much there is. */
  readonly open = input(false);
  /** Whose account it is. */
  readonly trader = input<Trader>();

  /**
   * An empty size counts as missing, too, and both are shown as 0.00mb.
   */
  protected readonly size = computed(() => this.account()?.downloaded?.size || '0.00mb');
  protected readonly total = computed(() => {
    // Without an account and without a trader there is nothing to wait for, so the text is "Total
    // of 0.00mb".
    if (this.account() || !this.trader()) return `Total of ${this.size()}`;
    // From here on there is a trader but no account. If the trader names an exchange, its account
    // is still expected; if not, none will come.
    return this.trader()?.exchangeId ? 'Loading…' : 'This trader has no exchange account';
  });
  /** Of which others the candles are made that aren't stored themselves. */
  protected readonly source = computed(() =>
    sourceOf(this.account()?.downloaded?.pairs ?? {}, this.interval()),
  );
}
