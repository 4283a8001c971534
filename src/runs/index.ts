export type * from './run.record';
