/*
 * Lists the user's strategies with sorting, search, further loading, creation and deletion. The
 * list controls hold the sort direction and search term as signals; the query reads them, and
 * rows, ids and counts are all derived from its data. Writes go through the strategies service,
 * and failures to create or delete end in a notice.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { RouterLink } from '@angular/router';
import { injectQuery, keepPreviousData } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { recordsOf } from '../../core/store/queries';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { NoticesService } from '../../core/notices/notices.service';
import { InitialComponent } from '../../kit/initial/initial.component';
import { ListControls } from '../../kit/list-drawer/list-controls';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { ListHeaderComponent } from '../../kit/list-drawer/list-header.component';
import { listRowHeight, ListRowComponent } from '../../kit/list-drawer/list-row.component';
import { RowWindowDirective } from '../../kit/list-drawer/row-window.directive';
import { PullToRefreshComponent, type PullEvent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { Strategy } from '../../records/strategy';
import { INTRODUCTION } from './introduction';
import { StrategyFiguresComponent } from './strategy-figures.component';
import { ORDER, PAGE_SIZE, rowsOf } from './strategy-rows';

/** The user's strategies; the open one stands beside them. */
@Component({
  selector: 'strategy-list',
  imports: [
    InitialComponent,
    ListDrawerComponent,
    ListHeaderComponent,
    ListRowComponent,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    PullToRefreshComponent,
    RouterLink,
    RowWindowDirective,
    StateComponent,
    StrategyFiguresComponent,
    TipDirective,
  ],
  templateUrl: './strategy-list.component.html',
})
export class StrategyListComponent {
  private readonly queries = inject(QueryService);
  private readonly store = inject(StrategiesService);
  private readonly notices = inject(NoticesService);

  protected readonly introduction = INTRODUCTION;

  protected readonly controls = new ListControls(ORDER);
  /**
   * Reading the signals inside this function makes a new sort or term switch the query.
   * `keepPreviousData` leaves the old rows on screen until the new ones arrive.
   */
  protected readonly strategiesQuery = injectQuery(() => ({
    ...rowsOf(this.queries, this.controls.sortDirection(), this.controls.searchTerm()),
    placeholderData: keepPreviousData,
  }));
  protected readonly strategies = computed(() => recordsOf(this.strategiesQuery.data()));
  protected readonly ids = computed(() => this.strategies().map(({ _id }) => _id));
  protected readonly strategiesCount = computed(() => this.strategiesQuery.data()?.total ?? 0);
  /**
   * With 20 rows loaded of a total of 45 there is more; at 45 of 45 there isn't. Before the first
   * answer both are 0, so nothing more is asked for.
   */
  protected readonly hasMoreItems = computed(() => this.strategies().length < this.strategiesCount());
  protected readonly isLoadingMore = signal(false);
  protected readonly rowHeight = listRowHeight();

  protected async loadMoreStrategies(): Promise<void> {
    // Placeholder rows belong to the previous sort or search. Going on from their count would ask
    // for the wrong stretch of the new list: 40 old rows say nothing about how many of the new
    // ones are loaded.
    if (this.isLoadingMore() || !this.hasMoreItems() || this.strategiesQuery.isPlaceholderData()) return;
    // Set before the first wait, so a second call made meanwhile returns at the guard.
    this.isLoadingMore.set(true);
    try {
      const sort = { updatedAt: this.controls.sortDirection() };
      await this.store.loadMoreStrategies(
        this.strategies().length,
        PAGE_SIZE,
        this.controls.searchTerm(),
        sort,
      );
    } catch (error) {
      console.error('Error loading more strategies:', error);
    } finally {
      // Cleared after a failure as well, or no later call could get past the guard.
      this.isLoadingMore.set(false);
    }
  }

  protected pullToRefreshEventTriggered(pull: PullEvent): void {
    void this.queries.invalidate('strategies');
    // Ends the pull gesture at once, without waiting for the invalidation to finish.
    pull.complete();
  }

  /** Opens a new strategy, which begins with the choice of a template. */
  protected createStrategy(): Promise<void> {
    // A new record is created only if no unfinished one is found. A failure of the lookup is
    // reported in the same way as one of the creation.
    return this.controls
      .add(async () => (await this.findUnfinished()) ?? firstValueFrom(this.store.createStrategy()))
      .catch((error) => this.notices.failed('Your strategy could not be created', error));
  }

  /** One that was left without a template is as good as new; the list doesn't show it. */
  private async findUnfinished(): Promise<Strategy | undefined> {
    // Asks for the most recently updated unfinished strategy, and for its `_id` alone, so callers
    // shouldn't count on other fields of the result.
    const query = { configured: false, $limit: 1, $sort: { updatedAt: -1 }, $select: ['_id'] };
    // An empty answer gives undefined, which makes `createStrategy` fall through to a new record.
    return (await this.queries.readRecords('strategies', query, { isChange: true })).at(0);
  }

  protected async deleteSelected(): Promise<void> {
    try {
      // The controls know which rows are selected and call back with an id; `firstValueFrom`
      // subscribes to the delete and gives them a promise to wait for.
      await this.controls.deleteSelected('strategy', 'strategies', (id) =>
        firstValueFrom(this.store.deleteStrategy(id)),
      );
    } catch (error) {
      console.error('Error deleting strategies:', error);
      this.notices.failed('Not all strategies could be deleted', error);
    }
  }
}
