import { DecimalPipe, formatNumber } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { ConvertCurrencyPipe } from '../../core/currency/convert-currency.pipe';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { RowWindowDirective } from '../../kit/list-drawer/row-window.directive';
import { StateComponent } from '../../kit/state/state.component';
import { inkOf, type Trader } from '../../traders';
import {
  exitBadge,
  figuresOf,
  formatExitReason,
  keyOf,
  precisionDigits,
  type OwnedTrade,
  type TradeKind,
} from './trade-figures';

export interface TradeSort {
  field: string;
  dir: 'asc' | 'desc';
}

/** Both lists have the same columns, which read other fields of a trade. */
const KINDS = {
  open: {
    label: 'Open trades',
    profitField: 'profit_pct',
    timeField: 'open_timestamp',
    timeHeading: 'Open since',
    emptyIcon: 'heroicons_outline:chart-bar',
    emptyHeading: 'No Open Trades',
    emptyText: 'Start trading to see active positions',
  },
  closed: {
    label: 'Closed trades',
    profitField: 'close_profit_pct',
    timeField: 'close_timestamp',
    timeHeading: 'Closed',
    emptyIcon: 'heroicons_outline:archive-box',
    emptyHeading: 'No Closed Trades',
    emptyText: 'It will be populate once any trades are closed',
  },
} as const;

/** The open or the closed trades of all traders, in the order that they come in. */
@Component({
  selector: 'trade-list',
  imports: [
    CoinIconComponent,
    ConvertCurrencyPipe,
    DecimalPipe,
    MatIcon,
    MatTooltip,
    RowWindowDirective,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './trade-list.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class TradeListComponent {
  readonly kind = input.required<TradeKind>();
  readonly trades = input.required<readonly OwnedTrade[]>();
  /** To know in which currency each one reports, and whether its money is real. */
  readonly traders = input.required<readonly Trader[]>();
  readonly sort = input.required<TradeSort>();

  readonly sortBy = output<string>();
  readonly choose = output<OwnedTrade>();

  protected readonly texts = computed(() => KINDS[this.kind()]);
  protected readonly columns = computed(() => {
    const { profitField, timeField, timeHeading } = this.texts();
    const { field, dir } = this.sort();
    return [
      { title: 'Profit/Loss', field: profitField },
      { title: timeHeading, field: timeField },
    ].map((column) => {
      const current = column.field === field;
      const ascending = current && dir === 'asc';
      return {
        ...column,
        current,
        arrow: ascending ? '▲' : '▼',
        order: ascending ? 'ascending' : 'descending',
      };
    });
  });
  protected readonly listed = computed(() => this.trades().filter(({ pair }) => pair));
  private readonly byId = computed(() => new Map(this.traders().map((trader) => [trader._id, trader])));

  /** Two lines of text, their padding and the line below. */
  protected readonly rowHeight = 3.5 * parseFloat(getComputedStyle(document.documentElement).fontSize) + 1;
  protected readonly inkOf = inkOf;
  protected readonly keyOf = keyOf;
  protected readonly exitBadge = exitBadge;
  protected readonly formatExitReason = formatExitReason;

  protected rowOf(trade: OwnedTrade) {
    const open = this.kind() === 'open';
    return {
      ...figuresOf(trade, this.kind(), this.byId().get(trade.traderId ?? '')),
      time: open ? trade.open_date || trade.open_timestamp : trade.close_date || trade.close_timestamp,
      course: open ? '' : courseOf(trade),
    };
  }

  protected arrowOf(percent: number): string {
    if (!percent) return 'heroicons_solid:minus-circle';
    return `heroicons_solid:arrow-circle-${percent > 0 ? 'up' : 'down'}`;
  }
}

function courseOf({ open_rate, close_rate, price_precision, traderName }: OwnedTrade): string {
  const rate = (value = 0) => formatNumber(value, 'en-US', `1.0-${precisionDigits(price_precision, 2)}`);
  return `Entry: ${rate(open_rate)} → Exit: ${rate(close_rate)}${traderName ? `\n${traderName}` : ''}`;
}
