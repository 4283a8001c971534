/*
 * Supplies the coupon screen with the partner's profile, the coupons and the contract that sets
 * the terms for new ones. All three come from streams of `AffiliatesService`, read as signals, so
 * a coupon created through the store shows up once its list is loaded again. Beyond that, the
 * class keeps only whether the form is open and builds the links to share.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { SITE_ORIGIN } from '../../core/site-origin';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { StateComponent } from '../../kit/state/state.component';
import type { AffiliateCoupon } from '../../records/affiliate';
import { AffiliatesService } from '../affiliates.service';
import { activeContractOf, getDiscountDisplay } from '../figures';
import { Copied, CopyButtonComponent } from '../parts/copy-button.component';
import { SectionComponent } from '../parts/section.component';
import { CouponFormComponent } from './coupon-form.component';

/** The codes by which a partner's audience pays less. */
@Component({
  selector: 'affiliates-coupons',
  imports: [
    CopyButtonComponent,
    CouponFormComponent,
    MatButton,
    MatIcon,
    RelativeTimePipe,
    RouterLink,
    SectionComponent,
    StateComponent,
    TzDatePipe,
  ],
  providers: [Copied],
  templateUrl: './affiliates-coupons.component.html',
  host: { class: 'flex flex-col gap-6' },
})
export class AffiliatesCouponsComponent {
  private readonly store = inject(AffiliatesService);
  private readonly origin = inject(SITE_ORIGIN);
  /**
   * The store loads at most ten active contracts. If the partner's `contractId` is not among them,
   * say because that contract is archived, `activeContract` falls back on the first active one,
   * which has the highest version.
   */
  private readonly contracts = toSignal(this.store.contracts$);

  protected readonly affiliate = toSignal(this.store.affiliate$);
  protected readonly coupons = toSignal(this.store.coupons$);
  /** The partner's own contract, where it is still on offer, since the back end goes by that. */
  protected readonly activeContract = computed(
    () =>
      this.contracts()?.find(
        ({ _id, status }) => status === 'active' && _id === this.affiliate()?.contractId,
      ) ?? activeContractOf(this.contracts() ?? null),
  );
  protected readonly showCreateForm = signal(false);

  protected readonly getDiscountDisplay = getDiscountDisplay;

  /**
   * The code is encoded because it goes into a query string: "A&B" becomes "A%26B", where a bare
   * "&" would start another parameter.
   */
  protected getCouponLink({ couponCode }: AffiliateCoupon): string {
    return `${this.origin}/sign-up?coupon=${encodeURIComponent(couponCode)}`;
  }
}
