import { Component, ViewEncapsulation } from '@angular/core';

/** Holds the styles of tours while one is shown: they stand outside every component. */
@Component({
  selector: 'kit-tour-styles',
  template: '',
  styleUrls: ['./tour-layers.css', './tour.css'],
  encapsulation: ViewEncapsulation.None,
})
export class TourStylesComponent {}
