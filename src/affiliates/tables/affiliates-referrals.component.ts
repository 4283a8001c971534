/*
 * Lists the users who signed up through the partner, with counts by status above the table. The
 * referrals signal feeds the figures, the section and the rows alike, and an empty or absent list
 * brings up the placeholder. Two columns are drawn by the template: the user, whose id goes
 * through maskUserId before it is shown, and the source, whose label is worked out from the
 * referral code.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { StateComponent } from '../../kit/state/state.component';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableComponent } from '../../kit/table/table.component';
import type { AffiliateReferral } from '../../records/affiliate';
import { AffiliatesService } from '../affiliates.service';
import { countBy, maskUserId } from '../figures';
import { SectionComponent, type Figure } from '../parts/section.component';
import { REFERRAL_SOURCE, REFERRAL_USER, referralColumns } from './columns';

/** Who has signed up through the partner. */
@Component({
  selector: 'affiliates-referrals',
  imports: [CellDirective, MatIcon, SectionComponent, StateComponent, TableComponent],
  template: `
    <affiliates-section
      heading="Referred Users"
      text="Track the users who signed up through your referral links or coupons."
      [figures]="figures()"
      [lists]="{ referrals: referrals() }"
    />
    @if (referrals()?.length) {
      <kit-table class="mt-6 card" label="Referred users" [columns]="columns" [rows]="referrals()!">
        <ng-template let-referral [kitCell]="user">
          <span class="flex items-center gap-3 font-mono">
            <span class="flex size-7 items-center justify-center rounded-full bg-muted text-secondary">
              <mat-icon class="size-4" svgIcon="heroicons_outline:user" />
            </span>
            {{ maskUserId(referral.referredUserId) }}
          </span>
        </ng-template>
        <ng-template let-referral [kitCell]="source">
          <span class="flex items-center gap-2">
            <mat-icon class="size-4 text-quiet" svgIcon="heroicons_outline:link" />{{
              getSourceLabel(referral)
            }}
          </span>
        </ng-template>
      </kit-table>
    } @else {
      <kit-state
        class="mt-6 card py-12"
        icon="heroicons_outline:user-group"
        heading="No referrals yet"
        text="Share your referral link to start attracting new users."
      />
    }
  `,
  host: { class: 'block' },
})
export class AffiliatesReferralsComponent {
  private readonly zone = inject(TimezoneService);

  /**
   * Holds undefined until the store first emits, hence the fallback to an empty list in the
   * figures.
   */
  protected readonly referrals = toSignal(inject(AffiliatesService).referrals$);
  /**
   * Dates go through the zone service as cells are written, so the column definitions themselves
   * hold no formatted text.
   */
  protected readonly columns = referralColumns((time) => this.zone.format(time, 'MMM d, yyyy'));
  protected readonly figures = computed<Figure[]>(() => {
    const referrals = this.referrals() ?? [];
    // Cancelled referrals are part of the total alone. With 2 pending, 3 active, 1 converted and 1
    // cancelled, the total is 7 and the other figures add up to 6.
    return [
      { label: 'Total Referrals', value: referrals.length },
      { label: 'Pending', value: countBy(referrals, 'pending'), tone: 'text-warning' },
      { label: 'Active', value: countBy(referrals, 'active'), tone: 'text-info' },
      { label: 'Converted', value: countBy(referrals, 'converted'), tone: 'text-profit' },
    ];
  });

  /**
   * This and the source below are the objects found in referralColumns. A copy with the same title
   * would not be the same key for the template's cells.
   */
  protected readonly user = REFERRAL_USER;
  protected readonly source = REFERRAL_SOURCE;
  /**
   * Exposed for the template, which cannot call an imported function directly. The raw id must not
   * be written into the cell without it.
   */
  protected readonly maskUserId = maskUserId;

  /**
   * The label depends on whether there is a code and not on which: a code "ABC" gives "Direct
   * Link", while an empty or missing one gives "Unknown".
   */
  protected getSourceLabel({ referralCode }: AffiliateReferral): string {
    return referralCode ? 'Direct Link' : 'Unknown';
  }
}
