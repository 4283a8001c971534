/*
 * Gathers what belongs to the strategy chosen on the page, namely its details, runs and history,
 * and rates all strategies of the session by their best runs. The queries take their parameters
 * from signals, so a change of strategy or session makes them ask again without a call. An effect
 * marks runs and history as stale when the session's record shows a new test or change. Archiving,
 * the parameter search and deployment each hold a flag while they work, which turns away a second
 * start and is released in `finally`.
 */
import { computed, effect, inject, linkedSignal, Service, signal, untracked } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import { NoticesService } from '../core/notices/notices.service';
import { messageOf, reasonOf } from '../core/backend/failure';
import { StrategiesService } from '../core/strategies/strategies.service';
import { ConfirmationService } from '../kit/confirmation/confirmation.service';
import { LoggerService } from '../kit/logger/logger.service';
import type { ResearchStrategy } from '../records/research';
import type { BacktestRun } from '../records/run';
import type { Strategy } from '../records/strategy';
import { DAY } from '../records/time';
import type { Trader } from '../records/trader';
import { BacktestService, HyperoptService, readReport, type RunFigures } from '../runs';
import { bestReturns, filteredStrategies, type StrategyFilter, type StrategyOrder } from './rating';
import { ResearchPage } from './research-page';
import { ResearchSettings } from './research-settings';
import { searchOverrides } from './settings/run-settings';

export type ReportMode = 'overview' | 'backtest' | 'changes' | 'hyperopt';

/** The back end's code for what a running trader needs. */
const IN_USE = 409;
/**
 * Both paths serve the queries and the effect that invalidates them, so they have to stay the same
 * in both places.
 */
const RUNS = 'strategies/backtest';
const HISTORY = 'strategies/history';

/** The strategies of the shown session, the report of the chosen one, and what can be done with it. */
@Service({ autoProvided: false })
export class ResearchReport {
  private readonly page = inject(ResearchPage);
  private readonly settings = inject(ResearchSettings);
  private readonly queries = inject(QueryService);
  private readonly strategies = inject(StrategiesService);
  private readonly backtests = inject(BacktestService);
  private readonly hyperopts = inject(HyperoptService);
  private readonly notices = inject(NoticesService);
  private readonly questions = inject(ConfirmationService);
  private readonly logger = inject(LoggerService);

  readonly reportMode = signal<ReportMode>('overview');
  readonly strategyFilter = signal<StrategyFilter>('all');
  readonly strategySortBy = signal<StrategyOrder>('profit_desc');

  readonly strategy = this.page.selectedStrategy;
  private readonly id = computed(() => this.strategy()?.strategyId);
  private readonly all = computed(() => this.page.session()?.strategies ?? []);
  /**
   * Each update of the session brings a new array. Compared as text, `a,b` equals `a,b`, so a mere
   * change of status doesn't make `allRunsQuery` ask under new parameters.
   */
  private readonly ids = computed(() => this.all().map(({ strategyId }) => strategyId), {
    equal: (a, b) => a.join() === b.join(),
  });

  readonly detailQuery = injectQuery(this.queries.get<Strategy>('strategies', () => this.id()));
  /**
   * Newest first, because `activeBacktest` takes the first run when none is picked.
   */
  readonly runsQuery = injectQuery(
    this.queries.records(RUNS, () => ({ strategyId: this.id(), $sort: { createdAt: -1 }, $limit: 100 }), {
      enabled: () => !!this.id() && this.strategy()?.status !== 'pending',
    }),
  );
  readonly historyQuery = injectQuery(
    this.queries.records(HISTORY, () => ({ strategyId: this.id(), $sort: { createdAt: -1 }, $limit: 50 }), {
      enabled: () => !!this.id(),
    }),
  );
  /**
   * Runs of all strategies at once, reduced to the two fields selected here. Runs beyond the limit
   * of 1000 don't count towards the best returns.
   */
  private readonly allRunsQuery = injectQuery(
    this.queries.records(
      RUNS,
      () => ({ strategyId: { $in: this.ids() }, $select: ['strategyId', 'results'], $limit: 1000 }),
      { enabled: () => this.ids().length > 0 },
    ),
  );

  readonly strategyDetail = computed(() => this.detailQuery.data());
  readonly strategyBacktests = computed(() => this.runsQuery.data() ?? []);
  readonly strategyHistory = computed(() => this.historyQuery.data() ?? []);
  /** The run that the user has picked; the newest one as long as there is no other choice. */
  private readonly pickedRun = linkedSignal<string | undefined, string | undefined>({
    source: this.id,
    // Each change of the strategy's id clears the pick, as a run of one strategy means nothing for
    // another. Updates under the same id leave it.
    computation: () => undefined,
  });
  /**
   * A picked run that is no longer in the list gives way to the newest one, too.
   */
  readonly activeBacktest = computed(
    () =>
      this.strategyBacktests().find(({ _id }) => _id === this.pickedRun()) ?? this.strategyBacktests().at(0),
  );

  /** Of the run that is shown; until there is one, the strategy's own. */
  readonly activeMetrics = computed((): RunFigures | undefined => {
    // A run without results counts as none, so the strategy's own figures are shown for it.
    const results = this.activeBacktest()?.results;
    return results ? readReport(results) : this.strategy()?.metrics;
  });

  /**
   * Shared by the order of the list and by `bestProfitFor`, so both go by the same figures.
   */
  private readonly best = computed(() => bestReturns(this.all(), this.allRunsQuery.data() ?? []));
  readonly filteredStrategies = computed(() =>
    filteredStrategies(this.all(), this.best(), {
      filter: this.strategyFilter(),
      order: this.strategySortBy(),
    }),
  );

  /**
   * The flag belongs to the session, not to this class: after a switch, the other session isn't
   * shown as busy.
   */
  readonly isArchiving = computed(() => this.page.open().isArchiving());
  readonly hyperoptLoading = signal(false);
  readonly isDeploying = signal(false);

  constructor() {
    // Each test and each change of a strategy shows in its record of the session.
    const tested = computed(() =>
      this.all()
        .map(({ strategyId, status, backtestId }) => `${strategyId} ${status} ${backtestId}`)
        .join(),
    );
    // `tested` is a text, so this runs once at the start and then only when the text differs, as
    // from `s1 pending undefined` to `s1 pending b7`. Whatever `invalidate` reads is kept out of
    // the effect's dependencies.
    effect(() => {
      tested();
      untracked(() => {
        for (const path of [RUNS, HISTORY]) void this.queries.invalidate(path);
      });
    });
  }

  bestProfitFor(strategyId: string): number | undefined {
    return this.best().get(strategyId);
  }

  selectBacktest(run: BacktestRun): void {
    this.pickedRun.set(run._id);
  }

  /** Deletes the strategy with its runs, and takes it out of the session. */
  async archiveStrategy({ strategyId }: ResearchStrategy): Promise<void> {
    // Held for the whole run: the user may open another session meanwhile, and both the removal
    // and the flag must reach this one.
    const session = this.page.open();
    if (session.isArchiving()) return;
    session.isArchiving.set(true);
    try {
      try {
        await firstValueFrom(this.strategies.deleteStrategy(strategyId));
      } catch (error) {
        // Only this code ends the archiving. After any other failure the runs and the entry in the
        // session are still removed.
        if (reasonOf(error).code === IN_USE) {
          this.notices.failed('The strategy could not be archived', error);
          return; // its tests stay with it
        }
        this.logger.error('Failed to delete strategy', strategyId, error);
      }
      const runs = await this.backtests.findByStrategyId(strategyId);
      // If one deletion fails, `removeStrategy` is skipped and the strategy stays visible in the
      // session.
      await Promise.all(runs.map(({ _id }) => this.backtests.delete(_id)));
      await session.removeStrategy(strategyId);
    } catch (error) {
      this.logger.error('Failed to archive strategy', strategyId, error);
    } finally {
      session.isArchiving.set(false);
    }
  }

  async confirmHyperopt(): Promise<void> {
    // No question is asked if the search couldn't start anyway. `onStartHyperopt` checks again,
    // since the selection can change while the dialog is open.
    if (!this.strategyDetail() || !this.settings.selectedTraderId()) return;
    const confirmed = await this.questions.ask({
      title: 'Run Hyperparameter Optimization',
      message:
        'Hyperopt will automatically find the best parameter values for this strategy using advanced optimization algorithms. It uses your current backtest settings (timeframe, wallet, date range) and typically takes a few minutes to complete.',
      icon: { name: 'heroicons_outline:cpu-chip', tone: 'info' },
      confirm: { label: 'Start Hyperopt' },
      cancel: { label: 'Cancel' },
      dismissible: true,
    });
    if (confirmed) await this.onStartHyperopt({});
  }

  async onStartHyperopt({ epochs }: { epochs?: number }): Promise<void> {
    const strategy = this.strategyDetail();
    const [traderId, exchangeId] = [this.settings.selectedTraderId(), this.settings.selectedExchangeId()];
    if (!strategy?._id || !traderId || this.hyperoptLoading()) return;
    this.hyperoptLoading.set(true);
    const { days, protections, eps } = this.settings.options();
    const end = new Date();
    // The period ends now. With 30 days it starts 30 × DAY earlier; 0 or no value counts as 7
    // days.
    const start = new Date(end.getTime() - (days || 7) * DAY);
    // Its rules were made for its own candles; on others, the search would find parameters for nobody.
    const interval = strategy.interval || this.settings.overrides().timeframe.at(0) || '5m';
    const given = searchOverrides(this.settings.overrides(), this.settings.exchange());
    // Interval and epochs come last to win over whatever the settings give. That holds for epochs
    // even when it is undefined, as after `confirmHyperopt`.
    const overrides = { ...given, interval, epochs };
    try {
      const options = { protections, eps };
      await this.hyperopts.start(traderId, exchangeId ?? '', strategy._id, overrides, options, start, end);
      this.notices.tell('Hyperopt started successfully', 'success', 5000);
    } catch (error) {
      this.notices.tell(messageOf(error, 'Failed to start hyperopt'), 'error', 5000);
    } finally {
      this.hyperoptLoading.set(false);
    }
  }

  async deployStrategy(trader: Trader): Promise<void> {
    // Taken from the session's record, not from `detailQuery`, so deploying needn't wait for the
    // details.
    const strategy = this.strategy();
    if (!strategy || this.isDeploying()) return;
    this.isDeploying.set(true);
    try {
      await firstValueFrom(this.strategies.deployStrategy(strategy.strategyId, trader._id));
    } catch (error) {
      this.notices.failed(`"${trader.name}" could not be given this strategy`, error);
    } finally {
      this.isDeploying.set(false);
    }
  }
}
