/*
 * Writes two Markdown descriptions of the site, a short one and a long one that adds feature
 * details, exchanges, first steps and questions. Both are lists of paragraphs handed to join,
 * whose order is the order in the text. Link sections come from the constants here or from the
 * site's footer, and list turns them into bullets under the given origin. The directory and
 * contact parts are shared, so a change there shows in both texts.
 */
import { environment } from '../../core/environment';
import { CLAIMS, KEY_EXCEPTION } from '../claims';
import { columns, exchanges, indicators, type FooterLink } from '../page/footer-links';
import { QUESTIONS } from '../product/features/feature-questions';
import { FEATURE_CARDS, FEATURE_DETAILS } from '../product/features/feature-details';

/**
 * The common form of a link line. Footer links are passed to list as entries too, so they must
 * keep a fitting title and link.
 */
interface Entry {
  /**
   * Goes between square brackets as it is, so a closing bracket in it would end the link text
   * early.
   */
  title: string;
  /**
   * A path with a leading slash, appended directly to the origin.
   */
  link: string;
  text?: string;
}

/**
 * The leading angle bracket makes this a Markdown quotation, placed right below the heading in
 * both summaries.
 */
const SUMMARY =
  '> Zentaro is an AI-powered platform for automated cryptocurrency trading: build strategies without code, test them on historical data in the cloud, and run them around the clock on your own exchange accounts.';

/**
 * Used by the short summary alone. The first segment of each link has to be a key of PAGES, or the
 * test of the site files fails.
 */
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

/**
 * The address is the name in lower case, so a name with a space or a dot would need its link
 * written by hand.
 */
const COMPARISONS: Entry[] = [
  { title: 'All comparisons', link: '/compare' },
  ...['Pionex', 'Bitsgap', 'Shrimpy', 'Quadency', 'HaasOnline', 'TradeSanta', 'Coinrule'].map((name) => ({
    title: `Zentaro and ${name}`,
    link: `/compare/${name.toLowerCase()}`,
  })),
];

/** The parts of the site that both summaries lead to. */
const directory = (origin: string) => [
  list(origin, 'Performance metrics', footerLinks('Performance')),
  list(origin, 'Market insights', footerLinks('Insights')),
  list(origin, 'Glossary', [
    { title: 'Crypto glossary', link: '/glossary', text: 'trading and blockchain terms in plain language' },
  ]),
  list(origin, 'Country guides', [
    {
      title: 'Country guides',
      link: '/countries',
      text: 'trading bots, exchanges and taxes, country by country',
    },
  ]),
  list(origin, 'Indicator comparisons', [
    {
      title: 'Indicators and their comparisons',
      link: '/indicators',
      text: 'what each one measures, and how they differ',
    },
  ]),
];

/** What AI engines are told of the site, as Markdown. */
export function shortSummary(origin: string): string {
  // Each argument becomes a paragraph of its own. The capabilities are a single argument, because
  // their bullets must follow each other without blank lines.
  return join(
    '# Zentaro',
    SUMMARY,
    `The long form of this summary: ${origin}/llms-full.txt`,
    'People connect an exchange account by API key, put a strategy together from indicators and rules or let AI write it, backtest and optimise it on cloud machines, and let a bot trade it with simulated or real money.',
    `## Core capabilities\n\n${FEATURE_CARDS.map(({ name, summary }) => `- **${name}**: ${summary}`).join('\n')}`,
    list(origin, 'Key pages', KEY_PAGES),
    list(origin, 'Comparisons', COMPARISONS),
    ...directory(origin),
    contact(origin),
  );
}

/**
 * Several sections have their heading as a separate paragraph, followed by prose and then a list
 * without a heading.
 */
export function longSummary(origin: string): string {
  // The key of each feature is also its address: 'hyperopt' leads to /features/hyperopt. The inner
  // join ends with a line break, which trimEnd removes, since the outer join would otherwise leave
  // two blank lines before the next feature.
  const features = Object.entries(FEATURE_DETAILS).map(([slug, feature]) =>
    join(
      `### ${feature.name}`,
      feature.description,
      feature.howItWorks,
      feature.benefits,
      feature.keyPoints.map((point) => `- ${point}`).join('\n'),
      `More: ${origin}/features/${slug}`,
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
    list(origin, '', footerLinks('Indicators')),
    '## Supported exchanges',
    `More than ${CLAIMS.exchanges} exchanges are supported, among them ${names(exchanges)}. An account is connected by an API key that may read and trade, but never withdraw. ${KEY_EXCEPTION}`,
    list(origin, '', footerLinks('Exchanges')),
    '## How to get started',
    '1. Create a free account.\n2. Connect an exchange, or begin with simulated money.\n3. Choose a template, build a strategy, or let the AI write one.\n4. Backtest it, and optimise its parameters.\n5. Start a trader, and let the copilot watch over it.',
    ...directory(origin),
    list(origin, 'Comparisons with other products', [...COMPARISONS, ...footerLinks('Compare')]),
    '## Security',
    `Funds stay on the user’s own exchange accounts. API keys are stored encrypted and need no right to withdraw. ${KEY_EXCEPTION}`,
    list(origin, 'Blog', footerLinks('Blog')),
    '## Frequently asked questions',
    ...QUESTIONS.map(({ question, answer }) => `### ${question}\n\n${answer}`),
    contact(origin),
  );
}

/**
 * Looks a section up by its exact heading across all footer columns. If a heading is renamed in
 * the footer, nothing fails: the list just comes out empty, so the names passed here must follow
 * the footer.
 */
function footerLinks(heading: string): FooterLink[] {
  return columns.flat().find((section) => section.heading === heading)?.links ?? [];
}

/**
 * Joins the names for use within a sentence; the callers add the full stop.
 */
function names(records: { name: string }[]): string {
  return records.map(({ name }) => name).join(', ');
}

/**
 * An empty heading gives the bullets alone, for use below a heading that is already written. With
 * neither heading nor entries the result is an empty string, which join drops; a heading without
 * entries still stands.
 */
function list(origin: string, heading: string, entries: Entry[]): string {
  // A text is added after a colon, as in ': the trading bot app'; without one the line ends at the
  // link.
  const lines = entries.map(
    ({ title, link, text }) => `- [${title}](${origin}${link})${text ? `: ${text}` : ''}`,
  );
  return [heading && `## ${heading}`, lines.join('\n')].filter(Boolean).join('\n\n');
}

/**
 * One block with single line breaks inside. The Twitter address comes from the environment whole
 * and gets no origin.
 */
function contact(origin: string): string {
  return `## Contact\n\n- Site: ${origin}\n- Contact: ${origin}/contact-us\n- Twitter: ${environment.brand.twitter}`;
}

/**
 * Puts one blank line between paragraphs, skips empty ones and ends with a single line break, so
 * callers may pass optional parts without checking them.
 */
function join(...paragraphs: string[]): string {
  return `${paragraphs.filter(Boolean).join('\n\n')}\n`;
}
