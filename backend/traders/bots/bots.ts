import type { Market } from '../../../src/records/exchange.ts';
import { tokenOf } from '../../../src/records/ledger-trade.ts';
import { blankValues, valuesIn, type Strategy } from '../../../src/records/strategy.ts';
import type { Trader, TraderWarning } from '../../../src/records/trader.ts';
import { zoneOfAccount } from '../../accounts/accounts.ts';
import type { Backend } from '../../core/backend.ts';
import type { Collection, Stored } from '../../core/collection.ts';
import { Random } from '../../core/random.ts';
import { marketOf, type StoredExchange } from '../../exchanges/exchanges.ts';
import type { Guard } from '../../world/engine/protections.ts';
import { hasRules } from '../../world/engine/rules.ts';
import { evenShare, limitOf, nextStake, USUAL_FEE } from '../../world/engine/stakes.ts';
import { Bookkeeping, gameOf } from './books.ts';
import type { Setup } from './stretch.ts';
import { closedReport, openReport, type LedgerTrade } from './ledger.ts';
import { guardOf, locksAt, stillCounting } from './locks.ts';
import { blacklistOf, byProfit, pairsFor } from './pairs.ts';
import { dailyOf, freeIn, profitOf, tiedUpIn, valuerOf, walletOf, type Books } from './report.ts';
import { settingsOf } from './settings.ts';
import { strategyResults, type StrategyResult } from '../strategy-results.ts';
import { problemsOf, withProblems } from '../warnings.ts';

/** Real money of one currency: a bot has what it was given and its profits, less what has gone. */
export interface Funds {
  /** Its profits are measured against this: no less than its trades so far have taken. */
  given: number;
  /** To other bots, or left behind at the exchange account that it had before. */
  gone: number;
  /** The "Tradable Balance Ratio" by which it was given. */
  ratio?: number;
}

export interface StoredTrader extends Trader {
  userId: string;
  /** When its present books began: at the first start, or when they were last emptied. */
  since?: number;
  /** When those of one kind of money and currency began anew, under the name that `gameOf` gives. */
  begun?: Record<string, number>;
  /** Its real money, by currency. */
  funds?: Record<string, Funds>;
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
  /** Only trading moves it, together with the trades that have led there: from here the bot goes on. */
  tradedUntil: number;
  /** Until when it had traded before the clock was set back. */
  tradedBefore?: number | undefined;
  /** Why its rules can't be followed: only stops and targets still end its trades. */
  brokenRules?: string | undefined;
}

/** A strategy as a bot takes it along: its rules, without what people have noted beside them. */
export function taken(strategy: Strategy): Strategy {
  const { _id, name, configured, interval, stoploss } = strategy;
  const indicators = strategy.indicators.map(({ _id, name, alias, optInputs }) => ({
    _id,
    name,
    alias,
    optInputs,
  }));
  return { ...valuesIn(strategy), _id, name, configured, interval, stoploss, indicators };
}

/** A running bot hears of a changed strategy when it starts again: until then its owner can leave it as it is. */
export function strategyBehind(
  backend: Backend,
  { _id, strategyId, userId }: StoredTrader,
): Strategy | undefined {
  const strategy = backend.records('traders/pods').one(_id)?.strategy;
  return strategy?._id === strategyId ? strategy : backend.records('strategies').one(strategyId, userId);
}

/** As many closed trades as the engine gives at once. */
const MOST_TRADES = 500;
const DAYS = 7;
/** Of a bot whose strategy is gone. */
const NO_STRATEGY: Strategy = { _id: '', name: '', ...blankValues() };

/** What is known of a bot, put together from its record, its account, its strategy and its trades. */
export class Bots {
  readonly bookkeeping: Bookkeeping;
  private readonly backend: Backend;
  private readonly pods: Collection<Pod>;

  constructor(backend: Backend, ledger: Collection<LedgerTrade>, pods: Collection<Pod>) {
    this.backend = backend;
    this.bookkeeping = new Bookkeeping(backend, ledger);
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

  podFor(trader: StoredTrader, tradedUntil = Date.now()): Pod {
    const { _id, userId } = trader;
    const State = { Running: true, Status: 'running' };
    const host = `pod-${_id.slice(-6)}`;
    const strategy = this.strategyOf(trader);
    return { _id, userId, pod: { State }, host, ...(strategy && { strategy: taken(strategy) }), tradedUntil };
  }

  followedBy(trader: StoredTrader): Strategy | undefined {
    return strategyBehind(this.backend, trader);
  }

  marketOf(trader: StoredTrader): Market | undefined {
    return marketOf(this.backend, this.accountOf(trader)?.which);
  }

  /** For the money that it trades with now. */
  booksOf(trader: StoredTrader): Books {
    const { stake_currency: stake, dry_run, ...settings } = settingsOf(trader);
    const book = this.bookkeeping.bookOf(trader, { dry_run, stake_currency: stake });
    const books = { stake, fiat: settings.fiat_display_currency, ...book };
    if (dry_run) {
      const tradable = settings.tradable_balance_ratio / 100;
      return { ...books, capital: settings.dry_run_wallet, gone: 0, tradable };
    }
    // Its share of the balance is all that a bot gets of real money.
    const { given, gone } = trader.funds?.[stake] ?? { given: 0, gone: 0 };
    return { ...books, capital: given, gone, tradable: 1 };
  }

  /** What it may buy, in the order of its account's lists. */
  pairsOf(trader: StoredTrader): string[] {
    return pairsFor(settingsOf(trader), this.accountOf(trader), this.marketOf(trader));
  }

  setupOf(trader: StoredTrader, books = this.booksOf(trader)): Setup {
    const { stake_amount, max_open_trades, dry_run, plugins } = settingsOf(trader);
    const strategy = this.followedBy(trader) ?? NO_STRATEGY;
    const purse = { capital: books.capital - books.gone, tradable: books.tradable, fee: USUAL_FEE };
    const fixed = Number(stake_amount);
    return {
      ...purse,
      // Shares are those of what there is, not of what there was at first.
      stake: fixed || evenShare({ ...purse, capital: worthOf(books) }, max_open_trades),
      shared: !fixed,
      origin: {
        userId: trader.userId,
        traderId: trader._id,
        dry_run,
        stake_currency: books.stake,
        exchange: this.accountOf(trader)?.which ?? '',
        exchangeId: trader.exchangeId,
        strategy: tokenOf(trader.strategyId ?? ''),
        strategyId: trader.strategyId ?? '',
        timeframe: strategy.interval,
      },
      strategy,
      buys: hasRules(strategy.buywhen) && !this.pods.one(trader._id)?.paused,
      pairs: this.pairsOf(trader),
      byPerformance: plugins.sortByPerformance,
      maxOpenTrades: max_open_trades,
    };
  }

  /** Knows which pairs a bot leaves alone because of what it has traded. */
  guardOf(trader: StoredTrader, { closed } = this.booksOf(trader)): Guard {
    const strategy = this.followedBy(trader) ?? NO_STRATEGY;
    return guardOf(strategy, stillCounting(strategy, closed, Date.now()));
  }

  /** What each strategy has earned with a bot. What it began with in former games is only known from their results. */
  private resultsOf(trader: StoredTrader, { capital }: Books): StrategyResult[] {
    const { dry_run, stake_currency } = settingsOf(trader);
    const known = [...(trader.results ?? []), { dry_run, stake_currency, capital }];
    const games = new Map(known.map((game) => [gameOf(game), game]));
    return [...games.values()].flatMap(({ dry_run, stake_currency, capital }) => {
      const game = { dry_run, stake_currency, capital };
      return strategyResults(this.bookkeeping.bookOf(trader, game).sums, game);
    });
  }

  /** Everything that the engine tells of itself at this moment; nothing before the first start. */
  reportOf(trader: StoredTrader, time = Date.now()): Partial<StoredTrader> {
    if (trader.since === undefined) return {};
    const books = this.booksOf(trader);
    const { fiat, stake, open, sums } = books;
    const setup = this.setupOf(trader, books);
    const mostOpen = limitOf(setup.maxOpenTrades);
    const guard = this.guardOf(trader, books);
    const performance = profitOf(books, time);
    const valued = valuerOf(books, time);
    const last = new Date(time).toISOString();
    const pod = this.pods.one(trader._id);
    const problems = pod
      ? problemsOf({
          account: this.accountOf(trader),
          refused: !this.canTrade(trader),
          short: open.length < mostOpen && !nextStake(setup, freeIn(books)) ? stake : undefined,
          pairs: setup.pairs.length,
          mostOpen,
          hasBuyRules: hasRules(this.followedBy(trader)?.buywhen),
          brokenRules: pod.brokenRules,
        })
      : [];
    return {
      wallet: walletOf(books, time),
      performance,
      results: this.resultsOf(trader, books),
      trades: {
        open: open.map((trade) => openReport(trade, setup.strategy, valued, time)).reverse(),
        closed: books.closed
          .slice(-MOST_TRADES)
          .sort((a, b) => b.close_timestamp! - a.close_timestamp!)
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
        whitelist: setup.byPerformance ? byProfit(setup.pairs, sums.pairs) : [...setup.pairs],
        blacklist: blacklistOf(this.accountOf(trader)),
        locks: { locks: locksAt(guard, time) },
        last,
      },
      warnings: { messages: withProblems(trader.warnings?.messages, problems, last) },
      ...healthOf(trader._id, pod, problems, time),
    };
  }
}

/** A bot with empty books for the money that it trades with; those of other money stay. */
export function emptied(trader: StoredTrader): Pick<StoredTrader, 'begun'> {
  return { begun: { ...trader.begun, [gameOf(settingsOf(trader))]: Date.now() } };
}

/** All that a bot has, its open trades at what was paid for them. */
function worthOf(books: Books): number {
  return freeIn(books) + tiedUpIn(books);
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
