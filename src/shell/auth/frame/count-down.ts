import type { DestroyRef } from '@angular/core';
import { map, takeWhile, timer } from 'rxjs';

/**
 * Tells the seconds left, each second, and one second after the zero that it is over. A page that is left
 * earlier takes its countdown along: nobody is torn from the page opened meanwhile.
 */
export function countDown(
  seconds: number,
  page: DestroyRef,
  tell: (left: number) => void,
  over: () => void,
): void {
  const running = timer(1000, 1000)
    .pipe(
      map((tick) => seconds - 1 - tick),
      takeWhile((left) => left >= 0),
    )
    .subscribe({ next: tell, complete: over });
  page.onDestroy(() => running.unsubscribe());
}
