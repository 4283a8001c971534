import { computed, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime, switchMap } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { isSame } from '../../core/store/merge-edits';
import { TraderEditor } from './trader-editor';
import { TraderPage } from './trader-page';
import { TraderScreen } from './trader-screen';

interface Ticker {
  last?: number;
  close?: number;
}

interface Stake {
  amount: number;
  currency: string;
  exchangeId?: string;
}

/** How long a price is good enough for an estimate. */
const FRESH = 60_000;

/** What one stake is worth about, in the user's own currency. */
@Service({ autoProvided: false })
export class StakeEstimate {
  private readonly queries = inject(QueryService);
  private readonly money = inject(CurrencyService);
  private readonly editor = inject(TraderEditor);
  private readonly page = inject(TraderPage);
  private readonly prices = inject(TraderScreen).prices;

  private readonly stake = computed<Stake>(
    () => ({
      amount: Number(this.editor.values().stake_amount),
      currency: this.editor.values().stake_currency,
      exchangeId: this.page.trader()?.exchangeId,
    }),
    { equal: isSame },
  );
  private readonly estimate = signal<{ stake: Stake; dollars: number } | undefined>(undefined);
  readonly stakeFiatLoading = signal(false);
  /** Ready to be read, with its currency; empty without an estimate of the stake as it is now. */
  readonly stakeFiatValue = computed(() => {
    const estimate = this.estimate();
    return estimate?.stake === this.stake() ? this.money.format(estimate.dollars) : '';
  });

  constructor() {
    toObservable(this.stake)
      .pipe(
        debounceTime(600),
        switchMap(async (stake) => {
          const price = await this.priceOf(stake);
          return price ? { stake, dollars: price * stake.amount } : undefined;
        }),
        takeUntilDestroyed(),
      )
      .subscribe((estimate) => {
        this.estimate.set(estimate);
        this.stakeFiatLoading.set(false);
      });
  }

  private async priceOf({ amount, currency, exchangeId }: Stake): Promise<number | undefined> {
    if (!currency || !exchangeId || !(amount > 0)) return undefined;
    const symbol = `${currency}/USDT`;
    const key = `${exchangeId}:${symbol}`;
    const known = this.prices.get(key);
    if (known && Date.now() - known.at < FRESH) return known.price;
    this.stakeFiatLoading.set(true);
    try {
      const ticker = await this.queries
        .service('exchanges/ticker')
        .create<Ticker>({ exchangeId, symbol }, { isChange: false });
      const price = ticker.last ?? ticker.close;
      if (price) this.prices.set(key, { price, at: Date.now() });
      return price;
    } catch {
      return undefined; // the stake is told without an estimate then
    }
  }
}
