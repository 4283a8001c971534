/*
 * Queries the 'homepage' records and turns the first one into two lists for the template. The
 * query result flows through computed signals, so the lists follow each new answer without any
 * subscription. A list shorter than its minimum becomes empty, and so does one that has not
 * arrived yet.
 */
import { Component, computed, inject } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { numberOf } from '../../core/figures';
import { SITE_ORIGIN } from '../../core/site-origin';
import { recordsOf } from '../../core/store/queries';
import { SiteSectionComponent } from '../page/site-section.component';

export interface HomepageContent {
  /**
   * Ratios are already percentages: 3.5 is shown as 3.50%, not 350%.
   */
  trades?: {
    id?: string;
    base_currency: string;
    stake_currency: string;
    duration: string;
    profit_ratio?: number;
  }[];
  backtests?: {
    id?: string;
    results: { pairlist: string[]; backtest_days: number; cagr?: number };
    usage: string;
    took?: number;
  }[];
}

const FEWEST_TRADES = 8;
const FEWEST_BACKTESTS = 13;

/** The best recent trades and backtests of the platform; nothing while there are too few. */
@Component({
  selector: 'homepage-feed',
  imports: [SiteSectionComponent],
  templateUrl: './homepage-feed.component.html',
})
export class HomepageFeedComponent {
  private readonly feed = injectQuery(
    inject(QueryService).find<Page<HomepageContent> | HomepageContent[]>('homepage'),
  );
  private readonly icons = `${inject(SITE_ORIGIN)}/assets/icons/coinmarketcap-icons/icons`;

  /**
   * Accepts a page or a bare array; the empty object stands in while loading or when there is no
   * record, so the lists below need no check of their own.
   */
  protected readonly content = computed((): HomepageContent => recordsOf(this.feed.data())[0] ?? {});
  protected readonly trades = computed(() => enough(this.content().trades, FEWEST_TRADES));
  protected readonly backtests = computed(() => enough(this.content().backtests, FEWEST_BACKTESTS));

  protected readonly introduction =
    'Every day the platform goes through fresh candle data to see how strategies would have done. ' +
    'Learn how to read their [profitability efficiency](/performance/profit-factor) and [performance](/performance/sharpe).';

  /**
   * Records without an id are told apart by their position in the list.
   */
  protected trackByFn(position: number, record: { id?: string }): string | number {
    return record.id ?? position;
  }

  /**
   * Keeps the case it is given: 'BTC' leads to BTC.png, 'btc' to btc.png.
   */
  protected iconOf(symbol: string): string {
    return `${this.icons}/${encodeURIComponent(symbol)}.png`;
  }

  protected percent(value?: number): string {
    return `${numberOf(value)?.toFixed(2) ?? ''}%`;
  }
}

/**
 * All or nothing, never a shortened list: 12 backtests give an empty array, 13 give all 13.
 */
function enough<T>(list: T[] | undefined, fewest: number): T[] {
  return list && list.length >= fewest ? list : [];
}
