export type * from './exchange.record';
export { ExchangeTileComponent } from './exchange-tile/exchange-tile.component';
