import { Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { LogoService } from '../../../core/appearance/logo.service';
import { AlertComponent } from '../../../kit/alert/alert.component';
import { FORM_FIELD_DEFAULTS } from '../../../kit/form-field/form-field-defaults';
import { LandingNavbarComponent } from '../../../site';
import { MARKET_LINE } from './market-line';

export interface AuthAlert {
  type: 'success' | 'error';
  message: string;
}

/** What all sign-in pages share: header bar, logo, title, alert, and a column for the form. */
@Component({
  selector: 'auth-frame',
  imports: [AlertComponent, LandingNavbarComponent, RouterLink],
  templateUrl: './auth-frame.component.html',
  providers: [FORM_FIELD_DEFAULTS],
  host: { class: 'flex min-h-dvh w-full flex-col bg-frame' },
})
export class AuthFrameComponent {
  readonly heading = input.required<string>();
  /** The alert above the form, while there is something to tell. */
  readonly alert = input<AuthAlert | null>(null);
  readonly navbar = input(true);
  /** Where the logo leads; it is a plain picture without it. */
  readonly logoLink = input('');

  protected readonly logoSrc = inject(LogoService).getCurrentLogoSrc();
  protected readonly marketLine = MARKET_LINE;
}
