/*
 * Hands out a function that loads the dialog's scripts when called, opens it and resolves with its
 * result once closed.
 */
import { inject, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';

/** Opens the question over the page; nobody else needs its scripts. */
export function askToSignIn(): () => Promise<unknown> {
  // Kept for later: after the awaited imports, `inject` would no longer work.
  const injector = inject(Injector);
  return async () => {
    const [{ MatDialog }, { SessionEndedComponent }] = await Promise.all([
      import('@angular/material/dialog'),
      import('../auth/session-ended/session-ended.component'),
    ]);
    const size = { width: '28rem', maxWidth: 'calc(100vw - 2rem)' };
    return firstValueFrom(injector.get(MatDialog).open(SessionEndedComponent, size).afterClosed());
  };
}
