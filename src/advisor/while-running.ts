import { computed, effect, type Signal } from '@angular/core';
import type { Advisor } from '../records/advisor';
import { isRunning } from './entries';

/** Does something every ten seconds as long as one of the jobs runs and the screen is open. */
export function whileRunning(jobs: Signal<readonly Advisor[]>, run: () => void): void {
  const isAnyRunning = computed(() => jobs().some(isRunning));
  effect((onCleanup) => {
    if (!isAnyRunning()) return;
    const timer = setInterval(run, 10_000);
    onCleanup(() => clearInterval(timer));
  });
}
