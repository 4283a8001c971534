import { DestroyRef, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { merge } from 'rxjs';
import { TradersService } from '../core/traders/traders.service';
import { LoggerService } from '../kit/logger/logger.service';
import {
  openTradesOf,
  type PodAction,
  type PodApiRecord,
  type Trade,
  type Trader,
  type TraderPerformance,
} from '../records/trader';
import { IntervalManager } from './interval-manager';

/** What a trader's pod has answered last, by what it was asked. */
export type Answers = Partial<Record<PodAction, Partial<PodApiRecord>>>;

const SILENCE: Answers = { whitelist: { result: null }, status: { result: null } };

const PERIOD = 59_000;
/** Pods answer one command a second. */
const PAUSE = 1001;

/**
 * Asks the pods of all running traders for their figures, again and again, and keeps the answers. The commands
 * themselves change traders and come back as events, so that a trader is asked at most once in a period.
 */
@Service({ autoProvided: false })
export class LiveFigures {
  private readonly store = inject(TradersService);
  private readonly logger = inject(LoggerService);
  private readonly intervalManager = new IntervalManager(this.logger);
  private readonly results = signal<Readonly<Record<string, Answers>>>({});
  private traders: readonly Trader[] = [];
  /** When each running trader was asked last; one that has been stopped may be asked anew. */
  private readonly asked = new Map<string, number>();
  private readonly underWay = new Set<string>();

  constructor() {
    // A pod's answer comes with the command, or is filled in later.
    const told = (['created', 'patched'] as const).map((event) =>
      this.store.watch<PodApiRecord>(event, 'traders/pods/api'),
    );
    merge(...told)
      .pipe(takeUntilDestroyed())
      .subscribe((record) => this.take(record));
    inject(DestroyRef).onDestroy(() => this.intervalManager.cancelAllIntervals());
  }

  /** Follows a new list of traders. */
  follow(traders: readonly Trader[]): void {
    this.traders = traders;
    this.refreshTraders();
    const refresh = () => {
      this.logger.trace('Refreshing traders on interval for traders');
      this.refreshTraders();
    };
    this.intervalManager.startInterval('refreshTraders', refresh, PERIOD);
  }

  /**
   * Until a trader's pod has answered, its profits are those that it last reported; what it trades now, only the
   * pod can tell: undefined stands for an answer that is still to come. It holds until the trader's record is newer,
   * which may be in another currency.
   */
  of(trader: Trader): { profit?: TraderPerformance; whitelist?: string[]; status?: Trade[] } {
    const { performance, filters, running } = trader;
    const answers = this.results()[trader._id] ?? {};
    const newest = <T>(action: PodAction, reported: T) => {
      const { createdAt = '', updatedAt = createdAt, result } = answers[action] ?? {};
      return updatedAt && updatedAt < trader.updatedAt! ? reported : (result as T | undefined);
    };
    const status = newest('status', openTradesOf(trader));
    const missing = running ? undefined : [];
    return {
      profit: newest('profit', performance) ?? performance,
      whitelist: answers.whitelist ? (newest('whitelist', filters)?.whitelist ?? []) : missing,
      status: answers.status ? (Array.isArray(status) ? status : []) : missing,
    };
  }

  /** Asks a pod for all of its figures, one after the other; what it can't do without ends the run. */
  async refreshAll(traderId: string): Promise<void> {
    if (!traderId) return;
    const { store } = this;
    const commands: (() => Promise<unknown>)[] = [
      () => store.refreshDaily(traderId),
      () => store.refreshProfit(traderId),
      () => store.refreshBalances(traderId),
      () => store.refreshOpenTrades(traderId),
      () => store.refreshClosedTrades(traderId),
      () => store.refreshPerformance(traderId),
      () => store.refreshWhitelist(traderId),
      () => store.refreshBlacklist(traderId),
      () => store.refreshLocks(traderId),
    ];
    for (const command of commands) {
      await command();
      await this.sleep(PAUSE);
    }
  }

  sleep(ms: number): Promise<void> {
    return new Promise((done) => setTimeout(done, ms));
  }

  private refreshTraders(): void {
    for (const { _id, running } of this.traders) {
      if (running) {
        this.logger.trace('Refreshing', _id);
        void this.refreshInTurn(_id);
      } else {
        this.asked.delete(_id);
        this.results.update(({ [_id]: outdated, ...others }) => others);
        this.logger.trace('Skipped refreshing', _id, 'because running is not true');
      }
    }
  }

  private take(answer: PodApiRecord): void {
    const { traderId, action, result } = answer;
    if (!this.traders.some(({ _id }) => _id === traderId)) return;
    if (!result) void this.refreshInTurn(traderId);
    else this.results.update((all) => ({ ...all, [traderId]: { ...all[traderId], [action]: answer } }));
  }

  private async refreshInTurn(traderId: string): Promise<void> {
    const now = performance.now();
    // The timer may come a little early.
    const isRecent = now - (this.asked.get(traderId) ?? -Infinity) < PERIOD - 500;
    if (this.underWay.has(traderId) || isRecent) return;
    this.asked.set(traderId, now);
    this.underWay.add(traderId);
    try {
      await this.refreshAll(traderId);
    } catch (error) {
      this.logger.error('The figures could not be refreshed', traderId, error);
    } finally {
      this.underWay.delete(traderId);
      // What hasn't come by now doesn't come.
      this.results.update((all) => ({ ...all, [traderId]: { ...SILENCE, ...all[traderId] } }));
    }
  }
}
