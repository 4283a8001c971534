/*
 * Keeps a form of notification switches in step with the user's record and writes it back on save.
 * An effect refills the form when the user signal changes, and a save builds the new preferences
 * inside the change callback, from the record handed to it. Both ways lead through withTurned,
 * where a dirty control wins over the stored value and an untouched one yields to it. The dirty
 * flags are thus the shared state: they outlast a failed save and are cleared after a successful
 * one.
 */
import { Component, effect, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { UserService } from '../../core/session/user.service';
import { OutcomeComponent } from '../../kit/alert/outcome.component';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { PanelSave } from '../panel/panel-save';
import { SettingsFooterComponent } from '../panel/settings-footer.component';
import { EmailHistoryComponent } from './email-history.component';
import { completePreferences, type NotificationPreferences } from '../../records/notifications';
import { CHANNELS, EVENT_GROUPS, notificationsForm } from './notification-preferences';

/** On which ways the user wants to hear of what. */
@Component({
  selector: 'settings-notifications',
  imports: [
    OutcomeComponent,
    EmailHistoryComponent,
    MatExpansionModule,
    MatIcon,
    MatSlideToggle,
    ReactiveFormsModule,
    SettingsFooterComponent,
    SettingsSectionComponent,
  ],
  templateUrl: './settings-notifications.component.html',
  host: { class: '@container flex shrink-0 grow flex-col' },
})
export class SettingsNotificationsComponent {
  private readonly users = inject(UserService);

  protected readonly channels = CHANNELS;
  protected readonly groups = EVENT_GROUPS;
  protected readonly panelSave = new PanelSave();
  /**
   * Built from preferences without a stored part, so that the controls exist before the effect
   * calls setValue, which throws when fields and controls don't match.
   */
  protected readonly notificationsForm = notificationsForm(completePreferences());

  constructor() {
    // What is saved elsewhere shows at once, but never in a switch that the user has turned.
    effect(() => {
      const user = this.users._userSignal();
      // Setting a value from code doesn't make a control dirty, so what comes from the record can
      // still be replaced by the next record.
      this.notificationsForm.setValue(this.withTurned(completePreferences(user?.notifications)));
    });
  }

  protected async save(): Promise<void> {
    const { user } = this.users;
    if (!user) return;
    const write = () =>
      this.users.change(user._id, ({ notifications }) => ({
        notifications: this.withTurned(completePreferences(notifications)),
      }));
    // After a failure the switches stay dirty, so that the next try still carries them.
    if (await this.panelSave.run(this.notificationsForm, write, 'Notification preferences saved'))
      this.notificationsForm.markAsPristine();
  }

  private withTurned(stored: NotificationPreferences): NotificationPreferences {
    const channels = CHANNELS.map(({ key }) => {
      const switches = Object.entries(this.notificationsForm.controls[key].controls);
      // Disabling a control changes neither its value nor its dirty flag, so this also works
      // during a save, when PanelSave has disabled the form.
      const turned = switches.filter(([, { dirty }]) => dirty).map(([field, { value }]) => [field, value]);
      // The later spread wins: stored { enabled: true, exit: false } with only exit turned on
      // gives { enabled: true, exit: true }.
      return [key, { ...stored[key], ...Object.fromEntries(turned) }];
    });
    return Object.fromEntries(channels) as NotificationPreferences;
  }
}
