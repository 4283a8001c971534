/*
 * Builds the account form from the current user, narrows the country and timezone suggestions
 * while somebody types, and sends back the fields that were changed. The signals feed on the form:
 * the timezone control's changes drive both the suggestions and the check for a clock. Saving goes
 * through `update`, which first turns a typed timezone into a saved value, then collects the dirty
 * fields, and resets the form from the user record once the save has succeeded. So the dirty flags
 * are shared state: they decide what is sent, and the reset clears them.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { ActivatedRoute, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import type { Country, User } from '../../records/user';
import { UserService } from '../../core/session/user.service';
import { OutcomeComponent } from '../../kit/alert/outcome.component';
import { GrowsDirective } from '../../kit/form-field/grows.directive';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { isNativePlatform } from '../../phone/platform';
import { zoneOf } from '../../records/calendar';
import { nextPage } from '../panel/next-page';
import { OptionSearchComponent } from '../panel/option-search.component';
import { PanelSave } from '../panel/panel-save';
import { SettingsFooterComponent } from '../panel/settings-footer.component';
import { CountryFlagComponent } from './country-flag.component';
import { TelegramLinkComponent } from './telegram-link.component';
import { findTimezones, timezoneFrom } from './timezones';

/**
 * What `update` may send. The form holds an email control too, but it isn't listed here, so its
 * value never goes out with a save.
 */
const FIELDS = ['name', 'country', 'timezone', 'about', 'title', 'company'] as const;

/** Who the user is, and the link to the messenger. */
@Component({
  selector: 'settings-account',
  imports: [
    OutcomeComponent,
    GrowsDirective,
    CountryFlagComponent,
    MatAutocompleteModule,
    MatButton,
    MatInputModule,
    MatSelectModule,
    OptionSearchComponent,
    ReactiveFormsModule,
    SettingsFooterComponent,
    SettingsSectionComponent,
    TelegramLinkComponent,
  ],
  templateUrl: './settings-account.component.html',
  host: { class: '@container flex shrink-0 grow flex-col' },
})
export class SettingsAccountComponent {
  private readonly users = inject(UserService);
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly panelSave = new PanelSave();
  protected readonly onPhone = isNativePlatform();
  /**
   * The call reaches the function at the end of the module, not this field. It needs `users` above
   * it, and `typedTimezone` below needs this form, so the order of the fields matters.
   */
  protected readonly accountForm = accountForm(this.users.user);
  private readonly countries = toSignal(this.users.countries$);
  protected readonly countrySearch = signal('');
  /**
   * An empty search keeps every country in its given order, as every word starts with the empty
   * text. Until the countries have arrived the list is empty.
   */
  protected readonly filteredCountries = computed(() => {
    const wanted = this.countrySearch().toLowerCase();
    const wordsOf = ({ name, iso }: Country) => [name.toLowerCase(), iso.toLowerCase()];
    const begins = (country: Country) => wordsOf(country).some((word) => word.startsWith(wanted));
    const found = (this.countries() ?? []).filter((country) =>
      wordsOf(country).some((word) => word.includes(wanted)),
    );
    // Whoever types "ger" and presses Enter means Germany, not Algeria.
    return [...found.filter(begins), ...found.filter((country) => !begins(country))];
  });
  /**
   * Undefined until the control first changes, since `valueChanges` doesn't emit the starting
   * value. A saved timezone therefore doesn't narrow the suggestions when the page opens.
   */
  private readonly typedTimezone = toSignal(this.accountForm.controls.timezone.valueChanges);
  protected readonly filteredTimezones = computed(() => findTimezones(this.typedTimezone() ?? ''));
  /**
   * Falls back on the saved timezone only while nothing has been typed. A field that was emptied
   * gives '', which `??` lets through, so the saved zone doesn't come back.
   */
  protected readonly hasClock = computed(
    () => !!zoneOf(timezoneFrom(this.typedTimezone() ?? this.users.user?.timezone ?? '')),
  );

  /**
   * The codes must match exactly, case included. Gives undefined while the countries are still
   * loading.
   */
  protected getCountryByIso(iso: string | null | undefined): Country | undefined {
    return this.countries()?.find((country) => country.iso === iso);
  }

  /**
   * Resetting with the values of a fresh form also makes every control pristine, so the next
   * `update` starts with nothing to send.
   */
  protected restore(): void {
    this.accountForm.reset(accountForm(this.users.user).getRawValue());
  }

  protected async update(): Promise<void> {
    const { user } = this.users;
    if (!user || this.accountForm.invalid) return;
    const { controls } = this.accountForm;
    const { timezone } = controls;
    // The required validator has just ruled out null, which the `!` relies on.
    const meant = timezoneFrom(timezone.value!);
    // "new york " becomes "America/New_York" here. Setting a value from code doesn't mark the
    // control dirty, and without the mark the filter below could pass it over.
    if (meant !== timezone.value) {
      timezone.setValue(meant);
      timezone.markAsDirty();
    }
    // The others may have been changed in another window meanwhile.
    const profile = Object.fromEntries(
      FIELDS.filter((field) => controls[field].dirty).map((field) => [field, controls[field].value]),
    );
    const saved = await this.panelSave.run(
      this.accountForm,
      () => this.users.update({ _id: user._id, ...profile }),
      'Your account is now updated',
    );
    // After a failed save the form keeps what was typed and its dirty flags, so another try sends
    // the same fields.
    if (saved) this.restore();
  }

  protected signOut(): void {
    this.auth.signOut();
    void this.router.navigateByUrl(nextPage(this.route));
  }
}

/**
 * `required` alone would accept a name of nothing but spaces; the pattern asks for at least one
 * other character.
 */
function accountForm(user: User | undefined) {
  return new FormGroup({
    name: new FormControl(user?.name, [Validators.required, Validators.pattern(/\S/)]),
    email: new FormControl(user?.email),
    country: new FormControl(user?.country),
    timezone: new FormControl(user?.timezone, Validators.required),
    about: new FormControl(user?.about),
    title: new FormControl(user?.title),
    company: new FormControl(user?.company),
  });
}
