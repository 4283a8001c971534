/*
 * Turns back-end answers into the market figures and news lists of the dashboard. Both readers
 * take the answers along with what was known before, and return a new object instead of changing
 * the old one. An answer that is null leaves its part as it was, so one failed read doesn't wipe
 * the rest.
 */
import type { Page } from '../../core/backend/backend.service';
import { addend, numberOf } from '../../core/figures';
import { recordsOf } from '../../core/store/queries';
import type { NewsItem } from '../../records/news';
import type { GlobalInsights, NewsLists } from '../dashboard.record';

const FIELDS = [
  'marketCap',
  'volume',
  'btcDominance',
  'marketCapChange',
  'volumeChange',
  'btcDominanceChange',
] as const;
type GlobalMarketRecord = Partial<Pick<GlobalInsights, (typeof FIELDS)[number]>>;

interface FearGreedRecord {
  now?: { value?: number; valueClassification?: string };
  yesterday?: { value?: number };
}

interface StressIndexRecord {
  score?: number;
  band?: string;
}

type Answer<T> = Page<T> | T[] | null;

/** Null stands for what could not be read. */
export interface InsightsAnswers {
  globalRes: Answer<GlobalMarketRecord>;
  fearGreedRes: Answer<FearGreedRecord>;
  stressIndexRes: Answer<StressIndexRecord>;
}

export type NewsAnswers = Record<keyof NewsLists, Answer<NewsItem>>;

export const NO_NEWS: NewsLists = { trending: [], latest: [], bullish: [], bearish: [] };

/**
 * Stands in for a fear and greed value that is missing, today's and yesterday's alike.
 */
const NEUTRAL = 50;

/** The market as the answers tell it. What is missing in them stays as it was known before. */
export function readInsights(
  { globalRes, fearGreedRes, stressIndexRes }: InsightsAnswers,
  known: GlobalInsights | null,
): GlobalInsights | null {
  const market = recordsOf(globalRes).at(0);
  // Without a market record there is nothing to start from, even if the other two answers came.
  if (!market && !known) return null;
  const mood = recordsOf(fearGreedRes).at(0);
  const stress = recordsOf(stressIndexRes).at(0);
  // Later spreads win over earlier ones, and spreading undefined adds nothing. On a first read the
  // neutral mood fills the gap until a real one overwrites it.
  return {
    ...(known ?? readMood({})),
    ...(market && Object.fromEntries(FIELDS.map((field) => [field, addend(market[field])]))),
    ...(mood && readMood(mood)),
    ...(stress && { stressIndex: numberOf(stress.score), stressBand: stress.band }),
  } as GlobalInsights;
}

export function readNews(answers: NewsAnswers, known: NewsLists): NewsLists {
  // Only null keeps the known list; an answer without items is still an answer and replaces it.
  const lists = Object.entries(answers).map(([type, answer]) => [
    type,
    answer ? recordsOf(answer) : known[type as keyof NewsLists],
  ]);
  return Object.fromEntries(lists) as NewsLists;
}

function readMood({ now, yesterday }: FearGreedRecord) {
  // With 62 now and nothing for yesterday this gives 62 and 50, hence 'up'. A real 0 stays 0, as
  // only null and undefined fall back.
  const [today, before] = [now, yesterday].map((mood) => numberOf(mood?.value) ?? NEUTRAL);
  return {
    fearGreedIndex: today,
    fearGreedValue: now?.valueClassification || 'Neutral',
    fearGreedYesterday: before,
    fearGreedTrending: today > before ? 'up' : today < before ? 'down' : 'neutral',
  } as const;
}
