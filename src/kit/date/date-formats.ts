import type { Provider } from '@angular/core';
import { MAT_DATE_FORMATS, type MatDateFormats } from '@angular/material/core';

/** Dates are sent as ISO 8601 and read as "March 5, 2025"; they can be typed in either way. */
const FORMATS: MatDateFormats = {
  parse: { dateInput: ['yyyy-MM-dd', 'yyyyMMdd', 'DDD', 'DD', 'd MMMM yyyy', 'd MMM yyyy'] },
  display: {
    dateInput: 'DDD',
    monthYearLabel: 'LLL yyyy',
    dateA11yLabel: 'DDD',
    monthYearA11yLabel: 'LLLL yyyy',
  },
};

export const DATE_FORMATS: Provider = { provide: MAT_DATE_FORMATS, useValue: FORMATS };

/** For the error under a field whose text can't be read. */
export const HOW_TO_WRITE = 'write it like March 5, 2025';
