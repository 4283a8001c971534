import type { Backend } from '../core/backend.ts';
import { holdingsNow } from '../exchanges/exchanges.ts';
import { sumOf } from '../world/engine/report.ts';
import { limitOf, USUAL_FEE } from '../world/engine/stakes.ts';
import type { Bots, Funds, StoredTrader } from './bots/bots.ts';
import { exact } from './bots/ledger.ts';
import { freeIn, neededFor, tiedUpIn } from './bots/report.ts';
import { settingsOf } from './bots/settings.ts';

/** Shares what lies at an exchange account among the bots that trade there, so that none of it stands in two books. */
export class RealMoney {
  private readonly backend: Backend;
  private readonly bots: Bots;

  constructor(backend: Backend, bots: Bots) {
    this.backend = backend;
    this.bots = bots;
  }

  /** The other bots at the same exchange account. */
  private neighboursOf({ _id, userId, exchangeId }: StoredTrader): StoredTrader[] {
    const own = [...this.backend.records('traders').all(userId)];
    return own.filter((other) => other._id !== _id && other.exchangeId === exchangeId);
  }

  /** What there is of a bot's stake currency at its exchange account, beside what is in trades. */
  private heldFor(trader: StoredTrader): number {
    const account = this.bots.accountOf(trader);
    const market = this.bots.marketOf(trader);
    if (!account || !market) return 0;
    const currency = settingsOf(trader).stake_currency;
    const held = holdingsNow(this.backend, account, market)[currency] ?? 0;
    const own = { exchangeId: account._id, is_open: true, dry_run: false, base_currency: currency };
    return held - sumOf(this.backend.records('trades').where(own, trader.userId), ({ amount }) => amount);
  }

  /** What a bot may still want to trade with, beside what its open trades hold: nothing while it stands still. */
  private claimOf(trader: StoredTrader, currency: string): number {
    const { dry_run, stake_currency } = settingsOf(trader);
    if (dry_run || stake_currency !== currency || !trader.running) return 0;
    const { free, tied } = this.moneyOf(trader, currency);
    return Math.max(0, Math.min(free, usableBy(trader) - tied));
  }

  /** The real money of a bot, also while it trades with simulated money or another currency. */
  private moneyOf(trader: StoredTrader, stake_currency: string): { free: number; tied: number } {
    const books = this.bots.booksOf({ ...trader, dry_run: false, stake_currency });
    return { free: exact(freeIn(books)), tied: tiedUpIn(books) };
  }

  /** What a bot's funds are once it has so much real money in a currency, trades included. */
  private fundsWith(total: number, trader: StoredTrader, stake_currency: string): Funds {
    const books = this.bots.booksOf({ ...trader, dry_run: false, stake_currency });
    const { open, sums, capital } = books;
    const earned = sums.profit;
    // What has been earned with it is measured against it for good, also once some of it has gone.
    const known = open.length + sums.count ? capital : 0;
    const given = exact(Math.max(total - earned, neededFor(books), known));
    return { ...trader.funds?.[stake_currency], given, gone: exact(given + earned - total) };
  }

  /**
   * The real money with which a bot begins or goes on: what it has, or all that its settings let it use where that is
   * more; but what is added makes it no more than its share of the balance, and others keep what they claim. Nothing where
   * there is no money.
   */
  fundsFor(trader: StoredTrader): Pick<StoredTrader, 'funds'> | undefined {
    const { stake_currency: currency, tradable_balance_ratio: ratio } = settingsOf(trader);
    const { free, tied } = this.moneyOf(trader, currency);
    const others = this.neighboursOf(trader);
    const held = this.heldFor(trader);
    const balance = sumOf(others, (other) => this.moneyOf(other, currency).tied) + tied + held;
    const left = tied + held - sumOf(others, (other) => this.claimOf(other, currency));
    const has = free + tied;
    const share = (ratio / 100) * balance;
    // What it has earned with its share is its own, unless its user has lowered the ratio since, or it is there no more.
    const former = trader.funds?.[currency]?.ratio ?? 100;
    const most = ratio >= former && exact(has) <= exact(left) ? Math.max(has, share) : share;
    const total = Math.max(tied, Math.min(Math.max(has, usableBy(trader)), most, left));
    if (!(exact(total) > 0)) return undefined;
    // What is still in trades beyond a lowered ratio goes with a later start.
    const funds = { ...this.fundsWith(total, trader, currency), ratio: total > most ? former : ratio };
    return { funds: { ...trader.funds, [currency]: funds } };
  }

  /** Once a bot trades with money that others have had without claiming it, it is no longer in their books. */
  overtakenBy(trader: StoredTrader): Required<Pick<StoredTrader, '_id' | 'funds'>>[] {
    const { stake_currency: currency, dry_run } = settingsOf(trader);
    if (dry_run) return [];
    const others = this.neighboursOf(trader);
    const counted = sumOf([trader, ...others], (bot) => this.moneyOf(bot, currency).free);
    let twice = counted - this.heldFor(trader);
    return others.flatMap((other) => {
      const { free, tied } = this.moneyOf(other, currency);
      const lost = exact(Math.min(twice, free - this.claimOf(other, currency)));
      if (!(lost > 0)) return [];
      twice -= lost;
      const funds = { ...other.funds, [currency]: this.fundsWith(free + tied - lost, other, currency) };
      return { _id: other._id, funds };
    });
  }

  /** A bot with empty books: its real money is what has become of it, in each currency. */
  anew(trader: StoredTrader): Partial<StoredTrader> {
    const givenIn = (currency: string) => this.moneyOf(trader, currency).free;
    const funds = forEach(trader.funds, (currency, own) => ({ ...own, given: givenIn(currency), gone: 0 }));
    return { ...(trader.since && { since: Date.now() }), funds };
  }

  /** A bot that turns to another exchange account leaves its real money where it is. */
  withoutFunds(trader: StoredTrader): Pick<StoredTrader, 'funds'> {
    return { funds: forEach(trader.funds, (currency) => this.fundsWith(0, trader, currency)) };
  }
}

/** All that a bot can have in trades at once by its settings, fees included; Infinity where nothing limits it. */
function usableBy(trader: StoredTrader): number {
  const { stake_amount, max_open_trades } = settingsOf(trader);
  const trades = limitOf(max_open_trades);
  return trades && trades * (Number(stake_amount) || Infinity) * (1 + USUAL_FEE);
}

function forEach(funds: StoredTrader['funds'] = {}, change: (currency: string, own: Funds) => Funds) {
  return Object.fromEntries(
    Object.entries(funds).map(([currency, own]) => [currency, change(currency, own)]),
  );
}
