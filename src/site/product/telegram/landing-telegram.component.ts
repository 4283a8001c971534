/*
 * Holds the texts of the Telegram page as typed records for its template, and describes the page
 * to search engines when the component is constructed. The records never change and need no
 * service, so everything is ready before the first rendering. Nothing here talks to Telegram
 * itself.
 */
import { Component } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import type { ComparisonSide } from '../../page/site-comparison.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, plainPreviews } from '../../seo/describe-page';

/** The copilot in the messenger. */
@Component({
  selector: 'landing-telegram',
  imports: [SITE_PARTS],
  templateUrl: './landing-telegram.component.html',
})
export class LandingTelegramComponent {
  /**
   * One side of a comparison; messenger is the other and has the same shape. Their points don't
   * pair up line by line: there are five here and six there.
   */
  protected readonly desktop: ComparisonSide = {
    icon: 'feather:monitor',
    label: 'The Old Way',
    title: 'Desktop Only',
    text: 'When your portfolio lives on one screen, you have to go back to it for every question.',
    points: [
      'Open the platform to check anything at all',
      'No quick way to the copilot while you are out',
      'Several clicks for one answer',
      'Events that can’t wait are easily missed',
      'Nothing in the messenger you use all day',
    ],
  };
  protected readonly messenger: ComparisonSide = {
    icon: 'feather:message-circle',
    label: 'The Smart Way',
    title: 'Telegram Bot',
    text: 'Write to your copilot as you would to a colleague, and get the answer in the same chat.',
    points: [
      'Chat with your copilot as naturally as texting',
      'Performance reports and market insights in an instant',
      'News, performance and market data at hand',
      'The same AI supervisor, another conversation',
      'On your phone, your tablet and your desktop',
      'Link it once, and it stays',
    ],
  };
  /**
   * These cards carry a step number where the other lists carry an icon. The numbers are written
   * by hand, so moving or inserting a card means renumbering the rest.
   */
  protected readonly steps: SiteCard[] = [
    {
      step: 1,
      title: 'Create an Account',
      text: 'Sign up for free and set up your bots and strategies as usual.',
    },
    {
      step: 2,
      title: 'Link Telegram',
      text: 'Open the Telegram entry of your account settings and connect your account in one click.',
    },
    {
      step: 3,
      title: 'Start Chatting',
      text: 'Open the bot in Telegram and type anything. The copilot answers.',
    },
  ];
  /**
   * What a user can ask for in the chat. The cards have an icon and no step, as their order
   * carries no meaning.
   */
  protected readonly capabilities: SiteCard[] = [
    {
      icon: 'feather:bar-chart-2',
      title: 'Trade Performance',
      text: 'Your top-performing trades and a summary of your profits, without a dashboard.',
    },
    {
      icon: 'feather:globe',
      title: 'Market Insights',
      text: 'Sentiment, the fear-and-greed index, global market cap and volume in one message.',
    },
    {
      icon: 'feather:file-text',
      title: 'News Briefings',
      text: 'Bullish, bearish and trending crypto news, curated by AI.',
    },
    {
      icon: 'feather:message-square',
      title: 'AI Conversations',
      text: 'Ask anything about your strategies, your bots or your risk.',
    },
    {
      icon: 'feather:users',
      title: 'Referral Program',
      text: 'How the programme works, and how sharing Zentaro earns recurring commissions.',
    },
  ];
  /**
   * These cards tell how the chat relates to the supervisor, while capabilities lists the subjects
   * it can answer on.
   */
  protected readonly supervisor: SiteCard[] = [
    {
      icon: 'feather:alert-triangle',
      title: 'Risk Alerts on the Go',
      text: 'The copilot watches drawdowns, exposure and underperformers without a break. Ask about them wherever you are.',
    },
    {
      icon: 'feather:repeat',
      title: 'Shared Session Memory',
      text: 'What you write in Telegram reaches the same supervisor session, so the context carries over between the app and the messenger.',
    },
    {
      icon: 'feather:share-2',
      title: 'Collective Intelligence',
      text: 'Knowledge is shared across the interactions of all users, those in the messenger included.',
    },
  ];

  /**
   * describePage injects its services, so it has to be called here, in an injection context, and
   * not from a later callback.
   */
  constructor() {
    // Used twice: with ' | zentaro' added it is the title of the document and of 'og:title', while
    // 'twitter:title' gets it bare.
    const name = 'Telegram Integration — Control Your Revedi Dozodiz from Telegram';
    const page = {
      path: '/telegram',
      title: `${name} | zentaro`,
      description:
        'Control your AI Revedi Dozodiz directly from Telegram. Get portfolio insights, market news, performance reports, and chat with your supervisor agent — all without leaving Telegram.',
    };
    // Because tags are given, describePage writes the title, canonical link and tags itself and
    // does not call seo.update. With no trail, questions or blocks, this page publishes no
    // structured data and so removes none when it is destroyed.
    describePage({
      ...page,
      keywords:
        'telegram crypto bot, telegram trading bot, revedi dozodiz telegram, AI trading telegram, portfolio management telegram, zentaro telegram integration',
      tags: plainPreviews(page, 'summary_large_image', name),
    });
  }
}
