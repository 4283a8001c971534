/*
 * Shows the balances of the page as a table inside a section that folds. Whether it is open is
 * kept by the page, which is both asked for it and told of a click, so this component has no state
 * of its own. The value column and its note on simulated money both write amounts through
 * `valueOf`, and therefore look alike.
 */
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import type { CurrencyBalance } from '../dashboard.record';
import { Component, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { AmountPipe, breakable } from '../../core/currency/money.pipes';
import { simulatedNote, SimulatedSumComponent } from '../../core/currency/simulated-sum.component';
import { percent } from '../../core/figures';
import { PhoneEmptyComponent } from './phone-empty.component';
import { PhoneSectionComponent } from './phone-section.component';

/** What all traders have together, coin by coin. */
@Component({
  selector: 'phone-wallet',
  imports: [AmountPipe, CoinIconComponent, SimulatedSumComponent, PhoneEmptyComponent, PhoneSectionComponent],
  template: `
    <phone-section
      heading="BALANCES"
      [open]="page.walletSections().balances"
      (toggled)="page.toggleWalletSection('balances')"
    >
      <ng-template>
        @if (page.balances().length) {
          <table class="w-full text-end text-xs" aria-label="Balances">
            <thead class="text-xs text-secondary">
              <tr class="h-8 border-b">
                <th class="ps-4 text-start font-normal">COIN</th>
                <th class="font-normal">BALANCE</th>
                <th class="ps-3 font-normal">VALUE</th>
                <th class="ps-3 pe-4 font-normal">%</th>
              </tr>
            </thead>
            <tbody>
              @for (balance of page.balances(); track balance.currency) {
                @let share = page.getBalancePercentage(balance);
                <tr class="h-12 border-b">
                  <td class="ps-4">
                    <span class="flex items-center gap-2 text-sm font-medium uppercase"
                      ><coin-icon class="size-6" [currency]="balance.currency" />{{ balance.currency }}</span
                    >
                  </td>
                  <td class="text-secondary">
                    {{ balance.est_stake | amount: store.stakeCurrency() : 6 }} {{ store.stakeCurrency() }}
                  </td>
                  <td class="ps-3">
                    <simulated-sum [note]="noteOf(balance)">{{ valueOf(balance.est_stake) }}</simulated-sum>
                  </td>
                  <td
                    class="ps-3 pe-4 font-semibold"
                    [class]="share >= 10 ? 'text-profit' : share >= 5 ? 'text-info' : 'text-secondary'"
                  >
                    {{ percent(share, 1) }}
                  </td>
                </tr>
              }
            </tbody>
          </table>
        } @else {
          <phone-empty section="balances">NO BALANCES</phone-empty>
        }
      </ng-template>
    </phone-section>
  `,
  host: { class: 'block' },
})
export class PhoneWalletComponent {
  /**
   * Besides the balances, the page supplies the share of each coin, so the template does no sums
   * itself.
   */
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);

  /**
   * Writes the share, whose ink the template picks in steps: 12 gets `text-profit`, 7 `text-info`
   * and 3 `text-secondary`. The bounds 10 and 5 belong to the higher step.
   */
  protected readonly percent = percent;

  /**
   * Takes the whole worth of a balance and the part of it that is simulated, both in the stake
   * currency.
   */
  protected noteOf({ est_stake, simulated }: CurrencyBalance): string {
    // The arrow function keeps `this`; handing over `this.valueOf` alone would lose it, and the
    // store with it.
    return simulatedNote(est_stake, simulated, (amount) => this.valueOf(amount));
  }

  protected valueOf(amount: number): string {
    // `est_stake` is an amount in the stake currency, not in the coin of its row, so that currency
    // has to go along with it. Both signals are read while the template is drawn: when the money
    // settings or the stake currency change, the values are written anew.
    return breakable(this.store.money().format(amount, this.store.stakeCurrency()));
  }
}
