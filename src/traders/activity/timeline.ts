import { getRelativeFormat, isSameDay } from '../../core/timezone/relative-time';
import { currentTime } from '../../kit/clock/current-time';
import type { TraderEvent } from '../../records/trader';

export interface TimelineEntry {
  event: TraderEvent;
  /** Stands before the first event of a day. */
  day?: string;
  /** Whether the next event is of the same day. */
  joined: boolean;
}

/** Events as they came, the newest first, with the days of the user's calendar between them. */
export function timelineOf(
  events: readonly TraderEvent[],
  timezone: string,
  now = currentTime(),
): TimelineEntry[] {
  const isWith = (event: TraderEvent, other?: TraderEvent) =>
    isSameDay(event.createdAt, other?.createdAt, timezone);
  return events.map((event, place) => ({
    event,
    ...(!isWith(event, events[place - 1]) && { day: getRelativeFormat(event.createdAt, timezone, now) }),
    joined: isWith(event, events[place + 1]),
  }));
}
