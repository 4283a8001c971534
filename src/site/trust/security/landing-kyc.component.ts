/*
 * Shows the page at /kyc from prepared constants and describes it to the site's SEO helper when
 * the component is created. The fields do no work of their own: they expose imported texts to the
 * external template, which can reach class members but not module imports.
 */
import { Component } from '@angular/core';
import { KEY_EXCEPTION } from '../../claims';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, plainPreviews } from '../../seo/describe-page';
import { APPROACH, RED_FLAGS, TRUST_CARDS } from './kyc-content';

/** Why nobody has to identify themselves here, and how to tell a sound trading bot from a scam. */
@Component({
  selector: 'landing-kyc',
  imports: [SITE_PARTS],
  templateUrl: './landing-kyc.component.html',
})
export class LandingKycComponent {
  protected readonly trustPoints = TRUST_CARDS;
  protected readonly redFlags = RED_FLAGS;
  protected readonly approach = APPROACH;
  /**
   * The security page weaves this same constant into its key policy and its questions, so a new
   * wording in claims changes both pages.
   */
  protected readonly exception = KEY_EXCEPTION;
  protected readonly more = [
    {
      link: '/security',
      icon: 'feather:shield',
      title: 'Security',
      text: 'End-to-end encryption, AES-256 key storage, SOC-2 practices and more: see how we protect your data.',
    },
    {
      link: '/privacy',
      icon: 'feather:eye-off',
      title: 'Privacy Policy',
      text: 'We collect as little as we can, and never share it. Read our full privacy commitment.',
    },
  ] as const;

  constructor() {
    // Kept in a variable because it is used twice: spread into the description of the page, and
    // passed to plainPreviews for the preview tags. That way the two cannot drift apart.
    const page = {
      path: '/kyc',
      title: 'No KYC Required — Non-Custodial & Secure | zentaro',
      description:
        'zentaro is a non-custodial trading automation platform. We never hold your funds, require no KYC and collect minimal data. Your money stays on your exchange.',
    };
    describePage({
      ...page,
      keywords:
        'no KYC, non-custodial, crypto trading bot, no deposit required, secure trading automation, privacy, digital freedom, encrypted API, zentaro',
      tags: plainPreviews(page),
    });
  }
}
