/*
 * Takes a new coupon's code, discount and number of uses, and sends them to the store. The
 * `allowance` input drives the form: an effect copies its type and value into the controls and
 * locks the type, while `exceeds` compares the typed discount with it. The raw form values are
 * mirrored in a signal, from which `ready` is computed, and `createCoupon` does nothing unless
 * that holds. `created` is emitted only after the store has finished, which includes loading the
 * coupons again.
 */
import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { map } from 'rxjs';
import { messageOf } from '../../core/backend/failure';
import { isSame } from '../../core/store/merge-edits';
import { AlertComponent } from '../../kit/alert/alert.component';
import type { AffiliateContract, RateType } from '../../records/affiliate';
import { AffiliatesService } from '../affiliates.service';
import { rateOf } from '../figures';

type Allowance = AffiliateContract['couponDiscount'];

/** A new coupon, whose discount the contract limits. */
@Component({
  selector: 'coupon-form',
  imports: [
    AlertComponent,
    MatButton,
    MatInputModule,
    MatProgressSpinner,
    MatSelectModule,
    ReactiveFormsModule,
  ],
  templateUrl: './coupon-form.component.html',
  host: { class: 'card p-4 sm:p-6' },
})
export class CouponFormComponent {
  private readonly store = inject(AffiliatesService);

  readonly affiliateId = input.required<string>();
  readonly allowance = input<Allowance>();
  readonly created = output();

  /**
   * The validator already runs while the control is being built, so `allowance` must be declared
   * above the form. With an allowance of 20, both 25 and 0.5 give the `limit` error, while 20 and
   * an empty field pass.
   */
  protected readonly form = new FormGroup({
    couponCode: new FormControl('', { nonNullable: true }),
    discountType: new FormControl<RateType>('percentage', { nonNullable: true }),
    discountValue: new FormControl<number | null>(10, ({ value }) =>
      this.exceeds(value) || (value !== null && value < 1) ? { limit: true } : null,
    ),
    maxUses: new FormControl<number | null>(null),
  });
  /**
   * `getRawValue` is used because the emitted value leaves out disabled controls, and
   * `discountType` is disabled whenever there is an allowance.
   */
  private readonly values = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });

  protected readonly loading = signal(false);
  protected readonly createError = signal('');
  protected readonly type = computed(() => this.values().discountType);
  protected readonly discountExceedsLimit = computed(() => this.exceeds(this.values().discountValue));
  /**
   * Including `loading` here also keeps a second submission from starting while the first is under
   * way.
   */
  protected readonly ready = computed(
    () => !!this.values().couponCode && !!this.allowance() && !this.discountExceedsLimit() && !this.loading(),
  );
  protected readonly rateOf = rateOf;

  constructor() {
    // The same terms, loaded anew, must not replace what is typed.
    const terms = computed(() => this.allowance(), { equal: isSame });
    effect(() => {
      const { discountType, discountValue } = this.form.controls;
      const allowance = terms();
      // Without terms the partner may choose the type freely.
      if (!allowance) return discountType.enable();
      // The discount starts at the most the contract grants: terms of 20 percent put 20 in the
      // field in place of the initial 10.
      this.form.patchValue({ discountType: allowance.type, discountValue: allowance.value });
      discountType.disable();
      discountValue.updateValueAndValidity();
    });
  }

  protected async createCoupon(): Promise<void> {
    if (!this.ready()) return;
    this.loading.set(true);
    this.createError.set('');
    // What remains in `discount` is the type and the value, the type included even while its
    // control is disabled.
    const { couponCode, maxUses, ...discount } = this.form.getRawValue();
    try {
      await this.store.createCoupon({
        affiliateId: this.affiliateId(),
        couponCode: couponCode.toUpperCase(),
        ...(discount as { discountType: RateType; discountValue: number }),
        ...(maxUses !== null && { maxUses }),
      });
      // Happens only on success, so a rejected coupon keeps what was typed. The type is passed
      // along because a plain reset would return it to "percentage", even under a contract with
      // fixed amounts.
      this.form.reset({
        discountType: discount.discountType,
        discountValue: this.allowance()?.value ?? 10,
      });
      this.created.emit();
    } catch (error) {
      this.createError.set(messageOf(error, 'Failed to create coupon.'));
    } finally {
      this.loading.set(false);
    }
  }

  /** An emptied field doesn't. */
  private exceeds(value: number | null | undefined): boolean {
    const allowance = this.allowance();
    return !!allowance && typeof value === 'number' && value > allowance.value;
  }
}
