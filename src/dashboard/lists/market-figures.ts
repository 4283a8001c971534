/*
 * Turns the measures of the market into short texts with a colour for each. `marketFigures` puts
 * them together: amounts are shortened by size, changes become signed percentages, and the colour
 * comes from the change, the index or the band.
 */
import { toneOf } from '../../core/figures';
import type { GlobalInsights } from '../dashboard.record';
import { titleCase } from '../panels/tile';

/** Trillions, billions and millions by their letter. */
export function formatLargeNumber(value: number): string {
  // The largest unit is tried first, and rounding comes after that choice: 2.5e12 gives "2.50T",
  // but 999.7 million gives "1000M" and not "1B".
  if (value >= 1e12) return `${(value / 1e12).toFixed(2)}T`;
  if (value >= 1e9) return `${(value / 1e9).toFixed(0)}B`;
  return value >= 1e6 ? `${(value / 1e6).toFixed(0)}M` : value.toFixed(0);
}

export function formatPercentage(value: number): string {
  // `toFixed` writes a minus by itself, so only the plus is added; 0 becomes "+0.00%".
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
  // Coloured by the change and not by the value: a large volume that has shrunk gets the tone of a
  // loss.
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
  // Asks for the type, since 0 is a reading too and a test for truth would drop it. Without a
  // number the whole figure is undefined, and views have to allow for that.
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

export function fearGreedInk(index: number): string {
  // 60 and above is a gain's colour, 40 up to 60 a warning's, and anything below 40 a loss's.
  if (index >= 60) return 'text-profit';
  return index >= 40 ? 'text-warning' : 'text-loss';
}

export function stressInk(band: string | undefined): string {
  // A band that is missing or not in the table gets the quiet colour.
  return STRESS_INKS[band ?? ''] ?? 'text-secondary';
}

const STRESS_INKS: Readonly<Record<string, string>> = {
  calm: 'text-profit',
  elevated: 'text-lime',
  stressed: 'text-warning',
  severe: 'text-orange',
  extreme: 'text-loss',
};

export type Trend = GlobalInsights['fearGreedTrending'];

/**
 * Keyed by `Trend`, so that the compiler asks for an entry here if the record gains another
 * direction.
 */
export const TRENDS: Readonly<Record<Trend, { icon: string; ink: string }>> = {
  up: { icon: 'heroicons_outline:arrow-trending-up', ink: 'text-profit' },
  down: { icon: 'heroicons_outline:arrow-trending-down', ink: 'text-loss' },
  neutral: { icon: 'heroicons_outline:arrow-long-right', ink: 'text-secondary' },
};
