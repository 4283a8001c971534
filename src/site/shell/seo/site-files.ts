import { environment } from '../../../core/environment';
import { FEATURE_CARDS } from '../product/features/feature-details';
import { longSummary, shortSummary } from './site-summary';

/**
 * First segments of all public pages. The route table can't be asked here: the site's server would take in the
 * whole application.
 */
export const PUBLIC_PAGES = [
  ...['home', 'features', 'revedi-dozodiz', 'ai-optimization', 'cloud', 'telegram', 'affiliates'],
  ...['agent-extensions', 'home-alternative', 'app', 'crypto-trading-bot-app', 'app-store', 'play-store'],
  ...['desktop', 'mobile'],
];
const NOT_FOR_CRAWLERS = [
  ...['dashboard', 'sign-in', 'sign-up', 'sign-out', 'confirm-password', 'forgot-password', 'reset-password'],
  ...['unlock-session', 'onboarding', 'account-confirm', 'confirmation-required', 'google-oauth-callback'],
  ...['settings', 'agents', 'crypto', 'exchanges', 'strategies', 'traders'],
];
const AI_CRAWLERS = [
  'GPTBot',
  'ChatGPT-User',
  'Google-Extended',
  'PerplexityBot',
  'Amazonbot',
  'ClaudeBot',
  'cohere-ai',
];
/** The phone's start screen, and pages that repeat or gather others. */
const NOT_IN_SITEMAP = new Set(['mobile', 'home-alternative', 'crypto-trading-bot-app']);

/** What the site serves at its root for crawlers, AI engines and browsers that install it, by file name. */
export function siteFiles(origin: string): Record<string, () => string> {
  const site = { origin, has: (path: string) => PUBLIC_PAGES.includes(path.split('/')[1]) };
  return {
    'robots.txt': () => robots(origin),
    'sitemap.xml': () => sitemap(origin),
    'llms.txt': () => shortSummary(site),
    'llms-full.txt': () => longSummary(site),
    'manifest.json': () =>
      JSON.stringify({
        gcm_sender_id: environment.pushMessaging.messagingSenderId,
        background_color: '#fff4d4',
        icons: [],
      }),
  };
}

function robots(origin: string): string {
  return [
    'User-agent: *',
    'Allow: /',
    'Allow: /crypto-trading-bot-app', // which "/crypto" would bar too
    ...NOT_FOR_CRAWLERS.map((path) => `Disallow: /${path}`),
    '',
    `Sitemap: ${origin}/sitemap.xml`,
    '',
    '# AI and language-model crawlers',
    ...AI_CRAWLERS.flatMap((name) => [`User-agent: ${name}`, 'Allow: /', '']),
  ].join('\n');
}

function sitemap(origin: string): string {
  const paths = [
    ...PUBLIC_PAGES.filter((page) => !NOT_IN_SITEMAP.has(page)),
    ...FEATURE_CARDS.map(({ slug }) => `features/${slug}`),
  ];
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<urlset xmlns="http://www.sitemaps.org/schemas/sitemap/0.9">',
    ...paths.map((path) => `  <url><loc>${origin}/${path}</loc></url>`),
    '</urlset>\n',
  ].join('\n');
}
