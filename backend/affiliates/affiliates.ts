import errors from '@feathersjs/errors';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import type { Data } from '../core/rights.ts';

interface Click extends Stored {
  referralCode: string;
  referrer?: string;
  landingPage?: string;
  userAgent?: string;
  /** How long the visitor's browser remembers the code. */
  cookieWindowDays: number;
}

const COOKIE_WINDOW_DAYS = 30;
const LONGEST_TEXT = 500;

declare module '../core/records.ts' {
  interface Records {
    'affiliates/clicks': Click;
  }
}

/** Visitors who came by somebody's referral link. */
export function affiliates(backend: Backend): void {
  const clicks = backend.collection('affiliates/clicks', {
    readers: 'owner',
    staff: true,
    writes: { create: 'visitors' },
    accept: ({ referralCode, referrer, landingPage, userAgent }: Data) => {
      if (typeof referralCode !== 'string' || !/^[\w.~-]{1,100}$/.test(referralCode))
        throw new errors.BadRequest('This is no referral code');
      const texts = Object.entries({ referrer, landingPage, userAgent }).flatMap(([field, text]) =>
        typeof text === 'string' ? [[field, text.slice(0, LONGEST_TEXT)]] : [],
      );
      return { ...Object.fromEntries(texts), referralCode, cookieWindowDays: COOKIE_WINDOW_DAYS };
    },
  });

  clicks.hooks({
    before: {
      // A click is nothing that the visitor owns, signed in or not.
      create: [async ({ data }: Context) => void delete data.userId],
    },
  });
}
