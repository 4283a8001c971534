import { inject, Service, type Provider } from '@angular/core';
import { LuxonDateAdapter, MAT_LUXON_DATE_ADAPTER_OPTIONS } from '@angular/material-luxon-adapter';
import { DateAdapter, MAT_DATE_FORMATS } from '@angular/material/core';
import { DateTime } from 'luxon';
import { dayOf, type Day } from '../../records/calendar';
import { TimezoneService } from './timezone.service';

/**
 * Understands whole dates only, among them always the form in which they are shown. Luxon's own adapter
 * also takes the parts that ISO 8601 knows, and makes today of a "12".
 */
@Service({ autoProvided: false })
class TypedDateAdapter extends LuxonDateAdapter {
  private readonly zone = inject(TimezoneService);
  private readonly shown: string = inject(MAT_DATE_FORMATS).display.dateInput;

  override parse(value: unknown, formats: string | string[]): DateTime | null {
    if (typeof value !== 'string') return super.parse(value, formats);
    const text = value.trim();
    if (!text) return null;
    return (
      [formats, this.shown]
        .flat()
        .map((format) => DateTime.fromFormat(text, format, { locale: this.locale, zone: 'utc' }))
        .find((date) => date.isValid) ?? this.invalid()
    );
  }

  override today(): DateTime {
    return dateOf(this.zone.dayOf());
  }
}

/**
 * For screens with date fields. What is picked there is a day without a time, held as its first moment in UTC: so it
 * is the same one for whoever sends or reads it. How dates are shown is up to their module.
 */
export const TYPED_DATES: Provider = [
  { provide: DateAdapter, useClass: TypedDateAdapter },
  { provide: MAT_LUXON_DATE_ADAPTER_OPTIONS, useValue: { useUtc: true } },
];

/** A day as date fields hold it. */
export function dateOf(day: Day): DateTime {
  return DateTime.fromISO(day, { zone: 'utc' });
}

/** The last day that a test can reach: candles have days of UTC, of which the one in that zone may not have begun. */
export function lastTestDay(zone: string): DateTime {
  const [earlier] = [zone, 'UTC'].map((clock) => dayOf(Date.now(), clock)).sort();
  return dateOf(earlier!);
}

/** So many days of that zone's calendar up to now. */
export function lastDays(days: number, zone: string): { start: DateTime; end: DateTime } {
  const end = DateTime.now().setZone(zone);
  return { start: end.minus({ days }), end };
}
