/*
 * Shows the change history of the chosen strategy, or says why there is none to show. The template
 * checks in a fixed order: no strategy, first load running, first load failed, changes present,
 * nothing recorded. The order matters, because an empty history may be called "no changes" only
 * once the query is neither loading nor failed. A later refetch that fails isn't a loading error,
 * so a timeline already there stays.
 */
import { Component, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../../kit/state/state.component';
import { ChangeTimelineComponent } from '../../strategies';
import { ResearchReport } from '../research-report';

/** How the chosen strategy came to be what it is. */
@Component({
  selector: 'research-changes',
  imports: [ChangeTimelineComponent, MatProgressSpinner, StateComponent],
  template: `
    @let query = report.historyQuery;
    @if (!report.strategy()) {
      <kit-state
        class="pt-12"
        heading="No strategy selected"
        icon="heroicons_outline:clock"
        text="Select a strategy from the list to view its change history."
      />
    } @else if (query.isLoading()) {
      <mat-spinner class="mx-auto mt-16" aria-label="Loading the changes" diameter="32" />
    } @else if (query.isLoadingError()) {
      <kit-state
        class="pt-12"
        heading="The changes could not be loaded"
        [failed]="true"
        (again)="query.refetch()"
      />
    } @else if (report.strategyHistory().length) {
      <change-timeline class="ms-2 max-w-3xl pt-2" [changes]="report.strategyHistory()" [withValues]="true" />
    } @else {
      <kit-state
        class="pt-12"
        heading="No changes recorded yet"
        icon="heroicons_outline:document-text"
        text="Changes will appear here as the agent refines this strategy."
      />
    }
  `,
  host: { class: 'block' },
})
export class ResearchChangesComponent {
  protected readonly report = inject(ResearchReport);
}
