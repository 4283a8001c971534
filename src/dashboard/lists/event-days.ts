import { DAY } from '../../records/time';
import type { TimelineEntry } from '../../traders';
import type { TraderEvent } from '../../records/trader';

/** By time zone; making one takes far longer than using it. */
const calendars = new Map<string, Intl.DateTimeFormat>();

/** Events as they came, the newest first, with the days of the user's calendar between them. */
export function eventDays(
  events: readonly TraderEvent[],
  timezone: string,
  now = Date.now(),
): TimelineEntry[] {
  const days = events.map(({ createdAt }) => dayOf(createdAt, timezone));
  return events.map((event, place) => ({
    event,
    ...(days[place] !== days[place - 1] && { day: getRelativeFormat(event.createdAt, timezone, now) }),
    joined: days[place] === days[place + 1],
  }));
}

export function isSameDay(one: Time | undefined, other: Time | undefined, timezone: string): boolean {
  return !!one && !!other && dayOf(one, timezone) === dayOf(other, timezone);
}

/** "Today", "Yesterday", or how long ago in whole days, months or years. */
export function getRelativeFormat(time: Time, timezone: string, now = Date.now()): string {
  if (isSameDay(time, now, timezone)) return 'Today';
  // Days have 23 or 25 hours where the clocks change.
  const yesterday = new Date(Date.parse(dayOf(now, timezone)) - DAY);
  if (dayOf(time, timezone) === dayOf(yesterday, 'UTC')) return 'Yesterday';
  const days = Math.floor((now - new Date(time).getTime()) / DAY);
  if (days < 30) return ago(days, 'day');
  const months = Math.floor(days / 30);
  return months < 12 ? ago(months, 'month') : ago(Math.floor(months / 12), 'year');
}

type Time = number | string | Date;

function dayOf(time: Time, timezone: string): string {
  let calendar = calendars.get(timezone);
  if (!calendar)
    calendars.set(timezone, (calendar = new Intl.DateTimeFormat('en-CA', { timeZone: timezone })));
  return calendar.format(new Date(time));
}

function ago(count: number, unit: string): string {
  return `${count} ${unit}${count === 1 ? '' : 's'} ago`;
}
