/*
 * Sets the active run beside its neighbour in the result list and shows four headline tiles above
 * a chart of the daily profit. Both runs are read by readReport, and changeOf turns each pair of
 * figures into a percentage. The changes are worked out whether or not they are wanted; the
 * template decides by the compared input if a badge appears.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { toneOf } from '../../core/figures';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { DailyProfitComponent, outcomesOf, readReport } from '../../runs';
import { StrategyRuns } from '../editing/strategy-runs';
import { changeOf } from './change';
import { plainPercent } from './report-columns';

/** The figures that say most about the chosen backtest, with its profit by the day. */
@Component({
  selector: 'backtest-headlines',
  imports: [DailyProfitComponent, MatIcon, StatTileComponent],
  template: `
    <div class="ruled grid-cols-2 @3xl:grid-cols-4">
      <dl class="contents">
        @for (figure of figures(); track $index) {
          <div statTile [large]="true" [label]="figure.label" [hint]="figure.hint">
            <span class="flex flex-wrap items-center gap-x-2">
              <span class="[overflow-wrap:anywhere]" [class]="figure.tone">{{ figure.value }}</span>
              @if (compared() && figure.change; as change) {
                @let up = +change >= 0;
                <span class="badge" [class]="up ? 'bg-profit-soft text-profit' : 'bg-loss-soft text-loss'">
                  <mat-icon
                    class="size-3"
                    [svgIcon]="up ? 'heroicons_outline:arrow-up' : 'heroicons_outline:arrow-down'"
                  />{{ change }}%
                </span>
              }
            </span>
          </div>
        }
      </dl>
      <div class="col-span-full p-4">
        <daily-profit class="h-36" [below]="0.004" [days]="days()" />
      </div>
    </div>
  `,
  host: { class: 'block' },
})
export class HeadlinesComponent {
  private readonly runs = inject(StrategyRuns);

  /** Whether changes against the next older run are shown. */
  readonly compared = input(false);

  /**
   * Depends on the active run alone, so the chart's data does not involve the older run that the
   * tiles are compared with.
   */
  protected readonly days = computed(() => outcomesOf(this.runs.activeRun()?.results).profits);
  protected readonly figures = computed(() => {
    const report = readReport(this.runs.activeRun()?.results);
    // The entry after the active one counts as the older run. With three results and activeResult
    // at 2, at(3) is undefined, so there is nothing to compare with and changeOf gives no change.
    const older = readReport(this.runs.results().at(this.runs.activeResult() + 1)?.results);
    // A rise from 4 to 5 gives "25.00", and one from -4 to -2 gives "50.00", as changeOf divides
    // by the absolute value. An equal figure gives "0.00", which is a non-empty string and so
    // still gets a badge. Volumes are compared only in the same stake currency, since amounts of
    // different coins have no common scale. The duration is text and has no change.
    return [
      {
        label: 'Profit',
        hint: 'Total profit percentage from the backtest execution.',
        value: plainPercent(report.totalReturn),
        tone: toneOf(report.totalReturn),
        change: changeOf(report.totalReturn, older.totalReturn),
      },
      {
        label: 'Amount of trades',
        hint: 'Total number of trades executed during the backtest.',
        value: report.tradeCount ?? 0,
        change: changeOf(report.tradeCount, older.tradeCount),
      },
      {
        label: `Volume in ${report.stakeCurrency || 'BTC'}`,
        hint: 'Total trading volume in stake currency.',
        value: (report.totalVolume ?? 0).toFixed(3),
        change:
          report.stakeCurrency === older.stakeCurrency
            ? changeOf(report.totalVolume, older.totalVolume)
            : undefined,
      },
      {
        label: 'Avg. holding duration',
        hint: 'Average time a position was held open.',
        value: report.holdingAvg || '0 days and 0 hours',
      },
    ];
  });
}
