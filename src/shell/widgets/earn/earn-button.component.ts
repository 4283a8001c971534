import { Component } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { TipDirective } from '../../../kit/tip/tip.directive';

/** The way to the affiliate area, where the header has room for it. */
@Component({
  selector: 'earn-button',
  imports: [MatIcon, MatIconButton, RouterLink, TipDirective],
  host: { class: 'max-sm:hidden' },
  template: `
    <a matIconButton tip="Earn" routerLink="/affiliate/dashboard">
      <mat-icon svgIcon="heroicons_outline:gift" />
    </a>
  `,
})
export class EarnButtonComponent {}
