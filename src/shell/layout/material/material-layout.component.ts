import { Component } from '@angular/core';
import { FramedLayout } from '../framed-layout';
import { HORIZONTAL_PARTS } from '../parts/frame-parts';

/** Header and page as cards on a band of the theme's colour. */
@Component({
  selector: 'material-layout',
  imports: [HORIZONTAL_PARTS],
  templateUrl: './material-layout.component.html',
})
export class MaterialLayoutComponent extends FramedLayout {}
