import { Component } from '@angular/core';
import { FramedLayout } from '../framed-layout';
import { VERTICAL_PARTS } from '../parts/frame-parts';

/** A wide dark menu between a fixed logo and who is signed in. */
@Component({
  selector: 'futuristic-layout',
  imports: [VERTICAL_PARTS],
  templateUrl: './futuristic-layout.component.html',
})
export class FuturisticLayoutComponent extends FramedLayout {}
