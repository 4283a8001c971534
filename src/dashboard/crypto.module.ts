import { inject, NgModule } from '@angular/core';
import { RouterModule, type CanActivateFn, type Routes } from '@angular/router';
import { askAhead } from '../core/backend/ask-ahead';
import type { Page } from '../core/backend/backend.service';
import { takeEarly } from '../core/session/early-answers';
import { FIRST_MARKET, NEWEST_EVENTS } from '../core/session/first-queries';
import { recordsOf } from '../core/store/queries';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import type { Trader, TraderEvent } from '../records/trader';
import { CryptoComponent } from './crypto.component';
import { CryptoService } from './crypto.service';

/** The first candles come, like the traders, while the frame is being drawn. */
const askForCandles: CanActivateFn = () => {
  const store = inject(CryptoService);
  const { exchange, pair, timeframe } = FIRST_MARKET;
  if (!store.activePair()) void store.updateCandleStream(exchange, pair, timeframe);
  return true;
};

/** So do the scripts of which only some windows have a use. */
const askForScripts: CanActivateFn = () => {
  const isWide = inject(MediaWatcherService).matches('md');
  const scripts = isWide ? import('../kit/chart/echarts') : import('./phone/phone-layout.component');
  scripts.catch(() => undefined); // who shows something of them hears of it
  return true;
};

/** The newest events, asked for ahead of all scripts: the whole list is read once the traders are known. */
const showFirstEvents: CanActivateFn = () => {
  const store = inject(CryptoService);
  void takeEarly<Page<TraderEvent>>('traders/pods/events', NEWEST_EVENTS)?.then((answer) =>
    store.showFirstEvents(recordsOf(answer)),
  );
  return true;
};

const routes: Routes = [
  {
    path: '',
    component: CryptoComponent,
    canActivate: [
      askForCandles,
      askForScripts,
      showFirstEvents,
      askAhead((queries) => queries.find<Page<Trader>>('traders')()),
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CryptoModule {}
