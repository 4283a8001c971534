/*
 * Draws one trader in two lines: its name with load and ping, then the wallet with the closed
 * profit in per cent. The trader comes in from the parent; the store is asked only whether profits
 * are loading. Until they are there, a spinner takes the wallet's place and the dry-run mark is
 * held back.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { AmountPipe } from '../../core/currency/money.pipes';
import { healthInk, percent, percentTone } from '../../core/figures';
import { isLeftAlone, isSimulated, type Trader } from '../../records/trader';
import { CryptoService } from '../crypto.service';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';

/** One trader of the dashboard's list: how its pod is, what it has, and what it has made of it. */
@Component({
  selector: 'trader-row',
  imports: [DryRunComponent, AmountPipe, MatIcon, MatProgressSpinner],
  template: `
    @let bot = trader();
    <span class="flex flex-wrap items-center gap-x-2">
      <span class="max-w-full min-w-24 grow basis-0 truncate font-medium" [title]="bot.name">{{
        bot.name
      }}</span>
      <span class="flex gap-1.5 text-xs tracking-tight whitespace-nowrap">
        @if (bot.status; as status) {
          <span class="text-info">CPU: {{ percent(status.cpu, 1) }}</span>
          <span class="text-violet">RAM: {{ percent(status.ram, 1) }}</span>
        }
        @if (bot.ping; as ping) {
          <span class="flex items-center gap-1" [class]="healthInk(bot.healthy)"
            ><span class="dot"></span>{{ ping.ms ?? '—' }}ms</span
          >
        } @else if (isLeftAlone(bot)) {
          <span class="font-medium text-warning">Stopped</span>
        }
      </span>
    </span>
    <span class="mt-1 flex flex-wrap items-center gap-x-2">
      @if (isLoading()) {
        <mat-spinner diameter="12" aria-label="Loading" />
      } @else if (bot.wallet; as wallet) {
        <span>{{ wallet.value | amount: wallet.symbol }} {{ wallet.symbol }}</span>
      }
      <span class="inline-flex items-center font-medium" [class]="percentTone(profit(), 'text-profit')"
        ><mat-icon
          class="size-4"
          [svgIcon]="'heroicons_solid:arrow-narrow-' + (profit() < 0 ? 'down' : 'up')"
        />{{ percent(profit()) }}</span
      >
      @if (!isLoading() && isSimulated(bot)) {
        <kit-dry-run class="ms-auto">DRY-RUN</kit-dry-run>
      }
    </span>
  `,
  host: { class: 'block' },
})
export class TraderRowComponent {
  /**
   * A ping goes before the word "Stopped", which appears only without one and only if the trader
   * is left alone. A ping with no time is written as a dash, whereas 0 remains 0.
   */
  readonly trader = input.required<Trader>();

  /**
   * Concerns the section as a whole and not this trader, so that all rows wait together.
   */
  protected readonly isLoading = inject(CryptoService).isLoadingSignal('profits');
  /**
   * Without performance data the profit counts as 0. The arrow turns down only below 0, so such a
   * trader is shown with 0 and an arrow up.
   */
  protected readonly profit = computed(() => this.trader().performance?.profit_closed_percent ?? 0);
  /**
   * This and the following members hand imported functions to the template, which can call only
   * what belongs to the class.
   */
  protected readonly healthInk = healthInk;
  protected readonly isLeftAlone = isLeftAlone;
  protected readonly isSimulated = isSimulated;
  protected readonly percent = percent;
  protected readonly percentTone = percentTone;
}
