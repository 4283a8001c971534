import type { Affiliate, AffiliateContract, AffiliateCoupon } from '../../src/records/affiliate.ts';
import { dayOf } from '../../src/records/calendar.ts';
import { HOUR } from '../../src/records/time.ts';
import { isOfPhone } from '../accounts/accounts.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import type { Records } from '../core/records.ts';
import type { Account } from '../core/rights.ts';
import { discountOf, settle, type Book, type Referral } from './earnings.ts';

/** From a sign-up to the first payment. */
const TRIAL = 20_000;

type Coupon = AffiliateCoupon & Stored;

/** Who has come through whom, by which terms, and what partners earn by that. */
export class Programme {
  private readonly backend: Backend;
  private readonly users: KeptService<Account>;
  private readonly partners: KeptService<Affiliate>;
  private readonly contracts: KeptService<AffiliateContract>;
  private readonly coupons: KeptService<Coupon>;
  private readonly referrals: KeptService<Referral>;
  /** One partner after the other: what is counted twice at the same time would be paid twice. */
  private settling = Promise.resolve();

  constructor(backend: Backend) {
    this.backend = backend;
    this.users = backend.records('users');
    this.partners = backend.records('affiliates');
    this.contracts = backend.records('affiliates/contracts');
    this.coupons = backend.records('affiliates/coupons');
    this.referrals = backend.records('referrals');
  }

  /** Notes from now on who signs up through whom, and settles what becomes due. */
  start(): void {
    const { users, referrals } = this;
    users.on('created', (account: Account) => void this.refer(account));
    users.on('patched', async (account: Account) => {
      const pending = { referredUserId: account._id, status: 'pending' };
      const [referral] = this.isKnown(account) ? referrals.where(pending) : [];
      if (!referral) return;
      // A stranger had signed up with the address, and named whom it would pay for that.
      if (!account['referralCodeUsed'] && !account['couponUsed'])
        await referrals.remove(null, { query: pending });
      else this.subscribeLater((await referrals.patch(referral._id, this.begin(referral))) as Referral);
    });
    // Those who signed up just before the server stopped.
    for (const referral of referrals.all()) this.subscribeLater(referral);
    this.backend.clock.every(HOUR, () => void this.settleAll());
    void this.settleAll();
  }

  partnerOf(referralCode: unknown): Affiliate | undefined {
    return [...this.partners.all()].find((partner) => partner.referralCode === referralCode);
  }

  contractOf(partner: Affiliate | undefined): AffiliateContract | undefined {
    return this.contracts.one(partner?.contractId);
  }

  /** By which new partners join. */
  newestContract(): AffiliateContract | undefined {
    return this.contracts.where({ status: 'active', $sort: { version: -1 } }).find((one) => !hasEnded(one));
  }

  /** However it is written: nobody can have the code of another partner in small letters. */
  couponOf(code: unknown): Coupon | undefined {
    const wanted = inCapitals(code);
    return [...this.coupons.all()].find(({ couponCode }) => inCapitals(couponCode) === wanted);
  }

  /** Who isn't known may be invented: that mustn't use up what others have been promised. */
  usesOf({ _id, userId }: Stored): number {
    const isUse = ({ couponId, status }: Referral) => couponId === _id && status !== 'pending';
    return [...this.referrals.all(userId)].filter(isUse).length;
  }

  isUsable(coupon: Coupon): boolean {
    const { expiresAt } = coupon;
    return !this.isUsedUp(coupon) && (!expiresAt || Date.parse(expiresAt) > Date.now());
  }

  /** Staff blocks who cheats. What has become due by then waits, in case that was a mistake. */
  isSuspended({ userId }: Affiliate): boolean {
    return this.users.one(userId)?.['blocked'] === true;
  }

  /** What belongs to the earnings of a partner. */
  bookOf({ userId }: Affiliate): Book {
    const all = <P extends keyof Records>(path: P) => [...this.backend.records(path).all(userId)];
    return {
      referrals: all('referrals'),
      commissions: all('affiliates/comissions'),
      payouts: all('affiliates/payouts'),
    };
  }

  private isUsedUp(coupon: Coupon): boolean {
    return !!coupon.maxUses && this.usesOf(coupon) >= coupon.maxUses;
  }

  /** Somebody is known now; others may have used the coupon up meanwhile. */
  private begin({ couponId }: Referral): Partial<Referral> {
    const coupon = this.coupons.one(couponId);
    const isLate = coupon && this.isUsedUp(coupon);
    return { status: 'active', ...(isLate && { couponId: undefined, discount: undefined }) };
  }

  /**
   * A coupon counts before a link, since it was typed on purpose. One that is used up still tells who has sent somebody:
   * a single mailbox has many addresses, with which anybody can use it up.
   */
  private async refer(account: Account): Promise<void> {
    const { _id, referralCodeUsed, couponUsed } = account;
    const coupon = couponUsed === undefined ? undefined : this.couponOf(couponUsed);
    const partner = coupon ? this.partners.one(coupon.affiliateId) : this.partnerOf(referralCodeUsed);
    if (!partner) return;
    const { userId, referralCode } = partner;
    const isCheaper = coupon && this.isUsable(coupon);
    const origin = isCheaper ? { couponId: coupon._id, discount: discountOf(coupon) } : { referralCode };
    const status = this.isKnown(account) ? 'active' : 'pending';
    const referral = { userId, affiliateId: partner._id, referredUserId: _id, status, ...origin } as const;
    this.subscribeLater(await this.referrals.create(referral));
  }

  /** Whether somebody has confirmed an address of their own: all else can be invented for the commissions. */
  private isKnown({ email, isVerified }: Account): boolean {
    return isVerified === true && !isOfPhone(email, this.backend.settings);
  }

  /** Payments are simulated: who was referred, and is known, subscribes after a short trial. */
  private subscribeLater({ _id, status, referredUserId }: Referral): void {
    if (!this.users.one(referredUserId) || status !== 'active') return;
    this.backend.clock.after(TRIAL, () => void this.subscribe(_id));
  }

  private async subscribe(id: string): Promise<void> {
    if (this.referrals.one(id)?.status !== 'active') return;
    const paying = { status: 'converted', convertedAt: this.backend.clock.now() } as const;
    const { affiliateId } = (await this.referrals.patch(id, paying)) as Referral;
    await this.settleNext(this.partners.one(affiliateId)!);
  }

  private async settleAll(): Promise<void> {
    for (const contract of this.contracts.where({ status: 'active' }))
      if (hasEnded(contract)) await this.contracts.patch(contract._id, { status: 'expired' });
    for (const partner of this.partners.all()) await this.settleNext(partner);
  }

  private settleNext(partner: Affiliate): Promise<void> {
    return (this.settling = this.settling.then(() => this.settle(partner)));
  }

  private async settle(partner: Affiliate): Promise<void> {
    if (this.isSuspended(partner)) return;
    const [commissions, payouts] = [
      this.backend.records('affiliates/comissions'),
      this.backend.records('affiliates/payouts'),
    ];
    const due = settle(this.bookOf(partner), this.contractOf(partner)!, Date.now());
    for (const one of due.commissions)
      await (commissions.one(one._id) ? commissions.patch(one._id, one) : commissions.create(one));
    for (const one of due.payouts)
      await (payouts.one(one._id) ? payouts.patch(one._id, one) : payouts.create(one));
  }
}

function inCapitals(code: unknown): string {
  return String(code).trim().toUpperCase();
}

/** Contracts hold until the end of the day that they name. */
export function hasEnded({ expiresAt }: AffiliateContract): boolean {
  return !!expiresAt && expiresAt.slice(0, 10) < dayOf(Date.now(), 'UTC');
}
