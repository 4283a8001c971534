/*
 * Declares the collections of the affiliate programme, with who may read and write them, how input
 * is checked and which fields are worked out on reading. A click names a referral code, which
 * leads to the partner and through that to the account owning the click and the link kept for its
 * page. Referrals, commissions and payouts have no writes for clients; `Programme` and `settle`
 * deal with those. The order of the setup matters: collections first, then `Programme`, the first
 * contract, the demo accounts that need it, and at last the start.
 */
import { randomInt } from 'node:crypto';
import errors from '@feathersjs/errors';
import type {
  Affiliate,
  AffiliateClick,
  AffiliateContract,
  AffiliateCoupon,
  AffiliateLink,
} from '../../src/records/affiliate.ts';
import { DAY } from '../../src/records/time.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { choiceOf, refuse } from '../core/reading.ts';
import type { Account, Data } from '../core/rights.ts';
import { RateLimit } from '../core/limits/rate-limit.ts';
import { money } from '../traders/traders.ts';
import { openCommissions, sumOf, type Commission, type Payout, type Referral } from './earnings.ts';
import { hasEnded, Programme } from './programme.ts';
import { readContract, readCoupon } from './reading.ts';
import { DEMO_COUPONS, DEMO_LINKS, demoPast, FIRST_CONTRACT } from './seed.ts';

/**
 * Holds for clicks whose code leads to no partner with a contract.
 */
const COOKIE_WINDOW_DAYS = 30;
const LONGEST_TEXT = 500;
/** Without characters that look alike. */
const CODE = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
/** Any but the first page and the one to sign up on, to which everybody's ordinary link leads. */
const DEEP_PAGE = /^(?!\/sign-up$)(\/[\w-]+)+$/;
/** The client shows no more. */
const MOST_LINKS = 100;
const MOST_CLICKS = 10_000;

declare module '../core/records.ts' {
  interface Records {
    affiliates: Affiliate;
    'affiliates/contracts': AffiliateContract;
    'affiliates/clicks': AffiliateClick & Stored;
    'affiliates/links': AffiliateLink & Stored;
    'affiliates/coupons': AffiliateCoupon & Stored;
    'affiliates/comissions': Commission;
    'affiliates/payouts': Payout;
    referrals: Referral;
  }
}

/**
 * The affiliate programme. Everything in it follows from who came by whose link or coupon: a sign-up becomes a
 * referral, each payment a commission by the partner's contract, and approved commissions a payout.
 */
export function affiliates(backend: Backend): void {
  const owned = { readers: 'owner', staff: true, parent: 'affiliateId' } as const;
  const users = backend.records('users');
  // One count for all visitors together, since `take` is called without saying who clicks.
  const clicksOfHour = new RateLimit(MOST_CLICKS);

  const contracts = backend.collection('affiliates/contracts', {
    readers: 'accounts',
    sees: ({ status }, account) => status !== 'draft' || account?.role === 'admin',
    writes: { create: 'staff', patch: 'staff' },
    // A new contract is a draft whatever status was sent, and a patch yields nothing but a status.
    // So the terms that partners have joined under can't be edited; other terms need another
    // contract.
    accept: (data, { method, current }) =>
      method === 'create' ? { ...readContract(data), status: 'draft' } : changeStatus(data, current),
  });
  const partners = backend.collection('affiliates', {
    readers: 'owner',
    staff: true,
    writes: { create: 'accounts' },
    accept: (_data, { account }) => join(account!._id),
    present: eligibility,
  });
  const clicks = backend.collection('affiliates/clicks', {
    ...owned,
    writes: { create: 'visitors' },
    accept: readClick,
  });
  const links = backend.collection('affiliates/links', {
    ...owned,
    present: ({ userId, targetPath }) => ({
      clickCount: [...clicks.all(userId)].filter(({ landingPage }) => landingPage === targetPath).length,
    }),
  });
  const coupons = backend.collection('affiliates/coupons', {
    ...owned,
    writes: { create: 'accounts' },
    inTurn: true,
    // `newCoupon` checks that the code is free before the coupon is stored. Without `inTurn`, two
    // requests for the same code could both pass that check.
    accept: (data, { account }) => newCoupon(data, account!),
    present: (coupon) => ({
      currentUses: programme.usesOf(coupon),
      isActive: programme.isUsable(coupon),
    }),
  });
  // `settle` needs the discount to work out the first commission, but readers of the referral
  // don't get to see it.
  const referrals = backend.collection('referrals', { ...owned, hidden: ['couponId', 'discount'] });
  const commissions = backend.collection('affiliates/comissions', owned);
  const payouts = backend.collection('affiliates/payouts', owned);

  // The functions given to the collections above already refer to this constant. That works
  // because they run later; one that ran before this line would throw.
  const programme = new Programme(backend);

  contracts.hooks({
    before: { create: [async ({ data }: Context) => void (data.version = nextVersion())] },
  });
  clicks.hooks({
    before: {
      // A click belongs to whose link it was, not to the visitor, signed in or not.
      create: [
        async ({ data }: Context) => {
          // If the code belongs to nobody, this clears the owner, so the click doesn't fall to a
          // visitor who happens to be signed in.
          data.userId = partners.one(data.affiliateId)?.userId;
        },
      ],
    },
    after: {
      create: [
        async (context: Context) => {
          const contract = programme.contractOf(partners.one(context.result.affiliateId));
          const { cookieWindowDays = COOKIE_WINDOW_DAYS } = contract ?? {};
          // `provider` is set for calls from outside. They get the window alone, while
          // `context.result` stays whole for `keepLink`.
          if (context.params.provider) context.dispatch = { cookieWindowDays };
          await keepLink(context.result);
        },
      ],
    },
  });

  // Must come before the demo accounts: `seed` calls `join`, which refuses as long as there is no
  // active contract.
  contracts.fill(() => [FIRST_CONTRACT]);
  for (const account of users.all())
    if (account.email.startsWith('demo@') && account['demo']) seed(account._id);

  programme.start();

  // The profile takes the id of the account, and the contract is fixed here: a newer one doesn't
  // change what this partner was promised.
  function join(_id: string): Data {
    if (partners.one(_id)) throw new errors.Conflict('You take part in the affiliate program already');
    const contract = programme.newestContract();
    if (!contract)
      refuse('No active affiliate contract exists. An admin must create and activate one first.');
    // One account can't have two profiles, however often it asks.
    return { _id, referralCode: newCode(), contractId: contract._id, status: 'active' };
  }

  function newCode(): string {
    for (;;) {
      // 32 characters in 8 places give about 1.1 trillion codes, so a second round is rare.
      const code = Array.from({ length: 8 }, () => CODE[randomInt(CODE.length)]).join('');
      if (!programme.partnerOf(code)) return code;
    }
  }

  /** The partner's own, or the one on offer once that has ended: it is what the form for coupons shows. */
  function contractForCoupons(partner: Affiliate): AffiliateContract | undefined {
    const own = programme.contractOf(partner);
    return own?.status === 'active' ? own : programme.newestContract();
  }

  /** A link to a page is known from its first visitor on. Anybody can invent pages: they mustn't keep out the real ones. */
  async function keepLink({ affiliateId, userId, landingPage = '' }: AffiliateClick & Stored): Promise<void> {
    // `/strategies/new` passes; `/`, `/sign-up`, `/features/` and paths with a query don't.
    if (!affiliateId || !DEEP_PAGE.test(landingPage)) return;
    const known = [...links.all(userId)];
    if (known.some(({ targetPath }) => targetPath === landingPage)) return;
    // Leaves 99 at most, so that the new link makes 100. With 99 or fewer known, nothing is
    // removed.
    for (const { _id } of mostClicked(known).slice(MOST_LINKS - 1))
      await links.remove(null, { scope: userId, query: { _id } });
    await links.create({ userId, affiliateId, targetPath: landingPage });
  }

  /** Of pages with as many clicks the older ones come first: one click on each of many replaces only the last one. */
  function mostClicked(known: (AffiliateLink & Stored)[]): (AffiliateLink & Stored)[] {
    // Starting each page at 0 lets links without clicks be compared as well. Clicks on pages
    // outside `known` are passed over.
    const counts = new Map(known.map(({ targetPath }) => [targetPath, 0]));
    for (const { landingPage = '' } of clicks.all(known[0]?.userId ?? ''))
      if (counts.has(landingPage)) counts.set(landingPage, counts.get(landingPage)! + 1);
    // Sorts the array in place, which is why `keepLink` hands over a copy. The sort is stable, so
    // equal counts keep their order.
    return known.sort((one, other) => counts.get(other.targetPath)! - counts.get(one.targetPath)!);
  }

  function nextVersion(): number {
    // Archived contracts count too, so no number comes twice. The 0 makes the first version 1, as
    // the maximum of nothing would be −Infinity.
    return 1 + Math.max(0, ...[...contracts.all()].map(({ version }) => version));
  }

  /** Whether something could be paid out now, and else why not. */
  function eligibility(partner: Affiliate): Partial<Affiliate> {
    if (programme.isSuspended(partner)) {
      const payoutEligibilityReason = 'The account is blocked.';
      return { status: 'suspended', isEligibleForPayouts: false, payoutEligibilityReason };
    }
    const threshold = programme.contractOf(partner)?.minimumPayoutThreshold ?? 0;
    const book = programme.bookOf(partner);
    // Pending commissions don't count, nor do those in a payout, unless that payout has failed.
    const open = openCommissions(book.commissions, book.payouts);
    const balance = sumOf(open);
    if (balance >= threshold) return { isEligibleForPayouts: true, payoutEligibilityReason: '' };
    return {
      isEligibleForPayouts: false,
      payoutEligibilityReason: `Your approved commissions come to ${money(balance)}. They are paid out from ${money(threshold)} on.`,
    };
  }

  function readClick({ referralCode, referrer, landingPage, userAgent }: Data): Data {
    if (typeof referralCode !== 'string' || !/^[\w.~-]{1,100}$/.test(referralCode))
      refuse('This is no referral code');
    // Comes after the check of the code, so malformed ones use up nothing, but before the lookup,
    // so unknown ones do.
    clicksOfHour.take();
    // These texts are optional: what isn't a string is left out and what is too long is cut, and
    // neither makes the click fail.
    const texts = Object.entries({ referrer, landingPage, userAgent }).flatMap(([field, text]) =>
      typeof text === 'string' ? [[field, text.slice(0, LONGEST_TEXT)]] : [],
    );
    const partner = programme.partnerOf(referralCode);
    return { ...Object.fromEntries(texts), referralCode, ...(partner && { affiliateId: partner._id }) };
  }

  function newCoupon(data: Data, account: Account): Data {
    // Asks for the profile under the caller's own account, so that nobody makes coupons for
    // another partner.
    const partner = partners.one(data['affiliateId'] as string, account._id);
    if (!partner) refuse('You need to be an affiliate to create coupon codes');
    const coupon = readCoupon(data, contractForCoupons(partner));
    // Compares the code as `readCoupon` returns it, not as it was typed.
    if (programme.couponOf(coupon['couponCode']))
      throw new errors.Conflict('This coupon code is taken already');
    return { ...coupon, affiliateId: partner._id };
  }

  function seed(userId: string): void {
    if (partners.one(userId)) return;
    const ago = (days: number) => new Date(Date.now() - days * DAY).toISOString();
    const [contract] = contracts.all();
    // The spread comes first, so that the fixed code replaces the random one from `join`.
    const profile = { ...join(userId), referralCode: 'DANA', userId, createdAt: ago(171) };
    partners.fill(() => [profile], userId);
    const partner = partners.one(userId)!;
    const shared = { userId, affiliateId: partner._id };
    links.fill(() => DEMO_LINKS.map((link) => ({ ...link, ...shared, createdAt: ago(160) })), userId);
    coupons.fill(
      () => DEMO_COUPONS.map(({ days, ...coupon }) => ({ ...coupon, ...shared, createdAt: ago(days) })),
      userId,
    );
    // Takes the coupons as stored, not the templates they were made from.
    const past = demoPast(partner, contract!, [...coupons.all(userId)]);
    clicks.fill(() => past.clicks, userId);
    referrals.fill(() => past.referrals, userId);
    commissions.fill(() => past.commissions, userId);
    payouts.fill(() => past.payouts, userId);
  }
}

function changeStatus({ status }: Data, current?: AffiliateContract): Data {
  const next = choiceOf(status, 'Status', 'active', 'archived');
  // The way leads from draft to active to archived and never back. Asking for the status a
  // contract already has is refused as well.
  const possible = { draft: 'active', active: 'archived', archived: '', expired: '' };
  if (current && next !== possible[current.status])
    refuse(`A contract that is ${current.status} can't become ${next}`);
  if (current && next === 'active' && hasEnded(current)) refuse('This contract has ended already');
  return { status: next };
}
