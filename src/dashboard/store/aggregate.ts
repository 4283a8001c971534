import { closedTradesOf, openTradesOf, type Trader } from '../../records/trader';
import type {
  CurrencyBalance,
  DashboardProfits,
  DayTotals,
  TaggedLock,
  TaggedTrade,
} from '../dashboard.record';
import { formatSecondsToHMS } from './trade-insights';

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
  /** What one unit of the common stake currency is worth, in the currency of the profits. */
  stakeValue: number;
}

export interface AggregateOptions {
  /** An amount of money in another currency. */
  convert(amount: number, from: string, to: string): number;
  /** Hears of a trader whose record can't be read to its end. */
  failed?(trader: Trader, error: unknown): void;
}

export function stakeCurrencyOf(traders: readonly Trader[]): string {
  return mostFrequent(traders.map((trader) => trader.stake_currency || 'BTC')) ?? 'BTC';
}

export function fiatCurrencyOf(traders: readonly Trader[]): string {
  return mostFrequent(traders.map((trader) => trader.fiat_display_currency || 'USD')) ?? 'USD';
}

/**
 * Adds up what the traders hold and have done. They may stake and report in different currencies: every
 * amount is brought into the one that most of them use.
 */
export function aggregateTraders(traders: readonly Trader[], options: AggregateOptions): DashboardAggregate {
  const sums = {
    whitelist: new Set<string>(),
    blacklist: new Set<string>(),
    trades: [] as TaggedTrade[],
    locks: [] as TaggedLock[],
    balances: new Map<string, CurrencyBalance>(),
    daily: new Map<string, DayTotals>(),
    profits: { winning: 0, losing: 0, total: 0, volume: 0, profit: 0, closed: 0, profitPct: 0 },
  };
  const { moneyOf, stakeValue } = exchangeRates(traders, options.convert);
  for (const trader of traders) {
    try {
      const money = moneyOf(trader);
      addWallet(sums, trader, money);
      addTrades(sums, trader, money);
      addPerformance(sums, trader, money);
      addDays(sums, trader, money);
      addFilters(sums, trader);
    } catch (error) {
      options.failed?.(trader, error);
    }
  }

  const closedtrades = sums.trades.filter(({ tradeType }) => tradeType === 'closed');
  const seconds = closedtrades.reduce((sum, trade) => sum + (trade.trade_duration_s || 0), 0);
  return {
    whitelist: sorted(sums.whitelist),
    blacklist: sorted(sums.blacklist),
    opentrades: sums.trades.filter(({ tradeType }) => tradeType === 'open'),
    closedtrades,
    trades: sums.trades,
    locks: sums.locks,
    balances: withShares([...sums.balances.values()]),
    daily: sums.daily,
    profits: { ...sums.profits, duration: formatSecondsToHMS(seconds / closedtrades.length) },
    stakeValue,
  };
}

type Sums = Omit<DashboardAggregate, 'whitelist' | 'blacklist' | 'balances' | 'profits' | 'stakeValue'> & {
  whitelist: Set<string>;
  blacklist: Set<string>;
  balances: Map<string, CurrencyBalance>;
  profits: Omit<DashboardProfits, 'duration'>;
};

/** A trader's money in the currencies of the sums. */
interface Money {
  fiatCurrency: string;
  /** An amount in its stake currency. */
  stake(amount: number | undefined): number;
  /** An amount in a currency in which it reports. */
  fiat(amount: number | undefined, currency?: string): number;
}

/** Coins have no rates of their own here: a wallet tells what one of its stake currency is worth. */
function exchangeRates(traders: readonly Trader[], convert: AggregateOptions['convert']) {
  const [stake, fiatCurrency] = [stakeCurrencyOf(traders), fiatCurrencyOf(traders)];
  const worth = ({ wallet }: Trader) =>
    wallet?.total && wallet.value
      ? convert(wallet.value / wallet.total, wallet.symbol || 'USD', fiatCurrency)
      : 0;
  const common = traders.find((trader) => trader.stake_currency === stake && worth(trader));
  const stakeValue = common ? worth(common) : 0;
  const moneyOf = (trader: Trader): Money => {
    const own = trader.stake_currency || 'BTC';
    const rate = own === stake || !stakeValue ? 1 : worth(trader) / stakeValue;
    const reported = trader.fiat_display_currency || 'USD';
    return {
      fiatCurrency,
      stake: (amount = 0) => amount * rate,
      fiat: (amount = 0, currency = reported) => convert(amount, currency, fiatCurrency),
    };
  };
  return { moneyOf, stakeValue };
}

function addWallet({ balances }: Pick<Sums, 'balances'>, trader: Trader, money: Money): void {
  for (const entry of trader.wallet?.currencies ?? []) {
    const currency = entry.currency || entry.symbol || 'UNKNOWN';
    let balance = balances.get(currency);
    if (!balance) {
      balance = { currency, symbol: currency, ...NOTHING, percentage: 0, traders: [] };
      balances.set(currency, balance);
    }
    balance.free += entry.free || 0;
    balance.used += entry.used || 0;
    balance.total += entry.total || 0;
    balance.est_stake += money.stake(entry.est_stake || 0);
    balance.traders.push({ ...tagOf(trader), amount: entry.total || 0 });
  }
}

const NOTHING = { free: 0, used: 0, total: 0, est_stake: 0 };

function addTrades(
  { trades, profits }: Pick<Sums, 'trades' | 'profits'>,
  trader: Trader,
  money: Money,
): void {
  for (const trade of taggedTradesOf(trader, 'open')) trades.push(trade);
  for (const trade of taggedTradesOf(trader, 'closed')) {
    trades.push(trade);
    profits.volume += money.stake(parseFloat(trade.stake_amount as string) || 0);
  }
}

/** Most traders have no news most of the time, but may have thousands of trades. */
const tagged = {
  open: new WeakMap<Trader, TaggedTrade[]>(),
  closed: new WeakMap<Trader, TaggedTrade[]>(),
};

function taggedTradesOf(trader: Trader, tradeType: 'open' | 'closed'): TaggedTrade[] {
  let trades = tagged[tradeType].get(trader);
  if (!trades) {
    const [tag, read] = [tagOf(trader), tradeType === 'open' ? openTradesOf : closedTradesOf];
    trades = read(trader).map((trade) => ({ ...trade, ...tag, tradeType }));
    tagged[tradeType].set(trader, trades);
  }
  return trades;
}

function addPerformance({ profits }: Pick<Sums, 'profits'>, { performance }: Trader, money: Money): void {
  if (!performance) return;
  profits.winning += performance.winning_trades || 0;
  profits.losing += performance.losing_trades || 0;
  profits.total += performance.trade_count || 0;
  profits.profit += money.fiat(performance.profit_all_fiat);
  profits.closed += money.fiat(performance.profit_closed_fiat);
  profits.profitPct = performance.profit_all_percent || profits.profitPct;
}

function addDays({ daily }: Pick<Sums, 'daily'>, trader: Trader, money: Money): void {
  for (const day of trader.daily?.data ?? []) {
    if (!day.date) continue;
    const before = daily.get(day.date);
    daily.set(day.date, {
      abs_profit: (before?.abs_profit ?? 0) + money.stake(day.abs_profit),
      rel_profit: (before?.rel_profit ?? 0) + (day.rel_profit || 0),
      fiat_value: (before?.fiat_value ?? 0) + money.fiat(day.fiat_value, trader.daily?.fiat_display_currency),
      trade_count: (before?.trade_count ?? 0) + (day.trade_count || 0),
      starting_balance: (before?.starting_balance ?? 0) + money.stake(day.starting_balance),
      fiat_display_currency: money.fiatCurrency,
    });
  }
}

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
    .map((balance) => ({ ...balance, percentage: total > 0 ? (100 * balance.est_stake) / total : 0 }))
    .sort((a, b) => b.percentage - a.percentage);
}

const order = new Intl.Collator();

function sorted(pairs: Set<string>): string[] {
  return [...pairs].sort(order.compare);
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
