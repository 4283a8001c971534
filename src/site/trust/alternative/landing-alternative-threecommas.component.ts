/*
 * Supplies the texts for a comparison with one commercial trading service and leaves the whole
 * layout to the alternative-page component. The single object below is handed over once through
 * the template. It is plain data without signals, so nothing on the page is computed from the
 * address or loaded.
 */
import { Component } from '@angular/core';
import { row } from '../../page/site-table.component';
import { faq } from '../../seo/faq';
import { AlternativePageComponent, type AlternativeTexts } from './alternative-page.component';

/**
 * Nothing is projected into alternative-page here, unlike on the self-hosted page, which puts a
 * section of topic links between the tags. That is why this component imports neither RouterLink
 * nor SITE_PARTS; a section added to the template would need them. A class name can't begin with a
 * digit, so the number is spelled out in the class while the address keeps the figure.
 */
@Component({
  selector: 'landing-alternative-threecommas',
  imports: [AlternativePageComponent],
  template: '<alternative-page [alternative]="alternative" />',
})
export class LandingAlternativeThreecommasComponent {
  /**
   * Prices and limits of the other service are written out as plain text in several places and not
   * derived from one value. The Pro price of $79 stands in the rows on active bots and on features
   * in every plan, and again in the cards on tiers and on bot caps, so a change has to be made in
   * all four. In the rows the second argument is the other side's answer and the third is ours.
   * Both can be true, as in the row on data management, and a text replaces the boolean where a
   * plain yes or no would say too little.
   */
  protected readonly alternative: AlternativeTexts = {
    path: '/alternative/3commas',
    title: 'zentaro vs 3Commas — The Smarter Trading Bot | zentaro',
    description:
      'Compare zentaro with 3Commas. Get AI-generated strategies, HPC-powered backtesting and real hyperopt, with no bot caps and no per-feature paywalls.',
    keywords:
      '3commas alternative, crypto trading bot comparison, AI trading bot, no-code trading bot, cloud crypto bot, 3commas vs zentaro',
    preview: {
      title: 'zentaro vs 3Commas | zentaro',
      description:
        'Everything 3Commas offers and more: AI-generated strategies, unlimited bots and HPC backtesting, without expensive tier upgrades.',
    },
    trail: [{ name: 'vs 3Commas', path: '/alternative/3commas' }],
    questions: faq({
      'How does zentaro compare with 3Commas?':
        '3Commas offers DCA and grid bots, with limits per bot on the cheaper tiers. zentaro includes AI-generated strategies, HPC-powered backtesting and hyperoptimisation, with unlimited bots and no per-feature paywalls.',
      'Does zentaro support the same exchanges as 3Commas?':
        'Yes. zentaro supports all major exchanges, among them Binance, Bybit and Kraken, and further markets besides.',
    }),
    hero: {
      eyebrow: 'The Smarter Alternative',
      heading: 'Same Bot Automation.',
      second: 'Real AI Under the Hood.',
      lead: '3Commas gives you DCA bots and a grid interface. It also caps your active bots, charges per feature and calls preset rules AI. zentaro includes AI-generated strategies, HPC-powered backtesting and real hyperparameter optimisation.',
    },
    other: '3Commas',
    rows: [
      row('AI-generated strategies', false, true),
      row('Hyperparameter optimisation (hyperopt)', false, true),
      row('HPC cloud backtesting', 'Paper trading only — no historical backtesting engine', true),
      row('Active bots', 'Capped: 1 – unlimited depending on tier ($37 – $79/mo)', 'Unlimited'),
      row('Plain-language strategy creation', false, true),
      row('All features in every plan', 'SmartTrade, Signal bots & Grid bots locked to Pro ($79/mo)', true),
      row('Custom strategy logic', 'Limited to DCA, Grid & preset bot templates', true),
      row('Multi-exchange deployment', 'Exchange accounts limited by tier', true),
      row('Unified monitoring dashboard', 'Per-bot dashboards, fragmented view', true),
      row('No data management required', true, true),
      row(
        'Getting started time',
        'Hours (bot type selection, DCA config, safety orders, signal setup)',
        'Under 10 minutes',
      ),
    ],
    limits: {
      eyebrow: 'The Fine Print',
      heading: "What 3Commas Doesn't Tell You Upfront",
      lead: 'The free tier looks generous. Then come the caps on active bots, the per-feature paywalls, and the discovery that DCA bots and SmartTrade are all its strategy engine offers.',
      cards: [
        {
          icon: 'feather:lock',
          title: 'Features Locked Behind Tiers',
          text: 'Signal bots, Grid bots and advanced SmartTrade features are locked to the Pro plan, at $79 a month. The free and Lite tiers give you a single DCA bot with basic settings.',
        },
        {
          icon: 'feather:shopping-cart',
          title: 'DCA Is Not a Strategy Engine',
          text: 'DCA bots average your entry price with safety orders. That is a way to manage money, not a strategy engine: there is no indicator logic of your own, no backtest of your ideas, and no search for better parameters.',
        },
        {
          icon: 'feather:bar-chart-2',
          title: 'Hard Bot Caps',
          text: 'The free tier gives you one active bot, and Lite a handful. Even on Pro you pay $79 a month for each batch of bots, so growing across pairs and exchanges soon costs more.',
        },
        {
          icon: 'feather:clock',
          title: 'No Real Backtesting',
          text: 'Paper trading stands in for backtesting. But it runs in real time and not on historical data, so testing a strategy takes days or weeks instead of seconds.',
        },
        {
          icon: 'feather:bulb',
          title: '"AI" That Isn\'t AI',
          text: 'The features marketed as AI-powered are preset DCA configurations and rules that follow signals. They automate fixed logic. They don’t find new strategies.',
        },
        {
          icon: 'feather:refresh-cw',
          title: 'No Hyperparameter Optimisation',
          text: 'There is no hyperopt engine at all. You guess safety-order sizes, take-profit percentages and step sizes by hand, and nothing searches thousands of combinations for you.',
        },
      ],
    },
    offer: {
      eyebrow: 'What You Get Instead',
      heading: 'Full Power. No Paywalls.',
      lead: 'zentaro doesn’t gate features behind tiers, and doesn’t limit you to DCA templates. AI-generated strategies, HPC-powered backtesting, real hyperopt and unlimited bots are all included.',
      panels: [
        {
          icon: 'feather:zap',
          label: 'HPC Cloud',
          heading: 'Instant Backtests & Hyperopt',
          text: '3Commas offers paper trading as a substitute. zentaro runs thousands of parameter combinations in parallel on distributed HPC infrastructure, and returns ranked, optimised strategy configurations automatically.',
          points: [
            { yes: 'Multi-year backtests across hundreds of pairs in seconds' },
            { yes: 'True hyperparameter optimisation — not manual trial and error' },
            { yes: 'No local compute needed — runs while you sleep' },
          ],
        },
        {
          icon: 'feather:monitor',
          label: 'AI Agents',
          heading: 'Strategies Without Code',
          text: '3Commas limits you to DCA bots and preconfigured grid templates. Here AI agents research, build, test and optimise a full strategy from a description in plain English. There are no templates to fit into, and no safety orders to tune.',
          points: [
            { yes: 'Describe your idea in plain English — AI builds and tests it' },
            { yes: 'AI validates and optimises before deploying live' },
            { yes: 'Go beyond DCA — create any strategy logic you can describe' },
          ],
        },
      ],
    },
    readers: [
      {
        icon: 'feather:trending-up',
        title: 'Frustrated 3Commas Users',
        text: 'You have hit a bot cap, been forced into the Pro tier for basics such as Grid bots, or found that DCA safety orders are the only strategy on offer.',
      },
      {
        icon: 'feather:book-open',
        title: 'Traders Who Want Real AI',
        text: 'You found that the AI features were preset DCA configurations. You want AI that generates, tests and optimises strategies from your own ideas.',
      },
      {
        icon: 'heroicons_outline:shield-check',
        title: 'Serious Algo Traders',
        text: 'You need deep backtests, hyperopt and the computing power for thousands of simulations: institutional-grade tools, not a builder for DCA bots with safety orders.',
      },
    ],
    closing: {
      heading: 'Ready to Trade Without Limits?',
      lead: 'Join the traders who have outgrown 3Commas’ bot caps and DCA-only strategies.',
    },
  };
}
