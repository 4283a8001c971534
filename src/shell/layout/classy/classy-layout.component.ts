import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { EarnButtonComponent } from '../../widgets/earn/earn-button.component';
import { FramedLayout } from '../framed-layout';
import { VERTICAL_PARTS } from '../parts/frame-parts';

/** A wide dark menu that begins with who is signed in. */
@Component({
  selector: 'classy-layout',
  imports: [EarnButtonComponent, MatIcon, VERTICAL_PARTS],
  templateUrl: './classy-layout.component.html',
})
export class ClassyLayoutComponent extends FramedLayout {}
