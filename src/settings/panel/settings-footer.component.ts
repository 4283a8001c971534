/*
 * Shows a bar with what the panel puts inside, a button to cancel and one to save. It keeps no
 * state: the panel passes in whether a save is running and hears of a cancel through an output,
 * while a save reaches it as the submit event of its form.
 */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { BusyDirective } from '../../kit/busy/busy.directive';

/** Stays at the foot of a panel. Its button submits the form with the id "settings-form". */
@Component({
  selector: 'settings-footer',
  imports: [BusyDirective, MatButton, MatIcon, MatTooltip],
  template: `
    <div class="me-auto"><ng-content /></div>
    @if (canCancel()) {
      <button matButton (click)="cancelled.emit()">Cancel</button>
    }
    <button matButton="filled" form="settings-form" matTooltip="Save" [disabled]="disabled() || saving()">
      <mat-icon svgIcon="heroicons_outline:check" [kitBusy]="saving()" />
      {{ saving() ? 'Saving...' : 'Save' }}
    </button>
  `,
  host: {
    class: 'sticky bottom-0 z-10 flex items-center gap-2 border-t bg-surface px-4 py-3 sm:px-6 low:static',
  },
})
export class SettingsFooterComponent {
  /**
   * While true, the save button is disabled whatever the input "disabled" says; the cancel button
   * stays usable.
   */
  readonly saving = input.required<boolean>();
  readonly disabled = input(false);
  readonly canCancel = input(true);

  /**
   * Nothing is reset here: undoing the edits is up to the panel.
   */
  readonly cancelled = output();
}
