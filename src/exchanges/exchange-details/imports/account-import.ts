/*
 * Keeps two polled or cached queries for one kind of import, the newest job and the records copied
 * so far, and offers the actions that start or change that job. The constructor sets up both
 * queries and an effect that ties them together: when the job's count moves, the records are
 * fetched again. Actions write to the job's path and then have the job fetched anew, so the state
 * shown comes from the back end and isn't guessed here.
 */
import { computed, effect, inject, type Signal } from '@angular/core';
import { injectQuery, keepPreviousData } from '@tanstack/angular-query-experimental';
import type { Page } from '../../../core/backend/backend.service';
import { messageOf } from '../../../core/backend/failure';
import { QueryService, type Query } from '../../../core/backend/query.service';
import { NoticesService } from '../../../core/notices/notices.service';
import { recordsOf } from '../../../core/store/queries';
import { LoggerService } from '../../../kit/logger/logger.service';
import type { SyncJob } from '../../../records/exchange';

/**
 * The kind is also the last part of the back end's path, so a new one needs a matching path there.
 */
export type ImportKind = 'transactions' | 'ledger' | 'deposits';

/**
 * Milliseconds between two looks at the newest job.
 */
const POLLING = 5000;
/**
 * Completes the sentence told after a failure: cancel gives "The import could not be cancelled."
 */
const DONE = { trigger: 'started', pause: 'paused', resume: 'resumed', cancel: 'cancelled' };

/**
 * One kind of an account's history at its exchange: what has been copied of it, and the job that copies it.
 * To be made where services can be injected.
 */
export class AccountImport<T> {
  private readonly queries = inject(QueryService);
  private readonly notices = inject(NoticesService);
  private readonly logger = inject(LoggerService);
  private readonly path: string;

  readonly latestSync: Signal<SyncJob | undefined>;
  /**
   * A paused job isn't active, and neither is a missing one: its status becomes an empty text,
   * which is not in the list.
   */
  readonly isSyncActive = computed(() => ['pending', 'running'].includes(this.latestSync()?.status ?? ''));
  readonly isSyncPaused = computed(() => this.latestSync()?.status === 'paused');

  readonly data: Signal<T[]>;
  readonly total: Signal<number>;
  readonly loading: Signal<boolean>;
  /** Why nothing could be loaded. */
  readonly failure: Signal<string>;
  /** Whether what is shown still answers an earlier question. */
  readonly outdated: Signal<boolean>;

  /**
   * The query is a function, so that signals read in it can lead to another fetch. Without one,
   * the 50 newest records of the account are asked for.
   */
  constructor(
    readonly kind: ImportKind,
    private readonly accountId: string,
    query: () => Query = () => ({ exchangeId: accountId, $limit: 50, $sort: { timestamp: -1 } }),
  ) {
    this.path = `exchanges/${kind}`;

    // Sorted by creation and cut to one, so the first record of the answer is the latest job.
    const newestJob = () => ({ exchangeId: accountId, $limit: 1, $sort: { createdAt: -1 } });
    const polled = { refetchInterval: POLLING };
    const jobs = injectQuery(this.queries.find<Page<SyncJob>>(`${this.path}/sync`, newestJob, polled));
    this.latestSync = computed(() => recordsOf(jobs.data()).at(0));

    const find = this.queries.find<Page<T>>(this.path, query);
    // The table stays while its next page is on the way.
    const records = injectQuery(() => ({ ...find(), placeholderData: keepPreviousData }));
    this.data = computed(() => recordsOf(records.data()));
    // Without a total from the back end, the rows at hand are counted.
    this.total = computed(() => records.data()?.total ?? this.data().length);
    this.loading = computed(() => records.isPending());
    // A loading error means that there has never been an answer. When a later refetch fails, the
    // rows already there stay and this remains empty.
    this.failure = computed(() => (records.isLoadingError() ? messageOf(records.error()) : ''));
    this.outdated = computed(() => records.isPlaceholderData());

    let before: number | undefined;
    effect(() => {
      // Before the first answer nothing is known. Going on would note a count of 0, and a job
      // heard of with 500 would then look like progress and fetch the records needlessly.
      if (!jobs.data()) return;
      const count = this.latestSync()?.fetchedCount ?? 0;
      // What a job has copied belongs on the screen, not only its count; the first one may be done when it is heard of.
      if (before !== undefined && before !== count) void this.queries.invalidate(this.path);
      // Noted on every run, so a rise from 100 to 150 leads to one refetch and the next poll with
      // 150 to none.
      before = count;
    });
  }

  refresh(): void {
    void this.queries.invalidate(this.path);
    void this.queries.invalidate(`${this.path}/sync`);
  }

  triggerSync(): Promise<void> {
    return this.act('trigger', () => this.jobs().create({ exchangeId: this.accountId }));
  }

  pauseSync(): Promise<void> {
    return this.act('pause', () => this.change('paused'));
  }

  resumeSync(): Promise<void> {
    return this.act('resume', () => this.change('pending'));
  }

  cancelSync(): Promise<void> {
    return this.act('cancel', () => this.change('cancelled'));
  }

  /**
   * Needs a latest job. It is called from within the try of act, so a missing one ends up as a
   * failed action there and not as an error for the caller.
   */
  private change(status: SyncJob['status']): Promise<unknown> {
    return this.jobs().patch(this.latestSync()!._id, { status });
  }

  /**
   * Takes the write as a function, so that errors thrown while it is being started are caught as
   * well. A failed write is logged and told to the user but not passed on: the returned promise
   * doesn't reveal it.
   */
  private async act(action: keyof typeof DONE, write: () => Promise<unknown>): Promise<void> {
    try {
      await write();
    } catch (error) {
      this.logger.error(`Failed to ${action} ${this.kind} sync`, error);
      this.notices.tell(`The import could not be ${DONE[action]}. ${messageOf(error)}`, 'error', 5000);
    }
    // Done after a failure too, since the job may have moved on in the meantime and that may be
    // why the write was refused.
    await this.queries.invalidate(`${this.path}/sync`);
  }

  private jobs() {
    return this.queries.service(`${this.path}/sync`);
  }
}
