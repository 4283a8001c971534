/*
 * Shows a fixed alert that no traders use the strategy yet, with a link to the traders' page.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { AlertComponent } from '../../kit/alert/alert.component';

@Component({
  selector: 'no-traders',
  imports: [AlertComponent, RouterLink],
  template: `<kit-alert type="error" appearance="outlined">
    No <a class="font-medium underline" routerLink="/traders">traders</a> using this strategy yet.
  </kit-alert>`,
})
export class NoTradersComponent {}
