import { isDevMode } from '@angular/core';

export const appVersion = '0.0.182';

/** Base of every REST call, without a slash at its end. */
export const apiUrl = '/api';

const production = !isDevMode();

const description =
  'Discover how @Zentaro can automate your cryptocurrency trading, making it possible to earn profits 24/7 ' +
  'with our advanced AI-driven high-frequency trading algorithms.';

/** Public site's address; empty while pages and pictures come from the address that the client itself has. */
const domain = '';

/**
 * The deployment's settings. As they stand they suit a client that is served together with its back
 * end; an empty key or id switches off the outside service that it belongs to. `api` may name any service that keeps
 * the protocol.
 */
export const environment = {
  production,
  version: appVersion,
  revision: '',
  provider: 'docker',
  api: {
    url: apiUrl,
    /** Address of the socket; empty for the address that the client itself has. */
    ws: '',
    reconnection: true,
  },
  logging: { url: '' },
  telegram: { botUsername: 'zentaro_ai_bot', stagingBotUsername: 'zentaro_ai_develop_bot' },
  domain,
  meta: {
    // Addresses on the site itself begin with a slash; who writes them puts its origin before.
    'og:image': '/assets/images/og-cover.jpg',
    'og:description': description,
    'og:image:alt': 'Zentaro',
    'og:site_name': 'Zentaro',
    'og:title': 'The Most Powerful High-Frequency Cryptocurrency Trading Robot',
    'og:type': 'website',
    'og:url': '/',
    description,
    keywords:
      'cryptocurrency, crypto trading robot, automated trading, AI trading, high-frequency trading, ' +
      'cryptocurrency investment, blockchain technology',
  } as Readonly<Record<string, string>>,
  /** Where the public pages of exchanges find pictures of coins; empty for the site itself. */
  coinIcons: '',
  navbarOffset: 24,
  displayCurrency: 'EUR',
  oauthAppId: { google: { android: '', ios: '' } },
  pushMessaging: {
    apiKey: '',
    authDomain: '',
    projectId: '',
    storageBucket: '',
    messagingSenderId: '',
    appId: '',
    measurementId: '',
    vapidKey: '',
  },
  /** Mail domain of the accounts that phones make for themselves. */
  anonymousMailDomain: 'anonymous.zentaro.local',
  /** Goes along when such an account gets an address of its own; the service asks for it. */
  emailChangeConfirmation: '975318642',
  /** Where people write in legal matters; their texts show it, and link it nowhere. */
  legalContact: 'legal@zentaro.example',
  /** Where researchers report vulnerabilities, and the hosts that they may test. */
  security: {
    contact: 'security@zentaro.example',
    webHost: 'zentaro.example',
    apiHost: 'api.zentaro.example',
  },
  /** Where the desktop app's installers and its update feed are, without a slash at its end. */
  releaseStore: '/assets/releases',
  /** How the public site introduces the brand. */
  brand: {
    twitterHandle: '@zentaro',
    twitter: 'https://twitter.example/zentaro',
    instagram: 'https://instagram.example/zentaro',
    linkedIn: 'https://linkedin.example/company/zentaro',
    facebook: 'https://facebook.example/zentaro',
    messengerChannel: 'https://t.me/s/zentaro',
    address: ['Zentaro', '1 Market Street', 'Example City'],
    notice: '© Zentaro. Trading involves risk: only invest what you can afford to lose.',
    /** To be replaced by what customers of the deployment really say, without `sample`: pages mark samples as such. */
    testimonials: [
      {
        sample: true,
        author: 'Marta L.',
        role: 'Swing trader',
        text: 'I used to keep my rules in a notebook. Now I put them together in the editor, test them over a year of candles and know what to expect before a bot trades a single coin.',
      },
      {
        sample: true,
        author: 'Daniel K.',
        role: 'Software engineer',
        text: 'Running my own server was a second job. Here I start a bot with simulated money, watch it for a few weeks and only then decide. It just keeps running.',
      },
      {
        sample: true,
        author: 'Sofia R.',
        role: 'Long-term holder',
        text: 'I wanted more bitcoin, not more screen time. Setting up the first bot took me one evening.',
      },
      {
        sample: true,
        author: 'Jonas W.',
        role: 'Part-time trader',
        text: 'Backtests have talked me out of three ideas I was sure about. That alone was worth it.',
      },
      {
        sample: true,
        author: 'Aisha M.',
        role: 'Data analyst',
        text: 'Every decision can be traced back to a rule. I like that I never have to guess why something was bought.',
      },
    ],
  },
  /** Web host of the staging deployment, which uses another messenger bot. */
  stagingHost: '',
  /**
   * Site id of the visitor analytics: nine digits. Their script has to stand at /assets/analytics/clicky.js. They are
   * told who visits, by e-mail address: the privacy policy and the page on custody promise that nobody is.
   */
  analyticsSiteId: '',
  /** Measurement id of the page-view analytics. */
  pageViewId: '',
  /** Address to which crash reports go. */
  crashReportDsn: '',
  fiat_display_currency: [
    { currency: 'AUD', country: 'Australia', iso: 'AU' },
    { currency: 'BRL', country: 'Brazil', iso: 'BR' },
    { currency: 'CAD', country: 'Canada', iso: 'CA' },
    { currency: 'CHF', country: 'Switzerland', iso: 'CH' },
    { currency: 'CLP', country: 'Chile', iso: 'CL' },
    { currency: 'CNY', country: 'China', iso: 'CN' },
    { currency: 'CZK', country: 'Czech Republic', iso: 'CZ' },
    { currency: 'DKK', country: 'Denmark', iso: 'DK' },
    { currency: 'EUR', country: 'Eurozone', iso: 'EU' },
    { currency: 'GBP', country: 'United Kingdom', iso: 'GB' },
    { currency: 'HKD', country: 'Hong Kong', iso: 'HK' },
    { currency: 'HUF', country: 'Hungary', iso: 'HU' },
    { currency: 'IDR', country: 'Indonesia', iso: 'ID' },
    { currency: 'ILS', country: 'Israel', iso: 'IL' },
    { currency: 'INR', country: 'India', iso: 'IN' },
    { currency: 'JPY', country: 'Japan', iso: 'JP' },
    { currency: 'KRW', country: 'South Korea', iso: 'KR' },
    { currency: 'MXN', country: 'Mexico', iso: 'MX' },
    { currency: 'MYR', country: 'Malaysia', iso: 'MY' },
    { currency: 'NOK', country: 'Norway', iso: 'NO' },
    { currency: 'NZD', country: 'New Zealand', iso: 'NZ' },
    { currency: 'PHP', country: 'Philippines', iso: 'PH' },
    { currency: 'PKR', country: 'Pakistan', iso: 'PK' },
    { currency: 'PLN', country: 'Poland', iso: 'PL' },
    { currency: 'RUB', country: 'Russia', iso: 'RU' },
    { currency: 'SEK', country: 'Sweden', iso: 'SE' },
    { currency: 'SGD', country: 'Singapore', iso: 'SG' },
    { currency: 'THB', country: 'Thailand', iso: 'TH' },
    { currency: 'TRY', country: 'Turkey', iso: 'TR' },
    { currency: 'TWD', country: 'Taiwan', iso: 'TW' },
    { currency: 'ZAR', country: 'South Africa', iso: 'ZA' },
    { currency: 'USD', country: 'United States', iso: 'US' },
  ],
  cryptocurrencies: ['BTC', 'ETH', 'XRP', 'LTC', 'BCH', 'USDT'],
};
