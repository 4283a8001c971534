/*
 * Keeps the feature flags in step with the session and answers questions about them. A timer and
 * the user's signed-in state trigger `auth.check()`, and `follow` puts the result into `signedIn`.
 * That signal enables the query and also gates `flags`, from which all lookups read. Each answer
 * is stored as well, so that a later page can begin with it. Outside a browser no check runs,
 * `signedIn` stays false and every flag is off.
 */
import { isPlatformBrowser } from '@angular/common';
import { computed, inject, PLATFORM_ID, Service, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { filter, interval, merge, startWith, switchMap, type Observable } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Page } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { AuthService } from '../session/auth.service';
import { UserService } from '../session/user.service';
import { keepFlags, lastFlags } from './last-flags';

export interface FeatureFlag {
  name: string;
  enabled: boolean;
}

declare module '../../records/paths' {
  interface Paths {
    toggles: FeatureFlag;
  }
}

const CHECK_INTERVAL = 30_000;
const FLAGS_INTERVAL = 60_000;

/** Switches parts of the client on and off; all are off while nobody is signed in. */
@Service()
export class FeatureFlagService {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  private readonly signedIn = signal(false);
  private readonly find = this.queries.records('toggles', undefined, {
    enabled: this.signedIn,
    refetchInterval: FLAGS_INTERVAL,
    staleTime: 30_000,
  });
  private readonly query = injectQuery(() => {
    const options = this.find();
    // Called below without the query's context, so the original function must not depend on one.
    const ask = options.queryFn as () => Promise<Page<FeatureFlag>>;
    // `initialDataUpdatedAt: 0` dates the stored answer far back: it is shown at once but counts
    // as stale in spite of `staleTime`, so fresh flags are still fetched.
    return {
      ...options,
      queryFn: async () => {
        const answer = await ask();
        // Reached only after a successful request. It must not throw, or a good answer would
        // become a failed query.
        keepFlags(answer);
        return answer;
      },
      // However late the answer is, the menu doesn't grow in front of the user.
      initialData: () => (this.signedIn() ? lastFlags() : undefined),
      initialDataUpdatedAt: 0,
    };
  });

  /**
   * The check of `signedIn` is needed because signing out only marks the cached answer as stale;
   * without it the old flags would stay on.
   */
  readonly flags = computed(() => (this.signedIn() ? (this.query.data() ?? []) : []));
  readonly flags$ = toObservable(this.flags);
  /**
   * Also true during each later refetch; to wait for the first flags, use `settled`.
   */
  readonly loading = computed(() => this.query.isFetching());
  /** Whether the flags are known, from earlier pages too, or were refused. */
  readonly settled = computed(() => !this.query.isPending());

  constructor() {
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    // `startWith` runs the first check at once instead of after 30 seconds. `switchMap` drops a
    // check that a newer one has overtaken, so a late answer can't set the session back.
    const auth = inject(AuthService);
    // Who signs in or out sees it at once, in whatever tab.
    merge(interval(CHECK_INTERVAL), toObservable(inject(UserService).signedIn))
      .pipe(
        startWith(undefined),
        filter(() => !auth.hasRunOut),
        switchMap(() => auth.check()),
        takeUntilDestroyed(),
      )
      .subscribe((signedIn) => this.follow(signedIn));
  }

  isFeatureEnabled(name: string): boolean {
    return this.getFlag(name)?.enabled ?? false;
  }

  /**
   * Names may occur twice; the first one wins.
   */
  getFlag(name: string): FeatureFlag | undefined {
    return this.flags().find((flag) => flag.name === name);
  }

  getAllFlags(): FeatureFlag[] {
    return this.flags();
  }

  isFeatureEnabledSignal(name: string): Signal<boolean> {
    return computed(() => this.isFeatureEnabled(name));
  }

  /**
   * A plain prefix, without wildcards.
   */
  getFlagsByPattern(prefix: string): FeatureFlag[] {
    return this.flags().filter(({ name }) => name.startsWith(prefix));
  }

  getNavigationFlags(): FeatureFlag[] {
    return this.getFlagsByPattern('nav-');
  }

  isNavFeatureEnabled(id: string): boolean {
    return this.isFeatureEnabled(`nav-${id}`);
  }

  isNavFeatureEnabledSignal(id: string): Signal<boolean> {
    return this.isFeatureEnabledSignal(`nav-${id}`);
  }

  /**
   * Doesn't wait for the refetch: `flags$` begins with the flags at hand, so the first value may
   * still be the old one.
   */
  refresh(): Observable<FeatureFlag[]> {
    this.logger.debug('[FeatureFlagService] Manual refresh requested');
    void this.queries.refetch('toggles');
    return this.flags$;
  }

  clear(): void {
    this.logger.debug('[FeatureFlagService] Clearing flags');
    void this.queries.invalidate('toggles');
  }

  private follow(signedIn: boolean): void {
    // Read before it is overwritten, because only a change needs action; a repeated check with the
    // same result ends here.
    const before = this.signedIn();
    this.signedIn.set(signedIn);
    // Marking the flags as stale makes the next sign-in fetch them even within `staleTime`.
    if (before && !signedIn) {
      this.logger.debug('[FeatureFlagService] User logged out, clearing flags');
      // Not fetched again: the session that could read them is gone.
      void this.queries.queryClient.invalidateQueries({ queryKey: ['toggles'], refetchType: 'none' });
    } else if (!before && signedIn) {
      this.logger.debug('[FeatureFlagService] User authenticated, flags will load');
    }
  }
}
