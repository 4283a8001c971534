import { computed, inject, type Signal } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../core/backend/query.service';
import type { ExchangeAccount } from '../records/exchange';
import type { Trader } from '../records/trader';

/** The account of the chosen trader, once it is loaded: a run must never use another one. */
export function injectAccountOf(trader: () => Trader | undefined): Signal<ExchangeAccount | undefined> {
  const options = inject(QueryService).get<ExchangeAccount>('exchanges', () => trader()?.exchangeId);
  const account = injectQuery(options);
  return computed(() => {
    const found = account.data();
    return found?._id === trader()?.exchangeId ? found : undefined;
  });
}
