import { formatMoney } from '../core/currency/format-money';
import { numberOf } from '../core/figures';
import { currentTime } from '../kit/clock/current-time';
import { dayOf, plusDays } from '../records/calendar';
import type {
  AffiliateClick,
  AffiliateCommission,
  AffiliateContract,
  AffiliateCoupon,
  AffiliateLink,
  AffiliateReferral,
  RateType,
} from '../records/affiliate';

const TREND_DAYS = 14;
const MOST_BEST = 5;

/** So many of each are loaded, the newest first. */
export const NEWEST = {
  clicks: 200,
  commissions: 200,
  payouts: 100,
  coupons: 100,
  links: 100,
  referrals: 200,
};

export type Lists = Partial<Record<keyof typeof NEWEST, readonly unknown[] | null | undefined>>;

/** What figures tell of that are made from these lists; nothing as long as the lists hold all there is. */
export function coverageOf(lists: Lists): string {
  const full = Object.entries(NEWEST)
    .filter(([name, most]) => (lists[name as keyof Lists]?.length ?? 0) >= most)
    .map(([name, most]) => `${most} ${name}`);
  return full.length ? `Covers only the newest ${new Intl.ListFormat('en-GB').format(full)}.` : '';
}

/** The programme counts in US dollars, whatever the user's own currency is. */
export function dollars(amount: number | undefined): string {
  return formatMoney(amount ?? 0, 'USD', 2);
}

/** The sum in whole cents: added up as they are, amounts lose some on the way. */
export function sumOf(records: readonly { amount?: number }[]): number {
  return records.reduce((cents, { amount = 0 }) => cents + Math.round(100 * amount), 0) / 100;
}

/** Partners see how many users they have brought, but not whom. */
export function maskUserId(id: string | null | undefined): string {
  if (!id) return '---';
  return id.length <= 8 ? `${id.slice(0, 3)}***` : `${id.slice(0, 4)}****${id.slice(-4)}`;
}

/** A rate with its unit, such as "20%" or "15 USD". */
export function rateOf(type: RateType, value: number): string {
  if (numberOf(value) === undefined) return '—';
  return type === 'percentage' ? `${value}%` : `${value} USD`;
}

export function getDiscountDisplay({ discountType, discountValue }: AffiliateCoupon): string {
  if (numberOf(discountValue) === undefined) return '—';
  return discountType === 'percentage' ? `${discountValue}% off` : `$${discountValue} off`;
}

/** The newest one on offer. */
export function activeContractOf(
  contracts: readonly AffiliateContract[] | null,
): AffiliateContract | undefined {
  return contracts?.find(({ status }) => status === 'active');
}

export function countBy<T extends { status: string }>(
  records: readonly T[],
  ...states: T['status'][]
): number {
  return records.filter(({ status }) => states.includes(status)).length;
}

export interface FunnelStep {
  label: string;
  value: number;
  percentage: number;
  colour: string;
}

/** How many of the visitors came how far. Without any, a later step counts as if there had been one. */
export function buildFunnel(
  clicks: readonly AffiliateClick[],
  referrals: readonly AffiliateReferral[],
  commissions: readonly AffiliateCommission[],
): FunnelStep[] {
  const step = (label: string, value: number, colour: string) => ({
    label,
    value,
    colour,
    percentage: Math.round((value / (clicks.length || 1)) * 100),
  });
  return [
    { ...step('Clicks', clicks.length, 'var(--info)'), percentage: 100 },
    step('Signups', referrals.length, 'color-mix(in oklab, var(--info), var(--violet))'),
    step('Paid Users', countBy(referrals, 'converted'), 'var(--violet)'),
    step('Approved Commissions', countBy(commissions, 'approved', 'paid'), 'var(--profit)'),
  ];
}

/** Each month that has a commission, such as "2026-03", with what it has brought. */
export function monthlyEarnings(
  commissions: readonly AffiliateCommission[],
  timezone: string,
): [month: string, sum: number][] {
  const monthOf = ({ createdAt }: AffiliateCommission) =>
    dayOf(createdAt || Date.now(), timezone).slice(0, 7);
  return [...Map.groupBy(commissions, monthOf)]
    .map(([month, earned]): [string, number] => [month, sumOf(earned)])
    .sort(([a], [b]) => a.localeCompare(b));
}

/** Those with the most; equal ones stay in the order in which they came. */
export function best<T>(records: readonly T[], countOf: (record: T) => number | undefined): T[] {
  return records.toSorted((a, b) => (countOf(b) ?? 0) - (countOf(a) ?? 0)).slice(0, MOST_BEST);
}

/** How many records fall on each of the last two weeks' days. They are days of UTC, since each of those has 24 hours. */
export function trendOf(
  records: readonly { createdAt?: string }[],
  now = currentTime(),
): { date: string; count: number }[] {
  const days = records.flatMap(({ createdAt }) => (createdAt ? [dayOf(createdAt, 'UTC')] : []));
  return Array.from({ length: TREND_DAYS }, (_, place) => {
    const date = plusDays(dayOf(now, 'UTC'), 1 + place - TREND_DAYS);
    return { date, count: days.filter((day) => day === date).length };
  });
}

interface Performance {
  clicks: readonly AffiliateClick[];
  links: readonly AffiliateLink[];
  coupons: readonly AffiliateCoupon[];
  commissions: readonly AffiliateCommission[];
}

/** What the partner could do next. */
export function recommendationsFor({ clicks, links, coupons, commissions }: Performance): string[] {
  const [top] = best(links, ({ clickCount }) => clickCount);
  const conversionRate = clicks.length ? (commissions.length / clicks.length) * 100 : 0;
  const advice: [applies: boolean, text: string][] = [
    [
      !clicks.length,
      'Start by sharing your referral link on social media, blogs, or email to drive initial traffic.',
    ],
    [
      links.length < 3,
      'Create deep links for high-value pages, such as the AI strategy builder, to improve conversions: add ?ref= and your code to the address of the page.',
    ],
    [!coupons.length, 'Create a coupon code to give your audience an extra incentive to sign up.'],
    [
      clicks.length > 50 && conversionRate < 2,
      'Your conversion rate is below 2%. Consider targeting a more specific audience that already trades.',
    ],
    [
      (top?.clickCount ?? 0) > 10,
      `Your top performing link "${top?.label || top?.targetPath}" is doing well. Consider creating similar content.`,
    ],
  ];
  const texts = advice.flatMap(([applies, text]) => (applies ? [text] : []));
  const praise = 'Keep up the great work! Your referral program is performing well across all metrics.';
  return texts.length ? texts : [praise];
}
