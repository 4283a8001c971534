/** A user who takes part in the affiliate programme. */
export interface Affiliate {
  _id: string;
  userId: string;
  /** What the partner's link carries. */
  referralCode: string;
  status: 'active' | 'pending' | 'suspended';
  contractId: string;
  isEligibleForPayouts?: boolean;
  /** Why nothing can be paid out. */
  payoutEligibilityReason?: string;
  createdAt: string;
}

/** Percent, or US dollars when it is fixed. */
export type RateType = 'percentage' | 'fixed';

export interface ContractTier {
  name: string;
  /** The number of referrals from which the tier applies. */
  minReferrals: number;
  /** In percent, whatever the contract's type. */
  commissionRate: number;
}

/** The terms under which partners earn. Amounts are US dollars. */
export interface AffiliateContract {
  _id: string;
  name: string;
  version: number;
  status: 'draft' | 'active' | 'archived' | 'expired';
  commissionType: RateType;
  defaultCommissionRate: number;
  /** Whether every payment of a referred user earns something, or the first one alone. */
  recurringCommissions: boolean;
  /** How long the browser of a visitor remembers whose link it was. */
  cookieWindowDays: number;
  minimumPayoutThreshold: number;
  /** How long a commission waits before it is approved. */
  commissionMaturityDays: number;
  /** The largest discount that a partner's coupons may give. */
  couponDiscount?: { type: RateType; value: number };
  tiers: ContractTier[];
  /** The last day, such as 2027-03-31. */
  expiresAt?: string;
  createdAt?: string;
}

/** What all records of one partner have in common. */
interface OfAffiliate {
  _id: string;
  affiliateId: string;
  createdAt: string;
}

/** A visitor who came by the partner's link. */
export interface AffiliateClick extends OfAffiliate {
  referralCode: string;
  referrer?: string;
  landingPage?: string;
  userAgent?: string;
}

/** Somebody who has signed up through the partner. */
export interface AffiliateReferral extends OfAffiliate {
  referredUserId: string;
  /** Missing for those who came by a coupon. */
  referralCode?: string;
  status: 'pending' | 'active' | 'converted' | 'cancelled';
  /** Of the first payment. */
  convertedAt?: string;
}

/** What the partner earns on one payment of a referred user, in US dollars. */
export interface AffiliateCommission extends OfAffiliate {
  referredUserId: string;
  amount: number;
  isRecurring: boolean;
  commissionType: RateType;
  commissionRate: number;
  status: 'pending' | 'approved' | 'paid' | 'rejected';
}

/** Approved commissions that are paid together. */
export interface AffiliatePayout extends OfAffiliate {
  amount: number;
  currency?: string;
  commissionIds: string[];
  status: 'pending' | 'processing' | 'paid' | 'failed';
  paidAt?: string;
  notes?: string;
}

export interface AffiliateCoupon extends OfAffiliate {
  couponCode: string;
  discountType: RateType;
  discountValue: number;
  /** Without it, as many as come. */
  maxUses?: number;
  currentUses?: number;
  isActive: boolean;
  expiresAt?: string;
}

/** A link of the partner's to one page of the site. */
export interface AffiliateLink extends OfAffiliate {
  label?: string;
  targetPath: string;
  clickCount?: number;
}
