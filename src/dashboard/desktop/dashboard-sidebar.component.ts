/*
 * Prepares the sidebar's rows for its template. Two computed lists take the balances and the daily
 * totals from `DashboardPage` and add formatted amounts, a colour class and a note about simulated
 * money. The days are spread into a new array before sorting, because `sort` works in place and
 * would otherwise reorder what the page shares with others.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TABS } from '../../kit/tabs/tabs';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { formatAmount, formatMoney } from '../../core/currency/format-money';
import { AmountPipe } from '../../core/currency/money.pipes';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { StateComponent } from '../../kit/state/state.component';
import { simulatedNote, SimulatedSumComponent } from '../../core/currency/simulated-sum.component';
import { percent, toneOf } from '../../core/figures';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { DashboardPanels } from '../panels/dashboard-panels';
import { LoadingRowsComponent } from '../lists/loading-rows.component';
import { PairListComponent } from './pair-list.component';
import { TabLabelComponent } from './tab-label.component';
import { TraderRowComponent } from './trader-row.component';

/** The traders, what they hold, what they may trade, and what they made in the last days. */
@Component({
  selector: 'dashboard-sidebar',
  imports: [
    AmountPipe,
    CoinIconComponent,
    LoadingRowsComponent,
    MatButton,
    TABS,
    PairListComponent,
    RouterLink,
    SimulatedSumComponent,
    StateComponent,
    TabLabelComponent,
    TraderRowComponent,
    TzDatePipe,
  ],
  templateUrl: './dashboard-sidebar.component.html',
  host: { class: '@container flex h-full min-w-0 flex-col' },
})
export class DashboardSidebarComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly panels = inject(DashboardPanels);
  protected readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('balances');
  /**
   * Colours follow the share, with both limits included: 10 percent gets 'text-profit', 5 gets
   * 'text-info' and 4.9 gets 'text-secondary'.
   */
  protected readonly balances = computed(() => {
    const currency = this.store.stakeCurrency();
    // `est_stake` and its simulated part are both in the stake currency, whatever coin the row is
    // about, so the note is written in that currency.
    const write = (amount: number) => `${formatAmount(amount, currency, 6)} ${currency}`;
    return this.page.balances().map((balance) => {
      const share = this.page.getBalancePercentage(balance);
      return {
        ...balance,
        share,
        note: simulatedNote(balance.est_stake, balance.simulated, write),
        ink: share >= 10 ? 'text-profit' : share >= 5 ? 'text-info' : 'text-secondary',
      };
    });
  });
  /** The newest first. */
  protected readonly days = computed(() =>
    [...this.page.daily()]
      .sort(([a], [b]) => (a < b ? 1 : -1))
      .map(([date, { fiat_value, simulated, fiat_display_currency, trade_count }]) => {
        // Made anew for each day, because each one carries its own `fiat_display_currency`.
        const write = (amount: number) => formatMoney(amount, fiat_display_currency);
        return {
          date,
          profit: write(fiat_value),
          note: simulatedNote(fiat_value, simulated, write),
          ink: toneOf(fiat_value),
          trades: trade_count,
        };
      }),
  );

  /**
   * A template sees only members of its class, so the imported function needs a field.
   */
  protected readonly percent = percent;
}
