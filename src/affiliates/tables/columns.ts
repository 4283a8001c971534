/*
 * Defines the columns of the commission, payout and referral tables. Each list is built by a
 * function that takes the date formatter, so the pages decide on zone and format. Columns that a
 * page draws itself are constants shared between the list and the page's template.
 */
import { relativeTime } from '../../core/timezone/relative-time';
import type { Column } from '../../kit/table/column';
import type { AffiliateCommission, AffiliatePayout, AffiliateReferral } from '../../records/affiliate';
import { dollars, maskUserId } from '../figures';

/** Writes a day as the user's clock shows it. */
type Day = (time: string) => string;

const MISSING = '---';
const GREEN = 'bg-profit-soft text-profit';
const BLUE = 'bg-info-soft text-info';
const YELLOW = 'bg-warning-soft text-warning';
const RED = 'bg-loss-soft text-loss';

/**
 * The colours are keyed by the row type's status, so where that is a union, a status added to it
 * does not compile until it has a colour here.
 */
function statusColumn<T extends { status: string }>(colours: Record<T['status'], string>): Column<T> {
  return {
    title: 'Status',
    text: ({ status }) => status,
    // The value comes from stored data and may be one that the type does not know; it then gets
    // the plain badge without "undefined" among its classes.
    tone: ({ status }) => `badge uppercase ${colours[status as T['status']] ?? ''}`,
  };
}

/**
 * Has no text because the page's template fills the cell.
 */
export const COMMISSION_TYPE: Column<AffiliateCommission> = { title: 'Type' };

export const commissionColumns = (day: Day): Column<AffiliateCommission>[] => [
  {
    title: 'Date',
    text: ({ createdAt }) => day(createdAt),
    below: ({ createdAt }) => relativeTime(createdAt),
  },
  {
    title: 'Referred User',
    text: ({ referredUserId }) => maskUserId(referredUserId),
    tone: () => 'font-mono',
  },
  {
    title: 'Amount',
    text: ({ amount }) => dollars(amount),
    tone: () => 'font-semibold',
    below: ({ isRecurring }) => (isRecurring ? '(recurring)' : ''),
    end: true,
  },
  COMMISSION_TYPE,
  statusColumn({ paid: GREEN, approved: BLUE, pending: YELLOW, rejected: RED }),
];

export const PAYOUT_AMOUNT: Column<AffiliatePayout> = { title: 'Amount', end: true };

export const payoutColumns = (day: Day): Column<AffiliatePayout>[] => [
  { title: 'Created', text: ({ createdAt }) => day(createdAt) },
  PAYOUT_AMOUNT,
  { title: 'Commissions', text: ({ commissionIds }) => `${commissionIds?.length ?? 0} included` },
  statusColumn({ paid: GREEN, processing: BLUE, pending: YELLOW, failed: RED }),
  { title: 'Paid On', text: ({ paidAt }) => (paidAt ? day(paidAt) : MISSING) },
  {
    title: 'Notes',
    // An empty note shows the dashes just as a missing one does, while its hint stays empty.
    text: ({ notes }) => notes || MISSING,
    tone: () => 'inline-block max-w-48 truncate align-bottom',
    hint: ({ notes }) => notes ?? '',
  },
];

export const REFERRAL_USER: Column<AffiliateReferral> = { title: 'User' };
export const REFERRAL_SOURCE: Column<AffiliateReferral> = { title: 'Source' };

export const referralColumns = (day: Day): Column<AffiliateReferral>[] => [
  REFERRAL_USER,
  {
    title: 'Signup Date',
    text: ({ createdAt }) => day(createdAt),
    below: ({ createdAt }) => relativeTime(createdAt),
  },
  statusColumn({ converted: GREEN, active: BLUE, pending: YELLOW, cancelled: RED }),
  { title: 'Converted', text: ({ convertedAt }) => (convertedAt ? day(convertedAt) : MISSING) },
  REFERRAL_SOURCE,
];
