/*
 * Shows the history of the open strategy and asks for it afresh each time the tab is created. The
 * constructor starts the reload, and the template follows the signals of `StrategyHistory` from
 * spinner to list, error or empty state.
 */
import { Component, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../../kit/state/state.component';
import { StrategyHistory } from '../editing/strategy-history';
import { ChangeTimelineComponent } from './change-timeline.component';

/**
 * The order of the branches matters: entries are checked before the error, so a list that is
 * already known stays visible when a later reload fails. The error state is for a first load that
 * failed, and offers to try again.
 */
@Component({
  selector: 'changes-tab',
  imports: [ChangeTimelineComponent, MatProgressSpinner, StateComponent],
  template: `
    @if (history.isLoadingHistory()) {
      <mat-spinner class="mx-auto mt-16" diameter="32" aria-label="Loading the changes" />
    } @else if (history.strategyHistory().length) {
      <!-- With nothing to press in it, only its own focus lets the keyboard scroll. -->
      <change-timeline
        tabindex="0"
        role="region"
        aria-label="Changes"
        [changes]="history.strategyHistory()"
      />
    } @else if (history.historyQuery.isLoadingError()) {
      <kit-state
        class="mt-10"
        heading="The changes could not be loaded"
        [failed]="true"
        [text]="history.historyQuery.error()!.message"
        (again)="history.reload()"
      />
    } @else {
      <kit-state
        class="mt-10"
        icon="heroicons_outline:document-text"
        heading="No changes recorded yet"
        text="Changes will appear here as the strategy is modified."
      />
    }
  `,
  host: { class: 'block p-4 sm:p-6' },
})
export class ChangesTabComponent {
  protected readonly history = inject(StrategyHistory);

  /** Nobody announces changes: they are read anew whenever somebody looks. */
  constructor() {
    // Nothing waits for this promise: a failed refetch doesn't reject by default, and its error is
    // read from the query instead.
    void this.history.reload();
  }
}
