/*
 * Derives the figures of the overview from several injected sources: the trader and its
 * performance from TraderPage, the values being edited from TraderEditor, and the chosen views
 * from TraderScreen. Everything derived is a computed signal, so switching a view or receiving a
 * new report updates the tiles without any further call. The class itself stores nothing that
 * changes.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { FoldComponent } from '../../kit/fold/fold.component';
import { PullToRefreshComponent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import { ToComeComponent } from '../../kit/state/to-come.component';
import { percent, percentTone, toneOf } from '../../core/figures';
import { MoneyPipe } from '../../core/currency/money.pipes';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { weeklyReport } from '../trader-details/chart-series';
import { StakeWorthComponent } from '../trader-details/stake-worth.component';
import { TraderChartComponent } from '../trader-details/trader-chart.component';
import { TraderCharts } from '../trader-details/trader-charts';
import { TraderEditor } from '../trader-details/trader-editor';
import { TraderPage } from '../trader-details/trader-page';
import { TraderScreen } from '../trader-details/trader-screen';
import { TradeGridComponent } from '../trades/trade-grid.component';

/** The trader at a glance. */
@Component({
  selector: 'trader-overview',
  imports: [
    AlertComponent,
    CoinIconComponent,
    DecimalPipe,
    FoldComponent,
    MatIcon,
    MatSlideToggle,
    MatTooltip,
    MoneyPipe,
    PullToRefreshComponent,
    RelativeTimePipe,
    StakeWorthComponent,
    StateComponent,
    StatTileComponent,
    ToComeComponent,
    TradeGridComponent,
    TraderChartComponent,
  ],
  templateUrl: './trader-overview.component.html',
  host: { class: 'block h-full' },
})
export class TraderOverviewComponent {
  protected readonly screen = inject(TraderScreen);
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);
  protected readonly toneOf = toneOf;
  protected readonly charts = inject(TraderCharts);

  /**
   * Without a daily report, weeklyReport falls back to its default and draws Monday to Sunday at
   * zero.
   */
  protected readonly chartTradesProfit = computed(() => weeklyReport(this.page.trader()?.daily));
  protected readonly mostTrades = computed(() => {
    const { max_open_trades } = this.editor.values();
    // Has to come before the conversion: Number(null) is 0, not -1, so null would be returned as
    // it is instead of a dash.
    if (max_open_trades === '' || max_open_trades === null) return '—';
    // The value may be text or a number, so it is converted for the comparison only: '-1' and -1
    // both give the infinity sign, while 3 is shown as 3.
    return Number(max_open_trades) === -1 ? '∞' : max_open_trades;
  });

  /** A pod that was last asked weeks ago has reported all the same since. */
  protected readonly statsFrom = computed(() => {
    // The later of the two times wins. They are sorted as text, which is also the order of time as
    // long as both are ISO strings of one format: '2026-03-02' comes after '2026-02-28'. A missing
    // time is filtered out first, and with both missing the result is undefined.
    const times = [this.page.performance()?.updatedAt, this.page.trader()?.trades?.last];
    return times
      .filter((time) => !!time)
      .sort()
      .at(-1);
  });

  protected readonly profit = computed(() => {
    // Any view but 'closed' shows the figures that include open positions. The tuples are const so
    // that each position keeps its own type when taken apart. A missing percentage counts as 0,
    // but a missing fiat value stays undefined, so the template has to cope with that.
    const performance = this.page.trader()?.performance;
    const [name, hint, gained = 0, fiat] =
      this.screen.overviewTradeView() === 'closed'
        ? ([
            'Closed',
            'Cumulative profit percentage and fiat value from all closed trades.',
            performance?.profit_closed_percent,
            performance?.profit_closed_fiat,
          ] as const)
        : ([
            'Open',
            'Unrealized profit percentage and fiat value including open positions.',
            performance?.profit_all_percent,
            performance?.profit_all_fiat,
          ] as const);
    // Text and colour come from the same number, so they can't disagree.
    return { name, label: `${name} Perf.`, hint, text: percent(gained), fiat, ink: percentTone(gained) };
  });

  /**
   * Only the label and the hint are chosen here, not the amount; any view but 'fiat' gets the
   * crypto wording.
   */
  protected readonly wallet = computed(() =>
    this.screen.walletValueView() === 'fiat'
      ? { label: 'Fiat Value', hint: 'Total portfolio value converted to fiat currency.' }
      : { label: 'Crypto Total', hint: 'Total holdings in the stake cryptocurrency.' },
  );
}
