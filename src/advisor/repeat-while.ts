import { effect, type Signal } from '@angular/core';

/** Does something again and again as long as the condition holds and the screen is open. */
export function repeatWhile(condition: Signal<boolean>, period: number, run: () => void): void {
  effect((onCleanup) => {
    if (!condition()) return;
    const timer = setInterval(run, period);
    onCleanup(() => clearInterval(timer));
  });
}
