/*
 * Lists the user's traders, changes them and exchanges commands and results with their pods.
 * Sending and reading are separate: a refresh method creates a command record, and the find method
 * of the same kind later queries that service for the newest record with a result and publishes it
 * to its stream. Whoever calls only the refresh sees nothing new on the stream. Orders whose loss
 * would matter go through LostAnswers, together with a way to find out what became of them. Some
 * refreshes need the trader to be loaded first, by getTraderById or a write, since they look up
 * its pod's state.
 */
import { computed, inject, Service } from '@angular/core';
import { defer, firstValueFrom, tap, type Observable } from 'rxjs';
import type { ExchangeAccount } from '../../records/exchange';
import { DAY } from '../../records/time';
import {
  openTradesOf,
  type BalancePoint,
  type DailyProfit,
  type PerformancePoint,
  type PodAction,
  type PodApiRecord,
  type Trader,
  type TraderEvent,
} from '../../records/trader';
import type { Page } from '../backend/backend.service';
import { LostAnswers } from '../notices/lost-answers.service';
import { CurrentValue } from '../store/current-value';
import { injectQueryOnDemand, toObservableOnDemand } from '../store/on-demand';
import { recordsOf, sortedBy, type Sort } from '../store/queries';
import { SessionStore } from '../store/session-store';

/** A pod's whitelist or blacklist, by the trader's id. */
export type PairLists = Record<string, { method: string[]; data: string[]; length: number }>;

/**
 * What a pod answers to 'daily'. findDaily files it under the trader's id and adds that id to the
 * entry.
 */
export interface DailyResult {
  fiat_display_currency: string;
  stake_currency: string;
  data: DailyProfit[];
}

/**
 * One shape for both lists: pairLists takes the pairs from the field that bears the name of the
 * list asked for.
 */
interface PairListResult {
  method: string[];
  length: number;
  whitelist?: string[];
  blacklist?: string[];
}

/**
 * Commands are created at this path, and their results are found at the same one.
 */
const COMMANDS = 'traders/pods/api';
/** All others only ask for figures, which pages do by themselves. */
const DEEDS: readonly PodAction[] = ['start', 'stop', 'force_exit'];

/**
 * The user's trading bots, and the way to the pods in which they run: a command is stored at once, and
 * its result is read later as the newest one of its kind.
 */
@Service()
export class TradersService extends SessionStore {
  protected readonly path = 'traders';
  private readonly lostAnswers = inject(LostAnswers);

  /** For screens that show the traders themselves: `injectQuery(store.list)`. */
  readonly list = this.queries.find<Page<Trader>>('traders', () => sortedBy(this.sort()), {
    enabled: this.signedIn,
  });
  readonly tradersQuery = injectQueryOnDemand(this.list);
  readonly traders = computed(() => this.tradersQuery.data());
  readonly tradersList = computed(() => recordsOf(this.traders()));
  readonly traders$ = toObservableOnDemand(this.traders);

  /** The accounts for which an exchange has been chosen. */
  readonly marketplacesQuery = injectQueryOnDemand(
    this.queries.find<Page<ExchangeAccount>>(
      'exchanges',
      () => ({ $limit: 100, which: { $ne: null }, $sort: { updatedAt: -1 } }),
      { enabled: this.signedIn },
    ),
  );
  readonly marketplaces = computed(() => this.marketplacesQuery.data());
  readonly marketplaces$ = toObservableOnDemand(this.marketplaces);

  /**
   * Published under the trader's id. isPodRunning reads the pod's state from here, so it knows
   * only what has been loaded or written through this store.
   */
  private readonly trader = new CurrentValue<Record<string, Trader>>();
  /**
   * This and the next five hold the newest row as the service sent it, or null if a read has found
   * none.
   */
  private readonly balance = new CurrentValue<PodApiRecord>();
  private readonly opentrades = new CurrentValue<PodApiRecord>();
  private readonly trades = new CurrentValue<PodApiRecord>();
  private readonly performance = new CurrentValue<PodApiRecord>();
  private readonly profit = new CurrentValue<PodApiRecord>();
  private readonly locks = new CurrentValue<PodApiRecord>();
  /**
   * The lists and the daily results are reshaped and keyed by trader id; a read that finds no
   * result publishes nothing to them.
   */
  private readonly whitelist = new CurrentValue<PairLists>();
  private readonly blacklist = new CurrentValue<PairLists>();
  private readonly daily = new CurrentValue<Record<string, DailyResult & { traderId: string }>>();
  private readonly events = new CurrentValue<Page<TraderEvent>>();

  readonly trader$ = this.trader.value$;
  readonly balance$ = this.balance.value$;
  readonly opentrades$ = this.opentrades.value$;
  readonly trades$ = this.trades.value$;
  readonly performance$ = this.performance.value$;
  readonly profit$ = this.profit.value$;
  readonly locks$ = this.locks.value$;
  readonly whitelist$ = this.whitelist.value$;
  readonly blacklist$ = this.blacklist.value$;
  readonly daily$ = this.daily.value$;
  readonly events$ = this.events.value$;

  // ---- Commands ----

  tradingStart(traderId: string): Promise<PodApiRecord> {
    return this.insist(traderId, 'start', {
      maybe: 'The connection broke before the trader answered. It may be buying again.',
      done: 'The trader buys again.',
      not: 'The connection broke, and trading was not resumed.',
    });
  }

  tradingStop(traderId: string): Promise<PodApiRecord> {
    return this.insist(traderId, 'stop', {
      maybe: 'The connection broke before the trader answered. It may go on buying.',
      done: 'The trader buys nothing new.',
      not: 'The connection broke, and trading was not paused.',
    });
  }

  /**
   * Sells one open trade. This isn't sent through insist, which would repeat the order when the
   * answer is lost; instead, the lookup below searches for traces of the first one.
   */
  async forceSell(traderId: string, tradeId: number | string): Promise<void> {
    const answer = await this.lostAnswers.follow<unknown>(
      this.command(traderId, 'force_exit', { tradeid: tradeId }),
      {
        maybe: 'The connection broke before the trader answered. The trade may have been sold.',
        not: 'The connection broke, and the trade was not sold.',
        // Tells whether the order has arrived, by the trade itself first and by the stored
        // commands second.
        find: async () => {
          const trader = await this.queries.service('traders').get<Trader>(traderId);
          // Ids may come as numbers or as text, so both sides are compared as text: 7 matches "7".
          const open = openTradesOf(trader).find(({ trade_id }) => String(trade_id) === String(tradeId));
          // A trade that is no longer open, or for which a closing rate has been requested, needs
          // no further proof.
          if (!open || open.close_rate_requested) return true;
          // A pod may take its time: what it has been told is stored by then.
          const query = { traderId, action: 'force_exit', $sort: { createdAt: -1 }, $limit: 1 };
          const answer = await this.queries.service(COMMANDS).find<Page<PodApiRecord>>({ query });
          // If the newest force_exit of this trader names tradeid 7, the result is true for trade
          // 7 and false for trade 8. Without any such command the left side is the text
          // "undefined", which matches no id.
          return String(recordsOf(answer).at(0)?.options?.['tradeid']) === String(tradeId);
        },
      },
    );
    this.logger.trace('forcesell', answer);
  }

  refreshLogs(traderId: string): Promise<PodApiRecord> {
    return this.command(traderId, 'logs');
  }

  async refreshAvailablePairs(traderId: string): Promise<PodApiRecord | void> {
    // Resolves with undefined, and sends nothing, if the pod isn't known to run. That is also the
    // case before the trader has been loaded.
    if (this.isPodRunning(traderId)) return this.command(traderId, 'available_pairs');
  }

  refreshPerformance(traderId: string): Promise<PodApiRecord> {
    return this.command(traderId, 'performance');
  }

  refreshProfit(traderId: string): Promise<PodApiRecord> {
    return this.command(traderId, 'profit');
  }

  refreshBalances(traderId: string): Promise<PodApiRecord> {
    return this.command(traderId, 'balance');
  }

  async refreshOpenTrades(traderId: string): Promise<PodApiRecord | void> {
    if (!traderId) return;
    // A failure is logged and resolves with undefined, so callers can't tell it from an empty id
    // by the result.
    return this.command(traderId, 'status').catch((error) => this.logger.error('refreshOpenTrades', error));
  }

  async refreshDaily(traderId: string): Promise<unknown> {
    if (!traderId) return undefined;
    // Unlike its neighbours, this resolves with the error itself: a caller who cares must look at
    // the value, since nothing is rejected.
    return this.command(traderId, 'daily').catch((error: unknown) => {
      this.logger.error('refreshDaily', error);
      return error;
    });
  }

  async refreshClosedTrades(traderId: string): Promise<void> {
    if (!traderId) return;
    await this.command(traderId, 'trades').catch((error) =>
      this.logger.error('refreshClosedTrades', COMMANDS, error),
    );
  }

  async refreshBlacklist(traderId: string): Promise<PodApiRecord | void> {
    if (this.isPodRunning(traderId)) return this.command(traderId, 'blacklist');
  }

  async refreshWhitelist(traderId: string): Promise<PodApiRecord | void> {
    // Needs only an id, not a loaded trader as the blacklist does. A failed command is rejected
    // here, so the caller has to handle it.
    if (traderId) return this.command(traderId, 'whitelist');
  }

  async refreshLocks(traderId: string): Promise<PodApiRecord | void> {
    if (traderId) return this.command(traderId, 'locks');
  }

  // ---- Newest results ----

  findBalance(traderId: string): Promise<void> {
    // 'balance' is the action that is searched for; 'balances' only labels the log entries.
    return this.findNewest(traderId, 'balance', 'balances', this.balance, orNull);
  }

  findOpenTrades(traderId: string): Promise<void> {
    return this.findNewest(traderId, 'status', 'opentrades', this.opentrades, orNull);
  }

  findClosedTrades(traderId: string): Promise<void> {
    return this.findNewest(traderId, 'trades', 'trades', this.trades, orNull);
  }

  findPerformance(traderId: string): Promise<void> {
    return this.findNewest(traderId, 'performance', 'performance', this.performance, orNull);
  }

  findProfits(traderId: string): Promise<void> {
    return this.findNewest(traderId, 'profit', 'profit', this.profit, orNull);
  }

  findLocks(traderId: string): Promise<void> {
    return this.findNewest(traderId, 'locks', 'locks', this.locks, orNull);
  }

  findWhitelist(traderId: string): Promise<void> {
    this.logger.trace('Finding whitelist from database');
    return this.findNewest(traderId, 'whitelist', 'whitelist', this.whitelist, pairLists('whitelist'));
  }

  findBlacklist(traderId: string): Promise<void> {
    this.logger.trace('Finding blacklist from database');
    return this.findNewest(traderId, 'blacklist', 'blacklist', this.blacklist, pairLists('blacklist'));
  }

  findDaily(traderId: string): Promise<void> {
    // Picks the three known fields, so anything else in the result stays out of the stream.
    // Without a result answered throws, and findNewest logs that instead of publishing.
    return this.findNewest(traderId, 'daily', 'daily', this.daily, (row?: PodApiRecord<DailyResult>) => {
      const { traderId, result } = answered(row);
      const { fiat_display_currency, stake_currency, data } = result;
      return { [traderId]: { fiat_display_currency, stake_currency, data, traderId } };
    });
  }

  // ---- Other reads ----

  async findEvents(traderId: string): Promise<void> {
    const path = 'traders/pods/events';
    // Called before the request goes out, so these calls follow the order in which reads begin,
    // not the order in which answers arrive. Keep it ahead of the await.
    const publish = this.events.expect();
    const query = { $limit: 30, $sort: { createdAt: -1 }, traderId };
    try {
      publish(await this.queries.service(path).find({ query }));
    } catch (error) {
      // Nothing is published in this case, and the caller's promise still resolves.
      this.logger.error(path, error);
    }
  }

  findTimeseriesPerformance(traderId: string): Promise<PerformancePoint[]> {
    return this.findSeries('series/performance', 'timeseries-performance', traderId);
  }

  findTimeseriesBalance(traderId: string): Promise<BalancePoint[]> {
    return this.findSeries('series/balance', 'timeseries-balance', traderId);
  }

  async getTraderById(id: string): Promise<void> {
    const publish = this.trader.expect();
    // No catch here: if the trader can't be read, the caller gets the rejection and nothing is
    // published.
    publish({ [id]: await this.queries.service('traders').get<Trader>(String(id)) });
  }

  getTraders(sort?: Sort): Promise<void> {
    return this.reload(sort);
  }

  findConnectedMarketplaces(): Promise<void> {
    return this.queries.refetch('exchanges');
  }

  // ---- Writes ----

  createTrader(): Observable<Trader> {
    return this.add({}, 'trader');
  }

  /** `running` starts and stops the trader's pod. */
  updateTrader(id: string, changes: Partial<Trader>): Observable<Trader> {
    // Nothing is sent until somebody subscribes, and expect() is called only then too. Each
    // further subscription runs the whole block again and so would send the change again.
    return defer(() => {
      const publish = this.trader.expect();
      // The answer is published under the trader's id, so trader$ and the check for a running pod
      // learn of a new state from the write itself.
      return this.write<Trader>('PATCH', id, changes, (trader) => publish({ [id]: trader }));
    });
  }

  /** Starts and stops a trader: nobody may be wrong about whether it trades. */
  switchTrader(id: string, running: boolean): Promise<Trader> {
    // firstValueFrom subscribes at once: the request is already on its way when follow takes over
    // the promise.
    return this.lostAnswers.follow(firstValueFrom(this.updateTrader(id, { running })), {
      maybe: 'The connection broke before the service answered. The trader may be running.',
      not: `The connection broke, and the trader ${running ? 'was not started' : 'is still running'}.`,
      find: async () => {
        const trader = await this.queries.service('traders').get<Trader>(id);
        // The record decides: if its state is the one asked for, the trader stands in for the lost
        // answer, else undefined says that the switch didn't happen. A record without `running`
        // counts as stopped, so it confirms a stop but not a start.
        return !!trader.running === running ? trader : undefined;
      },
    });
  }

  /** For changes that are made from the record itself, such as one more entry in a list. */
  changeTrader(id: string, changesOf: (trader: Trader) => Partial<Trader>): Promise<Trader> {
    return this.records.change('traders', id, changesOf, {
      // Sent through updateTrader, so that a change made this way reaches trader$ as well.
      send: (changes) => firstValueFrom(this.updateTrader(id, changes)),
    });
  }

  deleteTrader(id: string): Observable<Trader> {
    return this.write<Trader>('DELETE', id).pipe(tap((trader) => this.logger.trace('deleted', trader)));
  }

  resetDatabase(id: string): Promise<Trader> {
    // Goes straight to the service, past updateTrader: the answer reaches the caller but isn't
    // published to trader$.
    return this.queries.service('traders').patch(id, { reset: true });
  }

  /** Where the answer got lost, the command is given again: a trader that has done it stays as it is. */
  private insist(
    traderId: string,
    action: PodAction,
    words: { maybe: string; done: string; not: string },
  ): Promise<PodApiRecord> {
    // Called once right away and handed over as the lookup too, so finding out means asking again.
    // That suits only actions which may be repeated without a further effect, as start and stop
    // may.
    const ask = () => this.command(traderId, action);
    return this.lostAnswers.follow(ask(), { ...words, find: ask });
  }

  private command(traderId: string, action: PodAction, options?: object): Promise<PodApiRecord> {
    // Without options the key is left out altogether: 'logs' for trader a becomes { traderId: 'a',
    // action: 'logs' }, while a sale also carries options: { tradeid: 7 }.
    const command = { traderId, action, ...(options && { options }) };
    // isChange is true for start, stop and force_exit alone. A new action that alters trading has
    // to be added to DEEDS, or it is passed on as a mere question.
    return this.queries.service(COMMANDS).create(command, { isChange: DEEDS.includes(action) });
  }

  private isPodRunning(traderId: string): boolean {
    // Every gap on the way, from a trader that isn't loaded to a pod without a state, counts as
    // not running.
    return this.trader.value?.[traderId]?.['traders/pods']?.pod?.State?.Running ?? false;
  }

  /**
   * Shared by all the find methods for pods: it fetches one row, lets `read` shape it and
   * publishes the outcome. `label` serves the log only. The promise resolves even on failure, so
   * success shows only on the target's stream.
   */
  private async findNewest<Result, T>(
    traderId: string,
    action: PodAction,
    label: string,
    target: CurrentValue<T>,
    read: (row?: PodApiRecord<Result>) => T | null,
  ): Promise<void> {
    const publish = target.expect();
    // Commands that still wait for their result are left out. If the newest 'balance' has none
    // yet, the one before it is found, and a screen keeps showing the last known figures.
    const query = { $limit: 1, $sort: { createdAt: -1 }, result: { $ne: null }, action, traderId };
    try {
      const answer = await this.queries.service(COMMANDS).find<Page<PodApiRecord<Result>>>({ query });
      // `read` runs before publish is called. If it throws for want of a result, the catch below
      // logs that and the target gets nothing; if it returns null, as orNull does, null is
      // published.
      publish(read(recordsOf(answer).at(0)));
      this.logger.trace(COMMANDS, label, answer);
    } catch (error) {
      this.logger.error(COMMANDS, label, error);
    }
  }

  /** The last 24 hours by the hour. */
  private async findSeries<T>(path: string, label: string, traderId: string): Promise<T[]> {
    // Read once for both ends, so that the window is exactly one DAY long; at 60 minutes a step
    // that makes 24 intervals.
    const endTime = Date.now();
    const query = { $chart: true, traderId, startTime: endTime - DAY, endTime, intervalMinutes: 60 };
    try {
      return await this.queries.service(path).find<T[]>({ query });
    } catch (error) {
      this.logger.error(path, label, error);
      // Callers can't tell a failure from a trader without history; only the log does.
      return [];
    }
  }
}

/**
 * For results where having none is a valid state: the missing row becomes null, which clears what
 * was shown before.
 */
function orNull(row?: PodApiRecord): PodApiRecord | null {
  return row ?? null;
}

/**
 * For results that are taken apart: it narrows the row to one that surely has a result, or throws.
 */
function answered<Result>(row?: PodApiRecord<Result>): { traderId: string; result: Result } {
  // Covers a missing row as well as an empty result. In findNewest the error ends up in the log,
  // not with the caller.
  if (!row?.result) throw new Error('The pod has not answered yet');
  return { traderId: row.traderId, result: row.result };
}

/**
 * Makes the reader for one of the two lists, since findNewest hands over the row alone and not
 * which list was meant.
 */
function pairLists(name: 'whitelist' | 'blacklist'): (row?: PodApiRecord<PairListResult>) => PairLists {
  return (row) => {
    const { traderId, result } = answered(row);
    // For trader a with two pairs on the blacklist this gives { a: { method, data: [both pairs],
    // length: 2 } }. A result without that list yields empty data, while length stays as the pod
    // reported it.
    return { [traderId]: { method: result.method, data: result[name] ?? [], length: result.length } };
  };
}
