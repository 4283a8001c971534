/*
 * Shows up to two short profit figures for a strategy, one from its trader and one from its
 * backtest, each with a tooltip of details. The parent passes both summaries in one input, and a
 * part without a summary is not drawn. With neither, the host is empty and its `empty:hidden`
 * class takes it out of the layout.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { numberOf, percent, toneOf } from '../../core/figures';
import { TimezoneService } from '../../core/timezone/timezone.service';
import type { Strategy, StrategySummary } from '../../records/strategy';

/** How a strategy does live, and how it did in its latest backtest. */
@Component({
  selector: 'strategy-figures',
  imports: [MatTooltip],
  template: `
    @if (last()?.trader; as live) {
      <span class="badge" [class]="badgeOf(live)" [matTooltip]="liveDetails()">
        <span class="dot text-profit motion-safe:animate-pulse"></span>{{ profitOf(live) }}
      </span>
    }
    @if (last()?.backtest; as test) {
      <span [class]="toneOf(test.totalProfit)" [matTooltip]="testDetails()">BT {{ profitOf(test) }}</span>
    }
  `,
  host: { class: 'mt-1 flex items-center gap-2 text-xs font-medium empty:hidden' },
})
export class StrategyFiguresComponent {
  private readonly zone = inject(TimezoneService);

  readonly last = input.required<Strategy['last']>();

  protected readonly liveDetails = computed(() => {
    const live = this.last()?.trader;
    return this.describe(live?.dry_run ? 'Dry run' : 'Live', live);
  });
  protected readonly testDetails = computed(() => this.describe('Backtest', this.last()?.backtest));

  /**
   * Templates reach only members of the class, so the imported function is exposed as a field.
   */
  protected readonly toneOf = toneOf;

  protected profitOf({ totalProfit }: StrategySummary): string {
    return write(totalProfit);
  }

  /**
   * Zero, and a missing profit too, fails both comparisons and gets the neutral colour.
   */
  protected badgeOf({ totalProfit }: StrategySummary): string {
    if (totalProfit > 0) return 'bg-profit-soft text-profit';
    return totalProfit < 0 ? 'bg-loss-soft text-loss' : 'text-secondary';
  }

  private describe(kind: string, summary?: StrategySummary): string {
    if (!summary) return '';
    const { totalTrades, winRate, maxDrawdown, updatedAt } = summary;
    // A missing trade count reads as "Trades: 0", while the two rates go through `write`, which
    // can answer "N/A".
    const details = [
      kind,
      `Trades: ${totalTrades ?? 0}`,
      `Win: ${write(winRate, 1)}`,
      `DD: ${write(maxDrawdown, 1)}`,
    ];
    if (updatedAt) details.push(this.zone.format(updatedAt, 'dd MMM, HH:mm'));
    return details.join(' | ');
  }
}

/**
 * Without `decimals`, the precision is left to `percent`.
 */
function write(value: number, decimals?: number): string {
  return numberOf(value) === undefined ? 'N/A' : percent(value, decimals);
}
