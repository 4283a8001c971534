import { toneOf } from '../../core/figures';
import type { GlobalInsights } from '../dashboard.record';
import type { HistoryChart } from './history-chart.component';
import { titleCase } from './tile';

export interface FearGreedRecord {
  timestamp: string;
  now: { value: number; valueClassification: string };
  yesterday?: { value: number };
  lastWeek?: { value: number };
}

export interface StressRecord {
  timestamp: string;
  score: number;
  band: string;
  previousScore?: number;
  signals?: Partial<Record<'liquidity' | 'derivatives' | 'volatility', { score: number }>>;
}

/** Trillions, billions and millions by their letter. */
export function formatLargeNumber(value: number): string {
  if (value >= 1e12) return `${(value / 1e12).toFixed(2)}T`;
  if (value >= 1e9) return `${(value / 1e9).toFixed(0)}B`;
  return value >= 1e6 ? `${(value / 1e6).toFixed(0)}M` : value.toFixed(0);
}

export function formatPercentage(value: number): string {
  return `${value >= 0 ? '+' : ''}${value.toFixed(2)}%`;
}

/** One measure of the market, with its name or how it has changed. */
export interface MarketFigure {
  value: string;
  note: string;
  ink: string;
}

/** How the market stands, in the words that all views share. */
export function marketFigures(market: GlobalInsights) {
  const changed = (value: string, change: number): MarketFigure => ({
    value,
    note: formatPercentage(change),
    ink: toneOf(change),
  });
  const { fearGreedIndex, fearGreedValue, stressIndex, stressBand } = market;
  const mood: MarketFigure = {
    value: String(fearGreedIndex),
    note: fearGreedValue,
    ink: fearGreedInk(fearGreedIndex),
  };
  const stress: MarketFigure | undefined =
    typeof stressIndex === 'number'
      ? { value: String(stressIndex), note: titleCase(stressBand), ink: stressInk(stressBand) }
      : undefined;
  return {
    mood,
    stress,
    volume: changed(formatLargeNumber(market.volume), market.volumeChange),
    marketCap: changed(formatLargeNumber(market.marketCap), market.marketCapChange),
    dominance: changed(`${market.btcDominance.toFixed(1)}%`, market.btcDominanceChange),
  };
}

function fearGreedInk(index: number): string {
  if (index >= 60) return 'text-profit';
  return index >= 40 ? 'text-warning' : 'text-loss';
}

/** A measure with its course over the last weeks. */
export interface HistorySection {
  title: string;
  icon: string;
  ink: string;
  /** The present value and its name. */
  badge: { text: string; ink: string } | null;
  chart: HistoryChart | null;
  /** Single figures of the newest reading. */
  scores: { label: string; value: number | string }[];
  before: { label: string; value: number | string }[];
}

const MISSING = '—';

export function fearGreedSection(
  records: readonly FearGreedRecord[],
  market: GlobalInsights | null,
): HistorySection {
  const newest = records.at(-1);
  return {
    title: 'Fear & Greed',
    icon: 'heroicons_outline:face-smile',
    ink: 'text-warning',
    badge: market && {
      text: `${market.fearGreedIndex} · ${market.fearGreedValue}`,
      ink: BADGES[fearGreedInk(market.fearGreedIndex)],
    },
    chart: newest
      ? {
          name: 'Fear & Greed',
          color: 'warning',
          points: records.map(({ timestamp, now }) => [Date.parse(timestamp), now.value]),
          lines: [
            { at: 60, name: 'Greed', color: 'chart-profit' },
            { at: 40, name: 'Fear', color: 'chart-loss' },
          ],
        }
      : null,
    scores: [],
    before: [
      { label: 'Yesterday', value: newest?.yesterday?.value ?? MISSING },
      { label: 'Last week', value: newest?.lastWeek?.value ?? MISSING },
    ],
  };
}

export function stressSection(
  records: readonly StressRecord[],
  market: GlobalInsights | null,
): HistorySection {
  const newest = records.at(-1);
  const hasStress = typeof market?.stressIndex === 'number';
  const score = (signal: 'liquidity' | 'derivatives' | 'volatility') =>
    newest?.signals?.[signal]?.score ?? MISSING;
  return {
    title: 'Stress Index',
    icon: 'heroicons_outline:fire',
    ink: 'text-loss',
    badge: hasStress
      ? {
          text: `${market.stressIndex} · ${market.stressBand}`,
          ink: STRESS_BADGES[market.stressBand ?? ''] ?? '',
        }
      : null,
    chart: newest
      ? {
          name: 'Stress Index',
          color: 'chart-loss',
          points: records.map(({ timestamp, score }) => [Date.parse(timestamp), score]),
          lines: [
            { at: 20, name: 'Elevated', color: 'chart-profit' },
            { at: 40, name: 'Stressed', color: 'warning' },
            { at: 60, name: 'Severe', color: 'chart-2' },
            { at: 80, name: 'Extreme', color: 'chart-loss' },
          ],
        }
      : null,
    scores: [
      { label: 'Liquidity', value: score('liquidity') },
      { label: 'Derivatives', value: score('derivatives') },
      { label: 'Volatility', value: score('volatility') },
    ],
    before: typeof newest?.previousScore === 'number' ? [{ label: 'Prev', value: newest.previousScore }] : [],
  };
}

const BADGES: Readonly<Record<string, string>> = {
  'text-profit': 'bg-profit-soft text-profit',
  'text-warning': 'bg-warning-soft text-warning',
  'text-loss': 'bg-loss-soft text-loss',
};

const STRESS_BADGES: Readonly<Record<string, string>> = {
  calm: 'bg-profit-soft text-profit',
  elevated: 'bg-warning-soft text-warning',
  stressed: 'bg-orange-soft text-orange',
  severe: 'bg-loss-soft text-loss',
  extreme: 'bg-loss-soft text-loss',
};

function stressInk(band: string | undefined): string {
  return STRESS_INKS[band ?? ''] ?? 'text-secondary';
}

const STRESS_INKS: Readonly<Record<string, string>> = {
  calm: 'text-profit',
  elevated: 'text-lime',
  stressed: 'text-warning',
  severe: 'text-orange',
  extreme: 'text-loss',
};
