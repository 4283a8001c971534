/*
 * Shows what a backtest was asked to do as two fact cards, followed by the buy and sell rules when
 * the run carries its strategy. Both lists of facts are computed from the run input, so a new run
 * object refreshes them without a further call. Facts that are written directly into a list stay
 * there for any run, while the optional ones pass through known() first. Strategy details come
 * from the strategy object embedded in the run, and the name can fall back to the run's own field.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { TimezoneService } from '../../core/timezone/timezone.service';
import type { BacktestRun } from '../../records/run';
import { NO_TEMPLATE } from '../../records/strategy';
import { RulesCardComponent } from '../../strategies';
import { FactCardComponent } from '../result/fact-card.component';
import { known, type Fact } from '../result/fact-rows.component';
import { testedDays } from '../result/tested-days';
import { share } from '../../core/figures';

/** What a backtest was asked to do, and when it did so. */
@Component({
  selector: 'backtest-request',
  imports: [FactCardComponent, RulesCardComponent],
  template: `
    <fact-card heading="Basic Information" [facts]="basics()" />
    <fact-card heading="Strategy" [facts]="strategy()" />
    @if (run().strategy; as tested) {
      <rules-card side="buy" [group]="tested.buywhen" [indicators]="tested.indicators ?? []" whole />
      <rules-card side="sell" [group]="tested.sellwhen" [indicators]="tested.indicators ?? []" whole />
    }
  `,
  host: { class: '@container grid items-start gap-8 p-4 sm:p-6 lg:grid-cols-2' },
})
export class BacktestRequestComponent {
  private readonly zone = inject(TimezoneService);

  readonly run = input.required<BacktestRun>();
  /**
   * Colour classes chosen by the parent, appended to "badge" for the status; the empty default
   * adds no colour.
   */
  readonly statusClass = input('');

  protected readonly basics = computed((): Fact[] => {
    const run = this.run();
    // The pipe is a plain class without dependencies, so it can be built here instead of being
    // injected. It turns "SUCCEEDED" into "Succeeded".
    const status = new TitleCasePipe().transform(run.status);
    const [first, last] = testedDays(run);
    return [
      { label: 'Execution ID:', value: run._id, tone: 'font-mono text-xs' },
      { label: 'Status:', value: status, tone: `badge ${this.statusClass()}` },
      ...known([
        { label: 'Start Date:', value: first },
        { label: 'End Date:', value: last },
        { label: 'Started At:', value: this.zone.format(run.startedAt, 'short') },
        { label: 'Stopped At:', value: this.zone.format(run.stoppedAt, 'short') },
        { label: 'Created At:', value: this.zone.format(run.createdAt, 'short') },
        { label: 'Updated At:', value: this.zone.format(run.updatedAt, 'short') },
      ]),
    ];
  });
  protected readonly strategy = computed((): Fact[] => {
    const { strategy, strategyName, strategyId } = this.run();
    // NO_TEMPLATE marks a strategy built without a template. It becomes undefined here, just like
    // a missing strategy, so that the marker itself is not shown as an ID.
    const template = strategy?.templateId === NO_TEMPLATE ? undefined : strategy?.templateId;
    // The name uses || so that an empty string also gives way to strategyName. "Configured" reads
    // "No" both for an unconfigured strategy and for a run without an embedded one.
    return [
      { label: 'Name:', value: strategy?.name || strategyName },
      { label: 'Strategy ID:', value: strategyId, tone: 'font-mono text-xs' },
      ...known([
        { label: 'Template ID:', value: template, tone: 'font-mono text-xs' },
        { label: 'Interval:', value: strategy?.interval },
        { label: 'Stop Loss:', value: strategy?.stoploss && share(strategy.stoploss) },
      ]),
      { label: 'Configured:', value: strategy?.configured ? 'Yes' : 'No' },
    ];
  });
}
