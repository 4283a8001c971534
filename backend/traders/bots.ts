import type { Market } from '../../src/records/exchange.ts';
import { blankValues, type Strategy } from '../../src/records/strategy.ts';
import type { Trader, TraderWarning } from '../../src/records/trader.ts';
import { zoneOfAccount } from '../accounts/accounts.ts';
import type { Backend } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { Random } from '../core/random.ts';
import { holdingsNow, marketOf, type StoredExchange } from '../exchanges/exchanges.ts';
import type { Guard } from '../world/engine/protections.ts';
import { hasRules } from '../world/engine/rules.ts';
import { evenShare, limitOf, nextStake, USUAL_FEE } from '../world/engine/stakes.ts';
import { freeBalance, type Desk } from './bots/desk.ts';
import { closedReport, exact, openReport, strategyToken, type LedgerTrade } from './bots/ledger.ts';
import { guardOf, locksAt } from './bots/locks.ts';
import { blacklistOf, pairsFor } from './bots/pairs.ts';
import { dailyOf, pairResults, profitOf, standingAt, valuerOf, walletOf, type Books } from './bots/report.ts';
import { settingsOf } from './bots/settings.ts';
import { strategyResults, type StrategyResult } from './strategy-results.ts';
import { problemsOf, withProblems } from './warnings.ts';

export interface StoredTrader extends Trader {
  userId: string;
  /** When its present books began: at the first start, or when they were last emptied. */
  since?: number;
  /** What it began with at the exchange, when it trades real money. */
  capital?: { currency: string; amount: number };
  /** Its real money has stayed at the account that it had before. */
  moved?: boolean | undefined;
  /** What it had begun with in the currencies that it has traded before. */
  earlier?: Record<string, number>;
  /** What each strategy has earned with it, also those that it follows no more. */
  results?: StrategyResult[];
}

/** The server in which a bot runs, with the bot's own id; there is none while the bot stands still. */
export interface Pod extends Stored {
  userId: string;
  host: string;
  pod: { State: { Running: boolean; Status: string } };
  /** Open trades are looked after, but no new ones begin. */
  paused?: boolean;
  /** As it was when the bot started, which is what it trades by. */
  strategy?: Strategy;
}

/** As many closed trades as the engine gives at once. */
const MOST_TRADES = 500;
const DAYS = 7;
/** Of a bot whose strategy is gone. */
const NO_STRATEGY = { _id: '', ...blankValues() };

/** What is known of a bot, put together from its record, its account, its strategy and its trades. */
export class Bots {
  private readonly backend: Backend;
  private readonly ledger: Collection<LedgerTrade>;
  private readonly pods: Collection<Pod>;

  constructor(backend: Backend, ledger: Collection<LedgerTrade>, pods: Collection<Pod>) {
    this.backend = backend;
    this.ledger = ledger;
    this.pods = pods;
  }

  accountOf({ exchangeId, userId }: StoredTrader): StoredExchange | undefined {
    return this.backend.records('exchanges').one(exchangeId, userId);
  }

  /** Simulated money needs nothing but the prices of an exchange, real money its consent. */
  canTrade(trader: StoredTrader): boolean {
    return settingsOf(trader).dry_run || !!this.accountOf(trader)?.connected;
  }

  strategyOf({ strategyId, userId }: StoredTrader): Strategy | undefined {
    return this.backend.records('strategies').one(strategyId, userId);
  }

  podFor(trader: StoredTrader): Pod {
    const { _id, userId } = trader;
    const State = { Running: true, Status: 'running' };
    return { _id, userId, pod: { State }, host: `pod-${_id.slice(-6)}`, strategy: this.strategyOf(trader) };
  }

  /** A running bot hears of a changed strategy when it starts again: until then its owner can leave it as it is. */
  followedBy(trader: StoredTrader): Strategy | undefined {
    const strategy = this.pods.one(trader._id)?.strategy;
    return strategy && strategy._id === trader.strategyId ? strategy : this.strategyOf(trader);
  }

  marketOf(trader: StoredTrader): Market | undefined {
    return marketOf(this.backend, this.accountOf(trader)?.which);
  }

  /** All that it has traded since its present books began. */
  private tradesOf({ _id, userId, since = 0 }: StoredTrader): LedgerTrade[] {
    return [...this.ledger.all(userId)].filter(
      (trade) => trade.traderId === _id && trade.open_timestamp >= since,
    );
  }

  /** Simulated and real money have books of their own, and so has each stake currency. */
  booksOf(trader: StoredTrader, all = this.tradesOf(trader)): Books {
    const { stake_currency: stake, dry_run, ...settings } = settingsOf(trader);
    const trades = all.filter((trade) => trade.dry_run === dry_run && trade.stake_currency === stake);
    return {
      stake,
      fiat: settings.fiat_display_currency,
      capital: dry_run ? settings.dry_run_wallet : (capitalOf(trader, stake) ?? 0),
      tradable: settings.tradable_balance_ratio / 100,
      trades: trades.sort((a, b) => a.open_timestamp - b.open_timestamp),
    };
  }

  pairsOf(trader: StoredTrader, books = this.booksOf(trader)): string[] {
    const closed = books.trades.filter(({ is_open }) => !is_open);
    const profits = new Map(pairResults(closed).map(({ pair, profit_abs }) => [pair, profit_abs]));
    return pairsFor(settingsOf(trader), this.accountOf(trader), this.marketOf(trader), profits);
  }

  deskOf(trader: StoredTrader, books = this.booksOf(trader)): Desk {
    const { stake_amount, max_open_trades, dry_run } = settingsOf(trader);
    const strategy = this.followedBy(trader) ?? NO_STRATEGY;
    const purse = { capital: books.capital, tradable: books.tradable, fee: USUAL_FEE };
    return {
      ...purse,
      stake: Number(stake_amount) || evenShare(purse, max_open_trades),
      origin: {
        userId: trader.userId,
        traderId: trader._id,
        dry_run,
        stake_currency: books.stake,
        exchange: this.accountOf(trader)?.which ?? '',
        exchangeId: trader.exchangeId,
        strategy: strategyToken(trader.strategyId ?? ''),
        strategyId: trader.strategyId ?? '',
        timeframe: strategy.interval,
      },
      strategy,
      buys: hasRules(strategy.buywhen) && !this.pods.one(trader._id)?.paused,
      guard: this.guardOf(trader, books),
      pairs: this.pairsOf(trader, books),
      mostOpen: limitOf(max_open_trades),
    };
  }

  /** Knows which pairs a bot leaves alone because of what it has traded. */
  guardOf(trader: StoredTrader, books = this.booksOf(trader)): Guard {
    return guardOf(this.followedBy(trader) ?? NO_STRATEGY, books.trades);
  }

  /** What a bot can use of the money at its exchange: some of it is that of other bots, with all that they have gained. */
  unclaimed(trader: StoredTrader): number {
    const account = this.accountOf(trader);
    const market = this.marketOf(trader);
    if (!account || !market) return 0;
    const currency = settingsOf(trader).stake_currency;
    const claimed = [...this.backend.records('traders').all(trader.userId)]
      .filter((other) => other._id !== trader._id && other.exchangeId === trader.exchangeId && !other.moved)
      .reduce((sum, other) => sum + this.freeOf(other, currency), 0);
    const held = holdingsNow(this.backend, account, market)[currency] ?? 0;
    const bought = this.ledger
      .where(
        { exchangeId: account._id, is_open: true, dry_run: false, base_currency: currency },
        trader.userId,
      )
      .reduce((sum, { amount }) => sum + amount, 0);
    return Number(Math.max(0, held - claimed - bought).toPrecision(8));
  }

  /** The real money of a bot that isn't tied up in trades, also while it trades with simulated money. */
  freeOf(trader: StoredTrader, stake_currency: string): number {
    if (capitalOf(trader, stake_currency) === undefined) return 0;
    const { capital, trades } = this.booksOf({ ...trader, dry_run: false, stake_currency });
    return exact(freeBalance(capital, trades));
  }

  /** A bot with empty books: its real money is what has become of it, in each currency. */
  anew(trader: StoredTrader): Partial<StoredTrader> {
    const { since, capital, earlier } = trader;
    const left = (currency: string) => [currency, this.freeOf(trader, currency)] as const;
    return {
      ...(since && { since: Date.now() }),
      ...(capital && { capital: { ...capital, amount: left(capital.currency)[1] } }),
      ...(earlier && { earlier: Object.fromEntries(Object.keys(earlier).map(left)) }),
    };
  }

  /** The profit of all trades that have ended, in the stake currency. */
  gained(trader: StoredTrader): number {
    return standingAt(this.booksOf(trader), Date.now()).realized;
  }

  /** Everything that the engine tells of itself at this moment; nothing before the first start. */
  reportOf(trader: StoredTrader, time = Date.now()): Partial<StoredTrader> {
    if (trader.since === undefined) return {};
    const traded = this.tradesOf(trader);
    const books = this.booksOf(trader, traded);
    const { fiat, stake, capital } = books;
    const game = { dry_run: settingsOf(trader).dry_run, stake_currency: stake, capital };
    const desk = this.deskOf(trader, books);
    const { open, closed, free } = standingAt(books, time);
    const performance = profitOf(books, time);
    const valued = valuerOf(books, time);
    const last = new Date(time).toISOString();
    const pod = this.pods.one(trader._id);
    const problems = pod
      ? problemsOf({
          account: this.accountOf(trader),
          refused: !this.canTrade(trader),
          short: open.length < desk.mostOpen && !nextStake(desk, free) ? stake : undefined,
          pairs: desk.pairs.length,
          mostOpen: desk.mostOpen,
          hasBuyRules: hasRules(this.followedBy(trader)?.buywhen),
        })
      : [];
    return {
      wallet: walletOf(books, time),
      performance,
      results: strategyResults(traded, game, trader.results),
      trades: {
        open: open.map((trade) => openReport(trade, desk.strategy, valued, time)).reverse(),
        closed: closed
          .sort((a, b) => b.close_timestamp! - a.close_timestamp!)
          .slice(0, MOST_TRADES)
          .map((trade) => closedReport(trade, valued)),
        last,
      },
      daily: {
        data: dailyOf(books, time, { days: DAYS, zone: zoneOfAccount(this.backend, trader.userId) }),
        stake_currency: stake,
        fiat_display_currency: fiat,
        last,
      },
      filters: {
        whitelist: [...desk.pairs],
        blacklist: blacklistOf(this.accountOf(trader)),
        locks: { locks: locksAt(desk.guard, time) },
        last,
      },
      warnings: { messages: withProblems(trader.warnings?.messages, problems, last) },
      ...healthOf(trader._id, pod, problems, time),
    };
  }
}

/** What a bot began with in a currency; nothing when it has never traded real money in it. */
export function capitalOf({ capital, earlier }: StoredTrader, currency: string): number | undefined {
  return capital?.currency === currency ? capital.amount : earlier?.[currency];
}

function healthOf(
  id: string,
  pod: Pod | undefined,
  problems: Pick<TraderWarning, 'level'>[],
  time: number,
): Pick<Trader, 'healthy' | 'ping' | 'status'> {
  if (!pod) return { healthy: undefined, ping: undefined, status: undefined };
  const random = new Random(`${id} ${time}`);
  return {
    healthy: problems.every(({ level }) => level === 'WARNING'),
    ping: { ms: random.whole(18, 95) },
    status: {
      cpu: Number(random.between(1.5, 14).toFixed(1)),
      ram: Number(random.between(21, 34).toFixed(1)),
    },
  };
}
