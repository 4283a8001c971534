export { ChangeTimelineComponent } from './history/change-timeline.component';
export { RulesCardComponent } from './overview/rules-card.component';
export { INTRODUCTION as STRATEGIES_INTRODUCTION } from './strategy-list/introduction';
