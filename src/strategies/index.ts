export type * from './strategy.record';
