/*
 * Derives the figures of one snapshot from the state that CopilotPage holds, and keeps none
 * itself. Each computed value reads the page's current choice, so selecting another snapshot, or
 * another one to compare with, refreshes what depends on it. The compared snapshot only feeds the
 * account and trader figures; market and signals come from the chosen snapshot alone.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { CopilotPage } from '../copilot-page';
import type { CopilotTraderState } from '../../records/copilot';
import { accountMetrics, marketMetrics, traderMetrics, tradersOf } from '../metrics';
import { MetricTilesComponent } from '../parts/metric-tiles.component';
import { SignalCardsComponent } from '../parts/signal-cards.component';
import { raisedSignals, snapshotLabel } from '../thoughts';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';
import { TipDirective } from '../../kit/tip/tip.directive';

/** One snapshot in full and, beside it, what has changed since another. */
@Component({
  selector: 'copilot-snapshot',
  imports: [
    DryRunComponent,
    CoinIconComponent,
    MatExpansionModule,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatProgressSpinner,
    MatTooltip,
    MetricTilesComponent,
    SignalCardsComponent,
    TipDirective,
  ],
  templateUrl: './copilot-snapshot.component.html',
  host: { class: 'relative flex flex-col gap-8' },
})
export class CopilotSnapshotComponent {
  private readonly zone = inject(TimezoneService);
  protected readonly page = inject(CopilotPage);

  /** What is counted stands apart from its figure: an O would read as one more zero. */
  protected readonly unit = 'ms-0.5 font-light opacity-80';
  /**
   * Reduces each snapshot to its id and a label such as "Mar 7 09:05 — daily", with the time in
   * the user's timezone.
   */
  protected readonly entries = computed(() =>
    this.page.snapshotList().map((snapshot) => ({
      _id: snapshot._id,
      label: snapshotLabel(snapshot, this.zone.timezone, 'MMM d HH:mm'),
    })),
  );
  /**
   * With no snapshot to compare, the second argument is undefined and the figures have nothing to
   * be measured against.
   */
  protected readonly account = computed(() =>
    accountMetrics(
      { account: this.page.snapshot()?.account, traders: this.page.traders() },
      this.page.compareSnapshot()?.account,
      this.page.overallWinRate(),
    ),
  );
  protected readonly market = computed(() => marketMetrics(this.page.snapshot()?.market));
  protected readonly signals = computed(() => raisedSignals(this.page.snapshot()?.signals));
  /**
   * Pairs each trader with its own earlier state. The place is joined from what is known, so a
   * trader without a stake currency shows just the exchange and no stray dot.
   */
  protected readonly traders = computed(() =>
    this.page.traders().map((state) => ({
      state,
      place: [state.exchange, state.stakeCurrency].filter(Boolean).join(' · '),
      light: lightOf(state),
      metrics: traderMetrics(state, this.findCompareTrader(state.traderId)),
    })),
  );

  /**
   * Matches by id and not by position, since two snapshots need not list the same traders in the
   * same order. A trader that the other snapshot lacks gives undefined.
   */
  private findCompareTrader(traderId: string): CopilotTraderState | undefined {
    return tradersOf(this.page.compareSnapshot()).find((trader) => trader.traderId === traderId);
  }
}

/**
 * Whether the trader runs is asked first, so a stopped one reads "Stopped" whatever its health.
 * Only an explicit false counts as unhealthy: a running trader whose health is undefined is shown
 * as "Running".
 */
function lightOf({ running, healthy }: CopilotTraderState): { ink: string; name: string } {
  if (!running) return { ink: 'text-loss', name: 'Stopped' };
  return healthy === false
    ? { ink: 'text-warning', name: 'Running, but unhealthy' }
    : { ink: 'text-profit', name: 'Running' };
}
