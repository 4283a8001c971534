/*
 * Shows the terms of the active contract and lets the user join under them once they are accepted.
 * The store's contract stream feeds a signal, from which both the acceptance and the id being
 * accepted are derived. Joining remembers that id, creates the affiliate, refreshes the store and
 * compares the remembered id with the one createAffiliate returns, since the contract may change
 * between reading and joining. If the two differ, a dialog tells the user the terms that are
 * active after the refresh.
 */
import { Component, inject, linkedSignal, model, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { map } from 'rxjs';
import { messageOf } from '../../core/backend/failure';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import type { AffiliateContract } from '../../records/affiliate';
import { AffiliatesService } from '../affiliates.service';
import { activeContractOf, rateOf } from '../figures';

/**
 * The keys double as the row labels in termsOf, whose tuples are typed by them, so a row without a
 * hint here does not compile.
 */
const HINTS = {
  Commission: 'The percentage or fixed amount you earn for each qualifying referral conversion.',
  Recurring:
    'If enabled, you earn commissions on every renewal payment from your referred users, not just the first one.',
  'Cookie Window':
    'The number of days a referral click is tracked. If a user signs up within this window, the referral is attributed to you.',
  'Min. Payout': 'The minimum balance you need to accumulate before you can request a payout.',
  Maturity:
    'Commissions must wait this many days before they can be approved and paid out. This protects against refunds and chargebacks.',
  'Coupon Discount':
    'The maximum discount you can offer through coupon codes you create. Coupons cannot exceed this limit.',
};

const TIER_RULE = "Each payment earns the contract's commission or the rate of your tier, whichever is more.";

/** The terms of the programme, and the way into it. */
@Component({
  selector: 'join-card',
  imports: [BusyDirective, MatButton, MatCheckbox, MatIcon, StatTilesComponent],
  templateUrl: './join-card.component.html',
  host: { class: 'mx-auto flex max-w-2xl flex-col items-center gap-5 card p-4 text-center sm:p-8' },
})
export class JoinCardComponent {
  private readonly store = inject(AffiliatesService);
  private readonly questions = inject(ConfirmationService);

  /**
   * Two-way, so a parent can follow a join in progress, and can also hold one back by setting it
   * to true.
   */
  readonly joining = model(false);

  /**
   * Undefined until the contracts first arrive, and joining is refused for as long as it is.
   */
  protected readonly activeContract = toSignal(this.store.contracts$.pipe(map(activeContractOf)));
  /** Then there may well be a contract. */
  protected readonly incomplete = this.store.incomplete;
  /** Holds for the contract in sight alone. */
  protected readonly acceptedTerms = linkedSignal({
    source: () => this.activeContract()?._id,
    // The signal stays writable, yet falls back to false when another contract id comes in, so
    // acceptance of one set of terms does not carry over to the next.
    computation: () => false,
  });
  protected readonly joinError = signal('');
  protected readonly tierRule = TIER_RULE;

  protected async joinAffiliateProgram(): Promise<void> {
    // Taken before the first await, because the refresh below may put another contract in sight.
    const accepted = this.activeContract()?._id;
    if (!this.acceptedTerms() || !accepted || this.joining()) return;
    this.joining.set(true);
    this.joinError.set('');
    try {
      const { contractId } = await this.store.createAffiliate();
      // Must finish before the ids are compared, as tellTerms is handed whichever contract is
      // active by then.
      await this.store.refresh();
      // With "c1" accepted and "c2" returned the dialog opens; with "c1" returned nothing more is
      // said.
      if (contractId !== accepted) this.tellTerms(this.activeContract());
    } catch (error) {
      this.joinError.set(messageOf(error, 'Failed to join the affiliate program. Please try again.'));
    } finally {
      this.joining.set(false);
    }
  }

  private tellTerms(contract: AffiliateContract | undefined): void {
    const terms = contract ? this.termsOf(contract).map(({ label, value }) => `${label}: ${value}`) : [];
    // A tier "Gold" with rate 20 and a minimum of 10 reads "Gold: 20% from 10 referrals on".
    const tiers = (contract?.tiers ?? []).map(
      ({ name, minReferrals, commissionRate }) =>
        `${name}: ${commissionRate}% from ${minReferrals} referrals on`,
    );
    const rule = tiers.length ? ` ${TIER_RULE}` : '';
    // Not awaited, so joining falls back to false while the dialog is still open. The message is
    // escaped as a whole because the contract's and tiers' names are put into it.
    void this.questions.ask({
      title: 'The terms have changed',
      message: escapeMarkup(
        `You have joined under "${contract?.name}", which came into force just before. ${[...terms, ...tiers].join(', ')}.${rule}`,
      ),
      icon: { name: 'heroicons_outline:exclamation', tone: 'warning' },
      confirm: { show: false, label: '' },
      cancel: { label: 'Ok' },
      dismissible: true,
    });
  }

  protected termsOf(contract: AffiliateContract): { label: string; value: string; hint: string }[] {
    const { couponDiscount } = contract;
    const terms: [keyof typeof HINTS, string][] = [
      ['Commission', rateOf(contract.commissionType, contract.defaultCommissionRate)],
      ['Recurring', contract.recurringCommissions ? 'Yes' : 'No'],
      ['Cookie Window', `${contract.cookieWindowDays} days`],
      ['Min. Payout', `$${contract.minimumPayoutThreshold}`],
      ['Maturity', `${contract.commissionMaturityDays} days`],
    ];
    // Without a coupon discount there are five rows; with one, a sixth comes last.
    if (couponDiscount) terms.push(['Coupon Discount', rateOf(couponDiscount.type, couponDiscount.value)]);
    return terms.map(([label, value]) => ({ label, value, hint: HINTS[label] }));
  }
}
