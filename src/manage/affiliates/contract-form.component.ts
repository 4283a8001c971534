import { Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { AffiliatesService } from '../../affiliates';
import type { ContractTier, RateType } from '../../records/affiliate';
import { PanelComponent } from '../parts/panel.component';

const TIERS: readonly ContractTier[] = [
  { name: 'Bronze', minReferrals: 0, commissionRate: 10 },
  { name: 'Silver', minReferrals: 10, commissionRate: 15 },
  { name: 'Gold', minReferrals: 50, commissionRate: 20 },
];

/** The terms of a new contract. They stay as typed when the back end refuses them. */
@Component({
  selector: 'contract-form',
  imports: [
    FormsModule,
    MatButton,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    MatSlideToggle,
    PanelComponent,
  ],
  templateUrl: './contract-form.component.html',
})
export class ContractFormComponent {
  private readonly store = inject(AffiliatesService);

  readonly created = output();
  readonly cancelled = output();

  protected readonly saving = signal(false);
  /** Why the last attempt was refused. */
  protected readonly refusal = signal('');

  // An emptied number is null.
  protected readonly newName = signal('');
  protected readonly newCommissionType = signal<RateType>('percentage');
  protected readonly newDefaultRate = signal(10);
  protected readonly newCookieWindow = signal(30);
  protected readonly newMinPayout = signal(50);
  protected readonly newMaturityDays = signal(14);
  protected readonly newCouponDiscountType = signal<RateType>('percentage');
  protected readonly newCouponDiscountValue = signal(10);
  protected readonly newExpiresAt = signal('');
  protected readonly newRecurring = signal(true);
  /** The fields write into the tiers themselves. */
  protected readonly tiers = signal(TIERS.map((tier) => ({ ...tier })));

  protected addTier(): void {
    const last = this.tiers().at(-1)!;
    const [minReferrals, commissionRate] = [last.minReferrals + 10, last.commissionRate + 5];
    this.tiers.update((tiers) => [...tiers, { name: '', minReferrals, commissionRate }]);
  }

  protected removeTier(position: number): void {
    if (this.tiers().length > 1) this.tiers.update((tiers) => tiers.toSpliced(position, 1));
  }

  protected async createContract(): Promise<void> {
    if (!this.newName() || this.saving()) return;
    this.saving.set(true);
    this.refusal.set('');
    try {
      await this.store.createContract({
        name: this.newName(),
        commissionType: this.newCommissionType(),
        defaultCommissionRate: this.newDefaultRate(),
        recurringCommissions: this.newRecurring(),
        cookieWindowDays: this.newCookieWindow(),
        minimumPayoutThreshold: this.newMinPayout(),
        commissionMaturityDays: this.newMaturityDays(),
        couponDiscount: { type: this.newCouponDiscountType(), value: this.newCouponDiscountValue() },
        tiers: this.tiers(),
        ...(this.newExpiresAt() && { expiresAt: this.newExpiresAt() }),
      });
      this.created.emit();
    } catch (error) {
      console.error('Failed to create contract', error);
      this.refusal.set((error as Error).message);
    } finally {
      this.saving.set(false);
    }
  }
}
