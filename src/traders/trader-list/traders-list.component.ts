/*
 * Runs the list page: it queries the traders by sort direction and search term, and creates,
 * deletes and refreshes them. ListControls holds the order, the search and the selection, and the
 * query's options read from it, so a change there leads to a new find without further wiring.
 * Creating and deleting go through TradersService, wrapped by the controls, and failures end in a
 * notice.
 */
import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { injectQuery, keepPreviousData } from '@tanstack/angular-query-experimental';
import { firstValueFrom, fromEvent } from 'rxjs';
import { ClickyService } from '../../core/analytics/clicky.service';
import { QueryService } from '../../core/backend/query.service';
import { NoticesService } from '../../core/notices/notices.service';
import { recordsOf } from '../../core/store/queries';
import { TradersService } from '../../core/traders/traders.service';
import { ListControls } from '../../kit/list-drawer/list-controls';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { ListHeaderComponent } from '../../kit/list-drawer/list-header.component';
import { ListRowComponent } from '../../kit/list-drawer/list-row.component';
import { PullToRefreshComponent, type PullEvent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { TourService } from '../../kit/tour/tour.service';
import { INTRODUCTION } from './introduction';
import { tourSteps } from './tour-steps';
import { TraderCardComponent } from './trader-card.component';
import { ORDER, rowsOf } from './trader-rows';

/** The user's trading bots; the open one stands beside them. */
@Component({
  selector: 'traders-list',
  imports: [
    ListDrawerComponent,
    ListHeaderComponent,
    ListRowComponent,
    MatIcon,
    MatIconButton,
    PullToRefreshComponent,
    StateComponent,
    TraderCardComponent,
    TipDirective,
  ],
  templateUrl: './traders-list.component.html',
})
export class TradersListComponent {
  private readonly queries = inject(QueryService);
  private readonly store = inject(TradersService);
  private readonly notices = inject(NoticesService);
  private readonly analytics = inject(ClickyService);
  private readonly tour = inject(TourService);

  protected readonly introduction = INTRODUCTION;

  /**
   * Made in a field before tradersQuery, whose options read the sort direction and search term
   * from it.
   */
  protected readonly controls = new ListControls(ORDER);
  /**
   * Options are recomputed when a signal read in them changes. The previous rows stay as
   * placeholder data meanwhile, so the list doesn't empty with each new search term or order.
   */
  protected readonly tradersQuery = injectQuery(() => ({
    ...rowsOf(this.queries, this.controls.sortDirection(), this.controls.searchTerm()),
    placeholderData: keepPreviousData,
  }));
  protected readonly traders = computed(() => recordsOf(this.tradersQuery.data()));
  /**
   * Follows the order of the rows shown.
   */
  protected readonly ids = computed(() => this.traders().map(({ _id }) => _id));

  constructor() {
    // takeUntilDestroyed without an argument needs an injection context, hence the constructor; it
    // takes the listener off the document when the page goes.
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe(({ key, shiftKey }) => {
        if (key === '?' && shiftKey) this.startTutorial();
      });
  }

  /** Opens the new trader, which begins with the choice of an exchange account. */
  protected createTrader(): Promise<void> {
    return this.controls
      .add(async () => {
        // A failed request throws here, so the goal below counts only traders that were created.
        const trader = await firstValueFrom(this.store.createTrader());
        // Not awaited, so opening the trader doesn't wait for analytics.
        void this.analytics.goal('Created bot');
        return trader;
      })
      .catch((error) => this.notices.failed('Your trader could not be created', error));
  }

  protected async deleteSelected(): Promise<void> {
    try {
      // The controls call back with an id; the promise lets them wait for that deletion.
      await this.controls.deleteSelected('trader', 'traders', (id) =>
        firstValueFrom(this.store.deleteTrader(id)),
      );
    } catch (error) {
      console.error('Error deleting traders:', error);
      // Some traders may be gone by the time one fails, so the notice says "not all".
      this.notices.failed('Not all traders could be deleted', error);
    }
  }

  protected async pullToRefreshEventTriggered(pull: PullEvent): Promise<void> {
    // The error is swallowed so that the line below is reached and the pull ends after a failure
    // too.
    await this.queries.refetch('traders').catch(() => undefined);
    pull.complete();
  }

  protected startTutorial(): void {
    void this.tour.start(tourSteps);
  }
}
