/*
 * Shows the partner's payouts with their totals, and tells whether the partner can be paid at all.
 * Two streams of the store are read side by side: the affiliate decides between the warning and
 * the monthly note, and the payouts feed the figures and the table. Until an affiliate is there,
 * neither of the two texts appears, so nobody is called ineligible before that is known.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { AlertComponent } from '../../kit/alert/alert.component';
import { StateComponent } from '../../kit/state/state.component';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableComponent } from '../../kit/table/table.component';
import { AffiliatesService } from '../affiliates.service';
import { dollars, sumOf } from '../figures';
import { SectionComponent, type Figure } from '../parts/section.component';
import { PAYOUT_AMOUNT, payoutColumns } from './columns';

/** What was paid to the partner, and what is on its way. */
@Component({
  selector: 'affiliates-payouts',
  imports: [AlertComponent, CellDirective, SectionComponent, StateComponent, TableComponent],
  template: `
    @let partner = affiliate();
    <affiliates-section
      heading="Payout History"
      text="Review your payout batches and payment status."
      [figures]="figures()"
      [lists]="{ payouts: payouts() }"
    >
      @if (partner && !partner.isEligibleForPayouts) {
        <kit-alert appearance="outlined" type="warning">
          <p class="font-semibold">Payout Not Eligible</p>
          {{ partner.payoutEligibilityReason || otherwise }}
        </kit-alert>
      } @else if (partner) {
        <p class="text-secondary">Your approved commissions are paid out once a month.</p>
      }
    </affiliates-section>
    @if (payouts()?.length) {
      <kit-table class="mt-6 card" label="Payouts" [columns]="columns" [rows]="payouts()!">
        <ng-template let-payout [kitCell]="amount">
          <span class="font-semibold">{{ dollars(payout.amount) }}</span>
          @if (payout.currency) {
            <span class="text-xs text-secondary uppercase"> {{ payout.currency }}</span>
          }
        </ng-template>
      </kit-table>
    } @else {
      <kit-state
        class="mt-6 card py-12"
        icon="heroicons_outline:credit-card"
        heading="No payouts yet"
        text="Once your commissions are approved and batched, payout records will appear here."
      />
    }
  `,
  host: { class: 'block' },
})
export class AffiliatesPayoutsComponent {
  private readonly store = inject(AffiliatesService);
  private readonly zone = inject(TimezoneService);

  protected readonly affiliate = toSignal(this.store.affiliate$);
  /**
   * Undefined until the first value, which the template answers with the same placeholder as an
   * empty list.
   */
  protected readonly payouts = toSignal(this.store.payouts$);
  /**
   * The template supplies the amount cell; the other columns get their texts here, with dates in
   * the form "Jan 5, 2025".
   */
  protected readonly columns = payoutColumns((time) => this.zone.format(time, 'MMM d, yyyy'));
  protected readonly figures = computed<Figure[]>(() => {
    const payouts = this.payouts() ?? [];
    // Adds up the payouts whose status is among those named. With 100 paid, 40 pending and 60
    // processing, sum('paid') covers 100 and sum('pending', 'processing') covers 100 as well.
    const sum = (...states: string[]) =>
      dollars(sumOf(payouts.filter(({ status }) => states.includes(status))));
    // A failed payout counts as a batch but enters neither sum. There are three figures, for which
    // the section picks its three-column grid.
    return [
      { label: 'Total Batches', value: payouts.length },
      { label: 'Total Paid', value: sum('paid'), tone: 'text-profit', toned: true },
      {
        label: 'Pending / Processing',
        value: sum('pending', 'processing'),
        tone: 'text-warning',
        toned: true,
      },
    ];
  });

  /**
   * The very object that payoutColumns lists, so that the template's cell lands in that column.
   */
  protected readonly amount = PAYOUT_AMOUNT;
  /**
   * Held as a field because a template reaches members of its class and not the imports of the
   * module.
   */
  protected readonly dollars = dollars;
  /**
   * Stands in for a missing reason and for an empty one, as the template falls back with ||.
   */
  protected readonly otherwise =
    'You are currently not eligible for payouts. Please contact support for more details.';
}
