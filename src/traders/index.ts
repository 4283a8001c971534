export type * from './trader.record';
export { inkOf } from './figures';
export { closedTradesOf, isSimulated, openTradesOf } from './trader-rules';
