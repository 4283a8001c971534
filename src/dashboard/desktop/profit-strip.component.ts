import { formatNumber } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { CurrencyService } from '../../core/currency/currency.service';
import { toneOf } from '../../core/figures';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';

/** What all traders have made together: of the trades that ended, or what the open ones would bring. */
@Component({
  selector: 'dl[profitStrip]',
  imports: [MatSlideToggle],
  template: `
    @for (figure of figures(); track $index) {
      <div class="grow px-3 py-2" [class.min-w-40]="$first">
        <dt class="flex h-5 items-center gap-2 text-xs whitespace-nowrap text-secondary">
          {{ figure.label }}
          @if ($first) {
            <mat-slide-toggle
              class="-my-2 -me-2 ms-auto origin-right scale-60"
              aria-label="Show the profit of open trades"
              [checked]="isOpen()"
              (change)="page.profitView.set($event.checked ? 'open' : 'closed')"
            />
          }
        </dt>
        <dd class="mt-1 h-6 text-base font-medium whitespace-nowrap" [class]="figure.ink">
          @if (isLoading()) {
            <span class="mt-2 block skeleton h-4 w-12"></span>
          } @else {
            {{ figure.value }}
          }
        </dd>
      </div>
    }
  `,
  host: { class: 'ruled grow auto-cols-auto grid-flow-col', '[attr.aria-busy]': 'isLoading()' },
})
export class ProfitStripComponent {
  protected readonly page = inject(DashboardPage);
  private readonly store = inject(CryptoService);
  private readonly currencies = inject(CurrencyService);

  protected readonly isLoading = this.store.isLoadingSignal('profits');
  protected readonly isOpen = computed(() => this.page.profitView() === 'open');
  protected readonly figures = computed(() => {
    const { closed, profit, profitPct, winning, losing, total, volume, duration } = this.page.performance();
    const shown = this.isOpen() ? profit - closed : closed;
    return [
      {
        label: this.isOpen() ? 'Open P&L' : 'Closed Profit',
        value: this.currencies.format(shown, this.store.fiatDisplayCurrency()),
        ink: toneOf(shown),
      },
      { label: '%', value: `${formatNumber(profitPct, 'en-US', '1.2-2')}%`, ink: toneOf(profitPct) },
      { label: 'Winning', value: winning, ink: 'text-profit' },
      { label: 'Losing', value: losing, ink: 'text-loss' },
      { label: 'Total', value: total, ink: '' },
      { label: 'Volume', value: formatNumber(volume, 'en-US', '1.0-0'), ink: '' },
      { label: 'Avg. Duration', value: duration, ink: '' },
    ];
  });
}
