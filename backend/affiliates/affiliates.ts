import { randomInt } from 'node:crypto';
import errors from '@feathersjs/errors';
import type {
  Affiliate,
  AffiliateClick,
  AffiliateContract,
  AffiliateCoupon,
  AffiliateLink,
} from '../../src/records/affiliate.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { choiceOf, refuse } from '../core/reading.ts';
import type { Account, Data } from '../core/rights.ts';
import {
  discountOf,
  openCommissions,
  settle,
  sumOf,
  type Commission,
  type Payout,
  type Referral,
} from './earnings.ts';
import { readContract, readCoupon } from './reading.ts';
import { DEMO_COUPONS, DEMO_LINKS, demoPast, FIRST_CONTRACT } from './seed.ts';

const HOUR = 60 * 60 * 1000;
const DAY = 24 * HOUR;
/** From a sign-up to the first payment. */
const TRIAL = 20_000;
const COOKIE_WINDOW_DAYS = 30;
const LONGEST_TEXT = 500;
/** Without characters that look alike. */
const CODE = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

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
  /** One partner after the other: what is counted twice at the same time would be paid twice. */
  let settling = Promise.resolve();

  const contracts = backend.collection('affiliates/contracts', {
    readers: 'accounts',
    sees: ({ status }, account) => status !== 'draft' || account?.role === 'admin',
    writes: { create: 'staff', patch: 'staff' },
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
    accept: (data, { account }) => newCoupon(data, account!),
    present: (coupon) => ({ currentUses: usesOf(coupon), isActive: isUsable(coupon) }),
  });
  const referrals = backend.collection('referrals', { ...owned, hidden: ['couponId', 'discount'] });
  const commissions = backend.collection('affiliates/comissions', owned);
  const payouts = backend.collection('affiliates/payouts', owned);

  contracts.hooks({
    before: { create: [async ({ data }: Context) => void (data.version = nextVersion())] },
  });
  clicks.hooks({
    before: {
      // A click belongs to whose link it was, not to the visitor, signed in or not.
      create: [
        async ({ data }: Context) => {
          data.userId = partners.one(data.affiliateId)?.userId;
        },
      ],
    },
    after: {
      create: [
        async (context: Context) => {
          const contract = contractOf(partners.one(context.result.affiliateId));
          const { cookieWindowDays = COOKIE_WINDOW_DAYS } = contract ?? {};
          if (context.params.provider) context.dispatch = { cookieWindowDays };
        },
      ],
    },
  });

  contracts.fill(() => [FIRST_CONTRACT]);
  for (const account of users.all())
    if (account.email.startsWith('demo@') && account['demo']) seed(account._id);

  users.on('created', (account: Account) => void refer(account));
  users.on('patched', async ({ _id, isVerified }: Account) => {
    const referral = isVerified ? referralOf(_id) : undefined;
    if (referral?.status === 'pending')
      subscribeLater((await referrals.patch(referral._id, { status: 'active' })) as Referral);
  });
  // Those who signed up just before the server stopped.
  for (const referral of referrals.all()) subscribeLater(referral);
  backend.clock.every(HOUR, () => void settleAll());
  void settleAll();

  function join(_id: string): Data {
    if (partners.one(_id)) throw new errors.Conflict('You take part in the affiliate program already');
    const contract = newestContract();
    if (!contract)
      refuse('No active affiliate contract exists. An admin must create and activate one first.');
    // One account can't have two profiles, however often it asks.
    return { _id, referralCode: newCode(), contractId: contract._id, status: 'active' };
  }

  function newCode(): string {
    for (;;) {
      const code = Array.from({ length: 8 }, () => CODE[randomInt(CODE.length)]).join('');
      if (!partnerOf(code)) return code;
    }
  }

  function partnerOf(code: unknown): Affiliate | undefined {
    return [...partners.all()].find(({ referralCode }) => referralCode === code);
  }

  function contractOf(partner: Affiliate | undefined): AffiliateContract | undefined {
    return contracts.one(partner?.contractId);
  }

  function newestContract(): AffiliateContract | undefined {
    return contracts.where({ status: 'active', $sort: { version: -1 } })[0];
  }

  /** The partner's own, or the one on offer once that has ended: it is what the form for coupons shows. */
  function contractForCoupons(partner: Affiliate): AffiliateContract | undefined {
    const own = contractOf(partner);
    return own?.status === 'active' ? own : newestContract();
  }

  function nextVersion(): number {
    return 1 + Math.max(0, ...[...contracts.all()].map(({ version }) => version));
  }

  /** Whether something could be paid out now, and else why not. */
  function eligibility(partner: Affiliate): Partial<Affiliate> {
    const threshold = contractOf(partner)?.minimumPayoutThreshold ?? 0;
    const open = openCommissions([...commissions.all(partner.userId)], [...payouts.all(partner.userId)]);
    const balance = sumOf(open);
    if (balance >= threshold) return { isEligibleForPayouts: true, payoutEligibilityReason: '' };
    return {
      isEligibleForPayouts: false,
      payoutEligibilityReason: `Your approved commissions come to $${balance.toFixed(2)}. They are paid out from $${threshold.toFixed(2)} on.`,
    };
  }

  function readClick({ referralCode, referrer, landingPage, userAgent }: Data): Data {
    if (typeof referralCode !== 'string' || !/^[\w.~-]{1,100}$/.test(referralCode))
      throw new errors.BadRequest('This is no referral code');
    const texts = Object.entries({ referrer, landingPage, userAgent }).flatMap(([field, text]) =>
      typeof text === 'string' ? [[field, text.slice(0, LONGEST_TEXT)]] : [],
    );
    const partner = partnerOf(referralCode);
    return { ...Object.fromEntries(texts), referralCode, ...(partner && { affiliateId: partner._id }) };
  }

  function newCoupon(data: Data, account: Account): Data {
    const partner = partners.one(data['affiliateId'] as string, account._id);
    if (!partner) refuse('You need to be an affiliate to create coupon codes');
    const coupon = readCoupon(data, contractForCoupons(partner));
    if (couponOf(coupon['couponCode'])) throw new errors.Conflict('This coupon code is taken already');
    return { ...coupon, affiliateId: partner._id };
  }

  function couponOf(code: unknown): (AffiliateCoupon & Stored) | undefined {
    return [...coupons.all()].find(({ couponCode }) => couponCode === code);
  }

  function usesOf({ _id, userId }: Stored): number {
    return [...referrals.all(userId)].filter(({ couponId }) => couponId === _id).length;
  }

  function isUsable(coupon: AffiliateCoupon & Stored): boolean {
    const { maxUses, expiresAt } = coupon;
    return (!maxUses || usesOf(coupon) < maxUses) && (!expiresAt || Date.parse(expiresAt) > Date.now());
  }

  function referralOf(userId: string): Referral | undefined {
    return [...referrals.all()].find(({ referredUserId }) => referredUserId === userId);
  }

  /** Notes through whom a new account has come: a coupon counts before a link, since it was typed on purpose. */
  async function refer(account: Account): Promise<void> {
    const { _id, referralCodeUsed, couponUsed } = account;
    const coupon = couponUsed === undefined ? undefined : couponOf(couponUsed);
    const valid = coupon && isUsable(coupon) ? coupon : undefined;
    const partner = valid ? partners.one(valid.affiliateId) : partnerOf(referralCodeUsed);
    if (!partner) return;
    const { userId, referralCode } = partner;
    const origin = valid ? { couponId: valid._id, discount: discountOf(valid) } : { referralCode };
    const status = account['isVerified'] ? 'active' : 'pending';
    const referral = { userId, affiliateId: partner._id, referredUserId: _id, status, ...origin } as const;
    subscribeLater((await referrals.create(referral)) as Referral);
  }

  /** Payments are simulated: who was referred, and can sign in, subscribes after a short trial. */
  function subscribeLater({ _id, status, referredUserId }: Referral): void {
    if (!users.one(referredUserId) || status !== 'active') return;
    backend.clock.after(TRIAL, () => void subscribe(_id));
  }

  async function subscribe(id: string): Promise<void> {
    if (referrals.one(id)?.status !== 'active') return;
    const paying = { status: 'converted', convertedAt: backend.clock.now() } as const;
    const { affiliateId } = (await referrals.patch(id, paying)) as Referral;
    await settleNext(partners.one(affiliateId)!);
  }

  async function settleAll(): Promise<void> {
    const today = backend.clock.now().slice(0, 10);
    for (const { _id } of contracts.where({ status: 'active', expiresAt: { $lt: today } }))
      await contracts.patch(_id, { status: 'expired' });
    for (const partner of partners.all()) await settleNext(partner);
  }

  function settleNext(partner: Affiliate): Promise<void> {
    return (settling = settling.then(() => settlePartner(partner)));
  }

  async function settlePartner(partner: Affiliate): Promise<void> {
    const { userId } = partner;
    const book = {
      referrals: [...referrals.all(userId)],
      commissions: [...commissions.all(userId)],
      payouts: [...payouts.all(userId)],
    };
    const due = settle(book, contractOf(partner)!, Date.now());
    for (const one of due.commissions)
      await (commissions.one(one._id) ? commissions.patch(one._id, one) : commissions.create(one));
    for (const one of due.payouts)
      await (payouts.one(one._id) ? payouts.patch(one._id, one) : payouts.create(one));
  }

  function seed(userId: string): void {
    if (partners.one(userId)) return;
    const ago = (days: number) => new Date(Date.now() - days * DAY).toISOString();
    const [contract] = contracts.all();
    const profile = { ...join(userId), referralCode: 'DANA', userId, createdAt: ago(171) };
    partners.fill(() => [profile], userId);
    const partner = partners.one(userId)!;
    const shared = { userId, affiliateId: partner._id };
    links.fill(() => DEMO_LINKS.map((link) => ({ ...link, ...shared, createdAt: ago(160) })), userId);
    coupons.fill(
      () => DEMO_COUPONS.map(({ days, ...coupon }) => ({ ...coupon, ...shared, createdAt: ago(days) })),
      userId,
    );
    const past = demoPast(partner, contract!, [...coupons.all(userId)]);
    clicks.fill(() => past.clicks, userId);
    referrals.fill(() => past.referrals, userId);
    commissions.fill(() => past.commissions, userId);
    payouts.fill(() => past.payouts, userId);
  }
}

function changeStatus({ status }: Data, current?: AffiliateContract): Data {
  const next = choiceOf(status, 'Status', 'active', 'archived');
  const possible = { draft: 'active', active: 'archived', archived: '', expired: '' };
  if (current && next !== possible[current.status])
    refuse(`A contract that is ${current.status} can't become ${next}`);
  return { status: next };
}
