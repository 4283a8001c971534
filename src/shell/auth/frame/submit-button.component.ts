import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

/** The main action of a sign-in page: a spinner takes the place of its label while it runs. */
@Component({
  selector: 'submit-button',
  imports: [MatButton, MatProgressSpinner],
  host: { class: 'flex flex-col' },
  template: `
    <button matButton="filled" [disabled]="busy()" [attr.aria-busy]="busy()">
      @if (busy()) {
        <mat-spinner diameter="24" aria-label="Please wait" />
      } @else {
        <ng-content />
      }
    </button>
  `,
})
export class SubmitButtonComponent {
  readonly busy = input.required<boolean>();
}
