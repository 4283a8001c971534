export { ChangeTimelineComponent } from './history/change-timeline.component';
export { RulesCardComponent } from './overview/rules-card.component';
