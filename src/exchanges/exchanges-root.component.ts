/*
 * Gives the exchange routes an outlet to render in.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

@Component({ selector: 'exchanges', imports: [RouterOutlet], template: '<router-outlet />' })
export class ExchangesRootComponent {}
