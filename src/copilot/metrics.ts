import { standsFor } from '../core/currency/format-money';
import { simulatedNote } from '../core/currency/simulated-sum.component';
import { addend, digits, numberOf } from '../core/figures';
import type {
  CopilotSnapshot,
  CopilotTraderState,
  SnapshotAccount,
  SnapshotMarket,
} from '../records/copilot';

/** A figure, and how it compares with an earlier one. */
export interface MetricDelta {
  current: number;
  previous?: number;
  diff?: number;
  improving?: boolean;
}

export function delta(current?: number, previous?: number, higherIsBetter = true): MetricDelta {
  const [now = 0, before] = [numberOf(current), numberOf(previous)];
  if (before === undefined) return { current: now };
  const diff = now - before;
  return { current: now, previous: before, diff, improving: higherIsBetter ? diff > 0 : diff < 0 };
}

export function formatDelta({ diff }: MetricDelta, decimals = 2): string {
  if (diff === undefined) return '';
  return `${diff > 0 ? '+' : ''}${diff.toFixed(decimals)}`;
}

interface Band {
  /** The band holds up to here, the bound included. */
  to: number;
  word: string;
  ink: string;
}

const GOOD = 'text-profit';
const FAIR = 'text-warning';
const BAD = 'text-loss';
const PLAIN = 'text-secondary';

const ofProfit = (value: number) => (value >= 0 ? ['Profit', GOOD] : ['Loss', BAD]);
const ofFall = (value: number) =>
  value <= 5 ? ['Low', GOOD] : value <= 15 ? ['Moderate', FAIR] : ['High', BAD];
const ofWins = (value: number) =>
  value >= 60 ? ['Strong', GOOD] : value >= 40 ? ['Fair', FAIR] : ['Weak', BAD];
const MOODS: readonly Band[] = [
  { to: 25, word: 'Extreme Fear', ink: BAD },
  { to: 45, word: 'Fear', ink: BAD },
  { to: 55, word: 'Neutral', ink: PLAIN },
  { to: 75, word: 'Greed', ink: GOOD },
  { to: Infinity, word: 'Extreme Greed', ink: GOOD },
];

const BANDS: Readonly<Record<string, (value: number) => string[]>> = {
  'Total PnL': ofProfit,
  'Closed PnL': ofProfit,
  'Unrealized PnL': ofProfit,
  Drawdown: ofFall,
  'Max Drawdown': ofFall,
  'Overall Win Rate': ofWins,
  'Win Rate': ofWins,
  'Profit Factor': (value) =>
    value >= 1.5 ? ['Strong', GOOD] : value >= 1 ? ['Neutral', FAIR] : ['Weak', BAD],
  'Fear & Greed': (value) => {
    const { word, ink } = MOODS.find(({ to }) => value <= to)!;
    return [word, ink];
  },
};

/** The word for how good a figure is; empty where there is none. */
export function getMetricIndicatorLabel(label: string, value: number | string | undefined): string {
  return bandOf(label, value)[0];
}

export function getMetricLabelColorClass(label: string, value: number | string | undefined): string {
  return bandOf(label, value)[1];
}

function bandOf(label: string, value: number | string | undefined): string[] {
  const number = parseFloat(String(value));
  return Number.isNaN(number) ? ['', PLAIN] : (BANDS[label]?.(number) ?? ['', PLAIN]);
}

export function formatNumber(value: number, most = 2, least = 0): string {
  return digits(value, least, most);
}

/** One tile, ready to be shown. */
export interface Metric {
  label: string;
  value: string;
  hint?: string;
  ink?: string;
  /** How good the value is, in a word. */
  word?: { text: string; ink: string };
  change?: { text: string; icon: string; ink: string };
  /** What the value was at the time it is compared with. */
  was?: string;
  /** What else has to be known of the value. */
  note?: string;
  /** Written smaller: it has many digits. */
  long?: boolean;
  /** A spinner says that the value is still to come. */
  awaited?: boolean;
  /** Nothing is known yet, but will be. */
  pending?: boolean;
}

interface Format {
  prefix?: string;
  suffix?: string;
  decimals?: number;
  hint?: string;
}

/** A tile for a figure and, if there is one, for its change; with the word for how good it is. */
export function metricCardDelta(label: string, figures: MetricDelta, format: Format = {}): Metric {
  const { prefix = '', suffix = '', decimals = 2, hint } = format;
  const { current, previous, diff, improving } = figures;
  const write = (value: number) => `${prefix}${formatNumber(value, decimals)}${suffix}`;
  const text = getMetricIndicatorLabel(label, current);
  return {
    label,
    hint,
    value: write(current),
    ...(text && { word: { text, ink: getMetricLabelColorClass(label, current) } }),
    ...(diff && {
      change: {
        text: formatDelta(figures, decimals) + suffix,
        icon: `heroicons_outline:arrow-trending-${diff > 0 ? 'up' : 'down'}`,
        ink: improving ? GOOD : BAD,
      },
    }),
    ...(previous !== undefined && { was: `was ${write(previous)}` }),
  };
}

/** What the hints of an account's sums add when some of its money doesn't exist. */
export function simulatedHint(traders: readonly CopilotTraderState[] = []): string {
  const count = traders.filter(({ dryRun }) => dryRun).length;
  return count ? ` It includes the simulated money of ${count} in dry run.` : '';
}

const NO_FIGURES = { balance: {}, pnl: {}, openTrades: {}, winLoss: {}, drawdown: {} };

/** The traders of a snapshot with all groups of their figures, also where the snapshot lacks one. */
export function tradersOf(snapshot: CopilotSnapshot | undefined): CopilotTraderState[] {
  return (snapshot?.traders ?? []).map((state) => ({ ...NO_FIGURES, ...state }) as CopilotTraderState);
}

/** How much of an account's balance and profit is simulated, to stand below them; not every service says it in money. */
export function simulatedNotes({ account, traders = [] }: Partial<CopilotSnapshot> = {}) {
  const { totalBalanceFiat = 0, totalPnlFiat = 0, simulated } = account ?? {};
  const count = traders.filter(({ dryRun }) => dryRun).length;
  if (count && !simulated) {
    const note = count === traders.length ? 'All simulated' : 'Partly simulated';
    return { balance: note, profit: note };
  }
  const noteOf = (sum: number, part = 0) => simulatedNote(sum, part, (amount) => `$${digits(amount)}`);
  return {
    balance: noteOf(totalBalanceFiat, simulated?.balanceFiat),
    profit: noteOf(totalPnlFiat, simulated?.pnlFiat),
  };
}

/** A tile as above for a figure that a snapshot may not have; `figures` are what `delta` takes. */
function known(label: string, figures: Parameters<typeof delta>, format: Format = {}): Metric {
  if (figures[0] === undefined) return { label, value: '—', hint: format.hint };
  return metricCardDelta(label, delta(...figures), format);
}

export function accountMetrics(
  snapshot: Partial<CopilotSnapshot>,
  before: SnapshotAccount | undefined,
  winRate: number,
): Metric[] {
  const { account, traders } = snapshot;
  const simulated = simulatedHint(traders);
  const notes = simulatedNotes(snapshot);
  const isTraded = traders?.some(({ winLoss }) => winLoss.totalTrades);
  const wins = known('Overall Win Rate', [isTraded ? winRate : undefined], {
    hint: 'Aggregate win rate across all traders.',
  });
  return [
    {
      ...known('Portfolio Value', [account?.totalBalanceFiat, before?.totalBalanceFiat], {
        prefix: '$',
        hint: `Total portfolio value converted to fiat.${simulated}`,
      }),
      note: notes.balance,
    },
    {
      ...known('Total PnL', [account?.totalPnlFiat, before?.totalPnlFiat], {
        prefix: '$',
        hint: `Combined profit and loss across all traders.${simulated}`,
      }),
      note: notes.profit,
    },
    known('Drawdown', [account?.combinedDrawdownPct, before?.combinedDrawdownPct, false], {
      suffix: '%',
      hint: 'Combined drawdown percentage across all traders.',
    }),
    isTraded ? { ...wins, value: `${formatNumber(winRate, 1, 1)}%` } : wins,
  ];
}

export function marketMetrics(market: SnapshotMarket | undefined): Metric[] {
  const { regime, fearAndGreed, global } = market ?? {};
  return [
    { label: 'Regime', value: regime ?? '—' },
    known('Fear & Greed', [fearAndGreed?.value]),
    known('BTC Dominance', [global?.btcDominance], { suffix: '%' }),
    { ...known('Market Cap', [global?.marketCap], { prefix: '$', decimals: 0 }), long: true },
    known('Cap Change', [global?.marketCapChange], { suffix: '%' }),
  ];
}

export function traderMetrics(now: CopilotTraderState, before?: CopilotTraderState): Metric[] {
  // Only dollars may stand behind a dollar sign.
  const inDollars = standsFor(now.stakeCurrency) === 'USD';
  const balance = inDollars
    ? { prefix: '$' }
    : { suffix: now.stakeCurrency && ` ${now.stakeCurrency}`, decimals: 6 };
  return [
    metricCardDelta('Closed PnL', delta(now.pnl.closedFiat, before?.pnl.closedFiat), {
      prefix: '$',
      hint: 'Realized profit/loss in fiat currency.',
    }),
    known('Win Rate', [winRateOf(now), before && winRateOf(before)], {
      suffix: '%',
      decimals: before ? 1 : 2,
      hint: 'Percentage of winning trades.',
    }),
    metricCardDelta('Max Drawdown', delta(now.drawdown.maxDrawdown, before?.drawdown.maxDrawdown, false), {
      suffix: '%',
      hint: 'Maximum drawdown from peak.',
    }),
    metricCardDelta('Balance', delta(now.balance.total, before?.balance.total), {
      ...balance,
      hint: 'Total balance in stake currency.',
    }),
    known('Profit Factor', [now.drawdown.profitFactor, before?.drawdown.profitFactor], {
      hint: 'Ratio of gross profit to gross loss.',
    }),
    metricCardDelta('Unrealized PnL', delta(now.openTrades.unrealizedPnl, before?.openTrades.unrealizedPnl), {
      prefix: '$',
      hint: 'Unrealized profit/loss on open trades.',
    }),
  ];
}

/** Who has closed no trade yet has won none, but lost none either. */
function winRateOf({ winLoss }: CopilotTraderState): number | undefined {
  return winLoss.totalTrades ? winLoss.winRate : undefined;
}

/** Of all closed trades of all traders, in percent. */
export function overallWinRate({ traders = [] }: Pick<CopilotSnapshot, 'traders'>): number {
  const sum = (field: 'winningTrades' | 'totalTrades') =>
    traders.reduce((total, { winLoss }) => total + addend(winLoss[field]), 0);
  return sum('totalTrades') && (100 * sum('winningTrades')) / sum('totalTrades');
}
