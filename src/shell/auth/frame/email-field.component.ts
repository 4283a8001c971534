/*
 * Draws the email input for a control that the surrounding form owns, so value and validators stay
 * with the page. It has to stand inside a form group, whose submit makes it redraw its error.
 */
import { Component, input } from '@angular/core';
import { ReactiveFormsModule, type FormControl } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { KeepTypedDirective } from '../../../kit/form-field/keep-typed.directive';
import { redrawOnSubmit } from './redraw-on-submit';

@Component({
  selector: 'email-field',
  imports: [KeepTypedDirective, MatFormFieldModule, MatInput, ReactiveFormsModule],
  host: { class: 'flex flex-col' },
  template: `
    <mat-form-field>
      <mat-label>Email address</mat-label>
      <input
        matInput
        keepTyped
        required
        type="email"
        name="email"
        autocapitalize="none"
        [autocomplete]="autocomplete()"
        [formControl]="control()"
      />
      <mat-error>{{
        control().hasError('required') ? 'Email address is required' : 'Please enter a valid email address'
      }}</mat-error>
    </mat-form-field>
  `,
})
export class EmailFieldComponent {
  /**
   * Nullable because a reset without a default value sets null. An empty value shows the
   * "required" text, while "nina" with the email validator shows the other one.
   */
  readonly control = input.required<FormControl<string | null>>();
  /** Password managers know an account by its "username"; a new one begins with a person's address. */
  readonly autocomplete = input<'username' | 'email'>('username');

  /**
   * Has to run in the constructor: it injects the change detector and the form directive around
   * this field.
   */
  constructor() {
    redrawOnSubmit();
  }
}
