import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { toneOf } from '../../core/figures';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { DailyProfitComponent, outcomesOf } from '../../runs';
import { StrategyRuns } from '../editing/strategy-runs';
import { changeOf } from './change';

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
        <daily-profit class="h-36" [days]="days()" />
      </div>
    </div>
  `,
  host: { class: 'block' },
})
export class HeadlinesComponent {
  private readonly runs = inject(StrategyRuns);

  /** Whether changes against the next older run are shown. */
  readonly compared = input(false);

  protected readonly days = computed(() => outcomesOf(this.runs.activeRun()?.results).profits);
  protected readonly figures = computed(() => {
    const report = this.runs.activeRun()?.results;
    const older = this.runs.results().at(this.runs.activeResult() + 1)?.results;
    return [
      {
        label: 'Profit',
        hint: 'Total profit percentage from the backtest execution.',
        value: `${((report?.profit_total ?? 0) * 100).toFixed(2)}%`,
        tone: toneOf(report?.profit_total),
        change: changeOf(report?.profit_total, older?.profit_total),
      },
      {
        label: 'Amount of trades',
        hint: 'Total number of trades executed during the backtest.',
        value: `${report?.total_trades ?? 0}`,
        change: changeOf(report?.total_trades, older?.total_trades),
      },
      {
        label: `Volume in ${report?.stake_currency || 'BTC'}`,
        hint: 'Total trading volume in stake currency.',
        value: (report?.total_volume ?? 0).toFixed(3),
        change: changeOf(report?.total_volume, older?.total_volume),
      },
      {
        label: 'Avg. holding duration',
        hint: 'Average time a position was held open.',
        value: report?.holding_avg || '0 days and 0 hours',
      },
    ];
  });
}
