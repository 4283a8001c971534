/*
 * Shows the fixed privacy text on the general legal page, which does all the drawing.
 */
import { Component } from '@angular/core';
import { LegalPageComponent } from './legal-page.component';
import { PRIVACY } from './privacy-content';

@Component({
  selector: 'home-privacy',
  imports: [LegalPageComponent],
  template: '<legal-page [text]="text" />',
})
export class HomePrivacyComponent {
  protected readonly text = PRIVACY;
}
