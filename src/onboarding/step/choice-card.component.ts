/*
 * Draws a selectable card around projected content, with a visually hidden native input that
 * brings keyboard and form behaviour. The card keeps no state of its own: the parent passes in
 * whether it is checked and must update that when the card emits.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** One of the cards of a step. Those with a `group` exclude each other; the others are chosen one by one. */
@Component({
  selector: 'choice-card',
  imports: [MatIcon],
  template: `
    <label
      class="relative flex size-full cursor-pointer flex-col rounded-lg p-4 hover:bg-raised"
      [class]="checked() ? 'bg-accent/5' : ''"
    >
      <input
        class="sr-only"
        [type]="group() ? 'radio' : 'checkbox'"
        [name]="group()"
        [checked]="checked()"
        (change)="choose.emit()"
      />
      <ng-content />
      @if (checked()) {
        <mat-icon class="absolute end-2 top-2 size-5 text-primary" svgIcon="heroicons_solid:check-circle" />
      }
    </label>
  `,
  host: { '[class]': 'look()' },
})
export class ChoiceCardComponent {
  readonly checked = input.required<boolean>();
  /**
   * Empty makes the input a checkbox; any other text makes it a radio button with that name.
   */
  readonly group = input('');

  /**
   * Carries no value, so the parent has to know which card it listens to.
   */
  readonly choose = output();

  protected readonly look = computed(
    () =>
      'block card has-[:focus-visible]:outline-2 has-[:focus-visible]:outline-offset-2 ' +
      `has-[:focus-visible]:outline-primary ${this.checked() ? 'border-primary ring-1 ring-primary' : ''}`,
  );
}
