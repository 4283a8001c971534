/*
 * Draws one trader of the list from a single input and changes nothing itself. The template reads
 * the record directly for name, load, ping and running state, and goes through two computed values
 * for the colour of the profit and its tooltip. Parts of the record that may be absent are each
 * guarded, so a trader without status, ping or performance still gets its name and badge.
 */
import { Component, computed, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { healthInk, percent, percentTone } from '../../core/figures';
import { isSimulated, type Trader } from '../../records/trader';

/** What a row of the list says of a trader: whether it runs, for real money or not, and how it does. */
@Component({
  selector: 'trader-card',
  imports: [CoinIconComponent, MatTooltip],
  template: `
    @let bot = trader();
    <coin-icon class="size-6" [currency]="bot.stake_currency ?? ''" />
    <span class="min-w-0 grow">
      <span class="block truncate font-medium" [title]="bot.name">{{ bot.name }}</span>
      @if (bot.status || bot.ping) {
        <span class="mt-1 flex flex-wrap items-center gap-x-2 font-mono text-xs tracking-tighter">
          @if (bot.status; as status) {
            <span class="text-info">CPU: {{ percent(status.cpu, 1) }}</span>
            <span class="text-violet">RAM: {{ percent(status.ram, 1) }}</span>
          }
          @if (bot.ping; as ping) {
            <span class="inline-flex items-center gap-1" [class]="healthInk(bot.healthy)"
              ><span class="dot"></span>{{ ping.ms ?? '—' }}ms</span
            >
          }
          @if (bot.paused) {
            <span class="text-warning">Paused</span>
          }
        </span>
      }
    </span>
    <span class="flex shrink-0 flex-col items-end gap-1">
      <span
        class="badge uppercase"
        [class]="bot.running ? 'bg-profit-soft text-profit' : 'bg-loss-soft text-loss'"
      >
        <span class="dot" [class.motion-safe:animate-pulse]="bot.running"></span
        >{{ isSimulated(bot) ? 'Dry Run' : 'Live'
        }}<span class="sr-only forced-colors:not-sr-only">, {{ bot.running ? 'running' : 'stopped' }}</span>
      </span>
      @if (bot.performance; as performance) {
        <span class="text-xs font-medium" [class]="profitInk()" [matTooltip]="counts()">{{
          percent(performance.profit_closed_percent)
        }}</span>
      }
    </span>
  `,
  host: { class: 'flex min-h-10 min-w-0 grow items-center gap-4' },
})
export class TraderCardComponent {
  /**
   * Required, so the computed values below may read it without a check; they run only once the
   * template asks for them, after the input is set.
   */
  readonly trader = input.required<Trader>();

  /**
   * Templates reach only members of their class, so the imported functions are passed on as
   * fields.
   */
  protected readonly isSimulated = isSimulated;
  protected readonly percent = percent;
  protected readonly healthInk = healthInk;
  /**
   * Takes the same figure that the template prints, so colour and number can't disagree.
   */
  protected readonly profitInk = computed(() =>
    percentTone(this.trader().performance?.profit_closed_percent),
  );
  /**
   * Text of the tooltip on the profit figure.
   */
  protected readonly counts = computed(() => {
    // The defaults cover a missing performance as well as single missing counts, but a null count
    // would be printed as null.
    const { trade_count = 0, winning_trades = 0, losing_trades = 0 } = this.trader().performance ?? {};
    // With 12 trades, 7 won and no losing_trades, this gives "Trades: 12 | Won: 7 | Lost: 0".
    return `Trades: ${trade_count} | Won: ${winning_trades} | Lost: ${losing_trades}`;
  });
}
