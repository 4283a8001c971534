import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { catchError, of } from 'rxjs';
import { HelpCenterService, type FaqEntry } from '../../help';

/** The questions about strategies. A page must not stay closed because its help is missing. */
export const StrategyFaqsResolver: ResolveFn<FaqEntry[]> = () =>
  inject(HelpCenterService)
    .getFaqsByCategory('strategies')
    .pipe(catchError(() => of([])));
