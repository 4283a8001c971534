/*
 * Holds the state of the open copilot page: queries for what the backend knows, signals for what
 * the user chose, and computed values that join the two. The selected snapshot id drives much of
 * it: the list supplies the first id, snapshotQuery reads that record, and traders, win rate and
 * summary follow from it. Actions go out through the services and then invalidate queries, so that
 * their effect comes back along the same path. Their failures are logged and not passed on to the
 * caller.
 */
import { computed, effect, inject, linkedSignal, Service, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { merge } from 'rxjs';
import { reasonOf } from '../core/backend/failure';
import { QueryService } from '../core/backend/query.service';
import { UserService } from '../core/session/user.service';
import { TimezoneService } from '../core/timezone/timezone.service';
import { statusOfAnswer } from '../records/copilot';
import { CryptoService } from '../dashboard';
import { LoggerService } from '../kit/logger/logger.service';
import { remember, remembered } from '../kit/storage/remembered';
import type { CopilotSnapshot, KnowledgeEntry } from '../records/copilot';
import { MINUTE, SECOND } from '../records/time';
import { CopilotService } from './copilot.service';
import { overallWinRate, tradersOf } from './metrics';
import {
  confidenceBand,
  decisionEntries,
  filterKnowledges,
  overviewSummary,
  raisedSignals,
  recommendationCard,
  snapshotLabel,
  type CopilotRecommendationCard,
  type DecisionFilter,
} from './thoughts';

const ACCORDION_KEY = 'copilot_accordion_state';
/**
 * The keys define AccordionKey, and the values hold for each panel that has no stored choice.
 */
const ACCORDION_DEFAULTS = { tracking: true, concerns: false, market: false, decision: false, news: false };
/**
 * The constructor hands these paths to syncService, and reload() reads them anew together with the
 * snapshots.
 */
const FOLLOWED = ['copilot/recommendations', 'copilot/concerns', 'copilot/decisions'];
/** An assessment takes a while, and nobody tells when a new snapshot is there. */
const LOOK_AGAIN = [5 * SECOND, 15 * SECOND, 30 * SECOND];

export type AccordionKey = keyof typeof ACCORDION_DEFAULTS;

/**
 * The numbers are also positions in the TABS of CopilotComponent, so both must keep the same
 * order.
 */
export enum Tab {
  Overview,
  Snapshot,
  Insights,
  Decisions,
  Knowledge,
}

/** The open copilot page: what it has read, what the user looks at, and what can be done there. */
@Service({ autoProvided: false })
export class CopilotPage {
  private readonly queries = inject(QueryService);
  private readonly copilot = inject(CopilotService);
  private readonly market = inject(CryptoService);
  private readonly users = inject(UserService);
  private readonly zone = inject(TimezoneService);
  private readonly logger = inject(LoggerService);

  readonly activeTab = signal<number>(Tab.Overview);

  // ---- Reads ----

  /** Read anew each time that the page opens, since it chooses the newest of the first answer. */
  readonly snapshotsQuery = injectQuery(() => ({
    ...this.queries.records('snapshot', () => ({ $sort: { timestamp: -1 }, $limit: 100 }), {
      staleTime: MINUTE,
    })(),
    gcTime: 0,
  }));
  /**
   * Empty while the first answer is awaited and when it failed; `loading` and `failed` tell these
   * cases apart.
   */
  readonly snapshotList = computed(() => this.snapshotsQuery.data() ?? []);
  /** The snapshot that the address or the user names; until then, the newest there is. */
  readonly selectedSnapshotId = linkedSignal<CopilotSnapshot[], string | null>({
    source: this.snapshotList,
    // An id once set survives each new list. If the first answer is [s8, s7], s8 is chosen, and a
    // later [s9, s8, s7] still leaves s8; only null gives way to the newest. An id from the
    // address, set before the list arrives, is kept in the same way.
    computation: (list, before) => before?.value ?? list[0]?._id ?? null,
  });
  /**
   * Null means that nothing is compared.
   */
  readonly compareSnapshotId = signal<string | null>(null);

  /** The list may hold the record already, which is shown until it has come by itself. */
  readonly snapshotQuery = injectQuery(() => ({
    ...this.queries.get<CopilotSnapshot>('snapshot', () => this.selectedSnapshotId() ?? undefined)(),
    placeholderData: this.snapshotList().find(({ _id }) => _id === this.selectedSnapshotId()),
  }));
  readonly compareQuery = injectQuery(
    this.queries.get<CopilotSnapshot>('snapshot', () => this.compareSnapshotId() ?? undefined),
  );
  /**
   * Limited to the statuses that still wait for the user, so an answered recommendation drops out
   * with the next read.
   */
  readonly recommendationsQuery = injectQuery(
    this.queries.records('copilot/recommendations', () => ({
      status: { $in: ['pending', 'awaiting_approval'] },
      $sort: { createdAt: -1 },
      $limit: 20,
    })),
  );
  readonly concernsQuery = injectQuery(
    this.queries.records(
      'copilot/concerns',
      () => ({ status: 'active', $sort: { createdAt: -1 }, $limit: 50 }),
      { staleTime: MINUTE },
    ),
  );
  readonly decisionsQuery = injectQuery(
    this.queries.records('copilot/decisions', () => ({ $sort: { createdAt: -1 }, $limit: 100 }), {
      staleTime: MINUTE,
    }),
  );
  /**
   * Fetched through the market service, which also gets each answer back from an effect in the
   * constructor. The query adds the timing: an answer counts as fresh for one minute and is
   * fetched again every five.
   */
  readonly globalInsightsQuery = injectQuery(() => ({
    queryKey: ['insights/global', 'copilot-find'],
    queryFn: () => this.market.fetchGlobalInsights(),
    staleTime: MINUTE,
    refetchInterval: 5 * MINUTE,
  }));
  /**
   * Private because the page itself shows nothing of it: the answers go on to the market service.
   */
  private readonly newsQuery = injectQuery(() => ({
    queryKey: ['insights/news', 'copilot-find'],
    queryFn: () => this.market.fetchNews(),
    staleTime: 2 * MINUTE,
    refetchInterval: 10 * MINUTE,
  }));

  /** Only the newest ones are kept; links in old talks may lead to others. */
  readonly isSnapshotGone = computed(
    () => !!this.selectedSnapshotId() && reasonOf(this.snapshotQuery.error()).code === 404,
  );
  /** Without an answer, zeros would pass for the state of the account. */
  readonly failed = computed(
    () =>
      this.snapshotsQuery.isLoadingError() ||
      (!!this.selectedSnapshotId() && this.snapshotQuery.isLoadingError() && !this.isSnapshotGone()),
  );
  /**
   * A query without data counts as pending even if it has nothing to ask for. Without the check
   * for an id, an account that has no snapshots yet would seem to load forever.
   */
  readonly loading = computed(
    () => this.snapshotsQuery.isPending() || (!!this.selectedSnapshotId() && this.snapshotQuery.isPending()),
  );

  // ---- The chosen snapshots ----

  readonly snapshot = computed(() => (this.isSnapshotGone() ? undefined : this.snapshotQuery.data()));
  /**
   * Without an id there is no comparison, whatever the query still holds.
   */
  readonly compareSnapshot = computed(() =>
    this.compareSnapshotId() ? this.compareQuery.data() : undefined,
  );
  readonly traders = computed(() => tradersOf(this.snapshot()));
  readonly overallWinRate = computed(() => overallWinRate({ traders: this.traders() }));
  readonly selectedSnapshotLabel = computed(() => this.labelOf(this.selectedSnapshotId()));
  readonly compareSnapshotLabel = computed(() => this.labelOf(this.compareSnapshotId()));

  // ---- Thoughts ----

  readonly overviewRecommendations = computed(() =>
    (this.recommendationsQuery.data() ?? []).map(recommendationCard),
  );
  /**
   * Recorded concerns win, and the two kinds are never mixed. The signals of the selected snapshot
   * stand in when there are no records, which includes the time before the first answer and after
   * a failed one.
   */
  readonly concerns = computed(() => {
    const known = this.concernsQuery.data() ?? [];
    return known.length ? known : raisedSignals(this.snapshot()?.signals);
  });
  /**
   * Counts what is shown, be it records or signals of the snapshot, and so also decides whether
   * the concerns panel is held open.
   */
  readonly activeSignalCount = computed(() => this.concerns().length);
  readonly overviewSummary = computed(() => overviewSummary(this.snapshot(), this.activeSignalCount()));

  readonly decisions = computed(() => decisionEntries(this.decisionsQuery.data() ?? [], this.snapshotList()));
  readonly decisionFilter = signal<DecisionFilter>('all');
  readonly decisionExpandedId = signal<string | null>(null);
  /**
   * A decision whose confidence falls into no band has no filter to match, so it appears under
   * 'all' only.
   */
  readonly filteredDecisions = computed(() => {
    const wanted = this.decisionFilter();
    return this.decisions().filter(
      ({ confidence }) => wanted === 'all' || confidenceBand(confidence)?.filter === wanted,
    );
  });

  // ---- Knowledge ----

  /** Read once, and again only while there is nothing to show. */
  private readonly knowledgesQuery = injectQuery(
    this.queries.records('knowledges', () => ({}), {
      // Nothing is read until the user opens the tab for the first time.
      enabled: () => this.activeTab() === Tab.Knowledge,
      staleTime: Infinity,
    }),
  );
  readonly knowledges = computed(() => this.knowledgesQuery.data() ?? []);
  /**
   * Not isPending, which would also be true while the query is disabled and has no data. This one
   * covers repeated reads too.
   */
  readonly isLoadingKnowledges = computed(() => this.knowledgesQuery.isFetching());
  /**
   * True only if there was never an answer; when a later read fails, the entries already shown
   * stay.
   */
  readonly knowledgesFailed = computed(() => this.knowledgesQuery.isLoadingError());
  readonly knowledgeSearchText = signal('');
  readonly knowledgeCategory = signal('all');
  readonly knowledgeStatus = signal('all');
  readonly knowledgeSentiment = signal('all');
  readonly knowledgeExpandedId = signal<KnowledgeEntry['id'] | null>(null);
  /**
   * Filters what has been read already, so typing in the search box causes no request.
   */
  readonly filteredKnowledges = computed(() =>
    filterKnowledges(this.knowledges(), {
      text: this.knowledgeSearchText(),
      category: this.knowledgeCategory(),
      status: this.knowledgeStatus(),
      sentiment: this.knowledgeSentiment(),
    }),
  );

  // ---- The user's choices ----

  readonly isAdmin = computed(() => this.users._userSignal()?.role === 'admin');
  /**
   * Derived from the user record, so it can't be set here: toggleSupervised changes the record.
   * Without a user it is false, and the chat then sends nothing.
   */
  readonly supervisedEnabled = computed(() => !!this.users._userSignal()?.supervised);
  readonly supervisedLoading = signal(false);
  readonly isAssessing = signal(false);
  readonly showAllNews = signal(false);
  /**
   * Read from storage once, when the page opens; after that each toggle writes it back.
   */
  private readonly accordionState = signal(storedAccordion());
  /** The recommendations whose answer is on its way. */
  private readonly answering = new Set<string>();

  /**
   * takeUntilDestroyed() and effect() are called without an injector, so they must stay in an
   * injection context such as this constructor.
   */
  constructor() {
    for (const path of FOLLOWED) this.queries.syncService(path);
    // Nobody tells of snapshots, but the first decision or concern comes with the first of them.
    merge(this.queries.on('copilot/decisions', 'created'), this.queries.on('copilot/concerns', 'created'))
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        // With a snapshot selected there is already something to show, and the list is left alone.
        if (!this.selectedSnapshotId()) void this.queries.invalidate('snapshot');
      });
    effect(() => {
      const answers = this.globalInsightsQuery.data();
      // Untracked, so that signals read inside the market service don't become dependencies and
      // run this effect again.
      if (answers) untracked(() => this.market.onGlobalInsightsLoaded(answers));
    });
    effect(() => {
      const answers = this.newsQuery.data();
      if (answers) untracked(() => this.market.onNewsLoaded(answers));
    });
  }

  /**
   * The tab is set first, since that enables the query. An empty answer would never grow stale
   * with staleTime Infinity, so it is asked for again on each visit; entries once read are kept.
   */
  onTabChange(tab: number): void {
    this.activeTab.set(tab);
    if (tab === Tab.Knowledge && !this.knowledges().length) this.reloadKnowledges();
  }

  /**
   * The record is invalidated as well, so that one read earlier isn't just shown from the cache.
   */
  onSnapshotChange(id: string): void {
    this.selectedSnapshotId.set(id);
    void this.queries.invalidate('snapshot', 'get', id);
  }

  /**
   * Null ends the comparison and leaves nothing to read.
   */
  onCompareChange(id: string | null): void {
    this.compareSnapshotId.set(id);
    if (id) void this.queries.invalidate('snapshot', 'get', id);
  }

  /**
   * At most one decision is open: another id replaces the open one, and the same id closes it.
   */
  toggleDecision(snapshotId: string): void {
    this.decisionExpandedId.update((open) => (open === snapshotId ? null : snapshotId));
  }

  toggleKnowledge(id: KnowledgeEntry['id']): void {
    this.knowledgeExpandedId.update((open) => (open === id ? null : id));
  }

  /**
   * As long as there are active concerns their panel stays open, even if the user has closed it.
   * The stored choice counts again once there are none.
   */
  isAccordionOpen(key: AccordionKey): boolean {
    return (key === 'concerns' && this.activeSignalCount() > 0) || !!this.accordionState()[key];
  }

  onAccordionToggle(key: AccordionKey, open: boolean): void {
    // Makes a new object, since a signal wouldn't notice a change inside the old one.
    this.accordionState.update((state) => ({ ...state, [key]: open }));
    remember(ACCORDION_KEY, this.accordionState());
  }

  /**
   * The new status depends on whether the card was awaiting approval as well as on the answer;
   * 'apply' only goes into the log.
   */
  onRecommendationApply(card: CopilotRecommendationCard): Promise<void> {
    return this.answer(card, statusOfAnswer(card.awaitingApproval, true), 'apply');
  }

  onRecommendationSkip(card: CopilotRecommendationCard): Promise<void> {
    return this.answer(card, statusOfAnswer(card.awaitingApproval, false), 'skip');
  }

  /**
   * A second call during the request does nothing. isAssessing ends with the request, not with the
   * arrival of the new snapshot, which the later looks are there to find.
   */
  async triggerAssessment(): Promise<void> {
    if (this.isAssessing()) return;
    this.isAssessing.set(true);
    try {
      await this.copilot.triggerAssessment();
      void this.queries.invalidate('snapshot');
      for (const time of LOOK_AGAIN) {
        // The timers all start together, so the looks come 5, 15 and 30 seconds after the request,
        // not one delay after another.
        setTimeout(() => {
          for (const path of ['copilot/recommendations', 'copilot/concerns', 'snapshot'])
            void this.queries.invalidate(path);
        }, time);
      }
    } catch (error) {
      this.logger.error('Assessment failed:', error);
    } finally {
      this.isAssessing.set(false);
    }
  }

  /**
   * Does nothing without a user or while an earlier change is under way. It resolves after a
   * failure too, and the chat's switch relies on that to return to the true value.
   */
  async toggleSupervised(): Promise<void> {
    const { user } = this.users;
    if (!user || this.supervisedLoading()) return;
    this.supervisedLoading.set(true);
    try {
      await this.users.update({ _id: user._id, supervised: !this.supervisedEnabled() });
    } catch (error) {
      this.logger.error('The supervised flag could not be changed:', error);
    } finally {
      this.supervisedLoading.set(false);
    }
  }

  /** Another window may have changed what the user wants of the copilot. */
  readUser(): void {
    // Without an error handler, RxJS would report a failed read as an uncaught error.
    this.users.get().subscribe({
      error: (error) => this.logger.error('The user could not be read', error),
    });
  }

  /**
   * Leaves out insights, news and knowledge, which don't depend on the account's snapshots.
   */
  reload(): void {
    void this.queries.invalidate('snapshot');
    for (const path of FOLLOWED) void this.queries.invalidate(path);
  }

  /**
   * Lets one answer per recommendation through at a time; other cards can be answered meanwhile.
   * Decisions are invalidated without waiting, but the recommendations are awaited, so a second
   * click on the same card is ignored until that is done.
   */
  private async answer(
    { _id }: CopilotRecommendationCard,
    status: string,
    what: 'apply' | 'skip',
  ): Promise<void> {
    if (!_id) return this.logger.warn('[copilot] No _id on recommendation, cannot patch');
    if (this.answering.has(_id)) return;
    this.answering.add(_id);
    try {
      await this.copilot.patchRecommendation(_id, { status });
      void this.queries.invalidate('copilot/decisions');
      await this.queries.invalidate('copilot/recommendations');
    } catch (error) {
      this.logger.error(`[copilot] patchRecommendation (${what}) failed:`, error);
    } finally {
      // Happens after a failure too, so that the user can try again.
      this.answering.delete(_id);
    }
  }

  reloadKnowledges(): void {
    void this.queries.invalidate('knowledges');
  }

  /**
   * Empty for null and for an id that isn't among the hundred newest, such as one from an old
   * link.
   */
  private labelOf(id: string | null): string {
    const snapshot = this.snapshotList().find(({ _id }) => _id === id);
    return snapshot ? snapshotLabel(snapshot, this.zone.timezone) : '';
  }
}

function storedAccordion(): Record<AccordionKey, boolean> {
  // Stored values win over the defaults: { news: true } opens the news and leaves tracking open.
  // If nothing is stored, spreading null or undefined adds nothing.
  return { ...ACCORDION_DEFAULTS, ...remembered(ACCORDION_KEY) };
}
