/*
 * Holds the first contract with demo links and coupons, and invents a past for one partner.
 * demoPast goes from the oldest day to the present: it adds clicks and sign-ups, moves referrals
 * on by a step, and has settle work out what that earns. Each day's book is the input of the next,
 * so the days can't be reordered or computed apart.
 */
import type {
  Affiliate,
  AffiliateClick,
  AffiliateContract,
  AffiliateCoupon,
} from '../../src/records/affiliate.ts';
import { DAY } from '../../src/records/time.ts';
import { newId } from '../core/ids.ts';
import { Random } from '../core/random.ts';
import { discountOf, settle, type Book, type Referral } from './earnings.ts';

const DAYS = 170;
const CLICKS = 150;

/** The terms that the public page of the programme names. */
export const FIRST_CONTRACT: Omit<AffiliateContract, '_id'> = {
  name: 'Partner Programme',
  version: 1,
  status: 'active',
  commissionType: 'percentage',
  defaultCommissionRate: 20,
  recurringCommissions: true,
  cookieWindowDays: 30,
  minimumPayoutThreshold: 0,
  commissionMaturityDays: 14,
  couponDiscount: { type: 'percentage', value: 20 },
  tiers: [
    { name: 'Bronze', minReferrals: 0, commissionRate: 20 },
    { name: 'Silver', minReferrals: 11, commissionRate: 30 },
    { name: 'Gold', minReferrals: 50, commissionRate: 40 },
  ],
};

export const DEMO_LINKS = [
  { label: 'AI optimization', targetPath: '/ai-optimization' },
  { label: 'Trading bot for phones', targetPath: '/app' },
  { label: '', targetPath: '/features' },
];

/**
 * Neither discount exceeds the 20 percent that FIRST_CONTRACT allows.
 */
export const DEMO_COUPONS = [
  { couponCode: 'DANA20', discountType: 'percentage', discountValue: 20, days: 150 },
  { couponCode: 'LAUNCH10', discountType: 'percentage', discountValue: 10, maxUses: 50, days: 90 },
] as const;

/** Half a year of the demo partner's: visitors, who of them signed up, and what that has earned since, day by day. */
export function demoPast(
  partner: Affiliate,
  contract: AffiliateContract,
  coupons: readonly AffiliateCoupon[],
) {
  // All draws share this one generator, so an added, removed or moved draw changes the ones after
  // it.
  const random = new Random('affiliates');
  const { referralCode, userId } = partner;
  const shared = { affiliateId: partner._id, userId };
  const clicks: (Omit<AffiliateClick, '_id'> & { userId: string })[] = [];
  let book: Book = { referrals: [], commissions: [], payouts: [] };
  for (let day = DAYS; day >= 0; day--) {
    // The last pass has day 0 and ends now, so nothing is dated in the future.
    const end = Date.now() - day * DAY;
    const at = () => new Date(end - random.next() * DAY).toISOString();
    // 150 / 170 is about 0.88, times a factor from 0 to 2: after rounding, a day has 0, 1 or 2
    // visits.
    const visits = Math.round((CLICKS / DAYS) * random.between(0, 2));
    const signUps: Referral[] = [];
    for (let visit = 0; visit < visits; visit++) {
      const createdAt = at();
      const landingPage = random.pick(['/sign-up', ...DEMO_LINKS.map(({ targetPath }) => targetPath)]);
      clicks.push({ ...shared, referralCode, landingPage, createdAt });
      if (random.next() < 0.13) signUps.push({ ...newReferral(createdAt), referralCode });
    }
    // Only a coupon older than the whole day qualifies, so no sign-up comes before its coupon. At
    // most one a day is found.
    const coupon = coupons.find(({ createdAt }) => Date.parse(createdAt) < end - DAY && random.next() < 0.03);
    if (coupon) signUps.push({ ...newReferral(at()), couponId: coupon._id, discount: discountOf(coupon) });

    const referrals = [...book.referrals, ...signUps].map((referral) => progress(referral, end));
    // Settled as of the end of that day and not of today, so that commissions and payouts come
    // about in their order.
    const changes = settle({ ...book, referrals }, contract, end);
    book = {
      referrals,
      commissions: merged(book.commissions, changes.commissions),
      payouts: merged(book.payouts, changes.payouts),
    };
  }
  return { clicks, ...book };

  function newReferral(createdAt: string): Referral {
    const ids = { _id: newId(Date.parse(createdAt)), referredUserId: newId(Date.parse(createdAt)) };
    return { ...ids, ...shared, status: 'pending', createdAt };
  }

  /** Most try the product for a week, then subscribe; some leave. */
  function progress(referral: Referral, now: number): Referral {
    // One step per day at most: a sign-up 25 hours old becomes active, and from seven days on it
    // is cancelled or converted.
    const age = now - Date.parse(referral.createdAt);
    if (referral.status === 'pending' && age > DAY) return { ...referral, status: 'active' };
    if (referral.status !== 'active' || age < 7 * DAY) return referral;
    // Drawn once per referral, since either outcome ends the active state.
    if (random.next() < 0.2) return { ...referral, status: 'cancelled' };
    return { ...referral, status: 'converted', convertedAt: new Date(now).toISOString() };
  }
}

function merged<T extends { _id: string }>(records: readonly T[], changes: readonly T[]): T[] {
  // A Map keeps the place of the first entry and the value of the last: a, b merged with a changed
  // b and a new c gives a, the changed b, c.
  return [...new Map([...records, ...changes].map((record) => [record._id, record])).values()];
}
