/*
 * Draws a password input for a control that the page owns, with its visibility switch, hint and
 * error text. It has to stand inside a form group, since it listens for that group's submit to
 * redraw its error.
 */
import { Component, input, signal } from '@angular/core';
import { ReactiveFormsModule, type FormControl } from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { KeepTypedDirective } from '../../../kit/form-field/keep-typed.directive';
import { redrawOnSubmit } from './redraw-on-submit';

/** A password with a button that shows what was typed. */
@Component({
  selector: 'password-field',
  imports: [KeepTypedDirective, MatFormFieldModule, MatIcon, MatIconButton, MatInput, ReactiveFormsModule],
  host: { class: 'flex flex-col' },
  template: `
    <mat-form-field>
      <mat-label>{{ label() }}</mat-label>
      <input
        matInput
        keepTyped
        required
        [type]="shown() ? 'text' : 'password'"
        [autocomplete]="autocomplete()"
        [formControl]="control()"
      />
      <button
        matIconButton
        matSuffix
        type="button"
        [attr.aria-label]="shown() ? 'Hide password' : 'Show password'"
        (click)="shown.set(!shown())"
      >
        <mat-icon [svgIcon]="shown() ? 'heroicons_solid:eye-off' : 'heroicons_solid:eye'" />
      </button>
      <mat-hint>{{ hint() }}</mat-hint>
      <mat-error>{{ control().hasError('mustMatch') ? 'Passwords must match' : missing() }}</mat-error>
    </mat-form-field>
  `,
})
export class PasswordFieldComponent {
  /**
   * A `mustMatch` error on this control takes precedence over the `missing` text. That validator
   * skips an empty value, so a blank confirmation still reads as missing.
   */
  readonly control = input.required<FormControl<string | null>>();
  readonly label = input('Password');
  /**
   * Shown for each error other than `mustMatch`, so a control with further validators would show
   * this text for them too.
   */
  readonly missing = input('Password is required');
  /** What a new password needs. */
  readonly hint = input('');
  /**
   * Pages that set a new password pass "new-password", so that password managers don't fill in the
   * old one.
   */
  readonly autocomplete = input<'current-password' | 'new-password'>('current-password');

  /**
   * Kept per field: showing one password leaves a second field on the same page hidden.
   */
  protected readonly shown = signal(false);

  /**
   * Needs the injection context of the constructor; without a form directive around the field,
   * creating it throws.
   */
  constructor() {
    redrawOnSubmit();
  }
}
