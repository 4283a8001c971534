import errors from '@feathersjs/errors';
import { HOUR, SECOND } from '../../src/records/time.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import type { CollectionParams, Stored } from '../core/collection.ts';
import { Random } from '../core/random.ts';
import { isWarning } from '../world/engine/protections.ts';
import { priceOf } from '../world/market.ts';
import type { Bots, Pod, StoredTrader } from './bots.ts';
import { nextStake } from '../world/engine/stakes.ts';
import { choosePair, endBetween, happens } from './bots/decisions.ts';
import { entriesPerHour, freeBalance, tradeThrough } from './bots/desk.ts';
import { closeTrade, openTrade, positionOf, type LedgerTrade } from './bots/ledger.ts';
import { DailyReports } from './daily-report.ts';
import { pastEvents, tellState, tellTrade, tradeEvent, type KeptEvent } from './events.ts';

export interface Webhook extends Stored {
  userId: string;
  traderId: string;
  type: string;
  pair: string;
  trade_id: number;
}

export interface Floor {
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
/** A pause that is worth catching up on. */
const PAUSE = 10 * 60 * SECOND;

/** Lets running bots trade, as time goes by. */
export class TradingFloor {
  private readonly backend: Backend;
  private readonly floor: Floor;
  private readonly random = new Random(Date.now());
  private looking = false;
  private looked = Date.now();
  private readonly dailyReports: DailyReports;
  /** When each bot's figures were last announced. */
  private readonly reported = new Map<string, number>();

  constructor(backend: Backend, floor: Floor) {
    this.backend = backend;
    this.floor = floor;
    this.dailyReports = new DailyReports(backend);
  }

  async open(): Promise<void> {
    await this.settle();
    await this.forRunning((trader) => this.catchUp(trader));
    await this.reportStopped();
    await this.endDays();
    this.backend.clock.every(LOOK, () => void this.guarded(() => this.look()));
    this.backend.clock.every(REPORT, () => void this.forRunning(({ _id }) => this.report(_id)));
  }

  /** A server that was killed while it started or stopped a bot has done half of it: then the bot stands still. */
  private async settle(): Promise<void> {
    const { traders, pods } = this.floor;
    for (const { _id } of [...pods.all()]) if (!traders.one(_id)?.running) await pods.remove(_id);
    for (const { _id } of traders.where({ running: true }))
      if (!pods.one(_id)) await traders.patch(_id, { running: false });
  }

  /** Brings the figures of a bot up to date, and announces them unless told not to. */
  async report(id: string, options: QuietParams = {}): Promise<void> {
    // Each write of a trader brings its figures along.
    if (!this.floor.traders.one(id)) return;
    if (!options.quietly) this.reported.set(id, Date.now());
    await this.floor.traders.patch(id, {}, options);
  }

  /** Pages ask for one report after the other; one announcement serves them all. */
  async reportIfOld(id: string): Promise<void> {
    if (Date.now() - (this.reported.get(id) ?? 0) > FRESH) await this.report(id);
  }

  async startPod(trader: StoredTrader): Promise<void> {
    if (this.floor.pods.one(trader._id)) return;
    await this.floor.pods.create(this.floor.bots.podFor(trader));
    await tellState(this.backend, trader._id, 'running');
  }

  async stopPod({ _id }: StoredTrader): Promise<void> {
    if (!this.floor.pods.one(_id)) return;
    await this.floor.pods.remove(_id);
    await tellState(this.backend, _id, 'stopped');
  }

  /** Asks for the end of a trade, which comes a moment later. */
  async forceExit(trader: StoredTrader, tradeId: unknown): Promise<string> {
    const trade = this.floor.bots
      .booksOf(trader)
      .trades.find((one) => one.is_open && String(one.trade_id) === String(tradeId));
    if (!trade) throw new errors.BadRequest('This trade is not open any more');
    if (!this.floor.bots.canTrade(trader))
      throw new errors.Conflict('The exchange account refuses the connection: check its API keys');
    await this.floor.ledger.patch(trade._id, { close_rate_requested: priceOf(trade.pair) });
    await this.report(trader._id);
    this.backend.clock.after(FORCED, () => {
      void this.guarded(async () => {
        if (this.floor.bots.canTrade(trader)) await this.exit(trade._id, 'force_exit');
        await this.report(trader._id);
      });
    });
    return `Created exit order for trade ${trade.trade_id}.`;
  }

  /** Ends what a bot has open, at the prices of the moment. */
  async endAll(trader: StoredTrader): Promise<void> {
    for (const { _id, is_open } of this.floor.bots.booksOf(trader).trades) {
      if (is_open) await this.exit(_id, 'force_exit');
    }
  }

  /** Takes one bot after the other, as its owner wants it by then; the failure of one holds up no other. */
  private async forRunning(work: (trader: StoredTrader) => Promise<void>): Promise<void> {
    const { traders, pods } = this.floor;
    for (const { _id } of [...pods.all()]) {
      const trader = pods.one(_id) && traders.one(_id);
      if (trader) await this.guarded(() => work(trader));
    }
  }

  /** What stopped bots hold goes on gaining and losing, and stands beside what the running ones have. */
  private async reportStopped(): Promise<void> {
    const { traders, pods } = this.floor;
    // Also of those that have never run: in lists, a new one would fall below all others.
    for (const { _id } of [...traders.all()])
      if (!pods.one(_id)) await this.guarded(() => this.report(_id, QUIETLY));
  }

  private async look(): Promise<void> {
    if (this.looking) return;
    this.looking = true;
    // Prices move with the time of day, however fast the clock runs, and so do the trades.
    const [from, to] = [this.looked, Date.now()];
    this.looked = to;
    try {
      // First: lists that begin with the newest change go on to begin with those that run.
      await this.reportStopped();
      // The machine may have slept.
      const slept = to - from > PAUSE;
      await this.forRunning((trader) => (slept ? this.catchUp(trader) : this.trade(trader, from)));
      await this.endDays();
    } finally {
      this.looking = false;
    }
  }

  /** Lets a bot do what there is to do since somebody last looked. */
  private async trade(trader: StoredTrader, from: number): Promise<void> {
    const { bots, ledger } = this.floor;
    if (!bots.canTrade(trader)) return this.report(trader._id, QUIETLY);
    const { random } = this;
    const books = bots.booksOf(trader);
    const desk = bots.deskOf(trader, books);
    const time = Date.now();
    const open = books.trades.filter((trade) => trade.is_open);
    let changed = false;

    for (const trade of open) {
      const position = positionOf(trade, time);
      const end = trade.close_rate_requested
        ? { time, reason: 'force_exit' }
        : endBetween(trade.pair, position, desk.strategy, { from, to: time });
      if (end) changed = (await this.exit(trade._id, end.reason, end.time)) || changed;
      else if (position.highest !== trade.max_rate)
        await ledger.patch(trade._id, { max_rate: position.highest }, QUIETLY);
    }

    const slots = desk.buys && open.length < desk.mostOpen;
    // Whoever has just made a bot looks whether it does anything: it begins at once, with the pair that leads its list.
    const isNew = !books.trades.length;
    if (slots && (isNew || happens(entriesPerHour(0), (time - from) / HOUR, random))) {
      const taken = new Set(open.map(({ pair }) => pair));
      const guard = bots.guardOf(trader); // which knows also of those that have just ended
      const free = desk.pairs.filter((pair) => !taken.has(pair) && !guard.isLocked(pair, time));
      const pair = isNew ? free[0] : choosePair(free, desk.strategy, { time, random });
      const stake = nextStake(desk, freeBalance(books.capital, books.trades));
      if (pair && stake) {
        const trade_id = 1 + Math.max(0, ...books.trades.map((trade) => trade.trade_id));
        const trade = await ledger.create(
          openTrade({ ...desk.origin, trade_id }, { pair, stake, fee: desk.fee, time: Date.now() }),
        );
        await this.announce(trade);
        changed = true;
      }
    }
    await this.report(trader._id, changed ? {} : QUIETLY);
  }

  /** Ends a trade, unless that has happened meanwhile. */
  private async exit(id: string, reason: string, time = Date.now()): Promise<boolean> {
    const { ledger } = this.floor;
    const open = ledger.one(id);
    if (!open?.is_open) return false;
    const end = closeTrade(open, time, reason);
    const trade = (await ledger.patch(id, { ...end, close_rate_requested: undefined })) as LedgerTrade;
    await this.announce(trade);
    return true;
  }

  private async announce(trade: LedgerTrade): Promise<void> {
    const { userId, traderId, trade_id, pair } = trade;
    const trader = this.floor.traders.one(traderId);
    if (!trader) return; // deleted meanwhile
    const event = await this.floor.events.create(tradeEvent(trader, trade));
    // They only wake the pages that are open, so former ones have done their work.
    await this.floor.webhooks.remove(null, { ...QUIETLY, query: { traderId }, scope: userId });
    await this.floor.webhooks.create({ userId, traderId, type: event.event, pair, trade_id });
    const locks = trade.is_open ? [] : this.floor.bots.guardOf(trader).locks;
    const lock = locks.find((one) => one.from === trade.close_timestamp && isWarning(one));
    await tellTrade(this.backend, trader, trade, lock);
  }

  /** What a bot did while nobody looked. */
  private async catchUp(trader: StoredTrader): Promise<void> {
    const { bots, ledger, events } = this.floor;
    const [from, to] = [Date.parse(trader.trades?.last ?? ''), Date.now()];
    if (!(to - from > PAUSE)) return;
    if (!bots.canTrade(trader)) return this.report(trader._id);
    const { trades } = bots.booksOf(trader);
    const desk = bots.deskOf(trader);
    const random = new Random(`${trader._id} ${from}`);
    const traded: LedgerTrade[] = [];
    for (const { _id, ...trade } of tradeThrough(desk, trades, { from, to, random })) {
      const written = (await (_id ? ledger.patch(_id, trade) : ledger.create(trade))) as LedgerTrade;
      if ((trade.close_timestamp ?? trade.open_timestamp) > from) traded.push(written);
    }
    for (const event of pastEvents(trader, traded, from)) await events.create(event, QUIETLY);
    await this.report(trader._id);
  }

  /** Once its day is over, also while the server was off, an account whose bots run hears of its results. */
  private async endDays(): Promise<void> {
    const trading = new Set([...this.floor.pods.all()].map(({ userId }) => userId));
    for (const userId of new Set([...this.floor.traders.all()].map((trader) => trader.userId)))
      await this.guarded(() => this.dailyReports.endDay(userId, trading.has(userId)));
  }

  /** Nobody waits for what bots do by themselves, so a failure is written down here. */
  private async guarded(work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (error) {
      this.backend.settings.log(`bots: ${(error as Error).stack ?? String(error)}`);
    }
  }
}
