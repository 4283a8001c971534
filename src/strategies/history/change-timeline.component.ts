/*
 * Shows a list of changes that its parent hands in, and neither loads nor sorts them, so their
 * order is the parent's concern. The source of an entry picks its colours from a fixed table, and
 * each changed field gets a hint with its name and, on request, its old and new value.
 */
import { Component, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { digits, percent } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import type { StrategyHistoryEntry } from '../../records/strategy';

/** By who has made the change. */
const LOOKS: Record<string, { ink: string; badge: string }> = {
  agent: { ink: 'text-info', badge: 'bg-info-soft text-info' },
  user: { ink: 'text-profit', badge: 'bg-profit-soft text-profit' },
  manual: { ink: 'text-profit', badge: 'bg-profit-soft text-profit' },
  auto_refine: { ink: 'text-warning', badge: 'bg-warning-soft text-warning' },
  generation: { ink: 'text-violet', badge: 'bg-violet-soft text-violet' },
};

/** How a strategy came to be what it is, newest change first. */
@Component({
  selector: 'change-timeline',
  imports: [MatTooltip, TzDatePipe],
  templateUrl: './change-timeline.component.html',
  host: { class: 'block' },
})
export class ChangeTimelineComponent {
  readonly changes = input.required<StrategyHistoryEntry[]>();
  /** Whether the names of what was changed tell from what to what. */
  readonly withValues = input(false);

  protected readonly digits = digits;
  protected readonly percent = percent;

  /**
   * A source missing from the table gets a neutral look, so a new kind of author needs no change
   * here to be displayed.
   */
  protected lookOf({ source }: StrategyHistoryEntry) {
    return LOOKS[source] ?? { ink: 'text-secondary', badge: 'text-secondary' };
  }

  /**
   * `JSON.stringify` gives undefined for undefined, so a missing side is turned into null first: a
   * value of 4 that was removed reads "4 → null".
   */
  protected hintOn({ field, label, from, to }: NonNullable<StrategyHistoryEntry['changes']>[number]): string {
    const name = label || field;
    return this.withValues()
      ? `${name}: ${JSON.stringify(from ?? null, null, 2)} → ${JSON.stringify(to ?? null, null, 2)}`
      : name;
  }
}
