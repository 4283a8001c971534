import { effect, inject } from '@angular/core';
import { Router } from '@angular/router';

/** Leads to another page as soon as its address is named: where there is no record for the page's own. */
export function leaveFor(address: () => string | false | null | undefined): void {
  const router = inject(Router);
  effect(() => {
    const there = address();
    if (there) void router.navigateByUrl(there);
  });
}
