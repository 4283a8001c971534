/*
 * Gives the child routes of this area their outlet.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

@Component({ selector: 'traders', imports: [RouterOutlet], template: '<router-outlet />' })
export class TradersRootComponent {}
