import { signal } from '@angular/core';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

const minute = signal(0);

/**
 * The present moment, for what changes by itself: a template or a `computed` that has asked for it is made anew when
 * the next minute begins, and right after the machine has slept. A query must not follow it, or it reads for ever.
 */
export function currentTime(): number {
  minute();
  return Date.now();
}

/** Has the time go on; gives back what ends that. */
export function startClock(): () => void {
  const look = () => minute.set(Math.floor(Date.now() / MINUTE));
  // Timers stand still during a sleep: one that waited for the next minute would come up to a minute late.
  const timer = setInterval(look, SECOND);
  return () => clearInterval(timer);
}
