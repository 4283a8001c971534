import type { ActivatedRouteSnapshot, CanDeactivateFn } from '@angular/router';

/**
 * Closes the drawer before the way leads from a record back to its list. Left open on a narrow screen, it
 * would hide the list behind an empty page. Other ways are free at once.
 */
export function leaveDetails(path: string): CanDeactivateFn<{ closeDrawer(): Promise<unknown> }> {
  return async (page, _route, _state, next) => {
    if (next.url.includes(path) && !innermost(next.root).paramMap.has('id')) await page.closeDrawer();
    return true;
  };
}

function innermost(route: ActivatedRouteSnapshot): ActivatedRouteSnapshot {
  return route.firstChild ? innermost(route.firstChild) : route;
}
