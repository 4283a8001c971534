/*
 * Lays out the security page in an inline template and describes it to the SEO helper when the
 * component is created. Cards, panels and questions come from the content module through one
 * field, and the questions take two paths: into the visible list at the end of the page, and into
 * the page description. The link to the bounty program is written in brackets and parentheses
 * inside a plain attribute, and site-text receives it as a string.
 */
import { Component } from '@angular/core';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import * as texts from './security-content';

/** How data and API keys are protected. */
@Component({
  selector: 'landing-security',
  imports: [SITE_PARTS],
  template: `
    <site-page glossaryLinks>
      <site-section
        hero
        eyebrow="Security First"
        heading="Your Assets. Your Keys."
        second="Our Protection."
        lead="Security at every layer: AES-256 encryption at rest, SHA-256 integrity checks, and API keys with the minimum of privileges. Your funds stay safe, because we never ask for withdrawal access."
      />
      <site-section eyebrow="Data Protection" heading="Enterprise-Grade Encryption">
        <site-cards [cards]="texts.ENCRYPTION" />
      </site-section>
      <site-section eyebrow="API Key Policy" heading="Minimal Privilege. Zero Withdrawal Access.">
        <site-panels [panels]="texts.KEY_POLICY" />
      </site-section>
      <site-section eyebrow="Infrastructure" heading="Built on Trusted Cloud Infrastructure">
        <site-cards columns="2-3" [cards]="texts.INFRASTRUCTURE" />
      </site-section>
      <site-section
        class="border-t"
        heading="Trade with Confidence."
        lead="Security is the foundation of everything else we build. Start trading with a platform that puts safety first."
        [actions]="[
          { title: 'Start for Free →', link: '/sign-up' },
          { title: 'Explore Cloud', link: '/cloud' },
        ]"
      >
        <p class="mx-auto mt-12 max-w-2xl text-center text-secondary">
          <site-text
            text="Are you a security researcher? Report vulnerabilities through our [Security Bounty Program](/security-bounty-program), and earn rewards for actionable findings."
          />
        </p>
      </site-section>
      <site-section class="border-t" heading="Frequently Asked Questions">
        <site-questions [items]="texts.SECURITY_QUESTIONS" />
      </site-section>
    </site-page>
  `,
})
export class LandingSecurityComponent {
  /**
   * Makes the imported namespace reachable from the template. An export that is renamed in the
   * content module has to be renamed in the template, too.
   */
  protected readonly texts = texts;

  constructor() {
    // Used for both the page title and og:title, so one edit covers the browser and the link
    // previews.
    const title = 'Security — How We Protect Your Data & API Keys | zentaro';
    // Passing the same SECURITY_QUESTIONS array that the template lists keeps the described
    // questions equal to the visible ones; a separate copy could fall out of step. The encryption
    // claims in these descriptions are written out by hand, however, so a change to ENCRYPTION has
    // to be repeated here.
    describePage({
      path: '/security',
      title,
      description:
        'zentaro secures your data with AES-256 encryption at rest, SHA-256 hashing and least-privilege API key policies, and requires no withdrawal permissions.',
      keywords:
        'crypto bot security, API key security, encryption at rest, AES-256, SHA-256, least privilege, no withdrawal permission, secure trading platform',
      tags: {
        'og:title': title,
        'og:description':
          'AES-256 encryption at rest, SHA-256 integrity checks and least-privilege API keys without withdrawal access. Your security is our priority.',
      },
      trail: ['Security'],
      questions: texts.SECURITY_QUESTIONS,
    });
  }
}
