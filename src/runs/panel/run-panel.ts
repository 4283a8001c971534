import {
  computed,
  Directive,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  type Signal,
} from '@angular/core';
import type { ConnectedPosition } from '@angular/cdk/overlay';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { DateTime } from 'luxon';
import { NoticesService } from '../../core/notices/notices.service';
import type { Page } from '../../core/backend/backend.service';
import { messageOf } from '../../core/backend/failure';
import { percent } from '../../core/figures';
import { CurrentValue } from '../../core/store/current-value';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { dateOf, lastTestDay } from '../../core/timezone/typed-dates';
import { LoggerService } from '../../kit/logger/logger.service';
import type { PullEvent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { dayOf } from '../../records/calendar';
import type { Strategy } from '../../records/strategy';
import { sourceOf } from '../../records/time';
import type { Trader } from '../../records/trader';
import { readReport, reportOf } from '../report/read-report';
import type { RunStore } from '../run-store';
import type { BacktestRun, HyperoptRun, RunOptions, RunOverrides } from '../../records/run';
import { injectAccountOf } from '../trader-account';

interface Request {
  overrides: { [K in keyof RunOverrides]: RunOverrides[K] | null };
  options: RunOptions;
  start: DateTime | null;
  end: DateTime | null;
}

export type RunMode = 'add' | 'history' | 'unfinished' | 'details';

/** State and lists of a panel that starts runs of the open strategy and shows them. */
@Directive()
export abstract class RunPanel<
  R extends BacktestRun | HyperoptRun = BacktestRun | HyperoptRun,
  S extends RunStore<R> = RunStore<R>,
> {
  protected readonly logger = inject(LoggerService);
  protected readonly notices = inject(NoticesService);
  protected readonly zone = inject(TimezoneService);

  readonly strategy = input.required<Strategy>();
  /** The traders that use the strategy. */
  readonly traders = input<Trader[] | undefined>([]);
  /** Whether the strategy is being edited: runs test what is stored. */
  readonly unsaved = input(false);

  readonly opened = signal(false);
  readonly mode = signal<RunMode>('add');
  readonly running = signal(false);
  private readonly waiting = new CurrentValue<Page<R>>();
  /** The newest runs of all strategies that have no report. */
  readonly unfinished = toSignal(this.waiting.value$);
  /** Why they could not be read the last time. */
  readonly unreadable = signal('');
  /** The strategy's runs, newest first. */
  readonly runs = computed(() => this.published().filter((run) => run.strategyId === this.strategy()._id));
  /** Whether the strategy's runs are being read: until then nobody knows whether there are any. */
  readonly reading = signal(false);
  /** The run whose best parameters are shown. */
  readonly active = signal<R | undefined>(undefined);
  /** The unfinished run that is marked. */
  readonly selected = signal('');

  private readonly published: () => R[];
  private readonly strategyId = computed(() => this.strategy()._id);
  private readonly traderId = linkedSignal<string, string | undefined>({
    source: this.strategyId,
    computation: () => undefined,
  });
  /** Position of the chosen trader, -1 for none. */
  readonly activeTrader = computed(() =>
    (this.traders() ?? []).findIndex(({ _id }) => _id === this.traderId()),
  );
  readonly trader = computed(() => this.traders()?.[this.activeTrader()]);

  readonly exchange = injectAccountOf(this.trader);
  /** The candles that are stored for the strategy's interval. */
  readonly candles = computed(() => this.exchange()?.downloaded?.pairs?.[this.strategy().interval] ?? []);
  private readonly accountId = computed(() => this.exchange()?._id);
  readonly canStart = computed(() => this.status() === 'VALID' && !!this.exchange() && !this.running());
  /** When the first candles begin that a run can use. */
  private readonly firstCandle = computed(() => {
    const stored = this.exchange()?.downloaded?.pairs ?? {};
    return stored[sourceOf(stored, this.strategy().interval)]?.at(0)?.from;
  });
  private readonly hasCandles = computed(() => !!this.firstCandle());

  // eslint-disable-next-line @angular-eslint/prefer-inject -- each panel hands over its own store
  constructor(readonly store: S) {
    this.published = toSignal(store.runs$, { initialValue: [] });
    store
      .watch<R>('created')
      .pipe(takeUntilDestroyed())
      .subscribe((run) => this.follow(run, 'event created'));
    store
      .watch<R>('patched')
      .pipe(takeUntilDestroyed())
      .subscribe((run) => this.update(run));
    store
      .watchReconnection()
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        void this.loadUnfinished();
        if (this.mode() === 'history') void this.loadHistory();
      });
    void this.loadUnfinished();

    effect(() => {
      if (this.opened() && !this.trader() && this.traders()?.length)
        untracked(() => this.selectWhichTrader({ value: 0 }));
    });
    effect(() => {
      this.strategyId();
      this.hasCandles(); // those of a new account come after it
      if (this.accountId()) untracked(() => this.takeAccount());
    });
    effect(() => this.logger.trace(`${this.name}s`, this.runs()));
  }

  openPanel(): void {
    this.mode.set('add');
    this.opened.set(true);
    void this.loadUnfinished('open panel');
  }

  closePanel(): void {
    this.opened.set(false);
  }

  changeMode(mode: RunMode = 'add', occasion = 'event changeMode'): void {
    this.mode.set(mode);
    if (mode === 'history') void this.loadHistory();
    if (mode === 'unfinished') void this.loadUnfinished(occasion);
  }

  /** Shows the run at that place of the list. */
  details(place: number): void {
    this.active.set(this.runs()[place]);
    this.mode.set('details');
  }

  selectWhichTrader({ value }: { value: number }): void {
    const trader = this.traders()?.[value];
    if (!trader?._id) {
      this.logger.info('Trader not found');
      return;
    }
    this.traderId.set(trader._id);
    this.takeTrader(trader);
  }

  pullToRefreshEventTriggeredHistory(event: PullEvent): void {
    void this.loadHistory().finally(() => event.complete());
  }

  pullToRefreshEventTriggeredUnfinished(event: PullEvent): void {
    void this.loadUnfinished().finally(() => event.complete());
  }

  /** Asks for a run with the chosen trader and its account, and shows where it will appear. */
  protected async launch({ overrides, options, start, end }: Request): Promise<void> {
    const trader = this.trader();
    const exchange = this.exchange();
    if (!trader || !exchange || !start || !end) return;
    this.logger.trace(`Starting ${this.name.toLowerCase()} with values`, overrides, options);
    const run = await this.attempt(() =>
      this.store.start(
        trader._id,
        exchange._id,
        this.strategy()._id,
        { ...overrides, interval: this.strategy().interval } as RunOverrides,
        options,
        start.toJSDate(),
        end.toJSDate(),
      ),
    );
    if (!run) return;
    this.logger.trace(`${this.name} start response`, run);
    this.follow(run);
  }

  /** Sends a request, one at a time, and shows that it is under way or why it failed. */
  protected async attempt<T>(request: () => Promise<T>): Promise<T | undefined> {
    if (this.running()) return undefined;
    this.running.set(true);
    try {
      return await request();
    } catch (error) {
      this.notices.tell(messageOf(error), 'error', 5000);
      this.logger.error(error);
      return undefined;
    } finally {
      this.running.set(false);
    }
  }

  protected async loadHistory(): Promise<void> {
    this.reading.set(true);
    await this.store.getAll(this.strategyId());
    this.reading.set(false);
  }

  /** After a failure the page that is shown stays. */
  protected async loadUnfinished(occasion = 'again'): Promise<void> {
    const publish = this.waiting.expect();
    try {
      const page = await this.store.getUnfinishedExecutions();
      this.logger.trace(`getUnfinishedExecutions ${occasion}`, page);
      publish(page);
      this.unreadable.set('');
    } catch (error) {
      this.logger.error('getUnfinishedExecutions', error);
      this.unreadable.set(messageOf(error));
    }
  }

  abstract readonly name: 'Backtest' | 'Hyperopt';
  /** Where the panel opens, beside its button. */
  abstract readonly positions: ConnectedPosition[];
  /** That of the form. */
  protected abstract readonly status: Signal<string>;
  /** Shows where a new run will appear. */
  protected abstract follow(run: R, occasion?: string): void;
  /** Fills the form from a trader that was chosen. */
  protected abstract takeTrader(trader: Trader): void;
  /**
   * Called for each account that arrives, with the days from the first candles that a run will use until today;
   * without any, with today.
   */
  protected abstract takeRange(days: { start: DateTime; end: DateTime }): void;

  private takeAccount(): void {
    this.logger.trace(`From ${this.name.toLowerCase()}: Exchange is available`, this.exchange());
    this.logger.trace('Strategy is', this.strategy());
    const first = this.firstCandle();
    const last = lastTestDay(this.zone.timezone);
    this.takeRange({ start: first ? dateOf(dayOf(first, 'UTC')) : last, end: last.endOf('day') });
  }

  private update(run: R): void {
    this.logger.trace(`New ${this.name.toLowerCase()} result patched`, run);
    void this.loadUnfinished('event patched');
    const done = !!run.stoppedAt && run.strategyId === this.strategyId();
    if (done && this.mode() === 'history') void this.loadHistory();
    if (done && this.opened()) this.tellResult(run);
  }

  /** While this answer stands there, the message that the inbox gets isn't told as well. */
  private tellResult(run: R): void {
    const { error } = run.results ?? {};
    const profit = percent(readReport(reportOf(run)).totalReturn);
    if (error) this.notices.tell(`${this.name} failed. ${error}`, 'error', 5000);
    else this.notices.tell(`${this.name} finished with a profit of ${profit}`, 'info', 5000);
  }
}
