/*
 * Gives the child routes of this area an outlet to appear in.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

@Component({ selector: 'strategies', imports: [RouterOutlet], template: '<router-outlet />' })
export class StrategiesRootComponent {}
