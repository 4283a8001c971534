import { Location } from '@angular/common';
import { DestroyRef, inject } from '@angular/core';

/** Closes what floats above a page when the browser goes back or forward, as dialogs do by themselves. */
export function closeOnBack(close: () => void): void {
  const steps = inject(Location).subscribe(close);
  inject(DestroyRef).onDestroy(() => steps.unsubscribe());
}
