/*
 * Collects the terms and tiers of a new affiliate contract and hands them to the affiliates store.
 * The terms are one plain object, the tiers a signal holding a list of at least one row. A save
 * sends both, keeps `saving` set until it settles, and ends either in the `created` event or in a
 * message in `refusal`.
 */
import { Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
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
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatSelectModule,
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

  /** The fields write into the terms themselves, and into the tiers. An emptied number is null. */
  protected readonly terms = {
    name: '',
    commissionType: 'percentage' as RateType,
    defaultCommissionRate: 10,
    recurringCommissions: true,
    cookieWindowDays: 30,
    minimumPayoutThreshold: 50,
    commissionMaturityDays: 14,
    couponDiscount: { type: 'percentage' as RateType, value: 10 },
    expiresAt: '',
  };
  /**
   * Each tier is copied, as the fields would otherwise write into the shared defaults and change
   * them for the next form.
   */
  protected readonly tiers = signal(TIERS.map((tier) => ({ ...tier })));

  protected addTier(): void {
    // There is a last tier, since removeTier keeps at least one. After Gold, with 50 referrals and
    // 20%, the next starts at 60 and 25%.
    const last = this.tiers().at(-1)!;
    const [minReferrals, commissionRate] = [last.minReferrals + 10, last.commissionRate + 5];
    this.tiers.update((tiers) => [...tiers, { name: '', minReferrals, commissionRate }]);
  }

  protected removeTier(position: number): void {
    if (this.tiers().length > 1) this.tiers.update((tiers) => tiers.toSpliced(position, 1));
  }

  protected async createContract(): Promise<void> {
    const { expiresAt, ...terms } = this.terms;
    // Without a name nothing is sent and no message appears; a second click during a save is
    // dropped too.
    if (!terms.name || this.saving()) return;
    this.saving.set(true);
    this.refusal.set('');
    try {
      // A blank expiry date is left out of the request altogether, which is why it was split from
      // the other terms.
      await this.store.createContract({ ...terms, tiers: this.tiers(), ...(expiresAt && { expiresAt }) });
      this.created.emit();
    } catch (error) {
      console.error('Failed to create contract', error);
      this.refusal.set((error as Error).message);
    } finally {
      this.saving.set(false);
    }
  }
}
