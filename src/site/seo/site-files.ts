/*
 * Maps file names to functions that produce the text of robots.txt, both sitemaps, the two
 * summaries and the manifest. No text is built until its function is called, and each call builds
 * it anew. The sitemaps get their paths from siteAddresses, put the origin before them and share
 * one XML frame. The origin must not end with a slash, as the paths begin with one.
 */
import { environment } from '../../core/environment';
import { siteAddresses, type DataFiles } from './addresses';
import { longSummary, shortSummary } from './site-summary';

/**
 * Robots rules match by prefix, so each name also bars longer paths that begin with it. A public
 * page of that kind needs an Allow line of its own in robots.
 */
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
/** What the site serves at its root for crawlers, AI engines and browsers that install it, by file name. */
export function siteFiles(origin: string, data: DataFiles): Record<string, () => string> {
  return {
    'robots.txt': () => robots(origin),
    'sitemap.xml': () => sitemap(origin, siteAddresses(data)),
    'assets/data/blog-sitemap.xml': () => blogSitemap(origin, siteAddresses(data)),
    'llms.txt': () => shortSummary(origin),
    'llms-full.txt': () => longSummary(origin),
    'manifest.json': () =>
      JSON.stringify({
        gcm_sender_id: environment.pushMessaging.messagingSenderId,
        background_color: '#fff4d4',
        icons: [],
      }),
  };
}

/**
 * Blank lines separate the groups. The empty string after the last crawler makes the file end with
 * a line break.
 */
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

function sitemap(origin: string, addresses: string[]): string {
  return urlSet(addresses.map((path) => `<loc>${origin}${path}</loc>`));
}

/** The blog by itself, for readers that follow it more closely than the rest. */
function blogSitemap(origin: string, addresses: string[]): string {
  // Takes '/blog' and '/blog/x' but not '/blogger'. The blog's front page gets 0.9 and its other
  // addresses 0.7.
  return urlSet(
    addresses
      .filter((path) => /^\/blog(\/|$)/.test(path))
      .map(
        (path) =>
          `<loc>${origin}${path}</loc><changefreq>weekly</changefreq><priority>${path === '/blog' ? 0.9 : 0.7}</priority>`,
      ),
  );
}

/**
 * Entries are inserted as finished XML, without escaping. An empty list still gives a complete
 * frame.
 */
function urlSet(entries: string[]): string {
  return [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<urlset xmlns="http://www.sitemaps.org/schemas/sitemap/0.9">',
    ...entries.map((entry) => `  <url>${entry}</url>`),
    '</urlset>\n',
  ].join('\n');
}
