/*
 * Gathers what the project page shows: the user and the unread count as first told, the traders,
 * the exchange accounts and the strategy named in the user's bootstrap data. Trader answers take
 * two ways: as a list for the template, and into LiveFigures, which this component provides
 * itself, so that its children share one instance that ends with the page.
 */
import { Component, computed, inject, type OnDestroy } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { filter, map, merge, switchMap, take } from 'rxjs';
import { ExchangesService } from '../core/exchanges/exchanges.service';
import { MessagesService } from '../core/messages/messages.service';
import { UserService } from '../core/session/user.service';
import { LogCall } from '../core/shared/log-call';
import { recordsOf } from '../core/store/queries';
import { StrategiesService } from '../core/strategies/strategies.service';
import { TradersService } from '../core/traders/traders.service';
import { AlertComponent } from '../kit/alert/alert.component';
import { LoggerService } from '../kit/logger/logger.service';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { PullToRefreshComponent, type PullEvent } from '../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../kit/state/state.component';
import { isNativePlatform } from '../phone/platform';
import type { User } from '../records/user';
import { CarouselDirective } from './carousel.directive';
import { LiveFigures } from './live-figures';
import { LiveTraderComponent } from './live-trader.component';
import { PreviewCardComponent } from './preview-card.component';
import { WelcomeBannerComponent } from './welcome-banner.component';

/** All traders at work, with figures fresh from their pods. */
@Component({
  selector: 'project',
  imports: [
    AlertComponent,
    CarouselDirective,
    LiveTraderComponent,
    MatButton,
    PreviewCardComponent,
    PullToRefreshComponent,
    RouterLink,
    StateComponent,
    WelcomeBannerComponent,
  ],
  providers: [LiveFigures],
  templateUrl: './project.component.html',
  styleUrl: './project.component.css',
  host: { class: 'block h-full' },
})
export class ProjectComponent implements OnDestroy {
  private readonly store = inject(TradersService);
  private readonly strategies = inject(StrategiesService);
  private readonly users = inject(UserService);
  private readonly logger = inject(LoggerService);

  /** As they are when the page opens. */
  protected readonly user = toSignal(this.users.user$.pipe(take(1)));
  /**
   * Undefined until the messages are first told, then a fixed number: after take(1), reading a
   * message no longer lowers it while the page stays open. A message without a read flag counts as
   * unread.
   */
  protected readonly unread = toSignal(
    inject(MessagesService).messages$.pipe(
      take(1),
      map((messages) => messages.filter(({ read }) => !read).length),
    ),
  );
  protected readonly isNative = isNativePlatform();

  protected readonly tradersQuery = injectQuery(this.store.list);
  protected readonly traders = computed(() => recordsOf(this.tradersQuery.data()));
  private readonly accountsQuery = injectQuery(inject(ExchangesService).list);
  protected readonly exchanges = computed(() => recordsOf(this.accountsQuery.data()));
  /**
   * Begins with the user as first told and goes on with each patch, so a strategy chosen while the
   * page is open shows up. Users without an id are filtered out, which keeps the strategy shown
   * last. With switchMap, a slow answer for an earlier id can't replace that for a later one.
   */
  protected readonly selectedStrategyTemplateResponse = toSignal(
    merge(this.users.user$.pipe(take(1)), this.users.watchOwn<User>('patched')).pipe(
      map((user) => user.bootstrap?.strategy?.strategyId),
      filter((id) => !!id),
      switchMap((id) => this.strategies.getStrategyByIdWithoutObservable(id!)),
    ),
  );

  /**
   * True up to just below 640 pixels, Tailwind's default sm breakpoint: at 639 it holds, at 640 no
   * longer.
   */
  protected readonly isNarrow = inject(MediaWatcherService).mediaQuery('(max-width: 639.98px)');

  constructor() {
    const figures = inject(LiveFigures);
    // Must stay in the constructor, as toObservable and takeUntilDestroyed take their injection
    // context from it. The query's data is undefined before the first answer, and the filter holds
    // that back; an answer without traders passes, so that figures can follow an empty list.
    toObservable(this.tradersQuery.data)
      .pipe(
        filter((answer) => !!answer),
        takeUntilDestroyed(),
      )
      .subscribe((answer) => figures.follow(recordsOf(answer)));
  }

  @LogCall('OnDestroy')
  ngOnDestroy(): void {
    this.logger.trace('Component project destroyed');
  }

  /**
   * Never rejects because of a failed load: the error is logged and the page stays as it is.
   */
  protected async pullToRefreshEventTriggered(gesture: PullEvent): Promise<void> {
    try {
      await this.store.getTraders();
    } catch (error) {
      this.logger.error('The traders could not be loaded anew', error);
    } finally {
      // Runs after success and failure alike, or a failed load would leave the gesture unfinished.
      gesture.complete();
    }
  }
}
