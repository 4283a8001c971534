import { Component } from '@angular/core';
import { FramedLayout } from '../framed-layout';
import { HORIZONTAL_PARTS } from '../parts/frame-parts';

/** Logo and menu in one band above a page of full width. */
@Component({
  selector: 'modern-layout',
  imports: [HORIZONTAL_PARTS],
  templateUrl: './modern-layout.component.html',
})
export class ModernLayoutComponent extends FramedLayout {}
