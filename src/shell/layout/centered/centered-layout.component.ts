import { Component } from '@angular/core';
import { FramedLayout } from '../framed-layout';
import { HORIZONTAL_PARTS } from '../parts/frame-parts';

/** Header and page as one card in the middle of the window. */
@Component({
  selector: 'centered-layout',
  imports: [HORIZONTAL_PARTS],
  templateUrl: './centered-layout.component.html',
})
export class CenteredLayoutComponent extends FramedLayout {}
