/*
 * Supplies the copy for one comparison page and leaves all rendering to the shared alternative
 * page. The class has no logic: a single object holds the texts, and the template hands it over
 * through one input. The imported row and faq helpers build the table rows and the questions while
 * the object is created. From there the shared page uses the same object twice, for the visible
 * sections and for what search engines receive, so an edit to the object can affect both.
 */
import { Component } from '@angular/core';
import { row } from '../../page/site-table.component';
import { faq } from '../../seo/faq';
import { AlternativePageComponent, type AlternativeTexts } from './alternative-page.component';

/**
 * The template has one element and puts nothing between its tags, so the slot that the shared page
 * offers above its closing section stays empty here; extra sections for this comparison alone
 * would go between those tags. On the left of the binding stands the input of the shared page, on
 * the right the field of this class, and they merely happen to have the same name. The input is
 * required, so removing the binding makes the template fail to compile.
 */
@Component({
  selector: 'landing-alternative-cryptohopper',
  imports: [AlternativePageComponent],
  template: '<alternative-page [alternative]="alternative" />',
})
export class LandingAlternativeCryptohopperComponent {
  /**
   * Protected is enough for the template and keeps other classes out. The path appears twice, here
   * and in trail, and must be changed in both. Each row takes the label, then the other product,
   * then ours, as booleans or text: row('Open positions', 'Capped: 20 – 500 depending on tier',
   * 'Unlimited'). This row function comes from the table component and differs from the text-only
   * helper of the topic pages. Figures recur: the 500 positions, the 2 to 10 minutes and the
   * monthly price stand in the rows and again in the cards. Icons are full names here, not short
   * keys.
   */
  protected readonly alternative: AlternativeTexts = {
    path: '/alternative/cryptohopper',
    title: 'zentaro vs Cryptohopper — The Smarter Trading Bot | zentaro',
    description:
      'Compare zentaro with Cryptohopper. Get AI-generated strategies, HPC-powered backtesting and real hyperopt, with no position caps and no per-feature paywalls.',
    keywords:
      'cryptohopper alternative, crypto trading bot comparison, AI trading bot, no-code trading bot, cloud crypto bot, cryptohopper vs zentaro',
    preview: {
      title: 'zentaro vs Cryptohopper | zentaro',
      description:
        'Everything Cryptohopper offers and more: AI-generated strategies, unlimited positions and HPC backtesting, without expensive tier upgrades.',
    },
    trail: [{ name: 'vs Cryptohopper', path: '/alternative/cryptohopper' }],
    questions: faq({
      'How does zentaro compare with Cryptohopper?':
        'Cryptohopper offers signal-based bots whose positions and paper trading are limited by tier. zentaro includes AI-generated strategies, HPC backtesting and hyperopt, with unlimited positions and no per-feature paywalls.',
    }),
    hero: {
      eyebrow: 'The Smarter Alternative',
      heading: 'Same Cloud Convenience.',
      second: 'Far More Power Under the Hood.',
      lead: 'Cryptohopper gives you a web interface and basic automation. It also caps your positions, locks AI behind expensive tiers and charges extra for marketplace strategies. zentaro includes AI-generated strategies, HPC-powered backtesting and real hyperparameter optimisation.',
    },
    other: 'Cryptohopper',
    rows: [
      row('AI-generated strategies', false, true),
      row('Hyperparameter optimisation (hyperopt)', false, true),
      row('HPC cloud backtesting', 'Basic backtesting only — no distributed compute', true),
      row('Open positions', 'Capped: 20 – 500 depending on tier', 'Unlimited'),
      row('Strategy check interval', '2 – 10 min (tier-dependent)', 'Real-time'),
      row('Plain-language strategy creation', false, true),
      row('All features in every plan', 'AI, arbitrage & advanced tools locked to Hero ($107/mo)', true),
      row('No marketplace upsells', 'Strategies, signals & templates sold separately', true),
      row('Multi-exchange deployment', 'One bot per subscription', true),
      row('Unified monitoring dashboard', 'Separate dashboard per bot', true),
      row('No data management required', true, true),
      row(
        'Getting started time',
        'Hours (exchange setup, strategy config, marketplace browsing)',
        'Under 10 minutes',
      ),
    ],
    limits: {
      eyebrow: 'The Fine Print',
      heading: "What Cryptohopper Doesn't Tell You Upfront",
      lead: 'The free tier looks good, until artificial limits, marketplace upsells and per-feature paywalls add up.',
      cards: [
        {
          icon: 'feather:lock',
          title: 'Features Locked Behind Tiers',
          text: 'AI strategies, arbitrage, market making and advanced indicators only come with the Hero plan, at $107 a month. The lower tiers are reduced versions that push you to upgrade.',
        },
        {
          icon: 'feather:shopping-cart',
          title: 'Marketplace Upsells Everywhere',
          text: 'Strategies, signals and bot templates are sold separately, on top of the monthly subscription. In the end you pay more than the price of the plan.',
        },
        {
          icon: 'feather:bar-chart-2',
          title: 'Hard Position Caps',
          text: 'Even on Hero, the dearest plan, you are limited to 500 open positions per exchange. If you trade many pairs actively, you reach that ceiling fast.',
        },
        {
          icon: 'feather:clock',
          title: 'Slow Strategy Intervals',
          text: 'On the Explorer plan the bot checks its strategy every 10 minutes. Even on Hero it can’t do so more often than every 2 minutes.',
        },
        {
          icon: 'feather:bulb',
          title: 'No Real Strategy Intelligence',
          text: 'The so-called AI is a set of pre-built algorithm templates. You still choose indicators and parameters by hand.',
        },
        {
          icon: 'feather:refresh-cw',
          title: 'No Hyperparameter Optimisation',
          text: 'There is basic backtesting, but no hyperopt. Nothing searches thousands of parameter combinations for you, so you are left with trial and error.',
        },
      ],
    },
    offer: {
      eyebrow: 'What You Get Instead',
      heading: 'Full Power. No Paywalls.',
      lead: 'zentaro doesn’t gate features behind tiers, and doesn’t sell strategies in a marketplace. AI-generated strategies, HPC-powered backtesting, real hyperopt and unlimited positions are all included.',
      panels: [
        {
          icon: 'feather:zap',
          label: 'HPC Cloud',
          heading: 'Instant Backtests & Hyperopt',
          text: 'Cryptohopper offers basic backtesting. zentaro runs thousands of parameter combinations in parallel on distributed HPC infrastructure, and returns ranked, optimised strategy configurations automatically.',
          points: [
            { yes: 'Multi-year backtests across hundreds of pairs in seconds' },
            { yes: 'True hyperparameter optimisation — not just basic backtesting' },
            { yes: 'No local compute needed — runs while you sleep' },
          ],
        },
        {
          icon: 'feather:monitor',
          label: 'AI Agents',
          heading: 'Strategies Without Code',
          text: 'With Cryptohopper you configure indicators by hand, or buy somebody else’s strategy. Here you describe your idea in plain English, and AI agents research, build, test and optimise a full strategy from it.',
          points: [
            { yes: 'Describe your idea in plain English — AI builds and tests it' },
            { yes: 'AI validates and optimises before deploying live' },
            { yes: 'No marketplace purchases — your strategies are generated, not bought' },
          ],
        },
      ],
    },
    readers: [
      {
        icon: 'feather:trending-up',
        title: 'Frustrated Cryptohopper Users',
        text: 'You have hit a position cap, been pushed into an expensive tier for basic features, or bought a marketplace strategy that underperformed.',
      },
      {
        icon: 'feather:book-open',
        title: 'Traders Who Want Real AI',
        text: 'You found that “AI trading” meant preset templates. You want AI that generates, tests and optimises strategies from your own ideas.',
      },
      {
        icon: 'heroicons_outline:shield-check',
        title: 'Serious Algo Traders',
        text: 'You need deep backtests, hyperopt and the computing power for thousands of simulations, not a simplified visual builder that checks every 2 minutes.',
      },
    ],
    closing: {
      heading: 'Ready to Trade Without Limits?',
      lead: 'Join the traders who have outgrown Cryptohopper’s tiers and paywalls.',
    },
  };
}
