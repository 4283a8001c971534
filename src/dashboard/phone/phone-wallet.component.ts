import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { DecimalPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { ConvertCurrencyPipe } from '../../core/currency/convert-currency.pipe';
import { PhoneEmptyComponent } from './phone-empty.component';
import { PhoneSectionComponent } from './phone-section.component';

/** What all traders have together, coin by coin. */
@Component({
  selector: 'phone-wallet',
  imports: [CoinIconComponent, ConvertCurrencyPipe, DecimalPipe, PhoneEmptyComponent, PhoneSectionComponent],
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
                  >{{ balance.est_stake | number: '1.2-6' }} {{ store.stakeCurrency() }}</span
                >
                <span class="w-20 shrink-0 text-end text-xs">{{
                  page.getBalanceFiatValue(balance) | convertCurrency: store.fiatDisplayCurrency()
                }}</span>
                <span
                  class="w-12 shrink-0 text-end text-xs font-semibold"
                  [class]="share >= 10 ? 'text-profit' : share >= 5 ? 'text-info' : 'text-secondary'"
                  >{{ share | number: '1.1-1' }}%</span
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
}
