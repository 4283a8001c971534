/*
 * Holds the texts and figures of the affiliate page and announces the page's metadata when the
 * component is created. The lists are fixed data for the external template; only the tiers take
 * part of their content from `CLAIMS`. Nothing here loads data or changes after construction.
 */
import { Component } from '@angular/core';
import { CLAIMS } from '../../claims';
import type { SiteCard } from '../../page/site-cards.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';

/** The affiliate programme and its figures. */
@Component({
  selector: 'landing-affiliates',
  imports: [SITE_PARTS],
  templateUrl: './landing-affiliates.component.html',
})
export class LandingAffiliatesComponent {
  /**
   * Plain strings, not worked out from `CLAIMS`. The highest rate stands here and in the page
   * title, and the range 20–40% again in the third step and in both descriptions, so a new rate
   * has to be carried to each of these places.
   */
  protected readonly figures = [
    { value: '40%', label: 'Max Commission' },
    { value: '3', label: 'Reward Tiers' },
    { value: '∞', label: 'Recurring Monthly' },
  ];
  /**
   * The numbers are written by hand and don't follow from the position, so a step put in between
   * means renumbering the later ones.
   */
  protected readonly steps: SiteCard[] = [
    {
      step: 1,
      title: 'Sign Up & Get Your Link',
      text: 'Create a free affiliate account and get a unique referral link and a QR code that you can share anywhere.',
    },
    { step: 2, title: 'Refer Traders', text: 'Share the link with your audience, wherever it follows you.' },
    {
      step: 3,
      title: 'Earn Every Month',
      text: 'Receive 20–40% of every renewal, in every billing cycle. No caps, no expiry.',
    },
  ];
  /**
   * Each tier begins with the shared entry of `CLAIMS.commissions` and adds what only this page
   * needs. The spread comes first, so a key written here wins over one of the same name in the
   * entry. The index ties text and colours to the entry: the order there has to stay from the
   * lowest tier to the highest. The first two frames repeat the darker colour of their medal, the
   * third follows the theme.
   */
  protected readonly tiers = [
    {
      ...CLAIMS.commissions[0],
      text: 'Where every affiliate starts, from the first subscriber on.',
      medal: 'linear-gradient(135deg, #cd7f32, #e8a96a)',
      frame: '#cd7f32',
    },
    {
      ...CLAIMS.commissions[1],
      text: 'The rate applies to your whole referral base, not only to new subscribers.',
      medal: 'linear-gradient(135deg, #9ea3a8, #d0d5db)',
      frame: '#9ea3a8',
    },
    {
      ...CLAIMS.commissions[2],
      text: 'The highest tier, for those whose audience keeps growing.',
      medal: 'linear-gradient(135deg, #f59e0b, #fde68a)',
      frame: 'var(--mat-sys-primary-fixed)',
    },
  ];
  /**
   * Cards with an icon in place of the step number that the cards in `steps` carry.
   */
  protected readonly reasons: SiteCard[] = [
    {
      icon: 'feather:repeat',
      title: 'Fully Recurring',
      text: 'You earn every month in which a user you referred renews.',
    },
    {
      icon: 'feather:trending-up',
      title: 'Automatic Tier Upgrades',
      text: 'No application and no waiting: the next tier begins as soon as you reach it.',
    },
    {
      icon: 'feather:activity',
      title: 'Real-Time Dashboard',
      text: 'See clicks, conversions, active subscribers and earnings as they happen.',
    },
    {
      icon: 'feather:heart',
      title: 'Promote a Product People Love',
      text: 'Zentaro replaces a whole stack of do-it-yourself tools.',
    },
    {
      icon: 'feather:dollar-sign',
      title: 'Fast, Reliable Payouts',
      text: 'Paid out monthly by bank transfer, PayPal or crypto, without a minimum threshold.',
    },
  ];
  protected readonly audiences: SiteCard[] = [
    {
      icon: 'feather:video',
      title: 'YouTubers & Streamers',
      text: 'Crypto educators and reviewers with viewers who want to try what they see.',
    },
    {
      icon: 'feather:message-circle',
      title: 'Discord & Telegram Admins',
      text: 'Leaders of trading groups and signal channels.',
    },
    {
      icon: 'feather:pen-tool',
      title: 'Bloggers & Newsletter Writers',
      text: 'Writers who place their link in reviews and tutorials.',
    },
    {
      icon: 'feather:users',
      title: 'Traders & Investors',
      text: 'Traders who recommend good tools to their peers.',
    },
  ];

  constructor() {
    // Kept in one constant so that the page title and its `og:title` can't drift apart.
    const title = 'Affiliate Program — Earn Up to 40% Recurring Commissions | zentaro';
    describePage({
      path: '/affiliates',
      title,
      description:
        'Join the zentaro affiliate program and earn 20–40% recurring commissions on every subscriber you refer. 3-tier rewards: Bronze, Silver, Gold.',
      keywords:
        'crypto affiliate program, recurring commissions, affiliate marketing crypto, zentaro affiliate, passive income crypto, referral program',
      tags: {
        'og:title': title,
        'og:description':
          'Earn 20–40% recurring commissions by referring traders to zentaro. Bronze, Silver, and Gold tiers.',
      },
    });
  }
}
