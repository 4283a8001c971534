import { DecimalPipe } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ConvertCurrencyPipe } from '../../core/currency/convert-currency.pipe';
import { inkOf } from '../../traders';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';

/** What all traders have made together, of trades that ended or with those that are still open. */
@Component({
  selector: 'profit-strip',
  imports: [ConvertCurrencyPipe, DecimalPipe, MatSlideToggle],
  template: `
    @let figures = page.performance();
    <div class="min-w-40">
      <dt>
        {{ isOpen() ? 'Open P&L' : 'Closed Profit' }}
        <mat-slide-toggle
          class="-my-2 -me-2 ms-auto origin-right scale-60"
          aria-label="Show the profit of open trades"
          [checked]="isOpen()"
          (change)="page.profitView.set($event.checked ? 'open' : 'closed')"
        />
      </dt>
      <dd [class]="inkOf(profit())">{{ profit() | convertCurrency: store.fiatDisplayCurrency() }}</dd>
    </div>
    <div>
      <dt>%</dt>
      <dd [class]="inkOf(figures.profitPct)">{{ figures.profitPct | number: '1.2-2' }}%</dd>
    </div>
    <div>
      <dt>Winning</dt>
      <dd class="text-profit">{{ figures.winning }}</dd>
    </div>
    <div>
      <dt>Losing</dt>
      <dd class="text-loss">{{ figures.losing }}</dd>
    </div>
    <div>
      <dt>Total</dt>
      <dd>{{ figures.total }}</dd>
    </div>
    <div>
      <dt>Volume</dt>
      <dd>{{ figures.volume | number: '1.0-0' }}</dd>
    </div>
    <div>
      <dt>Avg. Duration</dt>
      <dd>{{ figures.duration }}</dd>
    </div>
  `,
  styles: `
    div {
      flex-grow: 1;
      padding: 0.5rem 0.75rem;
    }
    dt {
      display: flex;
      align-items: center;
      gap: 0.5rem;
      height: 1.25rem;
      color: var(--mat-sys-on-surface-variant);
      font-size: 0.75rem;
      white-space: nowrap;
    }
    dd {
      margin-top: 0.25rem;
      font-size: 1rem;
      font-weight: 500;
      white-space: nowrap;
    }
  `,
  host: { class: 'ruled grow auto-cols-auto grid-flow-col' },
})
export class ProfitStripComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);

  protected readonly isOpen = computed(() => this.page.profitView() === 'open');
  protected readonly profit = computed(() => {
    const { profit, closed } = this.page.performance();
    return this.isOpen() ? profit - closed : closed;
  });
  protected readonly inkOf = inkOf;
}
