import { booleanAttribute, Component, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/**
 * One of several cards of which one is chosen; those with the same `group` belong together. What it says goes
 * inside; marked with `kitChoiceMore` are fields that belong to the choice.
 */
@Component({
  selector: 'kit-choice',
  imports: [MatIcon],
  template: `
    <label class="relative flex grow cursor-pointer items-center gap-4 rounded-lg p-4 hover:bg-raised">
      <input class="sr-only" type="radio" [name]="group()" [checked]="checked()" (change)="choose.emit()" />
      @if (circle()) {
        <span
          class="grid size-5 shrink-0 place-items-center rounded-full border-2 border-current"
          [class]="checked() ? 'text-primary' : 'text-secondary'"
        >
          <span
            class="size-2.5 rounded-full bg-current transition-transform duration-200"
            [class.scale-0]="!checked()"
          ></span>
        </span>
      }
      <ng-content />
      @if (checked() && !circle()) {
        <mat-icon class="ms-auto shrink-0 text-primary" svgIcon="heroicons_solid:check-circle" />
      }
    </label>
    <ng-content select="[kitChoiceMore]" />
  `,
  host: {
    class:
      'flex flex-col card has-[:focus-visible]:outline-2 has-[:focus-visible]:outline-offset-2 has-[:focus-visible]:outline-primary',
    '[class]':
      "checked() ? 'border-primary ring-1 ring-primary ' + (circle() ? 'bg-primary/10' : 'bg-raised') : ''",
  },
})
export class ChoiceComponent {
  readonly group = input.required<string>();
  readonly checked = input.required<boolean>();
  /** Whether each card has a radio circle, in place of the chosen one's tick. */
  readonly circle = input(false, { transform: booleanAttribute });

  readonly choose = output();
}
