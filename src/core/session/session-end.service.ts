import { inject, InjectionToken, Service, signal } from '@angular/core';
import { NotAuthenticated } from '@feathersjs/errors';
import { BackendService } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { AuthService } from './auth.service';

/** Asks the user of a page to sign in again there, and settles with the answer. */
export const ASK_TO_SIGN_IN = new InjectionToken<() => Promise<unknown>>('ASK_TO_SIGN_IN', {
  factory: () => () => Promise.resolve(),
});

/**
 * Where a session runs out while its user is at work, the page stays, since something may be typed there, and asks its
 * user to sign in again. Changes wait for the answer. What is read meanwhile is refused, and read again after it.
 */
@Service()
export class SessionEnd {
  private readonly auth = inject(AuthService);
  private readonly ask = inject(ASK_TO_SIGN_IN);
  private answer?: Promise<void>;
  /** Whether the user wants to sign in later: until then nothing new reaches the page. */
  readonly isPutOff = signal(false);

  constructor() {
    inject(BackendService).around = async ({ path, method, params }, next) => {
      if (path === 'authentication') return next();
      if (params.isChange ?? !['find', 'get'].includes(method)) await this.beforeChange();
      try {
        await next();
      } catch (error) {
        if (!this.auth.hasRunOut || (error as NotAuthenticated).code !== 401) throw error;
        this.followRefusal();
        throw hasEnded();
      }
    };
    inject(QueryService)
      .watchReconnection()
      .subscribe(() => this.isPutOff.update((before) => before && this.auth.hasRunOut));
  }

  /** Has the user sign in first, where that is necessary; fails where they don't. */
  async beforeChange(): Promise<void> {
    if (!this.auth.hasRunOut) return;
    this.answer ??= this.renew().finally(() => (this.answer = undefined));
    await this.answer;
    if (this.auth.hasRunOut) throw hasEnded();
  }

  /** Whoever wants to sign in later isn't asked again by what the page reads. */
  followRefusal(): void {
    if (!this.isPutOff()) this.beforeChange().catch(() => undefined);
  }

  private async renew(): Promise<void> {
    const { auth } = this;
    await auth.renew().catch(() => undefined);
    // After a new release the question may not load any more: a sign-in in another tab does as well.
    if (auth.hasRunOut) await this.ask().catch(() => undefined);
    this.isPutOff.set(auth.hasRunOut);
  }
}

function hasEnded(): Error {
  return new NotAuthenticated('Your session has ended. Please sign in again.');
}
