import { DecimalPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { FoldComponent } from '../../kit/fold/fold.component';
import { PullToRefreshComponent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import { MoneyPipe } from '../../core/currency/money.pipes';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { StakeWorthComponent } from '../trader-details/stake-worth.component';
import { TraderChartComponent } from '../trader-details/trader-chart.component';
import { TraderCharts } from '../trader-details/trader-charts';
import { TraderEditor } from '../trader-details/trader-editor';
import { TraderPage } from '../trader-details/trader-page';

/** What the trader has, and how that has changed since yesterday. */
@Component({
  selector: 'trader-wallet',
  imports: [
    CoinIconComponent,
    DecimalPipe,
    FoldComponent,
    MoneyPipe,
    PullToRefreshComponent,
    RelativeTimePipe,
    StakeWorthComponent,
    StateComponent,
    StatTileComponent,
    TraderChartComponent,
  ],
  templateUrl: './trader-wallet.component.html',
  host: { id: 'walk-wallet-tab', class: 'block h-full' },
})
export class TraderWalletComponent {
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);
  protected readonly charts = inject(TraderCharts);
}
