/*
 * Edits two preferences in a form and saves them without losing what was stored meanwhile. restore
 * fills the form from the user's record and remembers the same values as the basis of comparison.
 * save hands the wanted values, that basis and the newest stored ones to mergeEdits, inside the
 * change callback. The search for currencies has its own signal, so that narrowing the list leaves
 * the form's value alone.
 */
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatSelectModule } from '@angular/material/select';
import type { User } from '../../records/user';
import { UserService } from '../../core/session/user.service';
import { mergeEdits } from '../../core/store/merge-edits';
import { OutcomeComponent } from '../../kit/alert/outcome.component';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { OptionSearchComponent } from '../panel/option-search.component';
import { PanelSave } from '../panel/panel-save';
import { SettingsFooterComponent } from '../panel/settings-footer.component';
import { SettingsOptionComponent } from '../panel/settings-option.component';
import { DisplayCurrencies, findCurrencies } from './currencies';
import { TRADING_PROFILES } from './trading-profiles';

/** The currency in which amounts are shown, and how much risk the user is ready to take. */
@Component({
  selector: 'settings-preferences',
  imports: [
    OutcomeComponent,
    MatFormFieldModule,
    MatIcon,
    MatSelectModule,
    OptionSearchComponent,
    ReactiveFormsModule,
    SettingsFooterComponent,
    SettingsOptionComponent,
    SettingsSectionComponent,
  ],
  templateUrl: './settings-preferences.component.html',
  host: { class: '@container flex shrink-0 grow flex-col' },
})
export class SettingsPreferencesComponent {
  private readonly users = inject(UserService);

  protected readonly panelSave = new PanelSave();
  protected readonly profiles = TRADING_PROFILES;
  protected readonly preferencesForm = new FormGroup({
    displayCurrency: new FormControl('', { nonNullable: true }),
    profile: new FormControl('', { nonNullable: true }),
  });
  protected readonly filteredCurrencies = signal(DisplayCurrencies);

  /** What the form began with. */
  private shown = preferencesOf(undefined);

  /**
   * The form is filled once here and not by an effect, so a record that changes later doesn't
   * overwrite edits.
   */
  constructor() {
    this.restore();
  }

  /**
   * Both have to be set together: if only the form were refilled, its values would be compared
   * with an outdated basis.
   */
  protected restore(): void {
    this.shown = preferencesOf(this.users.user);
    this.preferencesForm.setValue(this.shown);
  }

  protected filterCurrencies(text: string): void {
    this.filteredCurrencies.set(findCurrencies(text));
  }

  /**
   * Goes by the last search: after "yen" this holds for JPY alone.
   */
  protected isOffered(code: string): boolean {
    return this.filteredCurrencies().some((currency) => currency.code === code);
  }

  /**
   * Looks in the full list, so a search doesn't hide the name; an unknown code stands for itself.
   */
  protected getCurrencyName(code: string): string {
    return DisplayCurrencies.find((currency) => currency.code === code)?.name ?? code;
  }

  protected async save(): Promise<void> {
    const { user } = this.users;
    if (!user) return;
    // Both are taken before the write begins, so the callback compares the same pair whenever it
    // runs.
    const [wanted, { shown }] = [this.preferencesForm.getRawValue(), this];
    // The stored record goes through preferencesOf too: without a currency it counts as USD, just
    // as it did when the form was filled, and not as a change.
    const write = () =>
      this.users.change(user._id, (stored) => mergeEdits(wanted, shown, preferencesOf(stored)));
    const saved = await this.panelSave.run(this.preferencesForm, write, 'Your preferences have been updated');
    // After a failure the form keeps the edits and the basis stays, so that saving again sends the
    // same changes.
    if (saved) this.restore();
  }
}

/**
 * The || also replaces an empty string, so the form gets a currency and a profile even without a
 * user.
 */
function preferencesOf(user: User | undefined) {
  return { displayCurrency: user?.displayCurrency || 'USD', profile: user?.profile || 'moderate' };
}
