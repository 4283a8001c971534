import { Component, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/**
 * One of several cards of which one is chosen; those with the same `group` belong together. What it says goes
 * inside; marked with `kitChoiceMore` are fields that belong to the choice.
 */
@Component({
  selector: 'kit-choice',
  imports: [MatIcon],
  template: `
    <label class="flex grow cursor-pointer items-center gap-4 rounded-lg p-4 hover:bg-raised">
      <input class="sr-only" type="radio" [name]="group()" [checked]="checked()" (change)="choose.emit()" />
      <ng-content />
      @if (checked()) {
        <mat-icon class="ms-auto shrink-0 text-primary" svgIcon="heroicons_solid:check-circle" />
      }
    </label>
    <ng-content select="[kitChoiceMore]" />
  `,
  host: {
    class:
      'flex flex-col card has-[:focus-visible]:outline-2 has-[:focus-visible]:outline-offset-2 has-[:focus-visible]:outline-primary',
    '[class]': "checked() ? 'border-primary bg-raised ring-1 ring-primary' : ''",
  },
})
export class ChoiceComponent {
  readonly group = input.required<string>();
  readonly checked = input.required<boolean>();

  readonly choose = output();
}
