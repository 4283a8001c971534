/*
 * Loads the four menu lists, drops the entries that flags or role rule out, and replays the latest
 * result through `navigation$`. Each emission of the flags and each change of the admin role
 * requests the lists again, so an entry that was hidden can come back.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map, ReplaySubject, tap, type Observable } from 'rxjs';
import { FeatureFlagService } from '../../core/feature-flags/feature-flag.service';
import { UserService } from '../../core/session/user.service';
import { LoggerService } from '../../kit/logger/logger.service';
import type { NavigationItem } from '../../kit/navigation/navigation-item';

export interface Navigation {
  compact: NavigationItem[];
  default: NavigationItem[];
  futuristic: NavigationItem[];
  horizontal: NavigationItem[];
}

/** Entries that are there only while their feature flag is on. */
export const FLAGGED = new Set(['extensions', 'academy', 'reports', 'copilot', 'agents', 'research']);

/** The main menu, with the entries that the user may see. */
@Service()
export class NavigationService {
  private readonly http = inject(HttpClient);
  private readonly flags = inject(FeatureFlagService);
  private readonly logger = inject(LoggerService);
  /**
   * Stays silent until a first load succeeds; after that, late subscribers get the last menu at
   * once.
   */
  private readonly navigation = new ReplaySubject<Navigation>(1);
  private isAdmin = false;

  readonly navigation$ = this.navigation.asObservable();

  constructor() {
    this.flags.flags$.pipe(takeUntilDestroyed()).subscribe(() => this.refresh());
    inject(UserService)
      .user$.pipe(takeUntilDestroyed())
      .subscribe(({ role }) => this.setAdmin(role === 'admin'));
  }

  /**
   * Each subscription sends its own request and publishes the result. A failure goes to the
   * subscriber and leaves the last published menu standing.
   */
  get(): Observable<Navigation> {
    return this.http.get<Partial<Navigation>>('api/common/navigation').pipe(
      map((answer) => this.filterNavigationByFeatureFlags(answer)),
      tap((navigation) => this.navigation.next(navigation)),
    );
  }

  refresh(): void {
    this.get().subscribe({ error: (error) => this.logger.error('Could not load the menu', error) });
  }

  filterNavigationByFeatureFlags(answer: Partial<Navigation>): Navigation {
    // A list that the answer lacks becomes empty. A hidden parent takes its children with it,
    // while a visible one is copied with its children filtered, so the answer itself isn't
    // changed.
    const filter = (items: NavigationItem[] = []): NavigationItem[] =>
      items
        .filter(({ id }) => this.isVisible(id))
        .map((item) => (item.children ? { ...item, children: filter(item.children) } : item));
    return {
      compact: filter(answer.compact),
      default: filter(answer.default),
      futuristic: filter(answer.futuristic),
      horizontal: filter(answer.horizontal),
    };
  }

  private isVisible(id = ''): boolean {
    // The entry 'reports' depends on the flag 'nav-reports', for instance.
    if (FLAGGED.has(id)) return this.flags.isFeatureEnabled(`nav-${id}`);
    return id !== 'manage' || this.isAdmin;
  }

  private setAdmin(isAdmin: boolean): void {
    // The user may be published again with the same role, which needs no new request.
    if (isAdmin === this.isAdmin) return;
    this.isAdmin = isAdmin;
    this.refresh();
  }
}
