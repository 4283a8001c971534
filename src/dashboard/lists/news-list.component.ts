/*
 * Picks one kind of story from the news in the shared store, cuts the list to a limit and works
 * out which coins each row names. The rows and texts are computed signals, so a new kind, a new
 * limit or fresh news reaches the template without any further call.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { StateComponent } from '../../kit/state/state.component';
import { CryptoService } from '../crypto.service';
import type { NewsType } from '../../records/news';
import { LoadingRowsComponent } from './loading-rows.component';
import { formatRelativeTime } from './news';

/**
 * The key type makes the compiler ask for an entry here as soon as another kind of news is added.
 */
const KINDS: Record<NewsType, { name: string; icon: string; chip: string }> = {
  trending: { name: 'Trending', icon: 'heroicons_outline:fire', chip: 'bg-info-soft text-info' },
  latest: { name: 'Latest', icon: 'heroicons_outline:clock', chip: '' },
  bullish: {
    name: 'Bullish',
    icon: 'heroicons_outline:arrow-trending-up',
    chip: 'bg-profit-soft text-profit',
  },
  bearish: {
    name: 'Bearish',
    icon: 'heroicons_outline:arrow-trending-down',
    chip: 'bg-loss-soft text-loss',
  },
};
const MOST_COINS = 3;

/** What the papers say about the market; a story with more to read is a link. */
@Component({
  selector: 'news-list',
  imports: [LoadingRowsComponent, MatIcon, NgTemplateOutlet, StateComponent],
  templateUrl: './news-list.component.html',
  host: { class: 'block h-full overflow-y-auto' },
})
export class NewsListComponent {
  private readonly store = inject(CryptoService);

  readonly kind = input.required<NewsType>();
  /** How many stories are shown at most. */
  readonly most = input(Infinity);

  /** Whether featured stories are marked in every list, not only among the trending ones. */
  readonly marksAll = input(false);

  protected readonly loading = this.store.isLoadingSignal('news');
  protected readonly texts = computed(() => KINDS[this.kind()]);
  /**
   * With the default limit of Infinity, slice keeps the whole list.
   */
  protected readonly stories = computed(() =>
    this.store
      .news()
      [this.kind()].slice(0, this.most())
      .map((item) => {
        // A story may come without coins. Of five coins three are kept and more is 2; with two
        // coins the difference is -1, which becomes 0.
        const coins = (item.coins ?? []).map(({ coinKeyWords }) => coinKeyWords);
        return { item, coins: coins.slice(0, MOST_COINS), more: Math.max(0, coins.length - MOST_COINS) };
      }),
  );
  protected readonly formatRelativeTime = formatRelativeTime;
}
