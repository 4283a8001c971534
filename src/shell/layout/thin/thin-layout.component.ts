import { Component } from '@angular/core';
import { FramedLayout } from '../framed-layout';
import { VERTICAL_PARTS } from '../parts/frame-parts';

/** Icons alone beside the page. */
@Component({
  selector: 'thin-layout',
  imports: [VERTICAL_PARTS],
  templateUrl: './thin-layout.component.html',
})
export class ThinLayoutComponent extends FramedLayout {}
