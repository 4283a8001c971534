/*
 * Derives what the backtest tab shows from the active run held by ResearchReport. One computed
 * reads the run's results, and the chips and facts follow from it, so choosing another run renews
 * them together.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../../kit/state/state.component';
import { ResearchReport } from '../research-report';
import { MetricsReportComponent } from './metrics-report.component';
import { chipsOf, runFacts } from './run-facts';

/** The full report of the chosen run. */
@Component({
  selector: 'research-backtest',
  imports: [MatProgressSpinner, MetricsReportComponent, StateComponent, TitleCasePipe],
  templateUrl: './research-backtest.component.html',
  host: { class: 'block' },
})
export class ResearchBacktestComponent {
  protected readonly report = inject(ResearchReport);

  /**
   * Without a run, or without results on it, this is an empty object, from which chipsOf and
   * runFacts both give empty lists.
   */
  private readonly results = computed(() => this.report.activeBacktest()?.results ?? {});
  protected readonly chips = computed(() => chipsOf(this.results()));
  protected readonly facts = computed(() => runFacts(this.results()));
  /**
   * Pairs come from the run, indicators from the strategy; an empty list is dropped together with
   * its label.
   */
  protected readonly lists = computed(() =>
    [
      { label: 'Pairs', entries: this.results().pairlist ?? [] },
      { label: 'Indicators', entries: this.report.strategy()?.indicators ?? [] },
    ].filter(({ entries }) => entries.length),
  );
}
