export { ExchangeTileComponent } from './exchange-tile/exchange-tile.component';
