export type * from './exchange.record';
