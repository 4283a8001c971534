/*
 * Lists the coins of an account with their amounts and their worth, and lets a connected account
 * ask for them again. The rows come from the account input, while the refresh, its spinner and its
 * error belong to the shared ExchangeEditor. This component never writes balances: a refresh shows
 * up here once a new account comes in through the input.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { ConvertCurrencyPipe } from '../../../core/currency/convert-currency.pipe';
import { digits } from '../../../core/figures';
import { relativeTime } from '../../../core/timezone/relative-time';
import { BusyDirective } from '../../../kit/busy/busy.directive';
import { TipDirective } from '../../../kit/tip/tip.directive';
import type { BalanceItem, ExchangeAccount } from '../../../records/exchange';
import { ExchangeEditor } from '../exchange-editor';

/**
 * Rows for an account without balances, so that the table isn't blank. The undefined amount makes
 * the template leave the figure out, and the symbol has the shape of a pair because coinOf cuts it
 * at the slash.
 */
const EMPTY = ['BTC', 'ETH', 'BNB'].map((coin) => ({
  symbol: `${coin}/${coin}`,
  amount: undefined,
  fiat: 0,
}));

/** What the account holds, as of the last time that the exchange was asked. */
@Component({
  selector: 'balances-card',
  imports: [BusyDirective, CoinIconComponent, ConvertCurrencyPipe, MatIcon, MatIconButton, TipDirective],
  template: `
    <header class="flex items-start px-4 pt-4 pb-3">
      <div class="min-w-0 grow">
        <h3 class="text-base font-semibold">Balances</h3>
        <p class="text-secondary">{{ updated() }}</p>
        @if (editor.balancesError(); as reason) {
          <p class="mt-1 text-loss" role="alert">The balances could not be refreshed. {{ reason }}</p>
        }
      </div>
      @if (account().connected) {
        <button
          matIconButton
          class="-me-2"
          tip="Refresh balances"
          disabledInteractive
          [disabled]="editor.spinner.balances()"
          (click)="editor.getBalances()"
        >
          <mat-icon svgIcon="heroicons_outline:arrow-path" [kitBusy]="editor.spinner.balances()" />
        </button>
      }
    </header>
    <table class="w-full">
      <tbody>
        @for (item of items(); track item.symbol) {
          <tr class="border-t">
            <td class="px-4 py-2.5">
              <span class="flex items-center gap-3">
                <coin-icon [currency]="item.symbol" />
                <span>
                  @if (item.amount !== undefined) {
                    {{ amountText(item.amount) }}
                  }
                  <span class="font-medium">{{ coinOf(item) }}</span>
                </span>
              </span>
            </td>
            <td class="px-4 py-2.5 text-end">{{ item.fiat | convertCurrency: editor.balancesCurrency }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
  host: { class: 'card block overflow-hidden' },
})
export class BalancesCardComponent {
  protected readonly editor = inject(ExchangeEditor);

  readonly account = input.required<ExchangeAccount>();

  private readonly balances = computed(() => this.account().balances);
  /**
   * Missing balances and an empty list are treated alike: both give the placeholder rows. The
   * constant is reused, so the computed value keeps its identity while there is nothing to show.
   */
  protected readonly items = computed(() =>
    this.balances()?.items?.length ? this.balances()!.items : EMPTY,
  );
  /**
   * "BTC/USDT" gives "BTC", and a symbol without a slash comes back whole.
   */
  protected readonly coinOf = ({ symbol }: Partial<BalanceItem>) => symbol?.split('/')[0];
  /** Little of a dear coin isn't nothing. */
  protected readonly amountText = (amount: number) => digits(amount, 4, amount < 0.0001 ? 8 : 4);
  /**
   * Goes by the time of the last update alone, not by the account's connected flag, which decides
   * only about the refresh button.
   */
  protected readonly updated = computed(() => {
    const time = this.balances()?.updatedAt;
    return time ? `Last update was ${relativeTime(time)}` : 'Not connected';
  });
}
