import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import type { CurrencyBalance } from '../dashboard.record';
import { Component, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { AmountPipe } from '../../core/currency/money.pipes';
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
          <p
            class="flex items-center gap-2 border-b px-4 py-1.5 text-[0.6875rem] text-secondary"
            aria-hidden="true"
          >
            <span class="grow">COIN</span>
            <span class="w-28 text-end">BALANCE</span>
            <span class="w-20 text-end">VALUE</span>
            <span class="w-12 text-end">%</span>
          </p>
          <ul aria-label="Balances">
            @for (balance of page.balances(); track balance.currency) {
              @let share = page.getBalancePercentage(balance);
              <li class="flex h-12 items-center gap-2 border-b px-4">
                <coin-icon class="size-6" [currency]="balance.currency" />
                <span class="min-w-0 grow truncate font-medium uppercase">{{ balance.currency }}</span>
                <span class="w-28 shrink-0 text-end text-xs text-secondary"
                  >{{ balance.est_stake | amount: store.stakeCurrency() : 6 }}
                  {{ store.stakeCurrency() }}</span
                >
                <span class="w-20 shrink-0 text-end text-xs"
                  ><simulated-sum [note]="noteOf(balance)">{{
                    valueOf(balance.est_stake)
                  }}</simulated-sum></span
                >
                <span
                  class="w-12 shrink-0 text-end text-xs font-semibold"
                  [class]="share >= 10 ? 'text-profit' : share >= 5 ? 'text-info' : 'text-secondary'"
                  >{{ percent(share, 1) }}</span
                >
              </li>
            }
          </ul>
        } @else {
          <phone-empty>NO BALANCES</phone-empty>
        }
      </ng-template>
    </phone-section>
  `,
  host: { class: 'block' },
})
export class PhoneWalletComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);

  protected readonly percent = percent;

  protected noteOf({ est_stake, simulated }: CurrencyBalance): string {
    return simulatedNote(est_stake, simulated, (amount) => this.valueOf(amount));
  }

  protected valueOf(amount: number): string {
    return this.store.money().format(amount, this.store.stakeCurrency());
  }
}
