/*
 * Shows the joint results of the traders as a row of figures, the first of which carries a switch
 * between closed and open profit. The switch writes the page's `profitView`; `isOpen` follows from
 * it and `figures` is computed anew, so label, sum and colour change together. While profits load,
 * the labels stand already and only the values give way to a skeleton. Figures are tracked by
 * place, because each computation makes new objects and the switch must remain the same element
 * while it is used.
 */
import { Component, computed, inject } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { simulatedNote, SimulatedSumComponent } from '../../core/currency/simulated-sum.component';
import { percent, percentTone, toneOf } from '../../core/figures';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { formatVolume } from '../lists/trade-figures';

/** What all traders have made together: of the trades that ended, or what the open ones would bring. */
@Component({
  selector: 'dl[profitStrip]',
  imports: [MatSlideToggle, SimulatedSumComponent],
  template: `
    @for (figure of figures(); track $index) {
      <div class="px-1.5 py-2 @max-[60rem]:tracking-tight @min-[54rem]:px-2 @min-[60rem]:px-3">
        <dt class="flex h-5 items-center justify-between gap-2 text-xs whitespace-nowrap text-secondary">
          {{ figure.label }}
          @if ($first) {
            <mat-slide-toggle
              class="-my-2 -ms-5 origin-right scale-60"
              aria-label="Show the profit of open trades"
              [checked]="isOpen()"
              (change)="page.profitView.set($event.checked ? 'open' : 'closed')"
            />
          }
        </dt>
        <dd
          class="mt-1 h-6 text-sm/6 font-medium @min-[60rem]:text-base whitespace-nowrap"
          [class]="figure.ink"
        >
          @if (isLoading()) {
            <span class="inline-block skeleton h-4 w-12 align-middle"></span>
          } @else {
            <simulated-sum [note]="figure.note ?? ''">{{ figure.value }}</simulated-sum>
          }
        </dd>
      </div>
    }
  `,
  host: {
    class: 'ruled min-w-0 grow auto-cols-auto grid-flow-col overflow-x-auto',
    '[attr.aria-busy]': 'isLoading()',
  },
})
export class ProfitStripComponent {
  protected readonly page = inject(DashboardPage);
  private readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('profits');
  protected readonly isOpen = computed(() => this.page.profitView() === 'open');
  /**
   * The sum of profit has to stay first, since the template puts the switch into the first figure.
   */
  protected readonly figures = computed(() => {
    const { closed, profit, profitPct, winning, losing, total, volume, duration, isPartial, simulated } =
      this.page.performance();
    // Goes with volume and average duration only. It is empty when the figures are complete, which
    // lets the filter below drop it.
    const limit = isPartial ? `Newest ${this.store.newest()} trades of each trader` : '';
    // `profit` covers both kinds of trades, so the open part is what remains: of 120 in all with
    // 90 closed, the open view shows 30. The simulated sums pass through the same function, so
    // that the note speaks of the same part as the figure.
    const shownOf = (sums: { profit: number; closed: number }) =>
      this.isOpen() ? sums.profit - sums.closed : sums.closed;
    const shown = shownOf({ profit, closed });
    // Read once for all, so that a sum and its note are written at the same rates and in the same
    // currency.
    const [money, currency] = [this.store.money(), this.store.fiatDisplayCurrency()];
    const write = (amount: number) => money.format(amount, currency);
    // The percentage does not follow the switch, which is why its note says that open trades are
    // included. The volume may have two remarks; the empty ones are filtered out before joining,
    // or a stray full stop would remain.
    return [
      {
        label: this.isOpen() ? 'Open P&L' : 'Closed Profit',
        value: write(shown),
        note: simulatedNote(shown, shownOf(simulated), write),
        ink: toneOf(shown),
      },
      {
        label: '%',
        value: percent(profitPct),
        note: 'Open trades included',
        ink: percentTone(profitPct),
      },
      { label: 'Winning', value: winning, ink: 'text-profit' },
      { label: 'Losing', value: losing, ink: 'text-loss' },
      { label: 'Total', value: total, ink: '' },
      {
        label: volume ? `Volume (${this.store.stakeCurrency()})` : 'Volume',
        value: formatVolume(volume),
        note: [limit, simulatedNote(volume, simulated.volume, formatVolume)].filter(Boolean).join('. '),
        ink: '',
      },
      { label: 'Avg. Duration', value: duration, note: limit, ink: '' },
    ];
  });
}
