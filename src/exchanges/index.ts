export { ExchangeTileComponent } from './exchange-tile/exchange-tile.component';
export { INTRODUCTION as EXCHANGES_INTRODUCTION } from './exchange-list/introduction';
