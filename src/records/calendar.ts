declare const day: unique symbol;

/** A day without a time, such as "2026-12-24": the same everywhere, whatever clocks show. */
export type Day = string & { readonly [day]: true };

/** A point in time. On which day it is depends on where one looks at a clock. */
export type Time = Date | number | (string & { readonly [day]?: never });

/** Ends before `to`. Tests and stored candles count their days in UTC. */
export interface Span {
  from: string | number;
  to: string | number;
}

const HOUR = 3_600_000;
const LENGTH = 24 * HOUR;

/** As many as there are zones. People can spell the name of one in thousands of ways. */
const MOST_CLOCKS = 600;
/** By time zone; making one takes far longer than using it. */
const clocks = new Map<string, Intl.DateTimeFormat>();

/** Whether it can be read as one; what is null isn't the beginning of 1970. */
export function isTime(time: Time | null | undefined): time is Time {
  return !Number.isNaN(new Date(time ?? NaN).getTime());
}

/** For putting times in order, however a service writes them: in milliseconds, and 0 for what is none. */
export function instantOf(time: Time | null | undefined): number {
  return isTime(time) ? new Date(time).getTime() : 0;
}

/** How far ahead of UTC the clocks of a zone are, such as "+0530"; that depends on the time of the year. */
export function offsetAt(time: Time, zone: string): string {
  const text = isTime(time) ? clockOf(zone).format(new Date(time)) : '';
  const [, hours, minutes] = /GMT([+-]\d\d):(\d\d)/.exec(text) ?? [];
  return hours ? hours + minutes : '+0000';
}

function clockOf(zone: string): Intl.DateTimeFormat {
  let clock = clocks.get(zone);
  if (!clock) {
    clock = new Intl.DateTimeFormat('en-US', { timeZone: zone, timeZoneName: 'longOffset' });
    if (clocks.size >= MOST_CLOCKS) clocks.clear();
    clocks.set(zone, clock);
  }
  return clock;
}

/** The time at which a clock of UTC shows what a clock in that zone shows at the given one. */
export function clockTime(time: Time, zone: string): number {
  const [, sign, hours, minutes] = /(.)(..)(..)/.exec(offsetAt(time, zone))!;
  return new Date(time).getTime() + Number(`${sign}1`) * (Number(hours) + Number(minutes) / 60) * HOUR;
}

/** The day that a clock in that zone shows; empty for what is no time. */
export function dayOf(time: Time | null | undefined, zone: string): Day {
  return (isTime(time) ? new Date(clockTime(time, zone)).toISOString().slice(0, 10) : '') as Day;
}

/** When a clock in that zone first shows what a clock of UTC shows at the given time, or more where that is left out. */
export function timeWhen(clock: number, zone: string): number {
  // The clocks may change on that day.
  const times = [-LENGTH, LENGTH].map((away) => 2 * clock + away - clockTime(clock + away, zone));
  return Math.min(...times.filter((time) => clockTime(time, zone) >= clock));
}

/** The first moment of a day in that zone. */
export function startOf(day: Day, zone: string): number {
  return timeWhen(Date.parse(day), zone);
}

export function plusDays(day: Day, count: number): Day {
  return dayOf(Date.parse(day) + count * LENGTH, 'UTC');
}

/** The first and the last day of which a span holds anything. */
export function daysOf({ from, to }: Span): [first: Day, last: Day] {
  const first = dayOf(from, 'UTC');
  const last = dayOf(new Date(to).getTime() - 1, 'UTC');
  return [first, last > first ? last : first];
}

/**
 * The days that a run is to test. Picked ones are sent as the first and the last moment that they have in UTC. Of other
 * times those days are meant that begin up to 13 hours before those of UTC, or up to ten after them.
 */
export function wholeDays({ start, end }: { start: string; end: string }): { from: number; to: number } {
  const nearest = (time: number) => Math.floor((time + 13 * HOUR) / LENGTH) * LENGTH;
  const from = nearest(Date.parse(start));
  // The last day ends a millisecond before the next one begins.
  return { from, to: Math.max(nearest(Date.parse(end) + 1), from + LENGTH) };
}

/** People save names of zones, offsets such as "UTC+5", and anything else that they type: then it is empty. */
export function zoneOf(text: string | null | undefined): string {
  // The zones with a fixed offset count the other way round.
  const name = (text ?? '').replace(/^UTC\+(?=\d+$)/, 'Etc/GMT-').replace(/^UTC-(?=\d+$)/, 'Etc/GMT+');
  try {
    clockOf(name);
    return name;
  } catch {
    return '';
  }
}
