import { daysFromToday, relativeTime } from '../../core/timezone/relative-time';
import type { TraderEvent } from '../../records/trader';

export interface TimelineEntry {
  event: TraderEvent;
  /** Stands before the first event of a day. */
  day?: string;
  /** Whether the next event is of the same day. */
  joined: boolean;
}

/** Events as they came, the newest first, with their days by the device's clock. */
export function timelineOf(events: readonly TraderEvent[], now = new Date()): TimelineEntry[] {
  const days = events.map(({ createdAt }) => daysFromToday(createdAt, now));
  return events.map((event, place) => ({
    event,
    ...(days[place] !== days[place - 1] && { day: nameDay(days[place], event.createdAt, now) }),
    joined: days[place] === days[place + 1],
  }));
}

function nameDay(days: number, time: string, now: Date): string {
  if (days === 0) return 'Today';
  return days === -1 ? 'Yesterday' : relativeTime(time, now.getTime());
}
