/*
 * Brings together what the view of a strategy's trading settings needs: the page, the editor with
 * its form, and the lists of choices. The class itself holds hardly any logic, as the values live
 * in StrategyEditor. The sections for minimal return and protections inject that editor
 * themselves, so nothing has to be handed down to them. The one derived value is the loaded
 * interval when it is missing from the offered ones.
 */
import { Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatError, MatFormField, MatInput, MatLabel, MatSuffix } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { ChoiceComponent } from '../../kit/choice/choice.component';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { SettingComponent } from '../../kit/settings/setting.component';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { StrategyEditor } from '../editing/strategy-editor';
import { StrategyPage } from '../editing/strategy-page';
import { intervals, orderTypesOptions, timeinforce } from '../strategy-options';
import { MinimalRoiComponent } from './minimal-roi.component';
import { ProtectionsComponent } from './protections.component';

/** The trading engine's settings of a strategy. Indicators and rules have views of their own. */
@Component({
  selector: 'strategy-settings',
  imports: [
    AlertComponent,
    BusyDirective,
    ChoiceComponent,
    DetailsHeaderComponent,
    MatButton,
    MatError,
    MatFormField,
    MatIcon,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    MatSlideToggle,
    MatSuffix,
    MatTooltip,
    MinimalRoiComponent,
    ProtectionsComponent,
    ReactiveFormsModule,
    SettingComponent,
    SettingsSectionComponent,
    TakesFocusDirective,
    TzDatePipe,
  ],
  templateUrl: './strategy-settings.component.html',
  host: { class: 'pane' },
})
export class StrategySettingsComponent {
  protected readonly page = inject(StrategyPage);
  protected readonly editor = inject(StrategyEditor);

  /**
   * A template reaches members of its class but not the constants of a module, so the lists are
   * repeated here under the same names.
   */
  protected readonly intervals = intervals;
  protected readonly orderTypesOptions = orderTypesOptions;
  protected readonly timeinforce = timeinforce;
  /**
   * The names are keys and the labels are what is read. With `as const` the names keep their
   * literal types, so they can be checked as keys of a typed form, which plain strings could not.
   */
  protected readonly orders = [
    { name: 'exit', label: 'Sell' },
    { name: 'force_exit', label: 'Force Exit' },
    { name: 'emergency_exit', label: 'Emergency Exit' },
    { name: 'stoploss', label: 'Stoploss' },
    { name: 'entry', label: 'Buy' },
    { name: 'force_entry', label: 'Force Entry' },
  ] as const;
  /** An interval that is not offered stays until another one is picked. */
  protected readonly otherInterval = computed(() => {
    const { interval } = this.editor.loaded();
    // With '1h' loaded the result is '1h', since the list goes from '30m' to '2h'. With '5m', or
    // with no interval at all, it is undefined and there is nothing to add to the offered ones.
    return interval && !intervals.includes(interval) ? interval : undefined;
  });
}
