/*
 * Derives what the frame displays from the signals of a RunPanel, which holds the state and loads
 * the runs. The start form and, where given, the details come as templates from the surrounding
 * component. Each finished run carries its index in the panel's full list, because
 * RunPanel.details looks a run up by that index and not by its place among the finished ones.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin, createBlockScrollStrategy } from '@angular/cdk/overlay';
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, inject, Injector, input, type TemplateRef } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { PullToRefreshComponent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import { ToComeComponent } from '../../kit/state/to-come.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { BacktestRun, HyperoptRun } from '../../records/run';
import { reportOf } from '../report/read-report';
import { RunCardComponent } from './run-card.component';
import type { RunPanel } from './run-panel';
import { UnfinishedRunComponent } from './unfinished-run.component';

/** The button that opens a panel, the panel around its start form, and its two lists of runs. */
@Component({
  selector: 'run-panel-frame',
  imports: [
    BusyDirective,
    CdkConnectedOverlay,
    CdkOverlayOrigin,
    CdkTrapFocus,
    MatButtonModule,
    MatIcon,
    MatTooltip,
    NgTemplateOutlet,
    PullToRefreshComponent,
    RunCardComponent,
    StateComponent,
    TakesFocusDirective,
    TipDirective,
    ToComeComponent,
    UnfinishedRunComponent,
  ],
  templateUrl: './run-panel-frame.component.html',
})
export class RunPanelFrameComponent<R extends BacktestRun | HyperoptRun> {
  /**
   * This is a live object and not a snapshot: the computeds below read its signals and so follow
   * its changes, though the input itself stays the same.
   */
  readonly panel = input.required<RunPanel<R>>();
  readonly icon = input.required<string>();
  readonly startLabel = input.required<string>();
  readonly hideStart = input(false);

  /**
   * Found by the template reference of that name in the projected content. Reading it fails if
   * there is none, while details below is then just undefined.
   */
  protected readonly form = contentChild.required<TemplateRef<unknown>>('form');
  protected readonly details = contentChild<TemplateRef<unknown>>('details');

  /**
   * Has to be made while the component is constructed, because inject works only in an injection
   * context. While an overlay uses this strategy, the page behind it can't scroll.
   */
  protected readonly scrolling = createBlockScrollStrategy(inject(Injector));
  protected readonly name = computed(() => this.panel().name);
  protected readonly lowerName = computed(() => this.name().toLowerCase());
  /**
   * Stays 0 as long as no page of unfinished runs has been read.
   */
  protected readonly total = computed(() => this.panel().unfinished()?.total ?? 0);
  protected readonly title = computed(() => {
    const panel = this.panel();
    if (panel.mode() === 'history') return 'Results';
    if (panel.mode() === 'unfinished') return 'Unfinished Executions';
    // The last six characters of the id, the same short form that an unfinished run shows in its
    // list: an id that ends in 4f09ab gives "Id 4f09ab".
    return `Id ${panel.active()?._id.slice(-6)}`;
  });
  /** A run without a report has nothing to show yet; its place in the list still counts. */
  protected readonly finished = computed(() =>
    this.panel()
      .runs()
      .map((run, place) => ({ run, place, report: reportOf(run) }))
      .filter(({ report }) => !!report),
  );
}
