export type * from './trader.record';
