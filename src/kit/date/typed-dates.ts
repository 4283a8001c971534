import { inject, Service, type Provider } from '@angular/core';
import { LuxonDateAdapter } from '@angular/material-luxon-adapter';
import { DateAdapter, MAT_DATE_FORMATS } from '@angular/material/core';
import { DateTime } from 'luxon';

/**
 * Understands whole dates only, among them always the form in which they are shown. Luxon's own adapter
 * also takes the parts that ISO 8601 knows, and makes today of a "12".
 */
@Service({ autoProvided: false })
class TypedDateAdapter extends LuxonDateAdapter {
  private readonly shown: string = inject(MAT_DATE_FORMATS).display.dateInput;

  override parse(value: unknown, formats: string | string[]): DateTime | null {
    if (typeof value !== 'string') return super.parse(value, formats);
    const text = value.trim();
    if (!text) return null;
    return (
      [formats, this.shown]
        .flat()
        .map((format) => DateTime.fromFormat(text, format, { locale: this.locale }))
        .find((date) => date.isValid) ?? this.invalid()
    );
  }
}

/** For screens with date fields. How dates are shown is up to their module. */
export const TYPED_DATES: Provider = { provide: DateAdapter, useClass: TypedDateAdapter };
