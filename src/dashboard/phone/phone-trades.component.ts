/*
 * Turns the open and the closed trades of the page into two lists of finished rows for the
 * template. `rowsOf` does this for both, and cuts them at the same limit, `most`. Since `lists`
 * reads that signal, raising it in `showMore` is enough to have longer lists drawn.
 */
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { Component, computed, inject, signal } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { AmountPipe } from '../../core/currency/money.pipes';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { healthInk, percent, percentTone, toneOf } from '../../core/figures';
import { isLeftAlone, isSimulated } from '../../records/trader';
import {
  exitInk,
  figuresOf,
  formatExitReason,
  keyOf,
  type OwnedTrade,
  type TradeKind,
} from '../lists/trade-figures';
import { DashboardPanels } from '../panels/dashboard-panels';
import { PhoneEmptyComponent } from './phone-empty.component';
import { PhoneSectionComponent } from './phone-section.component';
import { RevealMoreDirective } from '../lists/reveal-more.directive';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';

/** So many trades are drawn at first, and again whenever the end of the list comes close. */
const STEP = 20;

/** The traders, and what all of them hold and have sold. */
@Component({
  selector: 'phone-trades',
  imports: [
    DryRunComponent,
    AmountPipe,
    CoinIconComponent,
    KeepsFocusDirective,
    PhoneEmptyComponent,
    PhoneSectionComponent,
    RevealMoreDirective,
    TzDatePipe,
  ],
  templateUrl: './phone-trades.component.html',
  host: { class: 'block' },
})
export class PhoneTradesComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly panels = inject(DashboardPanels);
  protected readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('trades');
  /**
   * One limit for both lists: whichever asks for more, both may grow. It is never lowered, and a
   * newly created component begins at 20 again.
   */
  private readonly most = signal(STEP);
  protected readonly lists = computed(() => [
    {
      heading: 'OPEN TRADES',
      label: 'Open trades',
      timeHeading: 'OPENED',
      empty: 'NO OPEN TRADES',
      ...this.rowsOf(this.page.opentrades(), 'open'),
    },
    {
      heading: 'CLOSED TRADES',
      label: 'Closed trades',
      timeHeading: 'CLOSED',
      empty: 'NO CLOSED TRADES',
      ...this.rowsOf(this.page.closedtrades(), 'closed'),
    },
  ]);
  /**
   * These imported functions are fields only because the template can't reach them otherwise.
   */
  protected readonly healthInk = healthInk;
  protected readonly percent = percent;
  protected readonly percentTone = percentTone;
  protected readonly toneOf = toneOf;
  protected readonly isLeftAlone = isLeftAlone;
  protected readonly isSimulated = isSimulated;

  protected showMore(): void {
    // Goes from 20 to 40 to 60, even past the length of the lists, where `slice` simply gives all
    // there is.
    this.most.update((most) => most + STEP);
  }

  private rowsOf(trades: readonly OwnedTrade[], kind: TradeKind) {
    // The order matters. Trades without a pair go first, so that they take no places from those
    // that are drawn. The cut comes before `map`, so with 1000 trades and a limit of 20 the
    // figures are worked out 20 times. A closed trade shows its close date, or its timestamp if
    // that is missing.
    const rows = trades
      .filter(({ pair }) => pair)
      .slice(0, this.most())
      .map((trade) => ({
        trade,
        key: keyOf(trade),
        time: kind === 'open' ? trade.open_timestamp : trade.close_date || trade.close_timestamp,
        exit: kind === 'closed' && trade.exit_reason ? formatExitReason(trade.exit_reason) : '',
        exitInk: exitInk(trade.exit_reason),
        ...figuresOf(trade, kind),
      }));
    // Compared strictly: 20 trades at a limit of 20 leave nothing to ask for, 21 do.
    return { kind, count: trades.length, rows, more: trades.length > this.most() };
  }
}
