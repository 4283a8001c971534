import { inject } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import {
  animationFrameScheduler,
  EMPTY,
  filter,
  fromEvent,
  interval,
  merge,
  switchMap,
  takeUntil,
  takeWhile,
  tap,
  timer,
  type Observable,
} from 'rxjs';

/** For so long a page may still load what made it long, in milliseconds. */
const PATIENCE = 10_000;
/** From then on the user scrolls. */
const GESTURES = ['wheel', 'touchstart', 'pointerdown', 'keydown'];

/** How far parts of a page are scrolled, by the way to them. */
type Places = Map<string, number>;

/**
 * Whoever goes back finds a page where it was left. The router sees to those that scroll with the window; those of
 * signed-in users scroll in their frame, or in a part of it.
 */
export function returnToOldPlaces(): void {
  const router = inject(Router);
  const left = new Map<string, Places>();
  let goesBack = false;
  router.events
    .pipe(
      filter((event) => event instanceof NavigationStart || event instanceof NavigationEnd),
      switchMap((event) => {
        if (event instanceof NavigationEnd) return goesBack ? returnTo(left.get(router.url)) : EMPTY;
        left.set(router.url, placesNow());
        goesBack = event.navigationTrigger === 'popstate';
        return EMPTY;
      }),
    )
    .subscribe();
}

function placesNow(): Places {
  const scrolled = Array.from(document.querySelectorAll('main, main *')).filter((part) => part.scrollTop > 0);
  return new Map(scrolled.map((part) => [wayTo(part), part.scrollTop]));
}

function wayTo(part: Element): string {
  if (part.localName === 'main') return 'main';
  const parent = part.parentElement!;
  const alike = Array.from(parent.children).filter(({ localName }) => localName === part.localName);
  return `${wayTo(parent)} > ${part.localName}:nth-of-type(${alike.indexOf(part) + 1})`;
}

/** Scrolls as far as the page goes, again and again until that is far enough. */
function returnTo(left: Places = new Map()): Observable<unknown> {
  const places = new Map(left);
  const gestures = GESTURES.map((name) => fromEvent(document, name, { capture: true, passive: true }));
  return interval(0, animationFrameScheduler).pipe(
    takeUntil(merge(timer(PATIENCE), ...gestures)),
    tap((frame) => {
      for (const [way, top] of places) {
        const part = document.querySelector(way);
        if (!part) continue;
        const hasStayed = !frame && part.scrollTop > 0; // such as the list beside another record
        // Talks show their end by themselves, which may be further down by now.
        if (!hasStayed && part.scrollTop < top) part.scrollTo({ top, behavior: 'instant' });
        if (hasStayed || part.scrollTop > top - 1) places.delete(way);
      }
    }),
    takeWhile(() => places.size > 0),
  );
}
