/*
 * Supplies the iPhone wording to the shared store page and describes the page for search engines
 * and link previews. All layout lies in the shared component, so this class consists of one object
 * of texts and one call on construction. The Android page is built the same way, and each of the
 * two links to the other.
 */
import { Component } from '@angular/core';
import { describePage } from '../../seo/describe-page';
import { StorePageComponent, type StoreTexts } from './store-page.component';

/** The app for iPhones. */
@Component({
  selector: 'landing-app-store',
  imports: [StorePageComponent],
  template: '<store-page [texts]="texts" />',
})
export class LandingAppStoreComponent {
  /**
   * The type makes every part mandatory, so a text that is left out fails to compile instead of
   * leaving a gap on the page. The object never changes after construction, and the template
   * passes it on as a single input. The link at its end must remain the address of the Android
   * page.
   */
  protected readonly texts: StoreTexts = {
    eyebrow: 'Now Available on iPhone',
    heading: 'zentaro on iOS',
    lead: 'Your AI trading copilot, now in your pocket. Manage your bots, track your portfolio and get alerts in an instant.',
    badge: { mark: 'apple', above: 'Download on the', name: 'App Store' },
    screenshot: 'zentaro iOS app screenshot',
    why: {
      eyebrow: 'Why Use the iOS App',
      heading: ['Everything You Need,', 'Right on Your iPhone'],
      benefits: [
        {
          icon: 'feather:bell',
          title: 'Live Push Alerts',
          text: 'Get notified when your bots open or close trades, hit a stop-loss or detect a signal.',
        },
        {
          icon: 'feather:bar-chart-2',
          title: 'Portfolio Tracking',
          text: 'Profit and loss, balance and open positions across all linked exchanges, in real time.',
        },
        {
          icon: 'feather:zap',
          title: 'One-Tap Bot Control',
          text: 'Start, stop or pause a bot. Adjust its parameters, or force-close a position.',
        },
        {
          icon: 'feather:lock',
          title: 'Biometric Security',
          text: 'Unlock with your face or your fingerprint. Keys and data stay secure on your device.',
        },
        {
          icon: 'feather:message-circle',
          title: 'AI Chat on the Go',
          text: 'Talk to the strategist and the researcher in plain English.',
        },
      ],
    },
    cards: [
      {
        icon: 'feather:cloud',
        title: 'Cloud Sync',
        text: 'Strategies, bots and settings stay in step across phone, tablet and desktop.',
      },
      {
        icon: 'feather:bar-chart-2',
        title: 'Live Market Data',
        text: 'Real-time prices and candle charts, drawn natively.',
      },
      {
        icon: 'feather:clock',
        title: '24/7 Monitoring',
        text: 'Your bots run in the cloud, and the app keeps you informed.',
      },
    ],
    closing: {
      heading: 'Ready to Trade from Your iPhone?',
      lead: 'Get the app from the App Store and control your AI trading bots from anywhere.',
    },
    other: { title: 'Get Android App →', link: '/play-store' },
  };

  /**
   * Runs once for each time the page is opened. The path repeats the address that the store badges
   * and the Android page link to, so these have to change together. The preview title is given
   * separately, since it leaves out the "| zentaro" at the end of the page title.
   */
  constructor() {
    describePage({
      path: '/app-store',
      title: 'Download zentaro on iOS — App Store | zentaro',
      description:
        'Download the zentaro app on your iPhone. Manage your AI-powered crypto trading bots, receive live alerts, track your portfolio, and execute one-tap trades — all from your pocket.',
      keywords:
        'zentaro iOS app, crypto trading app iPhone, algorithmic trading mobile, crypto bot app store, live trading alerts iOS',
      tags: {
        'og:title': 'Download zentaro on iOS — App Store',
        'og:description':
          'Manage your AI-powered crypto trading bots from anywhere with the zentaro iOS app. Live alerts, portfolio tracking, and one-tap trades.',
      },
    });
  }
}
