import { dayOf } from '../../src/records/calendar.ts';
import type {
  AffiliateCommission,
  AffiliateContract,
  AffiliatePayout,
  AffiliateReferral,
} from '../../src/records/affiliate.ts';
import { DAY } from '../../src/records/time.ts';
import { newId } from '../core/ids.ts';

/** What a subscription costs each month, in cents. Nobody pays here: who was referred is taken to subscribe. */
const SUBSCRIPTION = 4900;
const TRANSFER = 2 * DAY;

export interface Referral extends AffiliateReferral {
  userId: string;
  couponId?: string;
  /** What a coupon takes off the first payment, in cents. */
  discount?: number;
}
export type Commission = AffiliateCommission & { userId: string };
export type Payout = AffiliatePayout & { userId: string };

/** All that one partner has earned, and from whom. */
export interface Book {
  referrals: readonly Referral[];
  commissions: readonly Commission[];
  payouts: readonly Payout[];
}

/**
 * What has become due by that time: commissions on the payments of referred users, their approval, and payouts.
 * Gives only what is new or has changed.
 */
export function settle(book: Book, contract: AffiliateContract, now: number): Book {
  const earned = book.referrals.flatMap((referral) => earnedOn(referral, book, contract, now));
  const commissions = new Map([...book.commissions, ...earned].map((one) => [one._id, one]));
  const change = (id: string, status: Commission['status']) => {
    const commission = commissions.get(id);
    if (commission) commissions.set(id, { ...commission, status });
  };

  for (const { _id, status, createdAt } of commissions.values())
    if (status === 'pending' && Date.parse(createdAt) + contract.commissionMaturityDays * DAY <= now)
      change(_id, 'approved');

  const payouts = book.payouts
    .filter(({ status, createdAt }) => status === 'processing' && Date.parse(createdAt) + TRANSFER <= now)
    .map((payout) => ({ ...payout, status: 'paid' as const, paidAt: new Date(now).toISOString() }));
  for (const { commissionIds } of payouts) for (const id of commissionIds) change(id, 'paid');

  const month = dayOf(now, 'UTC').slice(0, 7);
  const open = openCommissions([...commissions.values()], book.payouts);
  const isDue = open.length && sumOf(open) >= contract.minimumPayoutThreshold;
  const next: Payout[] =
    isDue && !book.payouts.some(({ createdAt }) => createdAt.startsWith(month))
      ? [
          {
            _id: newId(now),
            userId: open[0]!.userId,
            affiliateId: open[0]!.affiliateId,
            amount: sumOf(open),
            currency: 'USD',
            commissionIds: open.map(({ _id }) => _id),
            status: 'processing',
            createdAt: new Date(now).toISOString(),
          },
        ]
      : [];
  const known = new Set(book.commissions);
  return {
    referrals: [],
    commissions: [...commissions.values()].filter((commission) => !known.has(commission)),
    payouts: [...payouts, ...next],
  };
}

/** Approved commissions that are in no payout yet. */
export function openCommissions(commissions: readonly Commission[], payouts: readonly Payout[]) {
  const taken = new Set(
    payouts.flatMap(({ status, commissionIds }) => (status === 'failed' ? [] : commissionIds)),
  );
  return commissions.filter(({ _id, status }) => status === 'approved' && !taken.has(_id));
}

/** Adds amounts in cents, so that sums are exact. */
export function sumOf(records: readonly { amount: number }[]): number {
  return records.reduce((cents, { amount }) => cents + Math.round(100 * amount), 0) / 100;
}

/** What a coupon takes off a first payment, in cents. */
export function discountOf({ discountType, discountValue }: { discountType: string; discountValue: number }) {
  const cents = discountType === 'percentage' ? SUBSCRIPTION * (discountValue / 100) : 100 * discountValue;
  return Math.min(SUBSCRIPTION, Math.round(cents));
}

/** One commission for each monthly payment since the referred user subscribed that has none yet. */
function earnedOn(referral: Referral, book: Book, contract: AffiliateContract, now: number): Commission[] {
  const { affiliateId, userId, referredUserId, status, convertedAt, discount = 0 } = referral;
  if (status !== 'converted' || !convertedAt) return [];
  const earned: Commission[] = [];
  const before = book.commissions.filter((commission) => commission.referredUserId === referredUserId).length;
  for (let payment = before; payment === 0 || contract.recurringCommissions; payment++) {
    const time = monthsAfter(convertedAt, payment);
    if (Date.parse(time) > now) break;
    const paid = SUBSCRIPTION - (payment ? 0 : discount);
    const { cents, ...rate } = commissionOn(paid, ratesAt(time, book.referrals, contract));
    earned.push({
      _id: newId(Date.parse(time)),
      affiliateId,
      userId,
      referredUserId,
      amount: Math.round(cents) / 100,
      isRecurring: payment > 0,
      ...rate,
      status: 'pending',
      createdAt: time,
    });
  }
  return earned;
}

type Rate = Pick<Commission, 'commissionType' | 'commissionRate'>;

/** The contract's own rate, and that of the highest tier reached by then. Tiers are always in percent. */
function ratesAt(time: string, referrals: readonly Referral[], contract: AffiliateContract): Rate[] {
  const { commissionType, defaultCommissionRate: commissionRate, tiers } = contract;
  const subscribers = referrals.filter(
    ({ status, convertedAt }) => status === 'converted' && convertedAt! <= time,
  ).length;
  const [highest] = tiers
    .filter(({ minReferrals }) => minReferrals <= subscribers)
    .sort((a, b) => b.minReferrals - a.minReferrals);
  const own: Rate = { commissionType, commissionRate };
  return highest ? [own, { commissionType: 'percentage', commissionRate: highest.commissionRate }] : [own];
}

/** Partners are promised all of these rates: the one that brings most on this payment holds. */
function commissionOn(paid: number, rates: readonly Rate[]): Rate & { cents: number } {
  const [best] = rates
    .map((rate) => {
      const { commissionType, commissionRate } = rate;
      const cents = commissionType === 'percentage' ? paid * (commissionRate / 100) : 100 * commissionRate;
      return { ...rate, cents };
    })
    .sort((a, b) => b.cents - a.cents);
  return best!;
}

/** The same day so many months later, or the last one of a shorter month. */
function monthsAfter(time: string, months: number): string {
  const date = new Date(time);
  const day = date.getUTCDate();
  date.setUTCMonth(date.getUTCMonth() + months, 1);
  const last = new Date(Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 0)).getUTCDate();
  date.setUTCDate(Math.min(day, last));
  return date.toISOString();
}
