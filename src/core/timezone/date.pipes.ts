import { inject, Pipe, type PipeTransform } from '@angular/core';
import type { Day, Span, Time } from '../../records/calendar';
import { formatDays } from './format-date';
import { TimezoneService } from './timezone.service';

/** A date in the user's time zone. */
@Pipe({ name: 'tzDate', pure: false })
export class TzDatePipe implements PipeTransform {
  private readonly zone = inject(TimezoneService);

  transform(date: Time | Day | null | undefined, format = 'mediumDate', locale = 'en-US'): string | null {
    return this.zone.format(date, format, locale) || null;
  }
}

/** The same for a time in seconds since 1970. */
@Pipe({ name: 'fromUnixTz', pure: false })
export class FromUnixTzPipe implements PipeTransform {
  private readonly zone = inject(TimezoneService);

  transform(seconds: number | null | undefined, format = 'mediumDate'): string | null {
    if (seconds === null || seconds === undefined) return null;
    return this.zone.format(seconds * 1000, format);
  }
}

/** The first and the last day of tests or of stored candles, such as "01/12/26 – 10/12/26". */
@Pipe({ name: 'days' })
export class DaysPipe implements PipeTransform {
  transform(span: Span, format: string, joint?: string): string {
    return formatDays(span, format, joint);
  }
}
