import type { ActivatedRouteSnapshot } from '@angular/router';
import { LAYOUTS } from '../../records/user';

export type LayoutName = (typeof LAYOUTS)[number];

/** Anybody can write a name into the address: one that no frame has counts as none. */
export function knownLayout(name: unknown): LayoutName | undefined {
  return LAYOUTS.find((known) => known === name);
}

/** The routes from the root of the address to its deepest page. */
export function activePath(start: ActivatedRouteSnapshot): ActivatedRouteSnapshot[] {
  const path = [...start.pathFromRoot];
  for (let route = start.firstChild; route; route = route.firstChild) path.push(route);
  return path;
}

/** The layout that the address asks for, if it does. */
export function askedLayout(path: ActivatedRouteSnapshot[]): LayoutName | undefined {
  return knownLayout(path.at(-1)!.queryParams['layout']);
}

/** A route's own layout comes before the address, and the address before what the user has saved. */
export function chooseLayout(configured: string, path: ActivatedRouteSnapshot[]): LayoutName {
  const fixed = path.map(({ routeConfig }) => knownLayout(routeConfig?.data?.['layout']));
  return fixed.findLast((name) => name) ?? askedLayout(path) ?? knownLayout(configured) ?? 'compact';
}
