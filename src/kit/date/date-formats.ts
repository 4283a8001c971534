import type { Provider } from '@angular/core';
import { MAT_DATE_FORMATS, type MatDateFormats } from '@angular/material/core';

/** Dates are typed and sent as ISO 8601, and read as "March 5, 2025". */
const FORMATS: MatDateFormats = {
  parse: { dateInput: 'yyyy-MM-dd' },
  display: {
    dateInput: 'DDD',
    monthYearLabel: 'LLL yyyy',
    dateA11yLabel: 'DDD',
    monthYearA11yLabel: 'LLLL yyyy',
  },
};

export const DATE_FORMATS: Provider = { provide: MAT_DATE_FORMATS, useValue: FORMATS };
