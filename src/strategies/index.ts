export { ChangeTimelineComponent } from './history/change-timeline.component';
