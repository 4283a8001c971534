import type { Money } from '../../core/currency/money';
import { addend, formatSecondsToHMS, numberOf } from '../../core/figures';
import { instantOf } from '../../records/calendar';
import { closedTradesOf, isSimulated, openTradesOf, reportedIn, type Trader } from '../../records/trader';
import type {
  CurrencyBalance,
  DashboardProfits,
  DayTotals,
  TaggedLock,
  TaggedTrade,
} from '../dashboard.record';

/** The figures of all traders together. */
export interface DashboardAggregate {
  whitelist: string[];
  blacklist: string[];
  opentrades: TaggedTrade[];
  closedtrades: TaggedTrade[];
  /** The open ones of a trader, then its closed ones, then those of the next trader. */
  trades: TaggedTrade[];
  locks: TaggedLock[];
  /** The largest share first. */
  balances: CurrencyBalance[];
  daily: Map<string, DayTotals>;
  profits: DashboardProfits;
  /** At least so many of each trader's closed trades are listed, the newest ones; 0 where all of them are. */
  newest: number;
}

/**
 * The currency that most of them stake. Those that are still being prepared have a say too, as long as somebody holds
 * money in what they choose.
 */
export function stakeCurrencyOf(traders: readonly Trader[]): string {
  return chosenBy(traders, ({ stake_currency }) => stake_currency || 'BTC', hasMoney) ?? 'BTC';
}

/** The currency in which most of them report, in the same way. */
export function fiatCurrencyOf(traders: readonly Trader[]): string {
  const hasReported = (trader: Trader) => !!(trader.wallet ?? trader.performance ?? trader.daily);
  return (
    chosenBy(traders, ({ fiat_display_currency }) => fiat_display_currency || 'USD', hasReported) ?? 'USD'
  );
}

function chosenBy(
  traders: readonly Trader[],
  choice: (trader: Trader) => string,
  counts: (trader: Trader) => boolean,
): string | undefined {
  const all = mostFrequent(traders.map(choice));
  const own = traders.filter(counts).map(choice);
  return !own.length || own.includes(all!) ? all : mostFrequent(own);
}

function hasMoney({ wallet }: Trader): boolean {
  return !!wallet?.total && !!wallet.value;
}

/**
 * The rates may lack a coin, or be half an hour old: then the wallets tell what it is worth now, the newest of them
 * at last. One that is older than the rates has nothing to tell of what these know.
 */
export function withWalletRates(money: Money, traders: readonly Trader[]): Money {
  const timeOf = ({ wallet }: Trader) => instantOf(wallet!.updatedAt);
  const oldestFirst = traders.filter(hasMoney).sort((a, b) => timeOf(a) - timeOf(b));
  return oldestFirst.reduce((known, trader) => {
    const { stake, value, total, symbol } = trader.wallet!;
    const currency = symbol || 'USD';
    const isKnown = money.worth(1, stake, currency) !== undefined;
    return isKnown && timeOf(trader) <= instantOf(money.taken)
      ? known
      : known.knowing(stake, value / total, currency);
  }, money);
}

/**
 * Adds up what the traders hold and have done. They may stake and report in different currencies: every
 * amount is brought into the one that most of them use. A sum with an amount that can't be is NaN, shown as a dash.
 */
export function aggregateTraders(
  traders: readonly Trader[],
  money: Money,
  /** Hears of a trader whose record can't be read to its end. */
  failed?: (trader: Trader, error: unknown) => void,
): DashboardAggregate {
  const sums = {
    whitelist: new Set<string>(),
    blacklist: new Set<string>(),
    trades: [] as TaggedTrade[],
    locks: [] as TaggedLock[],
    balances: new Map<string, CurrencyBalance>(),
    daily: new Map<string, DayTotals>(),
    profits: { winning: 0, losing: 0, total: 0, volume: 0, profit: 0, closed: 0, isPartial: false },
    simulated: { volume: 0, profit: 0, closed: 0 },
    capital: 0,
    closed: { count: 0, seconds: 0 },
    newest: 0,
  };
  const [stake, fiat] = [stakeCurrencyOf(traders), fiatCurrencyOf(traders)];
  for (const trader of traders) {
    try {
      const own = new TraderMoney(trader, money, stake, fiat);
      addWallet(sums, trader, own);
      addTrades(sums, trader, own);
      addPerformance(sums, trader, own);
      addDays(sums, trader, own);
      addFilters(sums, trader);
    } catch (error) {
      failed?.(trader, error);
    }
  }

  return {
    whitelist: sorted(sums.whitelist),
    blacklist: sorted(sums.blacklist),
    opentrades: sums.trades.filter(({ tradeType }) => tradeType === 'open'),
    closedtrades: sums.trades.filter(({ tradeType }) => tradeType === 'closed'),
    trades: sums.trades,
    newest: sums.newest,
    locks: sums.locks,
    balances: withShares([...sums.balances.values()]),
    daily: sums.daily,
    profits: {
      ...sums.profits,
      simulated: sums.simulated,
      duration: formatSecondsToHMS(sums.closed.seconds / sums.closed.count),
      profitPct: sums.profits.profit && (100 * sums.profits.profit) / (sums.capital || NaN),
    },
  };
}

type Sums = Pick<DashboardAggregate, 'trades' | 'locks' | 'daily' | 'newest'> & {
  whitelist: Set<string>;
  blacklist: Set<string>;
  balances: Map<string, CurrencyBalance>;
  profits: Omit<DashboardProfits, 'duration' | 'profitPct' | 'simulated'>;
  simulated: DashboardProfits['simulated'];
  /** What those began with that have made or lost something. */
  capital: number;
  closed: { count: number; seconds: number };
};

/** A trader's amounts in the currencies of the sums. */
class TraderMoney {
  readonly isSimulated: boolean;
  private readonly stakeRate: number;

  constructor(
    private readonly trader: Trader,
    private readonly money: Money,
    stakeCurrency: string,
    readonly fiatCurrency: string,
  ) {
    this.isSimulated = isSimulated(trader);
    this.stakeRate =
      money.worth(1, trader.wallet?.stake || trader.stake_currency || 'BTC', stakeCurrency) ?? NaN;
  }

  /** Of one in its stake currency. */
  stake(amount = 0): number {
    return amount && amount * this.stakeRate;
  }

  /** Of one in the currency in which it reports. */
  fiat(amount = 0, currency = reportedIn(this.trader)): number {
    return this.money.worth(amount, currency, this.fiatCurrency) ?? NaN;
  }
}

function addWallet({ balances }: Pick<Sums, 'balances'>, trader: Trader, money: TraderMoney): void {
  for (const entry of trader.wallet?.currencies ?? []) {
    const currency = entry.currency || entry.symbol || 'UNKNOWN';
    let balance = balances.get(currency);
    if (!balance) {
      balance = { currency, symbol: currency, ...NOTHING, percentage: 0, traders: [] };
      balances.set(currency, balance);
    }
    balance.free += addend(entry.free);
    balance.used += addend(entry.used);
    balance.total += addend(entry.total);
    const worth = money.stake(entry.est_stake);
    balance.est_stake += worth;
    if (money.isSimulated) balance.simulated += worth;
    balance.traders.push({ ...tagOf(trader), amount: addend(entry.total) });
  }
}

const NOTHING = { free: 0, used: 0, total: 0, est_stake: 0, simulated: 0 };

function addTrades(sums: Sums, trader: Trader, money: TraderMoney): void {
  for (const trade of taggedTradesOf(trader, 'open')) sums.trades.push(trade);
  const closed = taggedTradesOf(trader, 'closed');
  for (const trade of closed) sums.trades.push(trade);

  const { count, paid, seconds } = totalsOf(trader, closed);
  const volume = money.stake(paid);
  sums.profits.volume += volume;
  if (money.isSimulated) sums.simulated.volume += volume;
  sums.closed.count += count;
  sums.closed.seconds += seconds;
  const all = trader.performance?.closed_trade_count ?? 0;
  if (all > closed.length) sums.newest = Math.min(sums.newest || Infinity, closed.length);
  if (all > count) sums.profits.isPartial = true;
}

/**
 * A trader's record may list its newest closed trades only; the sums over all of them are among its figures, but not
 * with every service.
 */
function totalsOf({ performance }: Trader, closed: readonly TaggedTrade[]) {
  const [count, paid, seconds] = [
    numberOf(performance?.closed_trade_count),
    numberOf(performance?.closed_stake_amount),
    numberOf(performance?.closed_duration_s),
  ];
  if (count !== undefined && paid !== undefined && seconds !== undefined) return { count, paid, seconds };
  return {
    count: closed.length,
    paid: closed.reduce((sum, trade) => sum + addend(trade.stake_amount), 0),
    seconds: closed.reduce((sum, trade) => sum + addend(trade.trade_duration_s), 0),
  };
}

/** Most traders have no news most of the time, but may have thousands of trades. */
const tagged = {
  open: new WeakMap<Trader, TaggedTrade[]>(),
  closed: new WeakMap<Trader, TaggedTrade[]>(),
};

function taggedTradesOf(trader: Trader, tradeType: 'open' | 'closed'): TaggedTrade[] {
  let trades = tagged[tradeType].get(trader);
  if (!trades) {
    const read = tradeType === 'open' ? openTradesOf : closedTradesOf;
    const tag = { ...tagOf(trader), reportedIn: reportedIn(trader), simulated: isSimulated(trader) };
    trades = read(trader).map((trade) => ({ ...trade, ...tag, tradeType }));
    tagged[tradeType].set(trader, trades);
  }
  return trades;
}

function addPerformance(
  sums: Pick<Sums, 'profits' | 'simulated' | 'capital'>,
  { performance, wallet }: Trader,
  money: TraderMoney,
): void {
  if (!performance) return;
  const { profits, simulated } = sums;
  profits.winning += addend(performance.winning_trades);
  profits.losing += addend(performance.losing_trades);
  profits.total += addend(performance.trade_count);
  const [profit, closed] = [
    money.fiat(performance.profit_all_fiat),
    money.fiat(performance.profit_closed_fiat),
  ];
  profits.profit += profit;
  profits.closed += closed;
  if (money.isSimulated) {
    simulated.profit += profit;
    simulated.closed += closed;
  }
  sums.capital += money.fiat(wallet?.starting_capital_fiat ?? NaN);
}

function addDays({ daily }: Pick<Sums, 'daily'>, trader: Trader, money: TraderMoney): void {
  for (const day of trader.daily?.data ?? []) {
    if (!day.date) continue;
    const before = daily.get(day.date) ?? NO_DAY;
    const profit = money.fiat(day.fiat_value, trader.daily?.fiat_display_currency);
    daily.set(day.date, {
      abs_profit: before.abs_profit + money.stake(day.abs_profit),
      rel_profit: before.rel_profit + addend(day.rel_profit),
      fiat_value: before.fiat_value + profit,
      simulated: before.simulated + (money.isSimulated ? profit : 0),
      trade_count: before.trade_count + addend(day.trade_count),
      starting_balance: before.starting_balance + money.stake(day.starting_balance),
      fiat_display_currency: money.fiatCurrency,
    });
  }
}

const NO_DAY = {
  abs_profit: 0,
  rel_profit: 0,
  fiat_value: 0,
  simulated: 0,
  trade_count: 0,
  starting_balance: 0,
};

function addFilters(sums: Pick<Sums, 'whitelist' | 'blacklist' | 'locks'>, trader: Trader): void {
  const { whitelist = [], blacklist = [], locks } = trader.filters ?? {};
  for (const pair of whitelist) sums.whitelist.add(pair);
  for (const pair of blacklist) sums.blacklist.add(pair);
  for (const lock of locks?.locks ?? []) sums.locks.push({ ...lock, ...tagOf(trader) });
}

function tagOf({ _id, name }: Trader) {
  return { traderId: _id, traderName: name };
}

function withShares(balances: CurrencyBalance[]): CurrencyBalance[] {
  const total = balances.reduce((sum, { est_stake }) => sum + est_stake, 0);
  return balances
    .map((balance) => ({ ...balance, percentage: total && (100 * balance.est_stake) / total }))
    .sort((a, b) => b.percentage - a.percentage || 0);
}

function sorted(pairs: Set<string>): string[] {
  return [...pairs].sort((a, b) => a.localeCompare(b));
}

/** Of several that are as frequent, the one that turns up last. */
function mostFrequent(values: readonly string[]): string | undefined {
  const counts = new Map<string, number>();
  for (const value of values) counts.set(value, (counts.get(value) ?? 0) + 1);
  return [...counts].reduce<[string, number] | undefined>(
    (best, one) => (best && best[1] > one[1] ? best : one),
    undefined,
  )?.[0];
}
