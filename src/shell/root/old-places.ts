import { afterEveryRender, inject } from '@angular/core';
import { NavigationStart, Router, Scroll } from '@angular/router';

/** For so long a page may still load what made it long, in milliseconds. */
const PATIENCE = 10_000;
/** From then on the user scrolls. */
const GESTURES = ['wheel', 'touchstart', 'pointerdown', 'keydown'];

/** A part of a page, as a selector, and how far it is scrolled. */
type Place = readonly [part: string, top: number];

/**
 * Whoever goes back finds a page where it was left. The router sees to those that scroll with the window; those of
 * signed-in users scroll in their frame, or in a part of it.
 */
export function returnToOldPlaces(): void {
  const router = inject(Router);
  const left = new Map<string, Place[]>();
  let ahead: Place[] = [];
  let since = 0;
  router.events.subscribe((event) => {
    if (event instanceof NavigationStart) {
      ahead = [];
      left.set(router.url, placesNow());
    } else if (event instanceof Scroll && event.position) {
      // What is scrolled already has stayed, such as the list beside another record.
      const stayed = new Set(placesNow().map(([part]) => part));
      ahead = (left.get(router.url) ?? []).filter(([part]) => !stayed.has(part)).filter(isAhead);
      since = performance.now();
    }
  });
  afterEveryRender(() => {
    if (ahead.length) ahead = performance.now() - since < PATIENCE ? ahead.filter(isAhead) : [];
  });
  for (const gesture of GESTURES)
    document.addEventListener(gesture, () => (ahead = []), { capture: true, passive: true });
}

function placesNow(): Place[] {
  const scrolled = Array.from(document.querySelectorAll('main, main *')).filter((part) => part.scrollTop > 0);
  return scrolled.map((part) => [selectorOf(part), part.scrollTop]);
}

function selectorOf(part: Element): string {
  if (part.matches('main')) return 'main';
  const parent = part.parentElement!;
  return `${selectorOf(parent)} > :nth-child(${Array.from(parent.children).indexOf(part) + 1})`;
}

/** Scrolls as far as the page goes by now, and tells whether that is too short. */
function isAhead([selector, top]: Place): boolean {
  const part = document.querySelector(selector);
  // Talks show their end by themselves, which may be further down by now.
  if (part && part.scrollTop < top) part.scrollTo({ top, behavior: 'instant' });
  return !part || part.scrollTop < top - 1;
}
