import { inject } from '@angular/core';
import { RedirectCommand, Router, type ResolveFn } from '@angular/router';
import { catchError, of, throwError, type Observable } from 'rxjs';
import type { FaqEntry, GuideEntry } from './help-center.endpoints';
import { HelpCenterService } from './help-center.service';

export const MostAskedResolver: ResolveFn<FaqEntry[]> = () =>
  inject(HelpCenterService).getFaqsByCategory('most-asked');

export const AllFaqsResolver: ResolveFn<FaqEntry[]> = () => inject(HelpCenterService).getAllFaqs();

export const AllGuidesResolver: ResolveFn<GuideEntry[]> = () => inject(HelpCenterService).getAllGuides();

export const GuidesCategoryResolver: ResolveFn<GuideEntry[]> = ({ paramMap }) =>
  orHome(inject(HelpCenterService).getGuidesByCategory(paramMap.get('categorySlug')!));

export const HelpCenterGuideResolver: ResolveFn<GuideEntry> = ({ parent, paramMap }) =>
  orHome(
    inject(HelpCenterService).getGuide(parent!.paramMap.get('categorySlug')!, paramMap.get('guideSlug')!),
  );

/**
 * An address that names nothing leaves the user on the page that is open. An old link that the application
 * starts with has no such page: it leads to the start of the help centre.
 */
function orHome<T>(answer: Observable<T>): Observable<T | RedirectCommand> {
  const router = inject(Router);
  return answer.pipe(
    catchError((error: unknown) =>
      router.navigated
        ? throwError(() => error)
        : of(new RedirectCommand(router.parseUrl('/help-center'), { replaceUrl: true })),
    ),
  );
}
