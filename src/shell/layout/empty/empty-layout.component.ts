/*
 * Draws the page with no menu or header around it, only a loading bar above the place for routes.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LoadingBarComponent } from '../../../kit/loading-bar/loading-bar.component';

@Component({
  selector: 'empty-layout',
  imports: [LoadingBarComponent, RouterOutlet],
  host: { class: 'flex w-full flex-auto flex-col' },
  template: `
    <kit-loading-bar />
    <router-outlet />
  `,
})
export class EmptyLayoutComponent {}
