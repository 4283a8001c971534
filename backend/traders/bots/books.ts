import { balanceAfter, type BalanceCourse } from '../../../src/records/least-balance.ts';
import type { Backend } from '../../core/backend.ts';
import { Collection, type Stored } from '../../core/collection.ts';
import type { StoredTrader } from './bots.ts';
import { moveOf, type LedgerTrade } from './ledger.ts';
import { addTo, noSums, type Sums } from './sums.ts';

/** What a bot trades with: simulated and real money have books of their own, and so has each currency. */
export type Game = Pick<LedgerTrade, 'dry_run' | 'stake_currency'>;

export function gameOf({ dry_run, stake_currency }: Game): string {
  return `${dry_run ? 'simulated' : 'real'} ${stake_currency}`;
}

/** What a bot has traded in one game since its books began. */
export interface Book {
  began: number;
  /** In the order of opening. */
  open: LedgerTrade[];
  /** In the order of closing; of simulated ones the newest. */
  closed: LedgerTrade[];
  /** What all have brought that have closed, also those that are kept no more. */
  sums: Sums;
  /** How its balance went until the last one closed that is kept no more. */
  course?: BalanceCourse | undefined;
}

/** What is left of trades that are kept no more. */
type Earlier = Stored & Required<Pick<Book, 'began' | 'sums' | 'course'>>;

/** How many simulated trades of an account are kept, and how many more there may be before the oldest of them go. */
const MOST_PLAYED = 10_000;
const MORE = 500;
/** How many there are of all accounts together. Each takes a kilobyte of memory. */
const MOST_OF_ALL = 400_000;

/**
 * The books of all bots. Their sums follow each trade as it ends, so that nobody has to go through all that were ever made.
 * Those with real money are kept for ever, simulated ones as long as there is room.
 */
export class Bookkeeping {
  private readonly backend: Backend;
  private readonly ledger: Collection<LedgerTrade>;
  private readonly earlier: Collection<Earlier>;
  private readonly closed = new Map<string, Omit<Book, 'open'>>();
  /** By their bots. */
  private readonly open = new Map<string, Map<string, LedgerTrade>>();
  /** How many simulated trades each account has closed that are kept, and all of them together. */
  private readonly played = new Map<string, number>();
  private playedByAll = 0;
  private readonly mostOfAll: number;

  constructor(backend: Backend, ledger: Collection<LedgerTrade>, mostOfAll = MOST_OF_ALL) {
    this.backend = backend;
    this.mostOfAll = mostOfAll;
    this.ledger = ledger;
    this.earlier = new Collection('traders/sums', backend.store, {});
    for (const trade of ledger.all()) this.note(undefined, trade);
    ledger.follow((before, after) => this.note(before, after));
  }

  bookOf(trader: StoredTrader, game: Game): Book {
    const { _id, since = 0, begun = {} } = trader;
    const began = Math.max(since, begun[gameOf(game)] ?? 0);
    const name = nameOf(_id, game);
    let book = this.closed.get(name);
    // Whoever asks may have in mind that the bot begins anew.
    if (book?.began !== began) this.closed.set(name, (book = this.made(trader, game, began)));
    const open = this.openTradesOf(_id).filter((trade) => isIn(trade, game, began));
    return { ...book, open: open.sort((a, b) => a.open_timestamp - b.open_timestamp) };
  }

  /** In whichever game. */
  openTradesOf(traderId: string): LedgerTrade[] {
    return [...(this.open.get(traderId)?.values() ?? [])];
  }

  /** Lets the oldest simulated trades go once an account has too many, or all together: then whoever has the most loses half. */
  makeRoom(userId: string): void {
    if ((this.played.get(userId) ?? 0) >= MOST_PLAYED + MORE) this.keepNewest(userId, MOST_PLAYED);
    if (this.playedByAll <= this.mostOfAll) return;
    const [busiest, count] = [...this.played].reduce((one, other) => (other[1] > one[1] ? other : one));
    this.keepNewest(busiest, Math.floor(count / 2));
  }

  /**
   * Bots that have more than others lose theirs first: what one trades in a month doesn't make room for what another one does
   * in an hour.
   */
  private keepNewest(userId: string, most: number): void {
    const played = [...this.ledger.all(userId)].filter((trade) => isPlayed(trade)).sort(byEnd);
    const ofEach = [...Map.groupBy(played, (trade) => nameOf(trade.traderId, trade)).values()];
    let room = most;
    this.backend.store.together(() => {
      for (const [index, trades] of ofEach.sort((a, b) => a.length - b.length).entries()) {
        const kept = Math.min(trades.length, Math.floor(room / (ofEach.length - index)));
        room -= kept;
        if (kept < trades.length) this.forget(userId, trades.slice(0, trades.length - kept));
      }
    });
  }

  /** Of a bot that is deleted. */
  remove({ _id, userId }: StoredTrader): void {
    for (const one of [...this.earlier.all(userId)]) if (one._id.startsWith(_id)) this.earlier.drop(one._id);
    for (const name of this.closed.keys()) if (name.startsWith(_id)) this.closed.delete(name);
  }

  /** Trades of one book, the oldest first: what they have brought stays. */
  private forget(userId: string, trades: LedgerTrade[]): void {
    const [game, until] = [trades[0]!, trades.at(-1)!.close_timestamp!];
    const trader = this.backend.records('traders').one(game.traderId);
    if (trader) {
      const { began, open, closed, course } = this.bookOf(trader, game);
      const sums = this.sumsWith(
        trades.filter((trade) => isIn(trade, game, began)),
        this.earlierOf(trader, game, began),
      );
      const moves = [...closed, ...open].map(moveOf);
      const _id = nameOf(trader._id, game);
      this.earlier.put({ _id, userId, began, sums, course: balanceAfter(moves, until, course) });
    }
    for (const { _id } of trades) this.ledger.drop(_id);
    // From then on, the account's simulated trades are all there.
    const since = Math.max(until, wholeSince(this.backend, userId));
    this.backend.records('users').put({ _id: userId, simulatedSince: new Date(since).toISOString() });
  }

  private made(trader: StoredTrader, game: Game, began: number): Omit<Book, 'open'> {
    const { _id, userId } = trader;
    const closed: LedgerTrade[] = [];
    for (const trade of this.ledger.all(userId))
      if (trade.traderId === _id && !trade.is_open && isIn(trade, game, began)) closed.push(trade);
    const earlier = this.earlierOf(trader, game, began);
    return { began, closed, sums: this.sumsWith(closed.sort(byEnd), earlier), course: earlier?.course };
  }

  private sumsWith(closed: readonly LedgerTrade[], earlier: Earlier | undefined): Sums {
    const sums = { ...noSums(), ...structuredClone(earlier?.sums) };
    for (const trade of closed) addTo(sums, trade);
    return sums;
  }

  private earlierOf({ _id }: StoredTrader, game: Game, began: number): Earlier | undefined {
    const earlier = this.earlier.one(nameOf(_id, game));
    return earlier && earlier.began >= began ? earlier : undefined;
  }

  private note(before: LedgerTrade | undefined, after: LedgerTrade | undefined): void {
    const { _id, traderId, userId } = (after ?? before)!;
    const open = this.open.get(traderId) ?? new Map<string, LedgerTrade>();
    if (after?.is_open) this.open.set(traderId, open.set(_id, after));
    else open.delete(_id);
    const played = Number(isPlayed(after)) - Number(isPlayed(before));
    this.played.set(userId, (this.played.get(userId) ?? 0) + played);
    this.playedByAll += played;

    const isNew = !before || before.is_open;
    if (isNew && (!after || after.is_open)) return;
    const name = nameOf(traderId, (after ?? before)!);
    const book = this.closed.get(name);
    if (!book) return;
    const last = book.closed.at(-1);
    if (!isNew || !after || (last && byEnd(last, after) > 0)) this.closed.delete(name);
    else if (after.open_timestamp >= book.began) {
      book.closed.push(after);
      addTo(book.sums, after);
    }
  }
}

/** Since when all simulated trades of an account are there; 0 where none had to go. */
export function wholeSince(backend: Backend, userId: string): number {
  return Date.parse(String(backend.records('users').one(userId)?.['simulatedSince'])) || 0;
}

function nameOf(traderId: string, game: Game): string {
  return `${traderId} ${gameOf(game)}`;
}

function isIn(trade: LedgerTrade, game: Game, began: number): boolean {
  const { dry_run, stake_currency, open_timestamp } = trade;
  return dry_run === game.dry_run && stake_currency === game.stake_currency && open_timestamp >= began;
}

/** Whether it was made with simulated money, and has ended. */
function isPlayed(trade: LedgerTrade | undefined): boolean {
  return !!trade?.dry_run && !trade.is_open;
}

function byEnd(one: LedgerTrade, other: LedgerTrade): number {
  return one.close_timestamp! - other.close_timestamp!;
}
