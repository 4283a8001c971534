import errors from '@feathersjs/errors';
import type { Data, GuardedParams } from './rights.ts';

/** How many calls may be under way at once. An open page has a dozen at most: they end within milliseconds. */
const MOST = { account: 200, visitor: 50 };

/** Counts the calls that are under way, so that nobody can keep everything busy alone. */
export class CallsUnderWay {
  /** By account, and for visitors by address: each may open as many connections as they like. */
  private readonly counts = new Map<string, number>();

  async run(params: GuardedParams, call: () => Promise<void>): Promise<void> {
    const caller = params.account?._id ?? addressOf(params.headers);
    const count = this.counts.get(caller) ?? 0;
    if (count >= (params.account ? MOST.account : MOST.visitor))
      throw new errors.TooManyRequests('Too much was asked at once. Please try again in a moment.');
    this.counts.set(caller, count + 1);
    try {
      await call();
    } finally {
      const left = this.counts.get(caller)! - 1;
      if (left) this.counts.set(caller, left);
      else this.counts.delete(caller);
    }
  }
}

/** Where a request came from, as the site has seen it; what stands before that is only claimed. */
export function addressOf(headers: Data = {}): string {
  return String(headers['x-forwarded-for']).split(',').at(-1)!.trim();
}
