/*
 * Shows a run as one large button with its id, tested days, settings, progress and status. It
 * keeps no selection of its own: a click only emits choose, and the parent answers through
 * selected, which drives the highlight, the check mark and the pressed state. The text under the
 * progress bar depends on an order: a running run shows since when, otherwise an error is shown if
 * there is one, and only then does it say that the run hasn't started.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { percent } from '../../core/figures';
import { DaysPipe, TzDatePipe } from '../../core/timezone/date.pipes';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { wholeDays } from '../../records/calendar';
import type { BacktestRun, HyperoptRun } from '../../records/run';

/** How far a run has come. */
@Component({
  selector: 'unfinished-run',
  imports: [DaysPipe, MatIcon, MatProgressBar, RelativeTimePipe, TzDatePipe],
  host: { class: 'block' },
  template: `
    <button
      class="block w-full border-t px-4 py-3 text-start hover:bg-raised"
      [class]="selected() ? 'bg-raised inset-shadow-mark' : ''"
      [attr.aria-pressed]="selected()"
      (click)="choose.emit()"
    >
      <span class="flex items-center gap-2">
        <span class="font-semibold">Id {{ run()._id.slice(-6) }}</span>
        @if (selected()) {
          <mat-icon class="size-4 text-primary" svgIcon="heroicons_outline:check-circle" />
        }
        <span class="ml-auto text-xs text-secondary">{{ run().createdAt | relativeTime }}</span>
      </span>
      <span class="mt-1 block text-secondary"> From {{ tested() | days: 'dd/MM/yyyy' : ' to ' }} </span>
      <span class="mt-2 flex flex-wrap gap-2">
        @if (run().overrides; as settings) {
          <span class="badge">Interval: {{ settings.interval }}</span>
          <span class="badge">Max Open Trades: {{ settings.max_open_trades }}</span>
        }
      </span>
      <span class="mt-3 flex items-center gap-3">
        <mat-progress-bar class="grow" [value]="run().progress ?? 0" aria-label="Progress" />
        <span class="font-medium">{{ run().progress === undefined ? '0%' : percent(run().progress) }}</span>
      </span>
      <span class="mt-2 flex justify-between gap-2 text-xs">
        <span class="min-w-0 text-secondary">
          @if (run().status === 'RUNNING') {
            Running since {{ run().startedAt | tzDate: 'dd/MM/yyyy HH:mm:ss' }}
          } @else if (run().results?.error; as reason) {
            {{ reason }}
          } @else {
            Not started yet
          }
        </span>
        <span class="font-medium" [class]="run().status === 'FAILED' ? 'text-loss' : 'text-info'">{{
          run().status
        }}</span>
      </span>
    </button>
  `,
})
export class UnfinishedRunComponent {
  /**
   * A progress of 40 fills the bar to 40 of 100. An undefined one leaves the bar empty and is
   * written as 0%.
   */
  readonly run = input.required<BacktestRun | HyperoptRun>();
  readonly selected = input(false);
  /**
   * Carries no value, so the parent has to know from its own binding which run was clicked.
   */
  readonly choose = output();

  /**
   * Made a member because the template can't call an import directly.
   */
  protected readonly percent = percent;
  /**
   * As a computed, the days are worked out again only when the run changes, and not each time the
   * template is checked.
   */
  protected readonly tested = computed(() => wholeDays(this.run()));
}
