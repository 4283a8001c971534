/*
 * Brings together what the settings template works with. Values live in the injected TraderEditor,
 * not here; this class adds the fixed lists of choices, the effects computed from the trader and
 * the edited values, and whether the wallet part is shown. Choosing a stake currency goes through
 * chooseCurrency, which changes the editor and that flag together.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { UserService } from '../../core/session/user.service';
import { AlertComponent } from '../../kit/alert/alert.component';
import { ChoiceComponent } from '../../kit/choice/choice.component';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { FoldComponent } from '../../kit/fold/fold.component';
import { SettingComponent } from '../../kit/settings/setting.component';
import { effectsOf } from '../trader-details/stake-effects';
import { StakeWorthComponent } from '../trader-details/stake-worth.component';
import { TraderActions } from '../trader-details/trader-actions';
import { TraderEditor } from '../trader-details/trader-editor';
import { TraderPage } from '../trader-details/trader-page';
import { StrategyPickerComponent } from './strategy-picker.component';
import { cryptocurrencies, currencies, pairlists } from './trader-options';

/** Everything that can be set of a trader. */
@Component({
  selector: 'trader-settings',
  imports: [
    AlertComponent,
    ChoiceComponent,
    CoinIconComponent,
    MatButton,
    FoldComponent,
    MatIcon,
    MatInputModule,
    MatSelectModule,
    MatSlideToggle,
    ReactiveFormsModule,
    SettingComponent,
    StakeWorthComponent,
    StrategyPickerComponent,
    TakesFocusDirective,
  ],
  templateUrl: './trader-settings.component.html',
  host: { class: 'block' },
})
export class TraderSettingsComponent {
  protected readonly editor = inject(TraderEditor);
  protected readonly actions = inject(TraderActions);

  protected readonly user = inject(UserService)._userSignal;
  private readonly page = inject(TraderPage);
  /**
   * The exclamation mark checks nothing at run time. A computed signal runs only when it is read,
   * so the template may read this one only while the page has a trader. It is worked out again
   * whenever the edited values change.
   */
  protected readonly effects = computed(() => effectsOf(this.page.trader()!, this.editor.values()));
  /**
   * No method of this class sets it back to false, so choosing a currency twice leaves it shown.
   */
  protected readonly isWalletShown = signal(false);

  /**
   * A template sees only members of its class, so the imported lists have to be repeated as
   * fields.
   */
  protected readonly cryptocurrencies = cryptocurrencies;
  protected readonly currencies = currencies;
  protected readonly pairlists = pairlists;
  /**
   * The name identifies an entry and the label is only shown: 'exit' reads 'Selling' here but
   * 'Exit' among the orders.
   */
  protected readonly timeouts = [
    { name: 'entry', label: 'Entry' },
    { name: 'exit', label: 'Selling' },
  ];
  /**
   * Stop-loss orders are a kind of their own here, though the timeouts above have no entry for
   * them.
   */
  protected readonly orders = [
    { name: 'entry', label: 'Entry' },
    { name: 'exit', label: 'Exit' },
    { name: 'stoploss', label: 'Stop Loss' },
  ];
  /**
   * Both entries have the same shape, so one piece of template can serve entry and exit, told
   * apart by group.
   */
  protected readonly pricing = [
    {
      group: 'entry_pricing',
      label: 'Entry Pricing',
      hint: 'Controls how the bot determines the price when placing entry (buy) orders. The price_side setting determines which side of the spread to use.',
    },
    {
      group: 'exit_pricing',
      label: 'Exit Pricing',
      hint: 'Controls how the bot determines the price when placing exit (sell) orders. The price_side setting determines which side of the spread to use.',
    },
  ];

  /** Whoever chooses another currency sees what becomes of the simulated wallet. */
  protected chooseCurrency(currency: string): void {
    // The editor takes the currency first, so what is shown next already belongs to the new
    // choice.
    this.editor.selectStakeCurrency(currency);
    this.isWalletShown.set(true);
  }
}
