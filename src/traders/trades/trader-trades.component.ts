/*
 * Brings together what the template of the trades tab needs: it holds no state and does no work of
 * its own, but exposes three injected services to the template.
 */
import { Component, inject } from '@angular/core';
import { MatButtonToggle, MatButtonToggleGroup } from '@angular/material/button-toggle';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { StateComponent } from '../../kit/state/state.component';
import { ToComeComponent } from '../../kit/state/to-come.component';
import { TraderActions } from '../trader-details/trader-actions';
import { TraderPage } from '../trader-details/trader-page';
import { TraderScreen } from '../trader-details/trader-screen';
import { TradeGridComponent } from './trade-grid.component';

/** What the trader holds, what it has sold, and how each pair did. */
@Component({
  selector: 'trader-trades',
  imports: [
    AlertComponent,
    MatButtonToggle,
    MatButtonToggleGroup,
    RelativeTimePipe,
    StateComponent,
    ToComeComponent,
    TradeGridComponent,
  ],
  templateUrl: './trader-trades.component.html',
  host: { id: 'walk-trades-tab', class: 'flex h-full flex-col gap-4 p-4 sm:p-6' },
})
export class TraderTradesComponent {
  /**
   * Outlives the opened trader, so the chosen sub-view of open, closed or performance is kept when
   * another one is opened.
   */
  protected readonly screen = inject(TraderScreen);
  protected readonly page = inject(TraderPage);
  /**
   * Required here, unlike in IconPairCellComponent: without a provider, creating this component
   * throws.
   */
  protected readonly actions = inject(TraderActions);
}
