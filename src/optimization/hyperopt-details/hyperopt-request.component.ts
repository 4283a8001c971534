/*
 * Shows what a hyperopt run was asked to do and how its execution went, as a series of cards. The
 * basic facts and the times come from the typed run, while strategy and exchange are read through
 * a second, looser view of the same object. Cards for the strategy, overrides, rules, options and
 * exchange appear only if the run carries the part in question. Computed signals prepare the main
 * facts, and the template calls helper functions for free-form records.
 */
import { Component, computed, inject, input } from '@angular/core';
import { duration, share } from '../../core/figures';
import { TimezoneService } from '../../core/timezone/timezone.service';
import type { HyperoptRun } from '../../records/run';
import type { Strategy } from '../../records/strategy';
import { RulesCardComponent } from '../../strategies';
import { FactCardComponent } from '../result/fact-card.component';
import { FactRowsComponent, factsOf, known, returnsOf, type Fact } from '../result/fact-rows.component';
import { testedDays } from '../result/tested-days';

/** How the record of one run tells about its strategy and its account. */
interface ShortForms {
  /**
   * Every field is optional because the record may hold any part of the strategy. The candle
   * length is called timeframe here, unlike the interval that a backtest's strategy carries.
   */
  strategy?: Partial<Pick<Strategy, 'name' | 'stoploss' | 'indicators' | 'buywhen' | 'sellwhen'>> & {
    timeframe?: string;
    minimal_roi?: Record<string, number>;
  };
  /**
   * The whitelist holds the trading pairs, shown as badges when there is at least one.
   */
  exchange?: { name?: string; logo?: string; config?: object; whitelist?: string[] };
}

/** What a search was asked to do, and when it did so. */
@Component({
  selector: 'hyperopt-request',
  imports: [FactCardComponent, FactRowsComponent, RulesCardComponent],
  template: `
    <fact-card heading="Basic Configuration" [facts]="basics()" />
    <fact-card heading="Execution Status" [facts]="times()" />
    @if (embedded().strategy; as strategy) {
      <fact-card heading="Strategy Configuration" [facts]="strategyFacts()">
        @if (strategy.minimal_roi) {
          <h4 class="border-t px-4 pt-3 pb-1 font-semibold">Minimal ROI</h4>
          <fact-rows class="ps-4" [facts]="returnsOf(strategy.minimal_roi)" />
        }
      </fact-card>
    }
    @if (run().overrides; as overrides) {
      <fact-card heading="Parameter Overrides" [facts]="list(overrides)" />
    }
    @if (embedded().strategy; as tested) {
      <rules-card side="buy" [group]="tested.buywhen" [indicators]="tested.indicators ?? []" whole />
      <rules-card side="sell" [group]="tested.sellwhen" [indicators]="tested.indicators ?? []" whole />
    }
    @if (run().options; as options) {
      <fact-card heading="Options" [facts]="list(options)" />
    }
    @if (embedded().exchange; as exchange) {
      <fact-card heading="Exchange Configuration" [facts]="list(exchange.config)">
        <p above class="flex items-center gap-3 border-b p-4 text-base font-semibold">
          @if (exchange.logo) {
            <img class="size-8 rounded-md" [src]="exchange.logo" [alt]="exchange.name" />
          }
          {{ exchange.name }}
        </p>
        @if (exchange.whitelist?.length) {
          <div class="border-t p-4">
            <h4 class="font-semibold">Trading Pairs</h4>
            <ul class="mt-2 flex flex-wrap gap-1">
              @for (pair of exchange.whitelist; track pair) {
                <li class="badge">{{ pair }}</li>
              }
            </ul>
          </div>
        }
      </fact-card>
    }
  `,
  host: { class: 'grid items-start gap-8 p-4 sm:p-6 lg:grid-cols-2' },
})
export class HyperoptRequestComponent {
  private readonly zone = inject(TimezoneService);

  readonly run = input.required<HyperoptRun>();
  /**
   * Colour classes for the status badge, supplied by the parent.
   */
  readonly statusClass = input('');

  /**
   * The same object under another type, not a copy. The cast goes through unknown and checks
   * nothing at run time, so the template has to test strategy and exchange before it uses them.
   */
  protected readonly embedded = computed(() => this.run() as unknown as ShortForms);
  protected readonly basics = computed((): Fact[] => {
    const run = this.run();
    const [first, last] = testedDays(run);
    // The strategy ID stands outside known() and keeps its row whatever the run contains, whereas
    // the other facts are optional.
    return [
      { label: 'Strategy ID', value: run.strategyId, tone: 'font-mono text-xs' },
      ...known([
        { label: 'Epochs', value: run.epochs },
        { label: 'Loss Function', value: run.function },
        { label: 'Start Date', value: first },
        { label: 'End Date', value: last },
      ]),
    ];
  });
  /**
   * The duration is counted in seconds: a run that took 45 is shown in seconds, one that took 60
   * or more in days, hours and minutes. A missing or zero value is never handed to duration().
   */
  protected readonly times = computed((): Fact[] => {
    const run = this.run();
    return [
      { label: 'Status', value: run.status, tone: `badge ${this.statusClass()}` },
      ...known([
        { label: 'Started At', value: this.zone.format(run.startedAt, 'medium') },
        { label: 'Stopped At', value: this.zone.format(run.stoppedAt, 'medium') },
        { label: 'Duration', value: run.took && duration(run.took, run.took < 60 ? 's' : 'dhm', 3) },
        { label: 'Job ID', value: run.jobId, tone: 'font-mono text-xs' },
      ]),
    ];
  });
  protected readonly strategyFacts = computed(() => {
    // The empty object lets the destructuring work for a run without a strategy; all three values
    // are then undefined.
    const { name, timeframe, stoploss } = this.embedded().strategy ?? {};
    return known([
      { label: 'Name', value: name },
      { label: 'Timeframe', value: timeframe },
      { label: 'Stoploss', value: stoploss && share(stoploss) },
    ]);
  });
  /**
   * Accepts undefined because an exchange may come without a config. The template calls it
   * directly, so it runs again with each check of the view and should stay cheap.
   */
  protected readonly list = (record: object | undefined) => factsOf(record);
  /**
   * Templates can reach only members of their class, so the imported function is exposed as a
   * field.
   */
  protected readonly returnsOf = returnsOf;
}
