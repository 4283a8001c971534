import { Component, ViewEncapsulation } from '@angular/core';

/** Holds the styles of tours while one is shown: they stand outside every component. */
@Component({
  selector: 'kit-tour-styles',
  template: '',
  styleUrls: ['../../../node_modules/driver.js/dist/driver.css', './tour.css'],
  encapsulation: ViewEncapsulation.None,
})
export class TourStylesComponent {}
