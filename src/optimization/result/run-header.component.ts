/*
 * Draws the head of a run's page from its inputs and hands each action back to the parent as an
 * event. It neither navigates nor deletes by itself. The heading and Back are there from the
 * start, while date, status and the menu button wait for a run. Further buttons of the parent are
 * projected next to Back.
 */
import { Component, input, output } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { BacktestRun, HyperoptRun } from '../../records/run';
import { RunListToggleComponent } from '../run-list-toggle.component';

/** The head of a run's page. What else can be done with the run goes inside. */
@Component({
  selector: 'run-header',
  imports: [
    MatButton,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    RunListToggleComponent,
    TipDirective,
    TzDatePipe,
  ],
  template: `
    <div class="flex min-w-0 grow basis-72 items-start gap-2">
      <run-list-toggle />
      <div class="min-w-0">
        <p class="flex items-center gap-1 text-xs text-secondary max-sm:hidden">
          Optimization<mat-icon class="size-3" svgIcon="heroicons_outline:chevron-right" />{{ kind() }}
        </p>
        <h1 class="truncate text-2xl/8 font-semibold">{{ heading() }}</h1>
        <p class="flex h-6 items-center gap-1.5 text-secondary sm:gap-2">
          @if (run(); as run) {
            <mat-icon class="size-4 max-sm:hidden" svgIcon="heroicons_outline:clock" />
            <span class="truncate max-sm:text-xs">{{ run.createdAt | tzDate: 'medium' }}</span>
            <span class="badge" [class]="statusClass()">{{ run.status }}</span>
            <button
              matIconButton
              class="dense"
              tip="More actions"
              [disabled]="busy()"
              [matMenuTriggerFor]="more"
            >
              <mat-icon svgIcon="heroicons_outline:ellipsis-horizontal" />
            </button>
          }
        </p>
      </div>
    </div>
    <div class="flex flex-wrap gap-2">
      <button matButton="tonal" (click)="back.emit()">
        <mat-icon svgIcon="heroicons_outline:arrow-left" />Back
      </button>
      <ng-content />
    </div>
    <mat-menu #more>
      <button mat-menu-item (click)="delete.emit()">
        <mat-icon class="text-loss" svgIcon="heroicons_outline:trash" />
        <span class="text-loss">Delete Execution</span>
      </button>
    </mat-menu>
  `,
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-3 px-4 pt-4 pb-2 sm:min-h-24 sm:px-6 sm:pt-3.5' },
})
export class RunHeaderComponent {
  /**
   * Printed as it stands in the line above the heading, hence the capital letter.
   */
  readonly kind = input.required<'Backtest' | 'Hyperopt'>();
  readonly heading = input.required<string>();
  /**
   * May be undefined, as while a page is still loading. The button that opens the menu is then
   * absent too, so Delete can't be reached without a run.
   */
  readonly run = input<BacktestRun | HyperoptRun>();
  /**
   * Added to the badge's own class. The parent picks it to suit the status; the empty default adds
   * nothing.
   */
  readonly statusClass = input('');
  /**
   * Disables the menu button alone; Back can still be used meanwhile.
   */
  readonly busy = input(false);

  /**
   * Carries no value and is sent at the first click, without a question. The parent must know
   * which run is meant and ask for confirmation itself.
   */
  readonly delete = output();
  readonly back = output();
}
