import { formatNumber } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { formatDateIn } from '../../core/timezone/format-date';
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
      <span [class]="textOf(test)" [matTooltip]="testDetails()">BT {{ profitOf(test) }}</span>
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

  protected profitOf({ totalProfit }: StrategySummary): string {
    return percent(totalProfit, 2);
  }

  protected badgeOf({ totalProfit }: StrategySummary): string {
    if (totalProfit > 0) return 'bg-profit-soft text-profit';
    return totalProfit < 0 ? 'bg-loss-soft text-loss' : 'text-secondary';
  }

  protected textOf({ totalProfit }: StrategySummary): string {
    if (totalProfit > 0) return 'text-profit';
    return totalProfit < 0 ? 'text-loss' : 'text-secondary';
  }

  private describe(kind: string, summary?: StrategySummary): string {
    if (!summary) return '';
    const { totalTrades, winRate, maxDrawdown, updatedAt } = summary;
    const details = [
      kind,
      `Trades: ${totalTrades ?? 0}`,
      `Win: ${percent(winRate, 1)}`,
      `DD: ${percent(maxDrawdown, 1)}`,
    ];
    if (updatedAt) details.push(formatDateIn(this.zone.timezone, updatedAt, 'dd MMM, HH:mm'));
    return details.join(' | ');
  }
}

function percent(value: number | undefined | null, decimals: number): string {
  return Number.isFinite(value) ? `${formatNumber(value!, 'en-US', `1.${decimals}-${decimals}`)}%` : 'N/A';
}
