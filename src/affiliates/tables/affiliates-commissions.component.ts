/*
 * Shows the partner's commissions as four figures and a table, or a placeholder when there are
 * none. The store's stream becomes one signal that feeds the figures, the section's lists and the
 * rows, so the three agree with each other. The columns come ready made except for the type, which
 * the template draws itself with the rate beside it.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { numberOf } from '../../core/figures';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { StateComponent } from '../../kit/state/state.component';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableComponent } from '../../kit/table/table.component';
import type { AffiliateCommission } from '../../records/affiliate';
import { AffiliatesService } from '../affiliates.service';
import { countBy } from '../figures';
import { SectionComponent, type Figure } from '../parts/section.component';
import { COMMISSION_TYPE, commissionColumns } from './columns';

/** Each payment on which the partner has earned something. */
@Component({
  selector: 'affiliates-commissions',
  imports: [CellDirective, SectionComponent, StateComponent, TableComponent],
  template: `
    <affiliates-section
      heading="Commissions Ledger"
      text="Detailed record of all your commission transactions."
      [figures]="figures()"
      [lists]="{ commissions: commissions() }"
    />
    @if (commissions()?.length) {
      <kit-table class="mt-6 card" label="Commissions" [columns]="columns" [rows]="commissions()!">
        <ng-template let-commission [kitCell]="type">
          <span class="capitalize">{{ commission.commissionType }}</span>
          @if (rateOf(commission); as rate) {
            <span class="text-xs text-secondary"> ({{ rate }})</span>
          }
        </ng-template>
      </kit-table>
    } @else {
      <kit-state
        class="mt-6 card py-12"
        icon="heroicons_outline:banknotes"
        heading="No commissions yet"
        text="Commissions will appear here once your referrals make purchases."
      />
    }
  `,
  host: { class: 'block' },
})
export class AffiliatesCommissionsComponent {
  private readonly zone = inject(TimezoneService);

  /**
   * Undefined before the first value arrives; the figures and the template then treat it like an
   * empty list.
   */
  protected readonly commissions = toSignal(inject(AffiliatesService).commissions$);
  /**
   * The callback runs when a cell's text is asked for, so the zone service formats each date at
   * that moment and not when the columns are built.
   */
  protected readonly columns = commissionColumns((time) => this.zone.format(time, 'MMM d, yyyy'));
  protected readonly figures = computed<Figure[]>(() => {
    const commissions = this.commissions() ?? [];
    // A rejected commission counts in the total but has no figure of its own. Five commissions of
    // which one is rejected give a total of 5, while the other three figures add up to 4.
    return [
      { label: 'Total', value: commissions.length },
      { label: 'Pending', value: countBy(commissions, 'pending'), tone: 'text-warning' },
      { label: 'Approved', value: countBy(commissions, 'approved'), tone: 'text-info' },
      { label: 'Paid', value: countBy(commissions, 'paid'), tone: 'text-profit' },
    ];
  });

  /**
   * Has to be the same object that commissionColumns puts in its list, as the template ties its
   * cell to the column through it.
   */
  protected readonly type = COMMISSION_TYPE;

  protected rateOf({ commissionType, commissionRate }: AffiliateCommission): string {
    if (numberOf(commissionRate) === undefined) return '';
    return `${commissionRate}${commissionType === 'percentage' ? '%' : '$'}`;
  }
}
