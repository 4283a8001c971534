/*
 * Draws one trading pair as a link: the base coin's icon with the quote's smaller one over its
 * corner, then the names, the 24h volume and the place. It computes nothing itself; the parent
 * passes in the pair, its place and the exchange.
 */
import { DecimalPipe } from '@angular/common';
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { PairItem } from './exchange-records';
import { PairCoinComponent } from './pair-coin.component';

/** A pair with its place and volume; leads to its page. */
@Component({
  selector: 'pair-card',
  imports: [DecimalPipe, PairCoinComponent, RouterLink],
  template: `
    <a
      class="flex items-center gap-4 card p-4 transition-colors hover:border-accent"
      [routerLink]="'/marketplaces/' + exchange() + '/' + pair().urlSymbol"
    >
      <span class="relative">
        <pair-coin [code]="pair().base" />
        <pair-coin class="absolute -end-1 -bottom-1 size-4" [code]="pair().quote" />
      </span>
      <span class="grow">
        <span class="block font-semibold">{{ pair().base }}/{{ pair().quote }}</span>
        <span class="block text-sm text-secondary">24h vol: \${{ pair().volume24h | number: '1.0-0' }}</span>
      </span>
      <span class="badge">#{{ place() }}</span>
    </a>
  `,
})
export class PairCardComponent {
  /**
   * Its volume is rounded to whole dollars: 1234.6 shows as 1,235 in an English locale.
   */
  readonly pair = input.required<PairItem>();
  /** From 1. */
  readonly place = input.required<number>();
  /**
   * Goes into the link as it is, so it has to be the exchange's slug, not its display name.
   */
  readonly exchange = input.required<string>();
}
