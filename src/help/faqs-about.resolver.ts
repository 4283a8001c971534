import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { catchError, of } from 'rxjs';
import type { FaqEntry } from './help-center.endpoints';
import { HelpCenterService } from './help-center.service';

/** The questions of a category. A page must not stay closed because its help is missing. */
export function faqsAbout(category: string): ResolveFn<FaqEntry[]> {
  return () =>
    inject(HelpCenterService)
      .getFaqsByCategory(category)
      .pipe(catchError(() => of([])));
}
