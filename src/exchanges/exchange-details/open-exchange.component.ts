/*
 * Sets up the scope that the parts of an open account share. The editor, the imports and the
 * candle downloads are provided on the component itself, so whatever is drawn beneath it injects
 * the same instances, and they are destroyed along with it. Moving them to the root would carry
 * the state of one account over into the next.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { MissingRecordComponent } from '../../kit/state/missing-record.component';
import { ExchangeEditor } from './exchange-editor';
import { ExchangeHeaderComponent } from './exchange-header.component';
import { CandleDownloads } from './historical-data/candle-downloads';
import { ExchangeTabsComponent } from './exchange-tabs.component';
import { ExchangeImports } from './imports/exchange-imports';
import { ExchangePickerComponent } from './picker/exchange-picker.component';
import { ExchangeSettingsComponent } from './settings/exchange-settings.component';

/**
 * One exchange account: what it holds and has done, its settings, or the choice of an exchange to begin with.
 * Lives as long as the account is open.
 */
@Component({
  selector: 'open-exchange',
  imports: [
    DetailsHeaderComponent,
    ExchangeHeaderComponent,
    ExchangePickerComponent,
    ExchangeSettingsComponent,
    ExchangeTabsComponent,
    MatButton,
    MatIcon,
    MissingRecordComponent,
    TakesFocusDirective,
  ],
  templateUrl: './open-exchange.component.html',
  host: { class: 'pane' },
  providers: [ExchangeEditor, ExchangeImports, CandleDownloads],
})
export class OpenExchangeComponent {
  /**
   * The same instance that the components below inject, so what they change through it is seen by
   * this template too.
   */
  protected readonly editor = inject(ExchangeEditor);
}
