import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import type { Page } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import type { Trader } from '../records/trader';
import { CryptoService } from './crypto.service';
import { FIRST_MARKET } from './store/candle-stream';

/** Asks for what the page shows first, while the frame around it is still being drawn. */
export const askAhead: CanActivateFn = () => {
  const store = inject(CryptoService);
  const { exchange, pair, timeframe } = FIRST_MARKET;
  if (!store.activePair()) void store.updateCandleStream(exchange, pair, timeframe);
  const queries = inject(QueryService);
  void queries.queryClient.prefetchQuery(queries.find<Page<Trader>>('traders')());
  return true;
};
