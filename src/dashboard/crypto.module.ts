import { inject, NgModule } from '@angular/core';
import { RouterModule, type CanActivateFn, type Routes } from '@angular/router';
import { askAhead } from '../core/backend/ask-ahead';
import type { Page } from '../core/backend/backend.service';
import { FIRST_MARKET } from '../core/session/first-queries';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import type { Trader } from '../records/trader';
import { CryptoComponent } from './crypto.component';
import { CryptoService } from './crypto.service';

/** The first candles come, like the traders and what draws the chart, while the frame is being drawn. */
const askForCandles: CanActivateFn = () => {
  const store = inject(CryptoService);
  const { exchange, pair, timeframe } = FIRST_MARKET;
  if (!store.activePair()) void store.updateCandleStream(exchange, pair, timeframe);
  if (inject(MediaWatcherService).matches('md')) void import('../kit/chart/echarts');
  return true;
};

const routes: Routes = [
  {
    path: '',
    component: CryptoComponent,
    canActivate: [askForCandles, askAhead((queries) => queries.find<Page<Trader>>('traders')())],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CryptoModule {}
