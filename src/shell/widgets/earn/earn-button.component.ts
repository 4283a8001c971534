import { Component } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';

/** The way to the affiliate area, where the header has room for it. */
@Component({
  selector: 'earn-button',
  imports: [MatIcon, MatIconButton, MatTooltip, RouterLink],
  host: { class: 'max-sm:hidden' },
  template: `
    <a matIconButton aria-label="Earn" matTooltip="Earn" routerLink="/affiliate/dashboard">
      <mat-icon svgIcon="heroicons_outline:gift" />
    </a>
  `,
})
export class EarnButtonComponent {}
