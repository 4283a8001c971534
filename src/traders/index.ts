export { EventTimelineComponent } from './activity/event-timeline.component';
export { timelineOf } from './activity/timeline';
export { INTRODUCTION as TRADERS_INTRODUCTION } from './trader-list/introduction';
