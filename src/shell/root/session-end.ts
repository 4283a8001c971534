import { inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NotAuthenticated } from '@feathersjs/errors';
import type { HookContext } from '@feathersjs/feathers';
import { firstValueFrom } from 'rxjs';
import { BackendService } from '../../core/backend/backend.service';
import { AuthService } from '../../core/session/auth.service';
import { hasSession } from '../../core/session/token';

/**
 * Where a session runs out while its user is at work, the next call is refused. Then the page stays, since something may
 * be typed there, and asks its user to sign in again.
 */
export function followSessionEnd(): void {
  const { app } = inject(BackendService);
  const auth = inject(AuthService);
  const injector = inject(Injector);
  let isAsking = false;
  let isPutOff = false;

  async function ask(): Promise<void> {
    // Whoever wants to do so later is asked again with what they press, and not by what the page does by itself.
    if (isAsking || (isPutOff && !navigator.userActivation?.isActive)) return;
    isAsking = true;
    try {
      const [{ MatDialog }, { SessionEndedComponent }] = await Promise.all([
        import('@angular/material/dialog'),
        import('../auth/session-ended/session-ended.component'),
      ]);
      const dialog = injector.get(MatDialog).open(SessionEndedComponent, {
        width: '28rem',
        maxWidth: 'calc(100vw - 2rem)',
      });
      await firstValueFrom(dialog.afterClosed());
    } finally {
      // Also where the scripts of the question didn't come.
      isAsking = false;
      isPutOff = !hasSession();
    }
  }

  const nameEnd = (context: HookContext) => {
    if (!auth.hasRunOut || context.error.code !== 401 || context.path === 'authentication') return;
    context.error = new NotAuthenticated('Your session has ended. Please sign in again.');
    auth.refuse(auth.accessToken);
  };
  app.hooks({ error: { all: [nameEnd] } });
  auth.runOut$.pipe(takeUntilDestroyed()).subscribe(() => void ask());
}
