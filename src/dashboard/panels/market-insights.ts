/*
 * Turns the history of two market measures, together with the present market record, into plain
 * data that a panel can draw. Both builders follow the same path: the last record counts as the
 * newest, so callers must pass records oldest first. The badge comes from the market alone, while
 * the chart and the small figures come from the records, so either source may be missing. Without
 * records the chart is null, and without a market the badge is null.
 */
import type { GlobalInsights } from '../dashboard.record';
import type { HistoryChart } from './history-chart.component';
import { fearGreedInk } from '../lists/market-figures';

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
  /**
   * Signals may be missing one by one; the section then shows a dash for that one alone.
   */
  signals?: Partial<Record<'liquidity' | 'derivatives' | 'volatility', { score: number }>>;
}

const MISSING = '—';

/** A measure with its present value, its course over the last weeks, and single figures of the newest reading. */
export function fearGreedSection(records: readonly FearGreedRecord[], market: GlobalInsights | null) {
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
      ? ({
          name: 'Fear & Greed',
          color: 'warning',
          points: records.map(({ timestamp, now }) => [Date.parse(timestamp), now.value]),
          lines: [
            { at: 60, name: 'Greed', color: 'chart-profit' },
            { at: 40, name: 'Fear', color: 'chart-loss' },
          ],
        } satisfies HistoryChart)
      : null,
    scores: [],
    before: [
      { label: 'Yesterday', value: newest?.yesterday?.value ?? MISSING },
      { label: 'Last week', value: newest?.lastWeek?.value ?? MISSING },
    ],
  };
}

export function stressSection(records: readonly StressRecord[], market: GlobalInsights | null) {
  const newest = records.at(-1);
  // Tests the type, not the truth: an index of 0 is a real reading and has to give the badge "0 ·
  // calm". Held in a const, the test also lets TypeScript treat the market as present in the
  // badge.
  const hasStress = typeof market?.stressIndex === 'number';
  // A score of 0 stays 0, because ?? replaces just null and undefined.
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
      ? ({
          name: 'Stress Index',
          color: 'chart-loss',
          points: records.map(({ timestamp, score }) => [Date.parse(timestamp), score]),
          lines: [
            { at: 20, name: 'Elevated', color: 'chart-profit' },
            { at: 40, name: 'Stressed', color: 'warning' },
            { at: 60, name: 'Severe', color: 'chart-2' },
            { at: 80, name: 'Extreme', color: 'chart-loss' },
          ],
        } satisfies HistoryChart)
      : null,
    scores: [
      { label: 'Liquidity', value: score('liquidity') },
      { label: 'Derivatives', value: score('derivatives') },
      { label: 'Volatility', value: score('volatility') },
    ],
    before: typeof newest?.previousScore === 'number' ? [{ label: 'Prev', value: newest.previousScore }] : [],
  };
}

/**
 * Keyed by the text colour that fearGreedInk returns. An index of 60 leads to the profit badge, 40
 * to the warning badge and 39 to the loss badge.
 */
const BADGES: Readonly<Record<string, string>> = {
  'text-profit': 'bg-profit-soft text-profit',
  'text-warning': 'bg-warning-soft text-warning',
  'text-loss': 'bg-loss-soft text-loss',
};

/**
 * Keys have to match the band exactly, in lower case. An unlisted band still gets its badge text,
 * but with no colour classes.
 */
const STRESS_BADGES: Readonly<Record<string, string>> = {
  calm: 'bg-profit-soft text-profit',
  elevated: 'bg-warning-soft text-warning',
  stressed: 'bg-orange-soft text-orange',
  severe: 'bg-loss-soft text-loss',
  extreme: 'bg-loss-soft text-loss',
};
