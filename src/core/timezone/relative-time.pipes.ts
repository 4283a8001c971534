import { inject, Pipe, type PipeTransform } from '@angular/core';
import type { Time } from '../../records/calendar';
import { calendarTime, relativeTime } from './relative-time';
import { TimezoneService } from './timezone.service';

/** Such as "5 minutes ago". It isn't pure: the words change while the time stays. */
@Pipe({ name: 'relativeTime', pure: false })
export class RelativeTimePipe implements PipeTransform {
  transform(date: Time | null | undefined): string {
    return relativeTime(date);
  }
}

/** Such as "Yesterday at 2:30 PM". */
@Pipe({ name: 'calendarTime', pure: false })
export class CalendarTimePipe implements PipeTransform {
  private readonly zone = inject(TimezoneService);

  transform(date: Time | null | undefined): string {
    return calendarTime(date, this.zone.timezone);
  }
}
