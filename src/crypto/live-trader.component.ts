/*
 * Turns a trader's record and its pod's answers into what the template shows. It only reads
 * LiveFigures, which an injector above must provide and whose follow must be called elsewhere. The
 * texts are computed from signals, so a new record or a new answer renews them.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../core/appearance/coin-icon.component';
import { MoneyPipe } from '../core/currency/money.pipes';
import { digits, share } from '../core/figures';
import { RelativeTimePipe } from '../core/timezone/relative-time.pipes';
import { HintComponent } from '../kit/tip/hint.component';
import { isSimulated, openTradesOf, reportedIn, type Trader } from '../records/trader';
import { LiveFigures } from './live-figures';

/**
 * One trader as it trades: its state, strategy and figures, what it may trade and what it holds. Of what its pod
 * hasn't told yet there is an outline, as large as the trader's record lets expect.
 */
@Component({
  selector: 'live-trader',
  imports: [CoinIconComponent, HintComponent, MoneyPipe, RelativeTimePipe, RouterLink],
  templateUrl: './live-trader.component.html',
  host: { class: 'card block p-4 sm:p-6' },
})
export class LiveTraderComponent {
  private readonly figures = inject(LiveFigures);

  readonly trader = input.required<Trader>();

  /**
   * Goes by the state of the pod, not by the trader's own running flag; without a pod it is false.
   */
  protected readonly isRunning = computed(
    () => this.trader()['traders/pods']?.pod?.State?.Status === 'running',
  );
  protected readonly isSimulated = isSimulated;
  protected readonly openTradesOf = openTradesOf;
  protected readonly currency = computed(() => reportedIn(this.trader()));
  /**
   * The method reads a signal inside, so this is computed anew when an answer arrives.
   */
  protected readonly answers = computed(() => this.figures.of(this.trader()));
  protected readonly chips = computed(() => {
    const { profit } = this.answers();
    return {
      open: `Open ${digits(profit?.profit_all_percent_mean ?? 0, 0, 2)}%`,
      closed: `Closed ${digits(profit?.profit_closed_percent_mean ?? 0, 0, 2)}%`,
      winRate: `Win rate: ${profit?.winrate ? share(profit.winrate) : '0%'}`,
    };
  });
  /**
   * With 7 trades of which 3 are closed: "Open: 4 · Total: 7 · Closed: 3". Without a profit all
   * three are 0.
   */
  protected readonly counts = computed(() => {
    const { trade_count = 0, closed_trade_count = 0 } = this.answers().profit ?? {};
    return `Open: ${trade_count - closed_trade_count} · Total: ${trade_count} · Closed: ${closed_trade_count}`;
  });
}
