/*
 * Lays out the optimization area: a drawer with the runs and, next to it, the view named in the
 * route's data. It loads the strategies and traders that the forms choose from, and fetches
 * further strategies until all are there. Opening a run, a form or the hub goes through the
 * router, so the address decides what is shown. It also provides itself as the drawer's handle,
 * through which components inside can toggle or close the drawer.
 */
import { Component, computed, effect, forwardRef, inject, linkedSignal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSidenavModule } from '@angular/material/sidenav';
import { ActivatedRoute, Router } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { map } from 'rxjs';
import type { Page } from '../core/backend/backend.service';
import { recordsOf } from '../core/store/queries';
import { StrategiesService } from '../core/strategies/strategies.service';
import { TradersService } from '../core/traders/traders.service';
import { DrawerFocusDirective } from '../kit/focus/drawer-focus.directive';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { OptimizationBacktestDetailsComponent } from './backtest-details/optimization-backtest-details.component';
import { StateComponent } from '../kit/state/state.component';
import { ToComeComponent } from '../kit/state/to-come.component';
import type { Strategy } from '../records/strategy';
import type { OptimizationExecution, RunKind } from './execution.record';
import { OptimizationHyperoptDetailsComponent } from './hyperopt-details/optimization-hyperopt-details.component';
import { OptimizationHomeComponent } from './hub/optimization-home.component';
import { OptimizationBacktestCreateComponent } from './new-backtest/optimization-backtest-create.component';
import { OptimizationHyperoptComponent } from './new-hyperopt/optimization-hyperopt.component';
import { RunListDrawer } from './run-list-drawer';
import { OptimizationListComponent } from './run-list/optimization-list.component';

export type OptimizationView =
  'home' | 'create-hyperopt' | 'create-backtest' | 'detail-hyperopt' | 'detail-backtest';

/** The list of all runs and, beside it, the page that the address names. */
@Component({
  selector: 'optimization-main',
  imports: [
    DrawerFocusDirective,
    MatProgressSpinner,
    MatSidenavModule,
    OptimizationBacktestCreateComponent,
    OptimizationBacktestDetailsComponent,
    OptimizationHomeComponent,
    OptimizationHyperoptComponent,
    OptimizationHyperoptDetailsComponent,
    OptimizationListComponent,
    StateComponent,
    ToComeComponent,
  ],
  providers: [{ provide: RunListDrawer, useExisting: forwardRef(() => OptimizationMainComponent) }],
  templateUrl: './optimization-main.component.html',
  host: { class: 'block h-full' },
})
export class OptimizationMainComponent implements RunListDrawer {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly media = inject(MediaWatcherService);

  /**
   * Undefined as long as the hub isn't the view on show.
   */
  private readonly hub = viewChild(OptimizationHomeComponent);
  private readonly store = inject(StrategiesService);
  private readonly strategiesQuery = injectQuery(this.store.list);
  private readonly tradersQuery = injectQuery(inject(TradersService).list);
  protected readonly strategies = computed(() => recordsOf(this.strategiesQuery.data()));
  protected readonly traders = computed(() => recordsOf(this.tradersQuery.data()));
  /** Without their lists, the forms would tell that there are no strategies and no traders. */
  protected readonly lists = computed(() => {
    // True only if the first load failed. When a later refetch fails, the records already there
    // stay usable and the forms remain. One failed list is enough, even while the other is still
    // loading.
    if (this.strategiesQuery.isLoadingError() || this.tradersQuery.isLoadingError()) return 'failed';
    return this.strategiesQuery.isPending() || this.tradersQuery.isPending() ? 'loading' : 'there';
  });

  /** Each route has a shell of its own, so that the view never changes. */
  protected readonly currentView = this.route.snapshot.data['view'] as OptimizationView;
  /**
   * Unlike the view, the id can change while this component lives, as when one backtest is opened
   * after another: the router then keeps the component, so the id is followed rather than read
   * once.
   */
  protected readonly currentId = toSignal(this.route.paramMap.pipe(map((params) => params.get('id'))), {
    initialValue: null,
  });

  readonly drawerMode = computed(() => (this.media.matches('lg') ? 'side' : 'over'));
  /**
   * Open beside the page on large screens, closed where it would cover it. The user's toggling
   * holds until the mode changes, which sets the drawer back to that mode's default.
   */
  protected readonly drawerOpened = linkedSignal(() => this.drawerMode() === 'side');

  constructor() {
    // The forms offer all strategies, not just those that fill the first page of a list.
    effect(() => {
      // With 250 strategies and 100 loaded, this asks for 100 more from position 100. When the
      // query's data has grown to 200, the effect runs again and asks from 200, until length and
      // total agree. An empty page asks for nothing, and a failure is dropped because the
      // strategies at hand still serve.
      const { total = 0, data = [] } = (this.strategiesQuery.data() ?? {}) as Partial<Page<Strategy>>;
      if (data.length && data.length < total)
        void this.store.loadMoreStrategies(data.length, 100).catch(() => undefined);
    });
  }

  toggleDrawer(): void {
    this.drawerOpened.update((opened) => !opened);
  }

  uncoverPage(): void {
    // A drawer at the side covers nothing and stays open.
    if (this.drawerMode() === 'over') this.drawerOpened.set(false);
  }

  showHub(): void {
    this.uncoverPage();
    void this.router.navigate(['/optimization']);
    // On the hub itself nothing else would tell that something has happened.
    this.hub()?.focus();
  }

  /**
   * Asks for both lists again, whichever of them failed.
   */
  protected reload(): void {
    void this.strategiesQuery.refetch();
    void this.tradersQuery.refetch();
  }

  protected navigateToCreate(kind: RunKind): void {
    void this.router.navigate(['/optimization/create', kind]);
  }

  protected onOptimizationSelected({ type, _id }: OptimizationExecution): void {
    // Whatever isn't a hyperopt opens as a backtest.
    void this.router.navigate(['/optimization', type === 'hyperopt' ? 'hyperopt' : 'backtest', _id]);
    this.uncoverPage();
  }
}
