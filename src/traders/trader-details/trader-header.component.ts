/*
 * Joins the open trader's state, its editor and its actions for the header's template, and decides
 * what a press on the pod switch does. The constructor notes the time of each change of
 * isPodRunning, and switchPod compares the next press with it, so a start soon after a change is
 * dropped.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { skip } from 'rxjs';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { TradersService } from '../../core/traders/traders.service';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { WHILE } from '../../kit/second-press/second-press';
import { TraderActions } from './trader-actions';
import { TraderEditor } from './trader-editor';
import { TraderModeComponent } from './trader-mode.component';
import { TraderPage } from './trader-page';

/** The trader's name, whether it runs, and what can be done with it. */
@Component({
  selector: 'trader-header',
  imports: [
    BusyDirective,
    DetailsHeaderComponent,
    MatButton,
    MatDivider,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatProgressSpinner,
    MatTooltip,
    TakesFocusDirective,
    TraderModeComponent,
    TzDatePipe,
  ],
  templateUrl: './trader-header.component.html',
})
export class TraderHeaderComponent {
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);
  protected readonly actions = inject(TraderActions);
  protected readonly store = inject(TradersService);
  /**
   * Starts at minus WHILE so that a start is allowed at once: performance.now() is not negative,
   * so the difference is at least WHILE before any change has been seen.
   */
  private switchedAt = -WHILE;

  constructor() {
    // toObservable first emits the present state, which is no change; without skip(1) it would
    // hold back the first start. takeUntilDestroyed() without an argument needs the injection
    // context of the constructor.
    toObservable(this.page.isPodRunning)
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => (this.switchedAt = performance.now()));
  }

  /** Whoever presses "Stop" twice doesn't mean the "Start" that has come in its place. */
  protected switchPod(): void {
    // Stopping is never held back; only a start has to wait until WHILE has passed since the last
    // change.
    if (this.page.isPodRunning()) void this.actions.stopPod();
    else if (performance.now() - this.switchedAt >= WHILE) void this.actions.startPod();
  }
}
