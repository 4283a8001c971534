/*
 * Changes the password and shows the latest sign-ins; the API keys have a component of their own.
 * submit reads the form and runs the change through PanelSave, which locks the form and holds the
 * outcome. The sign-ins flow from the user signal through a resource into a linked signal, which
 * keeps the last list while a new one loads or fails to load. readLogins therefore has to throw on
 * failure and not return an empty list.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, inject, linkedSignal, resource } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { firstValueFrom } from 'rxjs';
import { BackendService } from '../../core/backend/backend.service';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/session/user.service';
import { recordsOf } from '../../core/store/queries';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { OutcomeComponent } from '../../kit/alert/outcome.component';
import { LoggerService } from '../../kit/logger/logger.service';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import type { AccessRecord } from '../../records/access';
import { PanelSave } from '../panel/panel-save';
import { SettingsFoldComponent } from '../panel/settings-fold.component';
import { SettingsFooterComponent } from '../panel/settings-footer.component';
import { SettingsApiKeysComponent } from './settings-api-keys.component';

/** The password, the keys for programs, and who has signed in lately. */
@Component({
  selector: 'settings-security',
  imports: [
    OutcomeComponent,
    MatButton,
    MatIcon,
    MatInputModule,
    MatProgressSpinner,
    MatTooltip,
    ReactiveFormsModule,
    RelativeTimePipe,
    SettingsApiKeysComponent,
    SettingsFoldComponent,
    SettingsFooterComponent,
    SettingsSectionComponent,
    TitleCasePipe,
    TzDatePipe,
  ],
  templateUrl: './settings-security.component.html',
  host: { class: '@container flex shrink-0 grow flex-col' },
})
export class SettingsSecurityComponent {
  private readonly users = inject(UserService);
  private readonly auth = inject(AuthService);
  private readonly logger = inject(LoggerService);
  private readonly access = inject(BackendService).wrapService<AccessRecord>('users/access');

  protected readonly panelSave = new PanelSave();
  protected readonly securityForm = new FormGroup({
    oldPassword: new FormControl('', { nonNullable: true }),
    password: new FormControl('', { nonNullable: true }),
  });
  /** Read anew with every new record of the user. */
  protected readonly logins = resource({
    // While this is undefined the resource stays idle, so the loader runs only with a user.
    params: () => this.users._userSignal(),
    loader: ({ params: user }) => this.readLogins(user._id),
  });
  /** A failed reading leaves what is known. */
  protected readonly accessRecords = linkedSignal<AccessRecord[] | undefined, AccessRecord[]>({
    // hasValue comes first because value() throws when the resource is in error.
    source: () => (this.logins.hasValue() ? this.logins.value() : undefined),
    // previous holds what this gave last: with ten records known and a failed reading, records is
    // undefined and the ten stay. The empty array serves only until the first reading succeeds.
    computation: (records, previous) => records ?? previous?.value ?? [],
  });

  protected async submit(): Promise<void> {
    const { user } = this.users;
    // run would refuse a second call by itself, but the reset after it would then empty the form
    // while the first is still on its way.
    if (!user || this.panelSave.saving()) return;
    const { oldPassword, password } = this.securityForm.getRawValue();
    // firstValueFrom subscribes, which starts a cold observable, and makes an error of it a
    // rejection that run turns into the outcome.
    await this.panelSave.run(
      this.securityForm,
      () => firstValueFrom(this.auth.changePassword(user.email, oldPassword, password)),
      'Your password is now updated',
    );
    // Happens after a refusal too, so both passwords have to be typed again; being nonNullable,
    // the fields go back to '' and not to null. The outcome stays, as it lives in panelSave.
    this.securityForm.reset();
  }

  private async readLogins(userId: string): Promise<AccessRecord[]> {
    try {
      // Newest first, and at most ten.
      const query = { userId, $sort: { createdAt: -1 }, $limit: 10 };
      return recordsOf(await this.access.find({ query }));
    } catch (error) {
      this.logger.error('Failed to load access records', error);
      // Thrown on so that the resource goes into error; an empty list returned here would count as
      // a value and replace the known records.
      throw error;
    }
  }
}
