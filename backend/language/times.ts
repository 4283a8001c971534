import { en } from 'chrono-node';
import { clockTime, dayOf, timeWhen } from '../../src/records/calendar.ts';
import { DAY } from '../../src/records/time.ts';

/** A time that a text speaks of: "today", "last week", "since Monday", "the last 30 days", "since it began". */
export interface Period {
  /** As it stands in the text. */
  said: string;
  /** In milliseconds, without the end itself; nothing where nobody can tell, as of "this morning". */
  from?: number;
  to?: number;
  /** How many days back from now it goes, without an end for "since it began"; missing where it ended earlier. */
  days?: number;
}

export const DAYS_IN = { hour: 1 / 24, day: 1, week: 7, month: 30, year: 365 };
export const NUMBERS = 'one two three four five six seven eight nine ten eleven twelve'.split(' ');

/** Of a number in words or digits. */
export function numberIn(word = ''): number | undefined {
  return NUMBERS.indexOf(word.toLowerCase()) + 1 || Number(word) || undefined;
}

const WHOLE =
  /\b(?:since (?:it|they|i|we|he|she) (?:began|started)|since the (?:start|beginning)|all[ -]time|ever|overall|in total|altogether|so far)\b/i;

/** The times that a text names, by the clock of that zone. Names are to be taken out first. */
export function periodsIn(text: string, zone = 'UTC'): Period[] {
  const now = Date.now();
  const clock = clockTime(now, zone); // all is read as if it were one of UTC
  const found = en.casual.parse(text, { instant: new Date(clock), timezone: 0 });
  const periods = found.flatMap(({ index, text: time, start, end }): Period[] => {
    const [hour, weekday, day, month, year] = PARTS.map((part) => start.isCertain(part));
    if (/^(?:now|next)\b/i.test(time) || (hour && !day)) return []; // "at 5%"
    const [before] = /(?:\b(?:(?:since|before|until|in|on)(?: the)?|last) )*$/i.exec(text.slice(0, index))!;
    const said = before + text.slice(index, index + time.length);
    const isWeek = /week/i.test(time);
    const unit = isWeek ? 'week' : day || weekday ? 'day' : month ? 'month' : year && 'year';
    if (!unit || /before|until/i.test(before) || /night|before$/i.test(time)) return [{ said }];

    const begin = (date: number) => beginOf(unit, date) + (/weekend/i.test(time) ? 5 * DAY : 0);
    // Of weekdays, chrono takes the end from the server's own clock.
    const later = end && weekday && (end.get('weekday')! - start.get('weekday')! + 7) % 7;
    let date = /^this week/i.test(time) ? clock : start.date().getTime(); // on a Sunday, chrono begins the next one
    const length = later ? later * DAY : end ? end.date().getTime() - date : 0;
    if (begin(date) > clock) {
      if (year) return []; // "tomorrow", while "Friday" and "March" have been
      const yearBefore = () => Date.UTC(start.get('year')! - 1, start.get('month')! - 1, start.get('day')!);
      date = weekday ? date - 7 * DAY : yearBefore();
    }
    const isBack = hour || /^(?:past|last \S+) /i.test(time);
    const from = isBack ? date : begin(date);
    // A little more than its length leads into the next one.
    const next = beginOf(unit, begin(date + length) + 1.04 * DAYS_IN[unit] * DAY);
    const isOver = !isBack && !/since/i.test(before) && next < clock;
    const rest = isOver ? { to: timeWhen(next, zone) } : { to: now, days: (clock - from) / DAY };
    return [{ said, from: timeWhen(from, zone), ...rest }];
  });
  const whole = WHOLE.exec(text);
  return periods.length || !whole ? periods : [{ said: whole[0], from: 0, to: now, days: Infinity }];
}

const PARTS = ['hour', 'weekday', 'day', 'month', 'year'] as const;

/** The first moment of the day, week, month or year in which another one lies. */
function beginOf(unit: 'day' | 'week' | 'month' | 'year', time: number): number {
  if (unit === 'week') return (7 * Math.floor((time / DAY + 3) / 7) - 3) * DAY; // 1970 began on a Thursday
  return Date.parse(dayOf(time, 'UTC').slice(0, { year: 4, month: 7, day: 10 }[unit]));
}
