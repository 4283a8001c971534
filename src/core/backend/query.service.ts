import { isPlatformBrowser } from '@angular/common';
import { inject, PendingTasks, PLATFORM_ID, Service } from '@angular/core';
import {
  mutationOptions,
  QueryClient,
  queryOptions,
  type Query as CachedQuery,
} from '@tanstack/angular-query-experimental';
import { forkJoin, fromEventPattern, merge, Observable, race, Subject, throttle, timer } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Paths } from '../../records/paths';
import { recordsOf } from '../store/queries';
import type { ServiceClient } from '../zentaro-client';
import { BackendService, type Page } from './backend.service';

/** What the server announces of a path; `missed` stands for all that it may have announced before the socket was there. */
export type ServerEvent = 'created' | 'patched' | 'updated' | 'removed' | 'missed';
export type Query = Record<string, unknown>;

interface FindOptions {
  enabled?: () => boolean;
  refetchInterval?: number;
  staleTime?: number;
}

/** Changes that are announced within this time are read together. */
const TOGETHER = 1000;
/** What is being read isn't asked for again so soon: slow answers would never arrive where changes come faster. */
const PATIENCE = 10_000;

/** The gateway from screens and stores to the back end: cached reads, writes that refresh them, events. */
@Service()
export class QueryService {
  readonly backend = inject(BackendService);
  readonly queryClient = inject(QueryClient);
  readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  readonly syncedServices = new Set<string>();
  private readonly logger = inject(LoggerService);
  private readonly pendingTasks = inject(PendingTasks);
  private readonly renewal = new Subject<void>();

  /** Options of a cached find; signals read by the functions move it to another entry. */
  find<T = unknown>(path: string, query: () => Query = () => ({}), options: FindOptions = {}) {
    return () => {
      const { enabled, ...times } = options;
      const params = query();
      return queryOptions({
        queryKey: [path, 'find', params],
        queryFn: () => this.held(() => this.service(path).find<T>({ query: params })),
        enabled: this.isBrowser && (enabled?.() ?? true),
        ...times,
      });
    };
  }

  /** The same for the bare list of a path's records. */
  records<P extends keyof Paths>(path: P, query?: () => Query, options?: FindOptions) {
    const find = this.find<Page<Paths[P]> | Paths[P][]>(path, query, options);
    return () => ({ ...find(), select: recordsOf<Paths[P]> });
  }

  /** Asks for a path's records, past the cache. */
  async readRecords<P extends keyof Paths>(
    path: P,
    query: Query = {},
    params: { isChange?: boolean } = {},
  ): Promise<Paths[P][]> {
    return recordsOf(await this.service(path).find<Page<Paths[P]> | Paths[P][]>({ query, ...params }));
  }

  /** Options of a cached get, which waits until there is an id. */
  get<T = unknown>(path: string, id: () => string | undefined, options: Pick<FindOptions, 'enabled'> = {}) {
    return () => {
      const key = id();
      return queryOptions({
        queryKey: [path, 'get', key],
        queryFn: () => this.held(() => this.service(path).get<T>(key!)),
        enabled: this.isBrowser && !!key && (options.enabled?.() ?? true),
      });
    };
  }

  createMutation<T = unknown, Data extends object = Partial<T>>(path: string) {
    return this.mutation(path, (data: Data) => this.service(path).create<T>(data));
  }

  patchMutation<T = unknown, Data extends object = Partial<T>>(path: string) {
    return this.mutation(path, ({ id, data }: { id: string | null; data: Data }) =>
      this.service(path).patch<T>(id, data),
    );
  }

  removeMutation<T = unknown>(path: string) {
    return this.mutation(path, (id: string) => this.service(path).remove<T>(id));
  }

  /**
   * From now on, every change that the server announces for the path refreshes its cached answers: the first
   * one at once, those that follow on its heels together, since all bots report at the same moment.
   */
  syncService(path: string): void {
    if (!this.isBrowser || this.syncedServices.has(path)) return;
    this.syncedServices.add(path);
    const changes = new Subject<void>();
    let reading = Promise.resolve();
    const pause = () => race(forkJoin([timer(TOGETHER), reading]), timer(PATIENCE));
    changes
      .pipe(throttle(pause, { leading: true, trailing: true }))
      .subscribe(() => (reading = this.invalidate(path)));
    for (const event of ['created', 'patched', 'updated', 'removed', 'missed'] as const) {
      this.service(path).on(event, () => {
        this.logger.trace(`[QueryService] ${path} ${event} → invalidating cache`);
        changes.next();
      });
    }
  }

  on<T = unknown>(path: string, event: ServerEvent): Observable<T> {
    return new Observable((subscriber) => {
      if (!this.isBrowser) return undefined;
      const listener = (record: T) => subscriber.next(record);
      const service = this.service(path);
      service.on(event, listener);
      return () => service.removeListener(event, listener);
    });
  }

  /**
   * Tells when the connection is back, or the session after it had run out: what the server announced meanwhile has
   * reached nobody, and what was asked for may have been refused.
   */
  watchReconnection(): Observable<unknown> {
    const socket = this.backend.app.io;
    const reconnection$ = fromEventPattern(
      (tell) => socket.on('reconnect', tell),
      (tell) => socket.off('reconnect', tell),
    );
    return merge(reconnection$, this.renewal);
  }

  /** Says that a new session has taken the place of one that had run out. */
  tellRenewal(): void {
    this.renewal.next();
  }

  service(path: string): ServiceClient {
    return this.backend.app.service(path);
  }

  /** Has all answers under a key read again, and with the next use those that nobody shows. */
  async invalidate(...key: unknown[]): Promise<void> {
    // What is read for the first time goes on, though it may have been answered before the change.
    const isFirst = ({ state }: CachedQuery) => state.fetchStatus === 'fetching' && state.data === undefined;
    const first = this.queryClient.getQueryCache().findAll({ queryKey: key, predicate: isFirst });
    await this.queryClient.invalidateQueries({ queryKey: key });
    if (first.length)
      await this.queryClient.invalidateQueries({ predicate: (query) => first.includes(query) });
  }

  refetch(...key: unknown[]): Promise<void> {
    return this.queryClient.refetchQueries({ queryKey: key });
  }

  setData<T>(key: unknown[], data: T): void {
    this.queryClient.setQueryData(key, data);
  }

  /** Puts newer data in the place of what is known; nothing where nothing is, as after the end of a session. */
  renew<T>(key: unknown[], data: T): void {
    this.queryClient.setQueryData<T>(key, (known) => known && data);
  }

  getData<T>(key: unknown[]): T | undefined {
    return this.queryClient.getQueryData<T>(key);
  }

  private mutation<T, Variables>(path: string, mutationFn: (variables: Variables) => Promise<T>) {
    return () => mutationOptions({ mutationFn, onSuccess: () => void this.invalidate(path) });
  }

  /** Keeps the application counted as busy while it fetches; the cache itself does so for refetches only. */
  private async held<T>(fetch: () => Promise<T>): Promise<T> {
    const release = this.pendingTasks.add();
    try {
      return await fetch();
    } finally {
      setTimeout(release);
    }
  }
}
