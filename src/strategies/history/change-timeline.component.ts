import { Component, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { digits, percent } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import type { StrategyHistoryEntry } from '../../records/strategy';

const TONES: Record<string, string> = {
  agent: 'text-info',
  user: 'text-profit',
  manual: 'text-profit',
  auto_refine: 'text-warning',
  generation: 'text-violet',
};
const GROUNDS: Record<string, string> = {
  agent: 'bg-info-soft',
  user: 'bg-profit-soft',
  manual: 'bg-profit-soft',
  auto_refine: 'bg-warning-soft',
  generation: 'bg-violet-soft',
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

  protected tone(source: string): string {
    return TONES[source] ?? 'text-secondary';
  }

  protected hintOn({ field, label, from, to }: NonNullable<StrategyHistoryEntry['changes']>[number]): string {
    const name = label || field;
    return this.withValues()
      ? `${name}: ${JSON.stringify(from ?? null, null, 2)} → ${JSON.stringify(to ?? null, null, 2)}`
      : name;
  }

  protected ground(source: string): string {
    return GROUNDS[source] ?? '';
  }
}
