/*
 * Draws a card from two required inputs: an exchange account, whose logo and name head it, and a
 * strategy, whose name and interval follow. The other badges, the wallet of 1 BTC, the stake of
 * 0.0025 BTC and the pending status are fixed text that depends on neither input.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../core/appearance/coin-icon.component';
import type { ExchangeAccount } from '../records/exchange';
import type { Strategy } from '../records/strategy';

/** How a first trader on an exchange account would look. */
@Component({
  selector: 'preview-card',
  imports: [CoinIconComponent, MatIcon],
  host: { class: 'card relative block border-primary p-4 sm:p-6' },
  template: `
    <mat-icon class="absolute end-4 top-4 text-primary" svgIcon="heroicons_solid:check-circle" />
    <div class="flex items-center gap-3 pe-8">
      @if (avatar(); as source) {
        <img
          class="size-8 rounded-full object-contain"
          alt="Exchange Logo"
          [src]="source"
          (error)="avatar.set(undefined)"
        />
      }
      <h3 class="truncate text-lg font-semibold">{{ account().name }}</h3>
    </div>
    <p class="mt-4 font-medium">{{ strategy().name }}</p>
    <div class="mt-2 flex flex-wrap gap-2">
      <span class="badge">Interval: {{ strategy().interval }}</span>
      <span class="badge">Use signals</span>
      <span class="badge">Dynamic pairs</span>
      <span class="badge">Top 30 by volume</span>
    </div>
    <dl class="mt-4 grid grid-cols-[auto_1fr] items-center gap-x-6 gap-y-2">
      <dt class="text-secondary">Wallet</dt>
      <dd class="flex items-center gap-2"><coin-icon currency="BTC" />1 BTC</dd>
      <dt class="text-secondary">Stake</dt>
      <dd>0.0025 BTC</dd>
      <dt class="text-secondary">Status</dt>
      <dd><span class="badge bg-warning-soft text-warning">Pending confirmation</span></dd>
    </dl>
  `,
})
export class PreviewCardComponent {
  readonly account = input.required<ExchangeAccount>();
  readonly strategy = input.required<Strategy>();

  /**
   * Derived, yet writable: when the picture fails to load, the template sets this to undefined,
   * which takes the img out and leaves the name alone. A new account object runs the derivation
   * again, so its picture gets another try even if the address is the same.
   */
  protected readonly avatar = linkedSignal(() => this.account().avatar);
}
