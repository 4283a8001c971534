/*
 * After each navigation, once the page has had time to settle, an observer watches its links and
 * puts the first path segment of each one that comes into view into `seen`. The router gets from
 * `preload` a stream that waits there until the route's own path turns up, and only then calls
 * `load`. Without a browser or IntersectionObserver nothing is loaded ahead.
 */
import { isPlatformBrowser } from '@angular/common';
import { inject, PLATFORM_ID, Service } from '@angular/core';
import { NavigationEnd, Router, type PreloadingStrategy, type Route } from '@angular/router';
import { EMPTY, filter, first, ReplaySubject, switchMap, type Observable } from 'rxjs';

/** Time for a page to draw its links and finish its own loading. */
const SETTLED = 2000;

/** Loads a feature ahead of need as soon as a link to it has been seen on the screen. */
@Service()
export class VisibleLinkPreloading implements PreloadingStrategy {
  /**
   * Replays old segments too, so a route that the router asks about later still finds a link that
   * was seen before.
   */
  private readonly seen = new ReplaySubject<string>();
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  constructor() {
    if (!this.isBrowser || !('IntersectionObserver' in window)) return;
    const observer = new IntersectionObserver((entries) => {
      for (const { isIntersecting, target } of entries) {
        if (!isIntersecting) continue;
        // One sighting is enough: the link isn't reported again while one scrolls.
        observer.unobserve(target);
        this.seen.next(firstSegment((target as HTMLAnchorElement).href));
      }
    });
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() =>
        setTimeout(() => {
          // Lets go of the last page's links first; those that are still there are then observed
          // anew.
          observer.disconnect();
          document.querySelectorAll('a[href]').forEach((link) => observer.observe(link));
        }, SETTLED),
      );
  }

  preload({ path }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!this.isBrowser || !path || path === '**') return EMPTY;
    return this.seen.pipe(
      first((segment) => segment === path, null),
      switchMap((segment) => (segment === null ? EMPTY : load())),
    );
  }
}

function firstSegment(href: string): string {
  // For example, "/traders/5?tab=1" gives "traders", and so does "/#/traders", where the route
  // stands in the hash.
  const { origin, pathname, hash } = new URL(href);
  if (origin !== location.origin) return '';
  const path = hash.startsWith('#/') ? hash.slice(1) : pathname;
  return path.split(/[/?]/)[1] ?? '';
}
