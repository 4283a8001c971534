/*
 * Shows the outcome of a readiness check and hands the user's wishes back to the parent through
 * two outputs. It keeps no state: title, text, tone and icon are derived from the inputs, so they
 * change as soon as the parent sets another status or flag.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { PreflightStatus } from './backtest-preflight.service';

/** Whether the planned backtest can run, what stands in its way, and the way to mend it. */
@Component({
  selector: 'readiness-panel',
  imports: [BusyDirective, MatIcon, MatIconButton, MatProgressSpinner, MatTooltip, TipDirective],
  templateUrl: './readiness-panel.component.html',
  host: { class: 'block', 'aria-live': 'polite' },
})
export class ReadinessPanelComponent {
  readonly status = input<PreflightStatus>();
  readonly checking = input(false);
  readonly fixing = input(false);
  /** Whether the status is about other dates than those that are chosen by now. */
  readonly outdated = input(false);

  readonly refresh = output();
  readonly fix = output();

  /**
   * The order of the cases matters: a running check hides the status of the one before. This look
   * is also the only one without an icon.
   */
  protected readonly look = computed(() => {
    if (this.checking()) {
      return {
        title: 'Checking Readiness...',
        text: 'Validating data availability and configuration...',
        tone: 'bg-warning-soft text-warning',
      };
    }
    // Without a status, ready is undefined and issues is empty, which ends in "Not Ready" with no
    // text below it.
    const { ready, issues = [] } = this.status() ?? {};
    if (ready) {
      // An outdated status still says ready, but in the warning tone, since it was given for other
      // dates.
      return {
        title: 'Ready to Run',
        text: 'All data is available and the backtest is ready to execute.',
        tone: this.outdated() ? 'bg-warning-soft text-warning' : 'bg-profit-soft text-profit',
        icon: 'check-circle',
      };
    }
    return {
      title: 'Not Ready',
      text: issues.length ? 'Please resolve the following issues before running the backtest:' : '',
      tone: 'bg-loss-soft text-loss',
      icon: 'exclamation-circle',
    };
  });
}
