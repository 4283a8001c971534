import { setImmediate as nextTurn } from 'node:timers/promises';
import errors from '@feathersjs/errors';
import { SECOND } from '../../src/records/time.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import type { CollectionParams, Stored } from '../core/collection.ts';
import { newId } from '../core/ids.ts';
import { computeAllApart, type Answer } from '../world/engine/apart.ts';
import type { GoneOn, Stretch } from '../world/engine/job.ts';
import { concerns, isWarning } from '../world/engine/protections.ts';
import { priceOf, TIMEFRAMES } from '../world/market.ts';
import type { Bots, Pod, StoredTrader } from './bots/bots.ts';
import { closeTrade, type LedgerTrade, type TradeEnd } from './bots/ledger.ts';
import type { Books } from './bots/report.ts';
import { stillCounting } from './bots/locks.ts';
import { exitNow, highestNow, lastClose, stretchOf, writtenOf, type Setup } from './bots/stretch.ts';
import { SLICE, Threads } from './bots/threads.ts';
import { DailyReports } from './daily-report.ts';
import { momentsOf, pastEvents, tellState, tellTrade, tradeEvent, type KeptEvent } from './events.ts';

export interface Webhook extends Stored {
  userId: string;
  traderId: string;
  type: string;
  pair: string;
  trade_id: number;
}

/** All that belongs to the bots. */
export interface TradingRecords {
  traders: KeptService<StoredTrader>;
  pods: KeptService<Pod>;
  ledger: KeptService<LedgerTrade>;
  events: KeptService<KeptEvent>;
  webhooks: KeptService<Webhook>;
  bots: Bots;
}

interface QuietParams extends CollectionParams {
  quietly?: boolean;
}

/** For writes that no page has to hear of. */
export const QUIETLY: QuietParams = { quietly: true };

/** How often running bots look at the market; the figures of the others follow its prices. */
const LOOK = 30 * SECOND;
/**
 * How often the figures of running bots are announced; who asks gets those of the last look. An open page of a bot asks
 * for more a minute after the last news of any bot, and would never get to it if news came more often; so all bots
 * report at once, too.
 */
const REPORT = 75 * SECOND;
/** How long an announcement is good enough for whoever asks. */
const FRESH = 10 * SECOND;
/** How long an exit takes that a user has asked for. */
const FORCED = 3 * SECOND;
/** What bots did longer ago than this, while nobody looked, stands among their events, and is no news. */
const NEWS = 10 * 60 * SECOND;
/** How many of these an open page gets. */
const SHOWN = 30;
/** How many of its events are kept for each bot. */
const KEPT = 100;
/** How many bots one thread takes at a time. */
const TOGETHER = 100;
/** How far a bot that has been off goes on before somebody writes down what it has traded: candles, and ended trades. */
const STEP = { candles: 1500, trades: 500 };

/** A bot for which a candle has closed, as it was then. */
interface Due {
  pod: Pod;
  /** How far it goes on now, and how far there is to go. */
  to: number;
  end: number;
  setup: Setup;
  books: Books;
  stretch: Stretch;
}

/**
 * Lets running bots trade by their strategies. Once a candle has closed, the engine of the backtests goes on for each of
 * them from where it stands; until the next one closes, only stops and targets of what is open are looked after. So bots
 * and tests make the same trades, and no bot knows more than the candles that have closed.
 */
export class Trading {
  private readonly backend: Backend;
  private readonly records: TradingRecords;
  private readonly threads = new Threads();
  /** The accounts whose bots look at the market at this moment. */
  private readonly looking = new Set<string>();
  /** When the latest work for a bot begins. */
  private turn: Promise<unknown> = Promise.resolve();
  private readonly dailyReports: DailyReports;
  /** When each bot's figures were last announced. */
  private readonly reported = new Map<string, number>();

  constructor(backend: Backend, records: TradingRecords) {
    this.backend = backend;
    this.records = records;
    this.dailyReports = new DailyReports(backend);
  }

  /** Nobody waits until the bots have caught up: till then their figures say of when they are. */
  async open(): Promise<void> {
    await this.settle();
    for (const { _id } of this.backend.records('users').all()) this.records.bots.bookkeeping.makeRoom(_id);
    this.backend.clock.every(LOOK, () => this.look());
    this.backend.clock.every(REPORT, () => void this.forRunning(({ _id }) => this.report(_id)));
    this.backend.clock.after(0, () => this.look());
  }

  /** A server that was killed while it started or stopped a bot has done half of it: then the bot stands still. */
  private async settle(): Promise<void> {
    const { traders, pods } = this.records;
    for (const { _id } of [...pods.all()]) if (!traders.one(_id)?.running) await pods.remove(_id);
    for (const { _id } of traders.where({ running: true }))
      if (!pods.one(_id)) await traders.patch(_id, { running: false });
  }

  /** Brings the figures of a bot up to date, and announces them unless told not to. */
  async report(id: string, options: QuietParams = {}): Promise<void> {
    // Each write of a trader brings its figures along.
    if (!this.records.traders.one(id)) return;
    if (!options.quietly) this.reported.set(id, Date.now());
    await this.records.traders.patch(id, {}, options);
  }

  /** Pages ask for one report after the other; one announcement serves them all. */
  async reportIfOld(id: string): Promise<void> {
    if (Date.now() - (this.reported.get(id) ?? 0) > FRESH) await this.report(id);
  }

  async startPod(trader: StoredTrader): Promise<void> {
    if (this.records.pods.one(trader._id)) return;
    await this.records.pods.create(this.records.bots.podFor(trader));
    await tellState(this.backend, trader._id, 'running');
  }

  async stopPod({ _id }: StoredTrader): Promise<void> {
    if (!this.records.pods.one(_id)) return;
    this.beginAfresh(_id);
    await this.records.pods.remove(_id);
    await tellState(this.backend, _id, 'stopped');
  }

  /**
   * Lets a bot do what there was to do until now: before its owner changes something, which must not count for the time
   * before.
   */
  async catchUp(id: string): Promise<void> {
    const { traders } = this.records;
    const now = Date.now();
    const owner = traders.one(id)?.userId;
    if (owner) await this.goOn([id], owner, now);
    const trader = traders.one(id);
    if (trader) await this.endByPrices(trader, now);
  }

  /** What has been before doesn't count for the rules by which a bot trades from now on. */
  beginAfresh(id: string): void {
    const { pods, ledger, traders, bots } = this.records;
    const [pod, trader] = [pods.one(id), traders.one(id)];
    const strategy = trader && bots.followedBy(trader);
    if (!pod || !strategy) return;
    const now = Date.now();
    this.backend.store.together(() => {
      for (const trade of bots.bookkeeping.openTradesOf(id))
        ledger.put({
          _id: trade._id,
          max_rate: highestNow(trade, strategy, { since: pod.tradedUntil, now }),
        });
      pods.put({ _id: id, tradedUntil: now });
    });
  }

  /** Asks for the end of a trade, which comes a moment later. */
  async forceExit(trader: StoredTrader, tradeId: unknown): Promise<string> {
    const { bots, ledger } = this.records;
    const trade = bots.booksOf(trader).open.find((one) => String(one.trade_id) === String(tradeId));
    if (!trade) throw new errors.BadRequest('This trade is not open any more');
    if (!bots.canTrade(trader))
      throw new errors.Conflict('The exchange account refuses the connection: check its API keys');
    await ledger.patch(trade._id, { close_rate_requested: priceOf(trade.pair) });
    await this.report(trader._id);
    this.backend.clock.after(FORCED, () => {
      void this.guarded(async () => {
        // First: when a candle closed meanwhile, what the sale brings was still tied up.
        await this.catchUp(trader._id);
        if (bots.canTrade(trader)) await this.forceOut(trade._id);
        await this.report(trader._id);
      });
    });
    return `Created exit order for trade ${trade.trade_id}.`;
  }

  /** Ends what a bot has open, at the prices of the moment. */
  async endAll(trader: StoredTrader): Promise<void> {
    for (const { _id } of this.records.bots.booksOf(trader).open) await this.forceOut(_id);
  }

  private async forceOut(id: string, time = Date.now()): Promise<boolean> {
    return this.exit(id, (pair) => ({ time, rate: priceOf(pair, time), reason: 'force_exit' }));
  }

  /** Ends a trade, unless that has happened meanwhile. */
  private async exit(id: string, endOf: (pair: string) => TradeEnd): Promise<boolean> {
    const { ledger } = this.records;
    const open = ledger.one(id);
    if (!open?.is_open) return false;
    const end = closeTrade(open, endOf(open.pair));
    await this.announce((await ledger.patch(id, end)) as LedgerTrade);
    return true;
  }

  /** Takes one bot after the other, as its owner wants it by then; the failure of one holds up no other. */
  private async forRunning(work: (trader: StoredTrader) => Promise<void>, userId?: string): Promise<void> {
    const { traders, pods } = this.records;
    for (const { _id } of [...pods.all(userId)]) {
      const trader = pods.one(_id) && traders.one(_id);
      if (trader) await this.guarded(() => work(trader));
    }
  }

  /** What stopped bots hold goes on gaining and losing, and stands beside what the running ones have. */
  private async reportStopped(userId: string): Promise<void> {
    const { traders, pods } = this.records;
    // Also of those that have never run: in lists, a new one would fall below all others.
    for (const { _id } of [...traders.all(userId)])
      if (!pods.one(_id)) await this.guarded(() => this.report(_id, QUIETLY));
  }

  /** Each account for itself: one whose bots take long holds up those of nobody else. */
  private look(): void {
    this.comeBack();
    const owners = new Set([...this.records.traders.all()].map(({ userId }) => userId));
    for (const userId of owners) if (!this.looking.has(userId)) void this.lookFor(userId);
  }

  private async lookFor(userId: string): Promise<void> {
    const { pods } = this.records;
    this.looking.add(userId);
    const now = Date.now();
    const running = [...pods.all(userId)].map(({ _id }) => _id);
    // First: lists that begin with the newest change go on to begin with those that run, and where the server was off for
    // long, nobody finds figures of then until the others have caught up.
    await this.reportStopped(userId);
    const late = new Set<string>();
    await this.guarded(() => this.goOn(running, userId, now, late));
    await this.forRunning(async (trader) => {
      if (late.has(trader._id)) return;
      const changed = await this.endByPrices(trader, now);
      await this.report(trader._id, changed ? {} : QUIETLY);
    }, userId);
    if (late.size) return this.backend.clock.after(0, () => void this.lookFor(userId));
    // Once its day is over, also while the server was off, an account whose bots run hears of its results.
    await this.guarded(() => this.dailyReports.endDay(userId, [...pods.all(userId)].length > 0));
    await this.guarded(() => this.forgetEvents(userId));
    this.looking.delete(userId);
    // From now on the account's figures are those of this moment, however long the server was off.
    if (!this.backend.clock.isStopped) this.backend.app.emit('botsLooked', userId);
  }

  /**
   * While a clock is ahead, it dates into the future until when bots have traded. But it may be this moment that is wrong:
   * once the clock is right again, no bot trades anew what it has traded before.
   */
  private comeBack(): void {
    const { pods } = this.records;
    const now = Date.now();
    for (const { _id, tradedUntil, tradedBefore = 0 } of [...pods.all()]) {
      const latest = Math.max(tradedUntil, tradedBefore);
      if (tradedUntil > now) pods.put({ _id, tradedUntil: now, tradedBefore: latest });
      else if (tradedBefore && latest <= now) pods.put({ _id, tradedUntil: latest, tradedBefore: undefined });
    }
  }

  /**
   * While a clock is ahead, books begin in the future, too. What a bot buys before would not stand in them, and it would buy
   * it again and again.
   */
  private withBooks(trader: StoredTrader, { from, end }: { from: number; end: number }): StoredTrader {
    const { _id, since = 0, begun = {} } = trader;
    if (Math.max(since, ...Object.values(begun)) <= end) return trader;
    const past = Object.entries(begun).map(([game, time]) => [game, Math.min(time, from)]);
    return this.records.traders.put({
      _id,
      since: Math.min(since, from),
      begun: Object.fromEntries(past),
    });
  }

  private async forgetEvents(userId: string): Promise<void> {
    const { events } = this.records;
    const ofEach = Map.groupBy(events.all(userId), ({ traderId }) => traderId).values();
    const old = [...ofEach].flatMap((own) => own.slice(0, -KEPT).map(({ _id }) => _id));
    if (old.length) await events.remove(null, { ...QUIETLY, query: { _id: { $in: old } }, scope: userId });
  }

  /**
   * Lets the engine trade for the bots of an account for which a candle has closed since it last did, up to that time. Who has
   * weeks to make up for keeps the others waiting no longer than they always do, where it can be noted as `late`.
   */
  private async goOn(
    ids: readonly string[],
    userId: string,
    time: number,
    late?: Set<string>,
  ): Promise<void> {
    const { pods, ledger, bots } = this.records;
    const enough = performance.now() + LOOK / this.backend.settings.speed;
    const isWanted = () => !this.backend.clock.isStopped;
    /** Or somebody has changed it meanwhile, and the engine has to do this stretch anew. */
    const goesFurther = ({ pod, end, books }: Due) => {
      const now = pods.one(pod._id);
      const isOther = now !== pod || books.open.some((trade) => ledger.one(trade._id) !== trade);
      return isOther && (now?.tradedUntil ?? end) < end;
    };
    for (let left = ids; left.length && isWanted();) {
      const due: Due[] = [];
      for (const id of left.slice(0, TOGETHER))
        await this.guarded(async () => void due.push(...this.dueOf(id, time)));
      left = left.slice(TOGETHER);
      if (!due.length) continue;
      const stretches = due.map(({ stretch }) => stretch);
      const answers = await this.threads.run(userId, () => computeAllApart(stretches, isWanted, SLICE));
      for (const [index, answer] of answers.entries())
        if (isWanted()) await this.guarded(() => this.keep(due[index], answer));
      await this.guarded(async () => bots.bookkeeping.makeRoom(userId));
      await this.guarded(() => this.forgetEvents(userId));
      const [waiting, further] = [
        due.slice(answers.length),
        due.slice(0, answers.length).filter(goesFurther),
      ];
      const isLate = late && performance.now() > enough;
      if (isLate) for (const { pod } of further) late.add(pod._id);
      left = [...waiting, ...(isLate ? [] : further)].map(({ pod }) => pod._id).concat(left);
    }
  }

  private dueOf(id: string, time: number): Due[] {
    const { traders, pods, bots } = this.records;
    const [pod, trader] = [pods.one(id), traders.one(id)];
    const strategy = trader && bots.followedBy(trader);
    if (!pod || !strategy) return [];
    const from = pod.tradedUntil;
    const isRefused = !bots.canTrade(trader);
    // Prices that have passed meanwhile end nothing afterwards.
    const end = isRefused ? Date.now() : lastClose(strategy, time);
    if (end <= from) return [];
    if (!isRefused) {
      const books = bots.booksOf(this.withBooks(trader, { from, end }));
      const setup = bots.setupOf(trader, books);
      const trades = [...books.open, ...stillCounting(strategy, books.closed, from)];
      const to = Math.min(end, lastClose(strategy, from) + STEP.candles * TIMEFRAMES[strategy.interval]);
      const stretch = stretchOf(setup, trades, { from, to }, books.sums);
      stretch.standing.enough = STEP.trades;
      if (stretch.pairs.length) return [{ pod, to, end, setup, books, stretch }];
    }
    pods.put({ _id: id, tradedUntil: end });
    return [];
  }

  /** Writes down what a bot has traded, together with until when: none of it is lost, and none is traded again. */
  private async keep({ pod, to, setup, books }: Due, answer: Answer<GoneOn>): Promise<void> {
    if ('reason' in answer) throw new Error(answer.reason);
    const { _id: id, tradedUntil: since } = pod;
    const { traders, pods, ledger, events } = this.records;
    const trader = traders.one(id);
    // What somebody has changed meanwhile counts, and the next look does this anew.
    const isUnchanged = pods.one(id) === pod && books.open.every((trade) => ledger.one(trade._id) === trade);
    if (!trader || !isUnchanged) return;
    const [outcome] = answer.results;
    const { traded, told, moments } = this.backend.store.together(() => {
      pods.put({ _id: id, tradedUntil: outcome.until ?? to, brokenRules: outcome.brokenRules });
      const traded = writtenOf(outcome, setup, books.open, books.sums.number)
        .map((trade) => ledger.put({ _id: newId(trade.open_timestamp), ...trade }))
        .filter((trade) => !trade.is_open || trade.open_timestamp > since);
      const moments = momentsOf(traded, since).slice(-KEPT);
      return { traded, moments, told: pastEvents(trader, moments).map((event) => events.put(event)) };
    });
    if (!traded.length) return;
    for (const trade of traded.slice(-SHOWN))
      this.backend.announce('trades', trade, trade.open_timestamp > since ? 'created' : 'patched');
    for (const event of told.slice(-SHOWN)) this.backend.announce('traders/pods/events', event, 'created');
    await this.report(id); // first: whoever hears of a trade may ask at once what the bot has earned
    for (const [trade, time] of moments)
      if (Date.now() - Date.parse(time) < NEWS) await this.guarded(() => this.tell(trader, trade));
  }

  /**
   * Ends what has come to its stop or target while a candle is forming. The engine has gone on until `time`; if a candle
   * has closed since, it must find there what was still open.
   */
  private async endByPrices(trader: StoredTrader, time: number): Promise<boolean> {
    const { pods, bots } = this.records;
    const pod = pods.one(trader._id);
    const strategy = bots.followedBy(trader);
    // Where the server ends while bots catch up, what has passed since is still for the engine to trade.
    const isEnding = this.backend.clock.isStopped;
    if (isEnding || !pod || !strategy || !bots.canTrade(trader)) return false;
    let changed = false;
    const now = Math.max(time, pod.tradedUntil);
    for (const trade of bots.booksOf(trader).open) {
      const exit = exitNow(trade, strategy, { since: pod.tradedUntil, now });
      // Somebody has asked for the end of it, and the server has ended before.
      if (!exit && trade.close_rate_requested) changed = (await this.forceOut(trade._id, now)) || changed;
      if (exit) changed = (await this.exit(trade._id, () => ({ time: now, ...exit }))) || changed;
    }
    return changed;
  }

  private async announce(trade: LedgerTrade): Promise<void> {
    const trader = this.records.traders.one(trade.traderId);
    if (!trader) return; // deleted meanwhile
    await this.records.events.create(tradeEvent(trader, trade));
    await this.tell(trader, trade);
  }

  /** Wakes open pages, and sends the user a message. */
  private async tell(trader: StoredTrader, trade: LedgerTrade): Promise<void> {
    const { userId, traderId, trade_id, pair } = trade;
    const { webhooks, bots } = this.records;
    // They only wake the pages that are open, so former ones have done their work.
    await webhooks.remove(null, { ...QUIETLY, query: { traderId }, scope: userId });
    const type = tradeEvent(trader, trade).event;
    await webhooks.create({ userId, traderId, type, pair, trade_id });
    this.backend.app.emit('traded', trade);
    const locks = trade.is_open ? [] : bots.guardOf(trader).locks;
    // Several trades may have ended with the same candle.
    const lock = locks.find(
      (one) => one.from === trade.close_timestamp && concerns(one, pair) && isWarning(one),
    );
    await tellTrade(this.backend, trader, trade, lock);
  }

  /**
   * Nobody waits for what bots do by themselves, so a failure is written down here. Between the work for two of them,
   * the server answers whoever has called meanwhile.
   */
  private async guarded(work: () => Promise<void>): Promise<void> {
    try {
      await (this.turn = this.turn.then(() => nextTurn()));
      await work();
    } catch (error) {
      this.backend.settings.log(`bots: ${(error as Error).stack ?? String(error)}`);
    }
  }
}
