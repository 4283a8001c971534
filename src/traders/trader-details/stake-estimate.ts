import { computed, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime, switchMap } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { TraderEditor } from './trader-editor';
import { TraderPage } from './trader-page';

interface Ticker {
  last?: number;
  close?: number;
}

/** How long a price is good enough for an estimate. */
const FRESH = 60_000;

/** What one stake is worth about, in the user's own currency. */
@Service({ autoProvided: false })
export class StakeEstimate {
  private readonly queries = inject(QueryService);
  private readonly money = inject(CurrencyService);
  private readonly prices = new Map<string, { price: number; at: number }>();

  private readonly dollars = signal<number | undefined>(undefined);
  readonly stakeFiatLoading = signal(false);
  /** Ready to be read, with its currency; empty without an estimate. */
  readonly stakeFiatValue = computed(() => {
    const dollars = this.dollars();
    return dollars === undefined ? '' : this.money.format(dollars);
  });

  constructor() {
    const { values } = inject(TraderEditor);
    const { trader } = inject(TraderPage);
    const amount = computed(() => Number(values().stake_amount));
    const currency = computed(() => values().stake_currency);
    const exchangeId = computed(() => trader()?.exchangeId);
    const stake = computed(() => ({
      amount: amount(),
      currency: currency(),
      exchangeId: exchangeId(),
    }));
    toObservable(stake)
      .pipe(
        debounceTime(600),
        switchMap(async ({ amount, currency, exchangeId }) => {
          if (!currency || !exchangeId || !(amount > 0)) return undefined;
          const price = await this.priceOf(exchangeId, `${currency}/USDT`);
          return price && price * amount;
        }),
        takeUntilDestroyed(),
      )
      .subscribe((dollars) => {
        this.dollars.set(dollars);
        this.stakeFiatLoading.set(false);
      });
  }

  private async priceOf(exchangeId: string, symbol: string): Promise<number | undefined> {
    const key = `${exchangeId}:${symbol}`;
    const known = this.prices.get(key);
    if (known && Date.now() - known.at < FRESH) return known.price;
    this.stakeFiatLoading.set(true);
    try {
      const ticker = await this.queries.service('exchanges/ticker').create<Ticker>({ exchangeId, symbol });
      const price = ticker.last ?? ticker.close;
      if (price) this.prices.set(key, { price, at: Date.now() });
      return price;
    } catch {
      return undefined; // the stake is told without an estimate then
    }
  }
}
