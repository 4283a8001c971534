/*
 * Draws either the open or the closed trades with one set of columns, the kind input deciding
 * which list, sort order and texts are used. The page holds both lists and their sorting: a
 * column's sort function calls the page's toggle, and the new state comes back through the page's
 * signals. The component itself keeps no copy of either. For each row the template can ask rowOf
 * for the figures, the time and the course of a trade.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { RowWindowDirective } from '../../kit/list-drawer/row-window.directive';
import { StateComponent } from '../../kit/state/state.component';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';
import { digits, percent, percentTone, toneOf } from '../../core/figures';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { DashboardPanels } from '../panels/dashboard-panels';
import { LoadingRowsComponent } from './loading-rows.component';
import {
  exitBadge,
  figuresOf,
  formatExitReason,
  keyOf,
  precisionDigits,
  type OwnedTrade,
  type TradeKind,
} from './trade-figures';

/** Both lists have the same columns, which read other fields of a trade. */
const KINDS = {
  open: {
    label: 'Open trades',
    emptyIcon: 'heroicons_outline:chart-bar',
    emptyHeading: 'No Open Trades',
    emptyText: 'Start trading to see active positions',
  },
  closed: {
    label: 'Closed trades',
    emptyIcon: 'heroicons_outline:archive-box',
    emptyHeading: 'No Closed Trades',
    emptyText: 'It will be populated once any trades are closed',
  },
} as const;

/** The open or the closed trades of all traders, in the order that they come in. */
@Component({
  selector: 'trade-list',
  imports: [
    DryRunComponent,
    CoinIconComponent,
    KeepsFocusDirective,
    LoadingRowsComponent,
    MatIcon,
    MatTooltip,
    RowWindowDirective,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './trade-list.component.html',
  host: { class: '@container flex h-full flex-col' },
})
export class TradeListComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly panels = inject(DashboardPanels);
  protected readonly store = inject(CryptoService);

  readonly kind = input.required<TradeKind>();

  protected readonly isLoading = this.store.isLoadingSignal('trades');
  /**
   * Both signals belong to the page, so the trades are shown in the order it gives them, and
   * nothing is sorted here.
   */
  protected readonly trades = computed(() =>
    this.kind() === 'open' ? this.page.opentrades() : this.page.closedtrades(),
  );
  protected readonly texts = computed(() => KINDS[this.kind()]);
  /**
   * Builds the two column heads for the current kind. When closed trades are sorted by
   * close_timestamp with dir asc, the column Closed gets current true, ▲ and ascending, while
   * Profit/Loss gets current false.
   */
  protected readonly columns = computed(() => {
    const { page } = this;
    const isOpen = this.kind() === 'open';
    // Each list has a sorting of its own, so switching the kind doesn't carry the order of one
    // over to the other.
    const { field, dir } = isOpen ? page.openTradesSort() : page.closedTradesSort();
    const columns = isOpen
      ? [
          { title: 'Profit/Loss', of: 'profit_pct', sort: () => page.toggleOpenTradesSort('profit_pct') },
          {
            title: 'Open since',
            of: 'open_timestamp',
            sort: () => page.toggleOpenTradesSort('open_timestamp'),
          },
        ]
      : [
          {
            title: 'Profit/Loss',
            of: 'close_profit_pct',
            sort: () => page.toggleClosedTradesSort('close_profit_pct'),
          },
          {
            title: 'Closed',
            of: 'close_timestamp',
            sort: () => page.toggleClosedTradesSort('close_timestamp'),
          },
        ];
    return columns.map((column) => {
      // The of field must be spelled exactly like the field that the page sorts by, or the column
      // is never marked as current.
      const current = column.of === field;
      // A column that isn't current also gets ▼ and descending, so these two mean something only
      // together with current.
      const ascending = current && dir === 'asc';
      return {
        ...column,
        current,
        arrow: ascending ? '▲' : '▼',
        order: ascending ? 'ascending' : 'descending',
      };
    });
  });
  /**
   * Trades without a pair are left out here but stay in trades, so the two lists can differ in
   * length.
   */
  protected readonly listed = computed(() => this.trades().filter(({ pair }) => pair));

  /** Two lines of text, their padding and the line below. */
  protected readonly rowHeight = 3 * parseFloat(getComputedStyle(document.documentElement).fontSize) + 1;
  /**
   * A template reaches only members of its class, which is why these imported functions are
   * repeated as fields.
   */
  protected readonly digits = digits;
  protected readonly percent = percent;
  protected readonly percentTone = percentTone;
  protected readonly toneOf = toneOf;
  protected readonly keyOf = keyOf;
  protected readonly exitBadge = exitBadge;
  protected readonly formatExitReason = formatExitReason;

  /**
   * Reads kind anew on each call, so the figures, the time and the course of a row belong to the
   * same list.
   */
  protected rowOf(trade: OwnedTrade) {
    const open = this.kind() === 'open';
    return {
      ...figuresOf(trade, this.kind()),
      time: open ? trade.open_date || trade.open_timestamp : trade.close_date || trade.close_timestamp,
      course: open ? '' : courseOf(trade),
    };
  }

  /**
   * Zero and NaN both count as no change and get the neutral icon; otherwise the sign alone
   * decides, so 0.01 points up just as 50 does.
   */
  protected arrowOf(percent: number): string {
    if (!percent) return 'heroicons_solid:minus-circle';
    return `heroicons_solid:arrow-circle-${percent > 0 ? 'up' : 'down'}`;
  }
}

function courseOf({ open_rate, close_rate, price_precision, traderName }: OwnedTrade): string {
  // A missing rate is written as 0. The precision may be a step or a count: 0.001 allows up to 3
  // decimals, 5 allows 5, and without a usable one there are at most 2.
  const rate = (value = 0) => digits(value, 0, precisionDigits(price_precision, 2));
  return `Entry: ${rate(open_rate)} → Exit: ${rate(close_rate)}${traderName ? `\n${traderName}` : ''}`;
}
