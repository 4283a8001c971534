/*
 * Lays out the lower part of the desktop dashboard as a grid of two equal columns and supplies its
 * template with the store and the tabs for news. Once there is no room for twice the minimum
 * width, the grid scrolls sideways instead of squeezing the columns. Its single row may shrink to
 * the height it is given, so long lists have to scroll within themselves.
 */
import { Component, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TABS } from '../../kit/tabs/tabs';
import { CryptoService } from '../crypto.service';
import { EventListComponent } from '../lists/event-list.component';
import { LockListComponent } from '../lists/lock-list.component';
import { NewsListComponent } from '../lists/news-list.component';
import { TradeAnalyticsComponent } from '../lists/trade-analytics.component';
import { TradeListComponent } from '../lists/trade-list.component';
import { TabLabelComponent } from './tab-label.component';

/** What the traders do, and what happens around them. */
@Component({
  selector: 'lower-columns',
  imports: [
    EventListComponent,
    LockListComponent,
    MatIcon,
    TABS,
    NewsListComponent,
    TabLabelComponent,
    TradeAnalyticsComponent,
    TradeListComponent,
  ],
  templateUrl: './lower-columns.component.html',
  // Equal, and never narrower than a trade with all its figures.
  host: {
    class:
      'grid min-h-0 grid-cols-[repeat(2,minmax(24.875rem,1fr))] grid-rows-[minmax(0,1fr)] overflow-x-auto overflow-y-hidden',
  },
})
export class LowerColumnsComponent {
  protected readonly store = inject(CryptoService);

  /**
   * `as const` keeps each `kind` a literal type, which fits inputs that take only certain names,
   * such as the keys of the tab labels; a plain string would be too wide.
   */
  protected readonly newsTabs = [
    { kind: 'trending', icon: 'fire', badge: 'bg-loss-soft text-loss' },
    { kind: 'latest', icon: 'clock', badge: 'bg-info-soft text-info' },
    { kind: 'bullish', icon: 'arrow-trending-up', badge: 'bg-profit-soft text-profit' },
    { kind: 'bearish', icon: 'arrow-trending-down', badge: 'bg-loss-soft text-loss' },
  ] as const;
}
