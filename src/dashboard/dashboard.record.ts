import type { NewsItem, NewsType } from '../records/news';
import type { DailyProfit, PairLock, Trade, WalletCurrency } from '../records/trader';

/** Says whose it is, now that it stands among those of all traders. */
export interface Tag {
  traderId: string;
  traderName: string;
}

export type TaggedTrade = Trade &
  Tag & {
    tradeType: 'open' | 'closed';
    /** The currency in which its trader told of it, which may report in another one by now. */
    reportedIn: string;
    /** Made with money that doesn't exist. */
    simulated: boolean;
  };
export type TaggedLock = PairLock & Tag;

/** What all traders hold of one currency. */
export interface CurrencyBalance extends Required<WalletCurrency> {
  /** What it is worth in the currency that most traders stake. */
  est_stake: number;
  /** How much of `est_stake` doesn't exist. */
  simulated: number;
  /** Of everything that the traders hold. */
  percentage: number;
  traders: (Tag & { amount: number })[];
}

/** What all traders made on one day. */
export interface DayTotals extends Required<Omit<DailyProfit, 'date'>> {
  /** How much of `fiat_value` was made with money that doesn't exist. */
  simulated: number;
  fiat_display_currency: string;
}

/** Amounts of money are in the currency that most traders report in. */
export interface DashboardProfits {
  winning: number;
  losing: number;
  total: number;
  /** What was paid for all closed trades, in the currency that most traders stake. */
  volume: number;
  /** With what the open trades would bring. */
  profit: number;
  closed: number;
  /** How long a closed trade took on average, in hours, minutes and seconds. */
  duration: string;
  /** `profit` in percent of what the traders began with. */
  profitPct: number;
  /** Whether `volume` and `duration` miss trades that the traders' records no longer list. */
  isPartial: boolean;
  /** How much of these sums was made with money that doesn't exist. */
  simulated: { volume: number; profit: number; closed: number };
}

export interface ExitReasonShare {
  count: number;
  percentage: number;
}

/** How the closed trades in one pair did; all but the count is in percent. */
export interface PairPerformance {
  pair: string;
  trades: number;
  winRate: number;
  avgProfit: number;
  totalProfit: number;
}

export interface StopLossEffectiveness {
  stopLossTrades: number;
  avgStopLossProfit: number;
  otherExitAvgProfit: number;
}

/** What the closed trades of all traders teach. Durations are in seconds, results in percent. */
export interface TradeInsights {
  exitReasons: Record<string, ExitReasonShare>;
  averageDuration: number;
  totalClosedTrades: number;
  durationsInSeconds: number[];
  winRate: number;
  avgWinAmount: number;
  avgLossAmount: number;
  riskRewardRatio: number;
  consecutiveWinStreak: number;
  consecutiveLossStreak: number;
  /** All pairs, the most profitable first. */
  pairPerformance: PairPerformance[];
  stopLossEffectiveness: StopLossEffectiveness;
}

export interface Candle {
  /** When it began, in seconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
}

export interface CandleStreamKey {
  /** The exchange's alias. */
  exchange: string;
  pair: string;
  timeframe: string;
}

/** The market as a whole. */
export interface GlobalInsights {
  marketCap: number;
  volume: number;
  btcDominance: number;
  marketCapChange: number;
  volumeChange: number;
  btcDominanceChange: number;
  fearGreedIndex: number;
  fearGreedValue: string;
  fearGreedYesterday: number;
  fearGreedTrending: 'up' | 'down' | 'neutral';
  stressIndex?: number;
  stressBand?: string;
}

export type NewsLists = Record<NewsType, NewsItem[]>;
