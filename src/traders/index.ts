export type * from './trader.record';
export { EventTimelineComponent } from './activity/event-timeline.component';
export type { TimelineEntry } from './activity/timeline';
export { inkOf } from './figures';
export { closedTradesOf, isSimulated, openTradesOf } from './trader-rules';
