/*
 * Presents the bounty program, combining fixed wording from the content module with a contact and
 * host names read from the environment configuration. The constructor then describes the page for
 * search engines and previews.
 */
import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { environment } from '../../../core/environment';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import * as texts from './bounty-content';

/** What researchers may test, how they report, and what they get for it. */
@Component({
  selector: 'landing-security-bounty',
  imports: [MatButton, SITE_PARTS],
  templateUrl: './landing-security-bounty.component.html',
})
export class LandingSecurityBountyComponent {
  protected readonly contact = environment.security.contact;
  protected readonly texts = texts;
  /**
   * Taken from the environment, so a build with other settings lists other hosts without a change
   * to the texts.
   */
  protected readonly hosts = [environment.security.webHost, environment.security.apiHost];
  /**
   * Has to stay below hosts, because field initialisers run from top to bottom and spreading an
   * undefined value into an array throws. The result has four entries: web host, API host, then
   * the iOS and Android applications.
   */
  protected readonly properties = [...this.hosts, ...texts.APPLICATIONS];

  constructor() {
    describePage({
      path: '/security-bounty-program',
      title: 'Security Bounty Program — Report Vulnerabilities & Earn Rewards | zentaro',
      description:
        'Found a vulnerability in zentaro? Report it through our security bounty program, and earn a reward.',
      keywords:
        'security bounty, bug bounty, vulnerability disclosure, responsible disclosure, crypto security, zentaro security',
      tags: {
        'og:title': 'Security Bounty Program | zentaro',
        'og:description':
          'Help us protect crypto traders through responsible disclosure. Report vulnerabilities, and earn rewards.',
      },
    });
  }
}
