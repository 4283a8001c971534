/*
 * Shows the terms on the general legal page, built for the origin of the site.
 */
import { Component, inject } from '@angular/core';
import { SITE_ORIGIN } from '../../../core/site-origin';
import { LegalPageComponent } from './legal-page.component';
import { terms } from './terms-content';

@Component({
  selector: 'home-terms',
  imports: [LegalPageComponent],
  template: '<legal-page [text]="text" />',
})
export class HomeTermsComponent {
  /**
   * Built once for each instance; inject is allowed here because field initialisers run in the
   * injection context.
   */
  protected readonly text = terms(inject(SITE_ORIGIN));
}
