import { Component, input, output } from '@angular/core';

/** One of several cards of which one is chosen; what it stands for goes inside. */
@Component({
  selector: 'settings-option',
  template: `
    <label
      class="flex relative size-full cursor-pointer items-center gap-3 card p-3 text-secondary hover:border-quiet hover:bg-raised has-checked:border-primary has-checked:bg-raised has-checked:text-strong has-checked:ring-1 has-checked:ring-primary has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-primary"
    >
      <!-- A click, not a change: after a save that failed the chosen one can be asked for again. -->
      <input class="sr-only" type="radio" [name]="group()" [checked]="checked()" (click)="choose.emit()" />
      <ng-content />
    </label>
  `,
})
export class SettingsOptionComponent {
  /** Options with the same group belong together. */
  readonly group = input.required<string>();
  readonly checked = input.required<boolean>();

  readonly choose = output();
}
