/*
 * Heads the page of an account with its name, its marketplace and the time of its last change, or
 * a dash where there is none. The account comes from the parent, while the editor supplies the
 * marketplace's name.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import type { ExchangeAccount } from '../../records/exchange';
import { ExchangeEditor } from './exchange-editor';

/** Which account this is; what can be done with it goes inside. */
@Component({
  selector: 'exchange-header',
  imports: [DetailsHeaderComponent, TzDatePipe],
  template: `
    <kit-details-header
      parent="Exchange"
      [heading]="account().name ?? ''"
      [singleLine]="true"
      [trail]="[marketplaceName(), 'Last update ' + ((account().updatedAt | tzDate: 'dd MMM, HH:mm') ?? '—')]"
    >
      <ng-content />
    </kit-details-header>
  `,
})
export class ExchangeHeaderComponent {
  private readonly editor = inject(ExchangeEditor);

  readonly account = input.required<ExchangeAccount>();

  /**
   * Empty while no marketplace matches, such as for an account that has no exchange yet.
   */
  protected readonly marketplaceName = computed(
    () => this.editor.getExchangeByAlias(this.account().which).name ?? '',
  );
}
