/*
 * Shows a fixed comparison page and adds a section of links to its topic pages. All texts sit in
 * one object that goes to the alternative-page component, while the section is projected into that
 * component as content. The links are drawn from a separate list, whose slugs become the last part
 * of each address. Nothing here is fetched or changes after the component is created.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { SiteIconName } from '../../page/site-icons';
import { SITE_PARTS } from '../../page/site-parts';
import { row } from '../../page/site-table.component';
import { faq } from '../../seo/faq';
import { AlternativePageComponent, type AlternativeTexts } from './alternative-page.component';

/** Running a trading framework on one's own server, beside ours; leads to a page for each of its topics. */
@Component({
  selector: 'landing-alternative-freqtrade',
  imports: [AlternativePageComponent, RouterLink, SITE_PARTS],
  template: `
    <alternative-page [alternative]="alternative">
      <site-section
        eyebrow="Deep Dive"
        heading="Explore Freqtrade Topics in Detail"
        lead="See how zentaro compares with Freqtrade on every major feature, from installation and configuration to backtesting, hyperopt and AI trading."
      >
        <ul class="mt-10 flex flex-wrap justify-center gap-4">
          @for (topic of topics; track topic.slug) {
            <li>
              <a
                class="flex h-full w-64 items-center gap-3 card p-4 transition-colors hover:border-accent"
                [routerLink]="'/alternative/freqtrade/' + topic.slug"
              >
                <site-icon class="size-10 rounded-full bg-accent p-2.5 text-on-accent" [name]="topic.icon" />
                <span>
                  <span class="block text-base font-bold">{{ topic.label }}</span>
                  <span class="block text-xs text-secondary">{{ topic.text }}</span>
                </span>
              </a>
            </li>
          }
        </ul>
      </site-section>
    </alternative-page>
  `,
})
export class LandingAlternativeFreqtradeComponent {
  /**
   * One tile for each entry, in this order. The slug is appended to '/alternative/freqtrade/', so
   * 'docker' leads to '/alternative/freqtrade/docker', where the subpage looks it up in
   * FREQTRADE_SUBPAGES. The two lists are kept apart: a slug missing there finds no page and is
   * sent back here, and a record added only there gets no tile. Slugs also have to be unique,
   * because the template tracks the tiles by them. The declared type keeps icon names to those of
   * SiteIconName, so a misspelt one fails to compile.
   */
  protected readonly topics: { slug: string; icon: SiteIconName; label: string; text: string }[] = [
    {
      slug: 'installation',
      icon: 'feather:download',
      label: 'Installation',
      text: 'Skip Python, TA-Lib & pip',
    },
    { slug: 'docker', icon: 'feather:server', label: 'Docker', text: 'No containers needed' },
    {
      slug: 'configuration',
      icon: 'feather:settings',
      label: 'Configuration',
      text: 'Visual UI vs JSON files',
    },
    { slug: 'strategy', icon: 'feather:clipboard', label: 'Strategy', text: 'No-code strategy builder' },
    { slug: 'backtesting', icon: 'feather:bar-chart-2', label: 'Backtesting', text: 'Seconds, not hours' },
    { slug: 'hyperopt', icon: 'feather:zap', label: 'Hyperopt', text: 'Parallel HPC optimization' },
    { slug: 'stoploss', icon: 'feather:alert-circle', label: 'Stoploss', text: 'Visual risk management' },
    { slug: 'freqai', icon: 'feather:bulb', label: 'FreqAI', text: 'AI trading, no ML degree' },
    { slug: 'binance', icon: 'feather:globe', label: 'Binance', text: 'Connect in 2 clicks' },
    { slug: 'telegram', icon: 'feather:message-circle', label: 'Telegram', text: 'Real dashboard, not chat' },
  ];

  /**
   * The declared type makes the compiler report a missing or misspelt field. A row takes the
   * capability, then the other side's answer, then ours, and an answer is either a boolean or a
   * text: the row on AI-generated strategies has false and true, the one on getting started has a
   * text on both sides. Swapping the last two arguments still compiles but turns the comparison
   * round. The questions are keys of an object literal, so each wording may occur only once. Path
   * repeats the route's address and has to change along with it.
   */
  protected readonly alternative: AlternativeTexts = {
    path: '/alternative/freqtrade',
    title: 'zentaro vs Self-Hosted Trading Bots — The Smarter Alternative | zentaro',
    description:
      'Compare zentaro’s managed cloud trading with running your own self-hosted bot. No VPS, no command line, no coding, no data management — only results.',
    keywords:
      'crypto trading bot alternative, managed trading bot, no-code trading bot, cloud crypto bot, trading bot comparison, self-hosted vs cloud trading',
    preview: {
      title: 'zentaro vs Self-Hosted Trading Bots | zentaro',
      description:
        'Everything a self-hosted trading framework offers, and more, without a line of code, a server to manage or a degree in data science.',
    },
    trail: [
      { name: 'Alternatives', path: '/alternative/freqtrade' },
      { name: 'vs Self-Hosted Bots', path: '/alternative/freqtrade' },
    ],
    questions: faq({
      'What sets zentaro apart from self-hosted trading bots such as Freqtrade?':
        'With a self-hosted framework you set up a VPS, install Python, manage dependencies, write strategy code and look after your own data. zentaro is a fully managed cloud platform: no server, no command line, no coding.',
      'Can I move my Freqtrade strategy to zentaro?':
        'Yes. zentaro is built on the same algorithmic engine as Freqtrade, so strategy logic and indicators carry over directly. Cloud infrastructure, AI optimisation and a visual dashboard come on top.',
    }),
    hero: {
      eyebrow: 'The Managed Alternative',
      heading: 'Everything a Self-Hosted Bot Offers.',
      second: 'None of the Headaches.',
      lead: 'Self-hosted trading frameworks are powerful. They also demand a VPS, Python expertise, some data science and constant maintenance. zentaro gives you the same trading power through a clean web interface: no server, no terminal, no code.',
    },
    other: 'Self-Hosted Bot',
    rows: [
      row('Live trading 24/7', 'Requires VPS (extra cost & setup)', true),
      row('Strategy backtesting', 'Requires Python + local CPU hours', true),
      row('Hyperparameter optimisation (hyperopt)', 'Days of local compute, advanced Python knowledge', true),
      row('AI-generated strategies', false, true),
      row('No coding required', false, true),
      row('No data management', 'Manual download & refresh of gigabytes of OHLCV data', true),
      row('Multi-exchange deployment', 'One instance per terminal, manual config per exchange', true),
      row('Unified monitoring dashboard', 'Fragmented — CLI logs + separate UI per bot', true),
      row('Automatic software updates', 'Manual — SSH into server, git pull, restart', true),
      row(
        'Crash recovery & uptime monitoring',
        'Manual restart; bot can be offline for hours unnoticed',
        true,
      ),
      row('Getting started time', 'Days to weeks (setup, environment, learning curve)', 'Under 10 minutes'),
      row('Required skill level', 'Python dev / data scientist', 'Anyone'),
    ],
    limits: {
      eyebrow: 'Hidden Costs',
      heading: 'What Self-Hosting Really Costs You',
      lead: 'The download is free. What you pay with is your time, a steep learning curve and an operational burden that never goes away.',
      cards: [
        {
          icon: 'feather:clock',
          title: 'Weeks of Setup Time',
          text: 'You install dependencies, configure exchanges, learn the command line, debug your environment and download market data. Then comes the first backtest.',
        },
        {
          icon: 'feather:monitor',
          title: 'Ongoing VPS Bill',
          text: 'A dedicated server with enough memory for backtests and live trading costs $20 to $80 a month. Computing power for hyperopt jobs comes on top.',
        },
        {
          icon: 'feather:code',
          title: 'Python & Data Science Expertise',
          text: 'Strategies are written in Python. Hyperopt loss functions, indicator libraries and signal logic need real coding skills, and that shuts most traders out.',
        },
        {
          icon: 'feather:database',
          title: 'Data Pipeline Maintenance',
          text: 'Historical OHLCV data has to be downloaded, validated and refreshed by hand. Stale data silently corrupts backtests and live signals.',
        },
        {
          icon: 'feather:slash',
          title: 'Silent Crashes & Missed Trades',
          text: 'Self-hosted bots crash, and changes to an exchange’s API break their connectors. Without active monitoring you may not notice for hours, and miss dozens of signals and trades.',
        },
        {
          icon: 'feather:refresh-cw',
          title: 'Perpetual Upgrade Cycle',
          text: 'New versions, breaking API changes and dependency conflicts make you the system administrator. Every update means SSH, testing, and hoping that nothing breaks.',
        },
      ],
    },
    offer: {
      eyebrow: 'What You Get Instead',
      heading: 'Full Power. Zero Friction.',
      lead: 'zentaro isn’t a simplified toy. You get the same depth of algorithmic trading, with backtesting, hyperopt, live execution and many exchanges, as a fully managed cloud service.',
      panels: [
        {
          icon: 'feather:zap',
          label: 'HPC Cloud',
          heading: 'Instant Backtests & Hyperopt',
          text: 'What takes a self-hosted setup days of CPU time, zentaro completes in minutes on distributed HPC infrastructure. You get ranked strategy configurations that are ready to deploy.',
          points: [
            { yes: 'Multi-year backtests across hundreds of pairs in seconds' },
            { yes: 'Thousands of parameter combinations evaluated in parallel' },
            { yes: 'No local compute needed — runs while you sleep' },
          ],
        },
        {
          icon: 'feather:monitor',
          label: 'AI Agents',
          heading: 'Strategies Without Code',
          text: 'Describe a trading idea in plain English. AI agents research, build, test and optimise a full strategy from it, with no Python, no indicator libraries and no signal logic to write by hand.',
          points: [
            { yes: 'Plain-language strategy creation — no code editor needed' },
            { yes: 'AI validates and optimises before deploying live' },
            { yes: 'Supports all major indicators: RSI, MACD, Bollinger Bands, ADX, EMA, and more' },
          ],
        },
      ],
    },
    readers: [
      {
        icon: 'feather:trending-up',
        title: 'Active Traders',
        text: 'You know what you want to trade, and you don’t want to be a system administrator. Your bots should run reliably while you look after your portfolio.',
      },
      {
        icon: 'feather:book-open',
        title: 'Beginners & Non-Coders',
        text: 'Algorithmic trading appeals to you. Spending months on learning Python doesn’t. You get a professional setup from the first day.',
      },
      {
        icon: 'heroicons_outline:shield-check',
        title: 'Experienced Algo Traders',
        text: 'You have run self-hosted bots and are tired of the maintenance. You want more time for strategy, less for operations, and more computing power for hyperopt.',
      },
    ],
    closing: {
      heading: 'Ready to Trade Smarter?',
      lead: 'Join the traders who have left the command line behind.',
    },
  };
}
