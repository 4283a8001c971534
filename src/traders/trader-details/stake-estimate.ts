import { computed, effect, inject, Service, untracked } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { injectQuery, queryOptions } from '@tanstack/angular-query-experimental';
import { debounceTime } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { isSame } from '../../core/store/merge-edits';
import { MINUTE } from '../../records/time';
import { TraderEditor } from './trader-editor';
import { TraderPage } from './trader-page';

interface Ticker {
  last?: number;
  close?: number;
}

/** What one stake is worth about, in the user's own currency. */
@Service({ autoProvided: false })
export class StakeEstimate {
  private readonly queries = inject(QueryService);
  private readonly money = inject(CurrencyService);
  private readonly editor = inject(TraderEditor);
  private readonly page = inject(TraderPage);

  private readonly stake = computed(
    () => ({
      amount: Number(this.editor.values().stake_amount),
      currency: this.editor.values().stake_currency,
      exchangeId: this.page.trader()?.exchangeId,
    }),
    { equal: isSame },
  );
  /** The same, once the typing has paused. */
  private readonly asked = toSignal(toObservable(this.stake).pipe(debounceTime(600)));
  private readonly tickerQuery = injectQuery(() => {
    const { amount = 0, currency, exchangeId } = this.asked() ?? {};
    const market = { exchangeId, symbol: `${currency}/USDT` };
    return queryOptions({
      queryKey: ['exchanges/ticker', market],
      queryFn: () => this.queries.service('exchanges/ticker').create<Ticker>(market, { isChange: false }),
      enabled: !!currency && !!exchangeId && amount > 0,
      staleTime: MINUTE,
    });
  });

  readonly stakeFiatLoading = this.tickerQuery.isFetching;
  /** Ready to be read, with its currency; empty without an estimate of the stake as it is now. */
  readonly stakeFiatValue = computed(() => {
    const { last, close } = this.tickerQuery.data() ?? {};
    const dollars = (last ?? close ?? 0) * this.stake().amount;
    const isKnown = this.tickerQuery.isSuccess() && this.asked() === this.stake(); // an old price stays after a failure
    return dollars > 0 && isKnown ? this.money.format(dollars) : '';
  });

  constructor() {
    // Each new stake asks again where the price is old or couldn't be read.
    effect(() => {
      if (this.asked() && untracked(this.tickerQuery.isStale))
        void this.tickerQuery.refetch({ cancelRefetch: false });
    });
  }
}
