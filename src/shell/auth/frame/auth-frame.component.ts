import { afterRenderEffect, Component, contentChild, ElementRef, inject, input } from '@angular/core';
import { FormGroupDirective } from '@angular/forms';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS } from '@angular/material/form-field';
import { RouterLink } from '@angular/router';
import { LogoService } from '../../../core/appearance/logo.service';
import { AlertComponent } from '../../../kit/alert/alert.component';
import { TakesFocusDirective } from '../../../kit/focus/takes-focus.directive';
import { LandingNavbarComponent } from '../../../site';
import type { AuthAlert } from './form-call';
import { MARKET_LINE } from './market-line';

/** What all sign-in pages share: header bar, logo, title, alert, and a column for the form. */
@Component({
  selector: 'auth-frame',
  imports: [AlertComponent, LandingNavbarComponent, RouterLink, TakesFocusDirective],
  templateUrl: './auth-frame.component.html',
  providers: [
    {
      provide: MAT_FORM_FIELD_DEFAULT_OPTIONS,
      // Error texts have their place from the start: nothing moves away under a click that leaves a field.
      useValue: {
        appearance: 'outline',
        floatLabel: 'always',
        subscriptSizing: 'fixed',
        hideRequiredMarker: true,
      },
    },
  ],
  host: { class: 'flex min-h-dvh w-full flex-col bg-frame', '(submit)': 'showWhatIsMissing()' },
})
export class AuthFrameComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly heading = input.required<string>();
  /** The alert above the form, while there is something to tell. */
  readonly alert = input<AuthAlert | null>(null);
  readonly navbar = input(true);
  /** The column at the start, and a quiet dark panel beside it where there is room. */
  readonly halves = input(false);
  /** Where the logo leads; it is a plain picture without it. */
  readonly logoLink = input('');
  readonly logo = input(inject(LogoService).getCurrentLogoSrc());

  private readonly form = contentChild(FormGroupDirective);
  protected readonly marketLine = MARKET_LINE;

  constructor() {
    // The button that was pressed has lost the focus while it was disabled. It goes on where the next try
    // begins, or to the message when the form starts afresh.
    afterRenderEffect(() => {
      if (!this.alert()) return;
      const field = this.host.querySelector<HTMLElement>('form.ng-submitted input');
      if (field) return field.focus();
      this.host.querySelector<HTMLElement>('kit-alert')?.focus();
      // After Enter the emptied field had it: nobody has left that without an entry.
      this.form()?.form.markAsUntouched();
    });
  }

  /** A form that can't be sent yet leads to the first control that is in the way. */
  protected showWhatIsMissing(): void {
    const control = this.host.querySelector<HTMLElement>('form .ng-invalid');
    (control?.querySelector('input') ?? control)?.focus();
  }
}
