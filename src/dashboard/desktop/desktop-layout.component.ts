/*
 * Holds the sizes and the figures that the wide layout's template needs. The sidebar's width and
 * the chart's height start from stored sizes and live in signals. An effect that runs after
 * rendering keeps the drawer container in step with the width.
 */
import { afterRenderEffect, Component, computed, inject, signal, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { CurrencyService } from '../../core/currency/currency.service';
import { DrawerFocusDirective } from '../../kit/focus/drawer-focus.directive';
import { StateComponent } from '../../kit/state/state.component';
import { HintComponent } from '../../kit/tip/hint.component';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { LoadingRowsComponent } from '../lists/loading-rows.component';
import { CandleChartComponent } from './candle-chart.component';
import { DashboardSidebarComponent } from './dashboard-sidebar.component';
import { IndicatorBarComponent } from './indicator-bar.component';
import { LowerColumnsComponent } from './lower-columns.component';
import { formatPrice, priceScale } from './price';
import { ProfitStripComponent } from './profit-strip.component';
import {
  ResizeHandleComponent,
  storedSize,
  type ResizeRange,
} from '../../kit/resize/resize-handle.component';
import { StreamSelectorComponent } from './stream-selector.component';

/** The dashboard in a wide window. What is large loads after the first figures. */
@Component({
  selector: 'desktop-layout',
  imports: [
    CandleChartComponent,
    DashboardSidebarComponent,
    DrawerFocusDirective,
    HintComponent,
    IndicatorBarComponent,
    LoadingRowsComponent,
    LowerColumnsComponent,
    MatDrawer,
    MatDrawerContainer,
    MatDrawerContent,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    ProfitStripComponent,
    ResizeHandleComponent,
    StateComponent,
    StreamSelectorComponent,
  ],
  templateUrl: './desktop-layout.component.html',
  host: { class: 'block h-full' },
})
export class DesktopLayoutComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);
  private readonly currencies = inject(CurrencyService);

  /**
   * The key tells this stored size from the chart's, so the two must stay different. The ranges
   * stand before the signals below, which read them while the class is being initialised.
   */
  protected readonly sidebarRange: ResizeRange = {
    key: 'dashboard:sidebar-width',
    initial: 360,
    min: 200,
    max: 600,
  };
  protected readonly chartRange: ResizeRange = {
    key: 'dashboard:chart-height',
    initial: 320,
    min: 160,
    max: 2000,
  };
  protected readonly sidebarWidth = signal(storedSize(this.sidebarRange));
  protected readonly chartHeight = signal(storedSize(this.chartRange));
  /**
   * Converts the last price with the rate of the active pair: 100 at a rate of 0.9 is written as
   * 90. A missing price or one of 0 is passed on as it is, without formatting.
   */
  protected readonly price = computed(() => {
    const { rate, currency } = priceScale(this.store.activePair() ?? '', this.currencies.money());
    const price = this.store.lastPrice();
    return price && formatPrice(price * rate, currency);
  });

  protected readonly areTradesLoading = this.store.isLoadingSignal('trades');

  /**
   * A required view child throws when it is read before the view exists, so it is read only after
   * rendering.
   */
  private readonly container = viewChild.required(MatDrawerContainer);

  constructor() {
    // The drawer doesn't tell its container when its width changes.
    afterRenderEffect(() => {
      // Read only to make the effect depend on it. Without this line a new width wouldn't run the
      // effect again, and the content would keep the margin of the old one. By the time it runs,
      // the drawer has its new size in the DOM.
      this.sidebarWidth();
      this.container().updateContentMargins();
    });
  }
}
