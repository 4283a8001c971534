/*
 * Turns raw input into the fields of a contract or a coupon, or refuses it with a message. Both
 * exported readers build a new object from the fields they name, so whatever else was sent is
 * dropped. The numbers of a contract go through amount, those that may be percentages by way of
 * rate. What readContract lets through as couponDiscount is the limit that readCoupon later holds
 * partners to. The code counts on refuse not returning: what follows it uses the checked values as
 * they are.
 */
import type { AffiliateContract, ContractTier } from '../../src/records/affiliate.ts';
import { isRecord } from '../core/query.ts';
import { choiceOf, isEmpty, nameOf, numberOf, refuse, switchOf, textOf } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';

const MOST_TIERS = 20;

/** What staff writes into a new contract. Money follows from it, so no number may be missing. */
export function readContract(data: Data): Data {
  // The default only replaces a missing list; null is refused below like anything else that is no
  // array.
  const { commissionType, couponDiscount, tiers = [], expiresAt } = data;
  const type = choiceOf(commissionType, 'Commission Type', 'percentage', 'fixed');
  if (!Array.isArray(tiers) || tiers.length > MOST_TIERS)
    refuse(`A contract has ${MOST_TIERS} tiers at most`);
  return {
    name: nameOf(data['name'], 'A contract'),
    commissionType: type,
    defaultCommissionRate: rate(data['defaultCommissionRate'], 'Default Rate', type),
    recurringCommissions: switchOf(data['recurringCommissions'], 'Recurring Commissions'),
    cookieWindowDays: amount(data['cookieWindowDays'], 'Cookie Window', 1, 400),
    minimumPayoutThreshold: amount(data['minimumPayoutThreshold'], 'Min Payout Threshold'),
    commissionMaturityDays: amount(data['commissionMaturityDays'], 'Maturity Days', 0, 400),
    tiers: tiers.map(readTier),
    ...(isRecord(couponDiscount) && { couponDiscount: readDiscount(couponDiscount) }),
    ...(!isEmpty(expiresAt) && { expiresAt: readDay(expiresAt) }),
  };
}

/** What a partner may set of a coupon, within what the contract allows. */
export function readCoupon(data: Data, { couponDiscount }: Partial<AffiliateContract> = {}): Data {
  const couponCode = textOf(data['couponCode'], { missing: 'A coupon needs a code', most: 50 });
  const { maxUses } = data;
  if (!couponDiscount) refuse('Your contract does not include a coupon discount allowance.');
  const { type, value } = couponDiscount;
  const unit = type === 'percentage' ? '%' : ' USD';
  if (data['discountType'] !== type) refuse(`Your contract allows only coupons of the type ${type}`);
  // The lower limit is tested here and the contract's own below, so each gets its own message.
  // With an allowance of 20 percent, 1 to 20 pass and 21 is refused.
  const discountValue = numberOf(data['discountValue'], (discount) => discount >= 1);
  if (discountValue === undefined) refuse(`The discount must be at least 1${unit}`);
  if (discountValue > value) refuse(`Your contract allows a discount of ${value}${unit} at most`);
  // Left empty, no limit is stored. 0 passes as well, and Programme treats that as unlimited too.
  const uses = isEmpty(maxUses) ? undefined : amount(maxUses, 'Max Uses', 0, 1e9);
  if (uses !== undefined && !Number.isInteger(uses)) refuse('"Max Uses" must be a whole number');
  return { couponCode, discountType: type, discountValue, ...(uses !== undefined && { maxUses: uses }) };
}

/**
 * Whatever the commission type of the contract, the rate of a tier is read as a percentage and
 * can't exceed 100.
 */
function readTier(tier: unknown): ContractTier {
  if (!isRecord(tier)) refuse('A tier can not be read');
  return {
    name: String(tier['name'] ?? '').slice(0, 100),
    minReferrals: amount(tier['minReferrals'], 'Min Referrals'),
    commissionRate: rate(tier['commissionRate'], 'Rate', 'percentage'),
  };
}

function readDiscount(discount: Data): AffiliateContract['couponDiscount'] {
  const type = choiceOf(discount['type'], 'Coupon Discount Type', 'percentage', 'fixed');
  return { type, value: rate(discount['value'], 'Coupon Discount Value', type) };
}

/**
 * For a fixed sum undefined is passed on, which makes amount use its own default of a million.
 */
function rate(value: unknown, label: string, type: string): number {
  return amount(value, label, 0, type === 'percentage' ? 100 : undefined);
}

function amount(value: unknown, label: string, low = 0, high = 1e6): number {
  const number = numberOf(value, (one) => one >= low && one <= high);
  // With ?? a valid 0 is kept; || would refuse it.
  return number ?? refuse(`"${label}" must be a number from ${low} to ${high.toLocaleString('en-US')}`);
}

function readDay(day: unknown): string {
  // The pattern alone would let 2024-13-01 through, which Date.parse turns down. The fixed form
  // matters later, since hasEnded compares days as text.
  const isDay = typeof day === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(day) && !isNaN(Date.parse(day));
  return isDay ? day : refuse('"Expires At" must be a day');
}
