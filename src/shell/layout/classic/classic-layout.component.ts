import { Component } from '@angular/core';
import { FramedLayout } from '../framed-layout';
import { VERTICAL_PARTS } from '../parts/frame-parts';

/** A wide dark menu beside the page. */
@Component({
  selector: 'classic-layout',
  imports: [VERTICAL_PARTS],
  templateUrl: './classic-layout.component.html',
})
export class ClassicLayoutComponent extends FramedLayout {}
