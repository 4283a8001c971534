/*
 * Keeps four collections about the market filled with records computed for fixed moments, and
 * starts the one of currencies. `insights` gives `keepUp` a rhythm, a number of moments and a
 * function that makes the records of one moment. `keepUp` compares these with what is stored, at
 * the start and then by the clock.
 */
import type { NewsItem, NewsType } from '../../src/records/news.ts';
import { DAY, HOUR, MINUTE } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { fearAndGreed, marketFigures, moodName, stress } from '../world/mood.ts';
import { currencies } from './currencies.ts';
import { EDITION, storyAt } from './news.ts';

const NEWS: readonly NewsType[] = ['trending', 'latest', 'bullish', 'bearish'];

/**
 * The types follow from what the functions below return, so a field added there is part of the
 * stored record too.
 */
declare module '../core/records.ts' {
  interface Records {
    'insights/global': Stored & ReturnType<typeof globalAt>;
    'insights/fear-and-greed': Stored & ReturnType<typeof moodAt>;
    'insights/crypto-stress-index': Stored & ReturnType<typeof stressAt>;
    'insights/news': Stored & NewsItem;
  }
}

/** The state of the whole market, and the news about it. */
export function insights(backend: Backend): void {
  currencies(backend);
  const rules = { readers: 'accounts' } as const;
  const daily = { every: DAY, count: 45 };

  const global = backend.collection('insights/global', rules);
  keepUp(backend, { every: 5 * MINUTE, count: 1 }, 'timestamp', global, (time) => [globalAt(time)]);

  const moods = backend.collection('insights/fear-and-greed', rules);
  keepUp(backend, daily, 'timestamp', moods, (time) => [moodAt(time)]);

  const stresses = backend.collection('insights/crypto-stress-index', rules);
  keepUp(backend, daily, 'timestamp', stresses, (time) => [stressAt(time)]);

  const news = backend.collection('insights/news', rules);
  // The stories lie 7, 30, 53 and 76 minutes before the edition. These times must differ and stay
  // within the 120 minutes of an edition: `keepUp` tells records apart by time alone, and would
  // make one of two with the same time again at each refresh.
  keepUp(backend, { every: EDITION, count: 12 }, 'feedDate', news, (time) =>
    // Not all at the same minute.
    NEWS.map((type, place) => storyAt(type, time - (7 + 23 * place) * MINUTE)),
  );
}

/**
 * Holds the records of the last `count` times, and makes those that are missing: also after the server has
 * been off for a while.
 */
function keepUp<T extends Stored>(
  { clock }: Backend,
  { every, count }: { every: number; count: number },
  field: keyof T & string,
  records: { where(query: object): T[]; create(data: Partial<T>): unknown; remove(id: string): unknown },
  make: (time: number) => Partial<T>[],
): void {
  const refresh = () => {
    // Rounds down to a whole multiple of `every`, so that each run arrives at the same moments;
    // for a day that is midnight in UTC.
    const latest = Math.floor(Date.now() / every) * every;
    const kept = new Map(records.where({}).map((record) => [record[field] as string, record._id]));
    for (let back = count - 1; back >= 0; back--) {
      for (const record of make(latest - back * every)) {
        const time = record[field] as string;
        // `delete` tells whether there was a record of that time and strikes it off in one step.
        // What is left in `kept` after the loops belongs to no wanted moment and is removed.
        if (!kept.delete(time)) void records.create({ ...record, createdAt: time });
      }
    }
    for (const id of kept.values()) void records.remove(id);
  };
  refresh();
  // Daily records are looked after hourly too, so a new day does not wait up to 24 hours for its
  // record.
  clock.every(Math.min(every, HOUR), refresh);
}

/** Changes are since the day before, in percent; that of the dominance in points. */
function globalAt(time: number) {
  const [now, before] = [marketFigures(time), marketFigures(time - DAY)];
  const change = (figure: 'marketCap' | 'volume') => percent(now[figure] / before[figure] - 1);
  return {
    timestamp: new Date(time).toISOString(),
    ...now,
    marketCapChange: change('marketCap'),
    volumeChange: change('volume'),
    btcDominanceChange: Number((now.btcDominance - before.btcDominance).toFixed(2)),
  };
}

function moodAt(time: number) {
  // Earlier days are computed, not looked up, so even the oldest record kept has a `yesterday` and
  // a `lastWeek`.
  const reading = (daysAgo: number) => {
    const value = fearAndGreed(time - daysAgo * DAY);
    return { value, valueClassification: moodName(value) };
  };
  return {
    timestamp: new Date(time).toISOString(),
    now: reading(0),
    yesterday: reading(1),
    lastWeek: reading(7),
  };
}

function stressAt(time: number) {
  return {
    timestamp: new Date(time).toISOString(),
    ...stress(time),
    previousScore: stress(time - DAY).score,
  };
}

/**
 * Two decimals, as a number: 0.01234 becomes 1.23.
 */
function percent(fraction: number): number {
  return Number((100 * fraction).toFixed(2));
}
