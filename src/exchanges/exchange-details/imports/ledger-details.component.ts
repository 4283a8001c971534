/*
 * Picks what to show of a ledger entry by its type, reading the loosely filled info that comes
 * with it. A missing info is replaced by an empty object, so the cases can ask for fields without
 * failing. A known type whose leading field is missing shows nothing; other types show the entry's
 * account, or a dash without one. Dust is compared with undefined, so that an amount of 0 still
 * appears.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import type { ExchangeLedgerEntry } from '../../../records/exchange';

/** What an entry tells beyond its amount, which depends on its type. */
@Component({
  selector: 'ledger-details',
  imports: [MatIcon, MatTooltip],
  template: `
    @let info = entry().info ?? {};
    @switch (entry().type) {
      @case ('convert') {
        @if (info.fromAsset) {
          <span class="flex items-center gap-x-1">
            <span class="text-secondary">{{ info.fromAmount }}</span> {{ info.fromAsset }}
            <mat-icon class="size-4" svgIcon="heroicons_mini:arrow-right" />
            <span class="text-secondary">{{ info.toAmount }}</span> {{ info.toAsset }}
          </span>
        }
      }
      @case ('dust') {
        @if (info.transferredBnb !== undefined) {
          → {{ info.transferredBnb }} BNB
        }
      }
      @case ('dividend') {
        @if (info.enInfo) {
          <span class="block max-w-48 truncate text-secondary" [matTooltip]="info.enInfo">{{
            info.enInfo
          }}</span>
        }
      }
      @case ('fiat_order') {
        @if (info.side) {
          <span class="uppercase">{{ info.side }}</span> {{ info.cryptoAmount }} {{ info.cryptoCurrency }}
          <span class="text-secondary">for</span> {{ info.fiatAmount }} {{ info.fiatCurrency }}
        }
      }
      @default {
        <span class="text-secondary">{{ entry().account || '—' }}</span>
      }
    }
  `,
})
export class LedgerDetailsComponent {
  /**
   * Its type chooses the case and its info supplies the values, so both have to come from the same
   * entry.
   */
  readonly entry = input.required<ExchangeLedgerEntry>();
}
