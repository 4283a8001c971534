/*
 * Supplies the Android wording to the shared store page and describes the page for search engines
 * and link previews. The class has no behaviour beyond that: the texts flow through one input into
 * the shared component, which does the drawing. Changes of layout therefore belong there and reach
 * the iPhone page too, while changes of wording here stay with Android.
 */
import { Component } from '@angular/core';
import { describePage } from '../../seo/describe-page';
import { StorePageComponent, type StoreTexts } from './store-page.component';

/** The app for Android. */
@Component({
  selector: 'landing-play-store',
  imports: [StorePageComponent],
  template: '<store-page [texts]="texts" />',
})
export class LandingPlayStoreComponent {
  /**
   * Follows the same shape as the iPhone texts, but the wording is separate, so a claim that holds
   * for both apps has to be edited in both places. The heading of the reasons is a pair, "Full
   * Power," and "Native Android Experience", and the type rejects one with fewer or more pieces.
   */
  protected readonly texts: StoreTexts = {
    eyebrow: 'Now Available on Android',
    heading: 'zentaro on Android',
    lead: 'Your AI trading copilot, now on Android. Manage your bots, track your portfolio and get alerts in an instant.',
    badge: { mark: 'google-play', above: 'GET IT ON', name: 'Google Play' },
    screenshot: 'zentaro Android app screenshot',
    why: {
      eyebrow: 'Why Use the Android App',
      heading: ['Full Power,', 'Native Android Experience'],
      benefits: [
        {
          icon: 'feather:bell',
          title: 'Real-Time Push Notifications',
          text: 'Native alerts when your bots trade, when signals trigger or when the market changes.',
        },
        {
          icon: 'feather:bar-chart-2',
          title: 'Portfolio Overview',
          text: 'Profit and loss, open positions and balances of all connected exchanges on one dashboard.',
        },
        {
          icon: 'feather:zap',
          title: 'One-Tap Bot Control',
          text: 'Start, stop or reconfigure a bot with a single tap.',
        },
        {
          icon: 'feather:lock',
          title: 'Fingerprint & PIN Security',
          text: 'Unlock with your fingerprint or a PIN. Keys and account data are encrypted.',
        },
        {
          icon: 'feather:message-circle',
          title: 'AI Chat Anywhere',
          text: 'Talk to the strategist and the researcher in plain English, and ask for backtest reports and market insights.',
        },
      ],
    },
    cards: [
      {
        icon: 'feather:cloud',
        title: 'Seamless Cloud Sync',
        text: 'Strategies, bots and settings stay in step across phone, tablet and web dashboard.',
      },
      {
        icon: 'feather:bar-chart-2',
        title: 'Live Market Data',
        text: 'Real-time prices, drawn natively.',
      },
      {
        icon: 'feather:clock',
        title: '24/7 Automated Trading',
        text: 'Your bots run in the cloud, and the app keeps you informed.',
      },
    ],
    closing: {
      heading: 'Ready to Trade from Your Android?',
      lead: 'Get the app from Google Play and control your AI trading bots from anywhere.',
    },
    other: { title: 'Get iOS App →', link: '/app-store' },
  };

  /**
   * The path has to match the address that the store badges and the iPhone page link to,
   * /play-store. Title and description are given twice, in full for the page and shorter for
   * previews: the preview title drops the "| zentaro" at the end.
   */
  constructor() {
    describePage({
      path: '/play-store',
      title: 'Download zentaro on Android — Google Play | zentaro',
      description:
        'Download the zentaro app on your Android device. Manage your AI-powered crypto trading bots, receive live alerts, track your portfolio, and execute one-tap trades — all from your pocket.',
      keywords:
        'zentaro Android app, crypto trading app Android, algorithmic trading mobile, crypto bot google play, live trading alerts Android',
      tags: {
        'og:title': 'Download zentaro on Android — Google Play',
        'og:description':
          'Manage your AI-powered crypto trading bots from anywhere with the zentaro Android app. Live alerts, portfolio tracking, and one-tap trades.',
      },
    });
  }
}
