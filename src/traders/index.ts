export { EventTimelineComponent } from './activity/event-timeline.component';
export type { TimelineEntry } from './activity/timeline';
