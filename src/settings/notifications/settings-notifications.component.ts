import { Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { UserService } from '../../core/session/user.service';
import { AlertComponent } from '../../kit/alert/alert.component';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { withChanges } from '../panel/changes';
import { PanelSave } from '../panel/panel-save';
import { SettingsFooterComponent } from '../panel/settings-footer.component';
import { EmailHistoryComponent } from './email-history.component';
import { completePreferences } from '../../records/notifications';
import { CHANNELS, EVENT_GROUPS, notificationsForm } from './notification-preferences';

/** On which ways the user wants to hear of what. */
@Component({
  selector: 'settings-notifications',
  imports: [
    AlertComponent,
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
  /** Made anew with every new record of the user. */
  protected readonly notificationsForm = computed(() =>
    notificationsForm(completePreferences(this.users._userSignal()?.notifications)),
  );

  protected async save(): Promise<void> {
    const { user } = this.users;
    if (!user) return;
    const form = this.notificationsForm();
    const [shown, wanted] = [completePreferences(user.notifications), form.getRawValue()];
    const write = async () => {
      const newest = completePreferences((await this.users.latest(user)).notifications);
      return this.users.update({ _id: user._id, notifications: withChanges(newest, shown, wanted) });
    };
    await this.panelSave.run(form, write, 'Notification preferences saved');
  }
}
