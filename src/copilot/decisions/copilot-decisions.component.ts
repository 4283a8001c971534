/*
 * Prepares the page's filtered decisions for display by adding colours and a percentage to each.
 * The decisions and the filter live in `CopilotPage`, so `rows` is recomputed when either changes
 * and this component keeps no state of its own.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { StateComponent } from '../../kit/state/state.component';
import { CopilotPage } from '../copilot-page';
import { confidenceBand, DECISION_FILTERS, percentOf } from '../thoughts';

/**
 * Keyed by the exact, upper-case action; any other action gets no colours.
 */
const ACTIONS: Readonly<Record<string, string>> = {
  BUY: 'bg-profit-soft text-profit',
  SELL: 'bg-loss-soft text-loss',
  HOLD: 'bg-warning-soft text-warning',
};

/** Everything that the copilot has decided, with its reasons. */
@Component({
  selector: 'copilot-decisions',
  imports: [MatButton, MatIcon, MatTooltip, StateComponent, TitleCasePipe, TzDatePipe],
  templateUrl: './copilot-decisions.component.html',
  host: { class: 'block' },
})
export class CopilotDecisionsComponent {
  protected readonly page = inject(CopilotPage);

  protected readonly filters = DECISION_FILTERS;
  /**
   * Copies each decision instead of changing it, since the page's own objects are shared. A
   * confidence without a band yields an empty class.
   */
  protected readonly rows = computed(() =>
    this.page.filteredDecisions().map((decision) => ({
      ...decision,
      look: ACTIONS[decision.action] ?? '',
      band: confidenceBand(decision.confidence)?.look ?? '',
      percent: percentOf(decision.confidence),
    })),
  );
  /**
   * Looks at the unfiltered decisions: if there are some, an empty list must be due to the filter.
   */
  protected readonly emptyText = computed(() =>
    this.page.decisions().length
      ? 'No decisions match this filter.'
      : 'No decisions yet. Decisions from snapshots will appear here.',
  );
}
