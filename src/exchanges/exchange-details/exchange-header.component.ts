import { Component, computed, inject } from '@angular/core';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { ExchangeEditor } from './exchange-editor';

/** Which account this is; what can be done with it goes inside. */
@Component({
  selector: 'exchange-header',
  imports: [DetailsHeaderComponent, TzDatePipe],
  template: `
    @let account = editor.exchange()!;
    <kit-details-header
      parent="Exchange"
      [heading]="account.name ?? ''"
      [trail]="[marketplaceName(), 'Last update ' + (account.updatedAt | tzDate: 'dd MMM, HH:mm')]"
    >
      <ng-content />
    </kit-details-header>
  `,
})
export class ExchangeHeaderComponent {
  protected readonly editor = inject(ExchangeEditor);

  protected readonly marketplaceName = computed(
    () => this.editor.getExchangeByAlias(this.editor.exchange()?.which).name ?? '',
  );
}
