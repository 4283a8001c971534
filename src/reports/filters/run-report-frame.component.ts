/*
 * Ties a run report to the shared layout of search field, filters and table. It holds no state of
 * its own: the report object comes in as an input, constants are passed on to the template, and a
 * wish to load again goes out as an event.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableFrameComponent } from '../../kit/table/table-frame.component';
import { TableComponent } from '../../kit/table/table.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { BacktestRun, HyperoptRun } from '../../records/run';
import { DATE_RANGES } from './date-ranges';
import { FilterChoiceComponent } from './filter-choice.component';
import { FilterSearchComponent } from './filter-search.component';
import { ReportFrameComponent } from './report-frame.component';
import { ACTIONS, PROGRESS, type ReportRow, type RunReport } from './run-report';

/** The page of a report of runs. The filter that only one of them has stands inside. */
@Component({
  selector: 'run-report-frame',
  imports: [
    CellDirective,
    FilterChoiceComponent,
    FilterSearchComponent,
    MatIcon,
    MatIconButton,
    MatProgressBar,
    ReportFrameComponent,
    TableComponent,
    TableFrameComponent,
    TipDirective,
    TitleCasePipe,
  ],
  templateUrl: './run-report-frame.component.html',
  host: { class: 'block h-full' },
})
export class RunReportFrameComponent<R extends BacktestRun | HyperoptRun, Row extends ReportRow> {
  /**
   * The report itself comes in, not copies of its values, so its signals are shared with the page
   * around it.
   */
  readonly report = input.required<RunReport<R, Row>>();
  readonly emptyIcon = input.required<string>();

  /**
   * Carries no value: the listener knows what to load, as the hyperopt report does.
   */
  readonly tryAgain = output();

  /**
   * A template reaches only members of its class, so imported constants need a field.
   */
  protected readonly dateRanges = DATE_RANGES;
  protected readonly progress = PROGRESS;
  protected readonly actions = ACTIONS;
}
