import { environment } from '../../core/environment';
import { CLAIMS, KEY_EXCEPTION } from '../claims';
import { columns, exchanges, indicators, type FooterLink } from '../page/footer-links';
import { QUESTIONS } from '../product/features/feature-questions';
import { FEATURE_CARDS, FEATURE_DETAILS } from '../product/features/feature-details';

/** What AI engines are told of the site, as Markdown. */
interface Site {
  origin: string;
  has(path: string): boolean;
}

interface Entry {
  title: string;
  link: string;
  text?: string;
}

const SUMMARY =
  '> Zentaro is an AI-powered platform for automated cryptocurrency trading: build strategies without code, test them on historical data in the cloud, and run them around the clock on your own exchange accounts.';

const KEY_PAGES: Entry[] = [
  { title: 'Home', link: '/home', text: 'what the platform is, with recent trades and backtests' },
  { title: 'Features', link: '/features', text: 'every feature, with answers to common questions' },
  {
    title: 'Copilot',
    link: '/revedi-dozodiz',
    text: 'the AI supervisor of a portfolio, and the agents beside it',
  },
  { title: 'AI Optimization', link: '/ai-optimization', text: 'how strategies are found and improved' },
  { title: 'Cloud', link: '/cloud', text: 'managed backtests, searches and bots' },
  { title: 'App', link: '/app', text: 'the trading bot app' },
  { title: 'Desktop', link: '/desktop', text: 'installers for macOS and Linux' },
  { title: 'Telegram', link: '/telegram', text: 'the copilot in the messenger' },
  { title: 'Affiliates', link: '/affiliates', text: 'the affiliate programme and its tiers' },
  { title: 'Security', link: '/security' },
  { title: 'About', link: '/about' },
  { title: 'Blog', link: '/blog' },
];

const COMPARISONS: Entry[] = [
  { title: 'All comparisons', link: '/compare' },
  ...['Pionex', 'Bitsgap', 'Shrimpy', 'Quadency', 'HaasOnline', 'TradeSanta', 'Coinrule'].map((name) => ({
    title: `Zentaro and ${name}`,
    link: `/compare/${name.toLowerCase()}`,
  })),
];

const COUNTRIES: Entry[] = [
  {
    title: 'Country guides',
    link: '/countries',
    text: 'trading bots, exchanges and taxes, country by country',
  },
];
const GLOSSARY: Entry[] = [
  { title: 'Crypto glossary', link: '/glossary', text: 'trading and blockchain terms in plain language' },
];
const INDICATOR_COMPARISONS: Entry[] = [
  {
    title: 'Indicators and their comparisons',
    link: '/indicators',
    text: 'what each one measures, and how they differ',
  },
];

export function shortSummary(site: Site): string {
  return join(
    '# Zentaro',
    SUMMARY,
    `The long form of this summary: ${site.origin}/llms-full.txt`,
    'People connect an exchange account by API key, put a strategy together from indicators and rules or let AI write it, backtest and optimise it on cloud machines, and let a bot trade it with simulated or real money.',
    `## Core capabilities\n\n${FEATURE_CARDS.map(({ name, summary }) => `- **${name}**: ${summary}`).join('\n')}`,
    list(site, 'Key pages', KEY_PAGES),
    list(site, 'Comparisons', COMPARISONS),
    list(site, 'Performance metrics', footerLinks('Performance')),
    list(site, 'Market insights', footerLinks('Insights')),
    list(site, 'Glossary', GLOSSARY),
    list(site, 'Country guides', COUNTRIES),
    list(site, 'Indicator comparisons', INDICATOR_COMPARISONS),
    contact(site),
  );
}

export function longSummary(site: Site): string {
  const features = Object.entries(FEATURE_DETAILS).map(([slug, feature]) =>
    join(
      `### ${feature.name}`,
      feature.description,
      feature.howItWorks,
      feature.benefits,
      feature.keyPoints.map((point) => `- ${point}`).join('\n'),
      `More: ${site.origin}/features/${slug}`,
    ).trimEnd(),
  );
  return join(
    '# Zentaro — Full Documentation for AI Models',
    SUMMARY,
    'This text describes the platform for language models and answer engines. It may be quoted.',
    '## The platform',
    'Zentaro runs in the browser, as a desktop application and as an installable web app on phones. Strategies are made of technical indicators and rules. A trader is a bot that runs one strategy on one exchange account. Backtests and optimisations run in the cloud, and so do the traders, so that no computer of the user has to stay on.',
    '## Core features',
    ...features,
    '## Technical indicators',
    `More than ${CLAIMS.indicators} indicators can be used in strategies, among them ${names(indicators)}.`,
    list(site, '', footerLinks('Indicators')),
    '## Supported exchanges',
    `${names(exchanges)}. An account is connected by an API key that may read and trade, but never withdraw. ${KEY_EXCEPTION}`,
    list(site, '', footerLinks('Exchanges')),
    '## How to get started',
    '1. Create a free account.\n2. Connect an exchange, or begin with simulated money.\n3. Choose a template, build a strategy, or let the AI write one.\n4. Backtest it, and optimise its parameters.\n5. Start a trader, and let the copilot watch over it.',
    list(site, 'Performance metrics', footerLinks('Performance')),
    list(site, 'Market insights', footerLinks('Insights')),
    list(site, 'Glossary', GLOSSARY),
    list(site, 'Country guides', COUNTRIES),
    list(site, 'Indicator comparisons', INDICATOR_COMPARISONS),
    list(site, 'Comparisons with other products', [...COMPARISONS, ...footerLinks('Compare')]),
    '## Security',
    `Funds stay on the user’s own exchange accounts. API keys are stored encrypted and need no right to withdraw. ${KEY_EXCEPTION}`,
    list(site, 'Blog', footerLinks('Blog')),
    '## Frequently asked questions',
    ...QUESTIONS.map(({ question, answer }) => `### ${question}\n\n${answer}`),
    contact(site),
  );
}

function footerLinks(heading: string): FooterLink[] {
  return columns.flat().find((section) => section.heading === heading)?.links ?? [];
}

function names(records: { name: string }[]): string {
  return records.map(({ name }) => name).join(', ');
}

/** A section with the pages that exist; nothing when there are none. */
function list(site: Site, heading: string, entries: Entry[]): string {
  const lines = entries
    .filter(({ link }) => site.has(link))
    .map(({ title, link, text }) => `- [${title}](${site.origin}${link})${text ? `: ${text}` : ''}`);
  return lines.length ? [heading && `## ${heading}`, lines.join('\n')].filter(Boolean).join('\n\n') : '';
}

function contact(site: Site): string {
  const write = site.has('/contact-us') ? [`- Contact: ${site.origin}/contact-us`] : [];
  const lines = [`- Site: ${site.origin}`, ...write, `- Twitter: ${environment.brand.twitter}`];
  return `## Contact\n\n${lines.join('\n')}`;
}

function join(...paragraphs: string[]): string {
  return `${paragraphs.filter(Boolean).join('\n\n')}\n`;
}
