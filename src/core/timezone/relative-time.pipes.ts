import { Pipe, type PipeTransform } from '@angular/core';
import { calendarTime, relativeTime } from './relative-time';

type Time = Date | number | string | null | undefined;

/** Such as "5 minutes ago". It isn't pure: the words change while the time stays. */
@Pipe({ name: 'relativeTime', pure: false })
export class RelativeTimePipe implements PipeTransform {
  transform(date: Time): string {
    return relativeTime(date);
  }
}

/** Such as "Yesterday at 2:30 PM". */
@Pipe({ name: 'calendarTime', pure: false })
export class CalendarTimePipe implements PipeTransform {
  transform(date: Time): string {
    return calendarTime(date);
  }
}
