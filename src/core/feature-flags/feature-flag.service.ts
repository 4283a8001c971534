import { isPlatformBrowser } from '@angular/common';
import { computed, DestroyRef, inject, PLATFORM_ID, Service, signal, type Signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom, type Observable } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Page } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { AuthService } from '../session/auth.service';
import { SessionEnd } from '../session/session-end';
import { UserService } from '../session/user.service';
import { recordsOf } from '../store/queries';

export interface FeatureFlag {
  name: string;
  enabled: boolean;
}

const CHECK_INTERVAL = 30_000;
const FLAGS_INTERVAL = 60_000;

/** Switches parts of the client on and off; all are off while nobody is signed in. */
@Service()
export class FeatureFlagService {
  private readonly queries = inject(QueryService);
  private readonly auth = inject(AuthService);
  private readonly logger = inject(LoggerService);

  private readonly checked = signal(false);
  /** A user who has just signed in doesn't wait for the next check. */
  private readonly signedIn = computed(() => this.checked() || this.hasUser());
  private readonly hasUser = inject(UserService).signedIn;

  private readonly query = injectQuery(
    this.queries.find<Page<FeatureFlag> | FeatureFlag[]>('toggles', undefined, {
      enabled: this.signedIn,
      refetchInterval: FLAGS_INTERVAL,
      staleTime: 30_000,
    }),
  );

  readonly flags = computed<FeatureFlag[]>(() => (this.signedIn() ? recordsOf(this.query.data()) : []));
  readonly flags$ = toObservable(this.flags);
  readonly loading = computed(() => this.query.isFetching());

  constructor() {
    inject(SessionEnd).ended$.subscribe(() => this.checked.set(false));
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    void this._checkAuth();
    const timer = setInterval(() => void this._checkAuth(), CHECK_INTERVAL);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  isFeatureEnabled(name: string): boolean {
    return this.getFlag(name)?.enabled ?? false;
  }

  getFlag(name: string): FeatureFlag | undefined {
    return this.flags().find((flag) => flag.name === name);
  }

  getAllFlags(): FeatureFlag[] {
    return this.flags();
  }

  isFeatureEnabledSignal(name: string): Signal<boolean> {
    return computed(() => this.isFeatureEnabled(name));
  }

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

  refresh(): Observable<FeatureFlag[]> {
    this.logger.debug('[FeatureFlagService] Manual refresh requested');
    void this.queries.refetch('toggles');
    return this.flags$;
  }

  clear(): void {
    this.logger.debug('[FeatureFlagService] Clearing flags');
    void this.queries.invalidate('toggles');
  }

  private async _checkAuth(): Promise<void> {
    const now = await firstValueFrom(this.auth.check());
    const before = this.checked();
    this.checked.set(now);
    if (before && !now) {
      this.logger.debug('[FeatureFlagService] User logged out, clearing flags');
      void this.queries.invalidate('toggles');
    } else if (!before && now) {
      this.logger.debug('[FeatureFlagService] User authenticated, flags will load');
    }
  }
}
