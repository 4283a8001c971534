/*
 * Presents an article on four developments in investing as a row of panels inside the shared
 * article frame. The component only holds data. It takes two routes through the template: the
 * article object goes to ArticlePageComponent, which builds the hero, the closing block and the
 * page description from it, while the pillars go straight to site-panels in a section that this
 * template projects into the frame. Neither object refers to the other, yet their wording has to
 * agree.
 */
import { Component } from '@angular/core';
import type { PanelTexts } from '../../page/site-panels.component';
import { SITE_PARTS } from '../../page/site-parts';
import { ArticlePageComponent, type ArticleTexts } from './article-page.component';

/**
 * The section is written between the article-page tags, so it appears where that component has its
 * ng-content, after the hero and before the closing block. It is still compiled as part of this
 * template, which is why pillars resolves here and SITE_PARTS has to be imported again.
 */
@Component({
  selector: 'landing-future-of-cryptocurrency-investing',
  imports: [ArticlePageComponent, SITE_PARTS],
  template: `
    <article-page [article]="article">
      <site-section eyebrow="The Pillars" heading="Four Forces Reshaping Crypto Investing">
        <site-panels [panels]="pillars" />
      </site-section>
    </article-page>
  `,
})
export class LandingFutureOfCryptocurrencyInvestingComponent {
  /**
   * The path gives the address /resources/future-of-cryptocurrency-investing, and name, not
   * heading, ends the trail after 'Resources'. There is no smallPrint, so its paragraph is left
   * out, and no second, so the hero gets an empty string instead. The hero shows the shared start
   * button and then the action to /features; the closing block shows the start button and then its
   * two actions in this order.
   */
  protected readonly article: ArticleTexts = {
    path: 'future-of-cryptocurrency-investing',
    title: 'The Future of Cryptocurrency Investing | zentaro',
    description:
      'Multi AI agents, automated market intelligence, HPC backtesting, and hands-off financial freedom — discover the future of cryptocurrency investing with zentaro.',
    keywords:
      'future of cryptocurrency investing, AI trading agents, automated market intelligence, HPC backtesting, hands-off investing, zentaro',
    preview: {
      title: 'The Future of Cryptocurrency Investing | zentaro',
      description:
        'Multi AI agents, automated market intelligence, and HPC computing are reshaping crypto investing. When capital compounds, the horizon of action expands.',
    },
    name: 'Future of Cryptocurrency Investing',
    eyebrow: "What's Coming Next",
    heading: 'The Future of Cryptocurrency Investing',
    lead: 'Research, testing and trading used to take a team. Four forces are putting them into the hands of a single investor.',
    action: { title: 'See How We Help', link: '/features' },
    closing: {
      eyebrow: 'Available Today',
      heading: 'The Future Is Already Here',
      text: 'You don’t have to wait for any of the four. On zentaro they work together: agents have the ideas, market data feeds them, the cloud tests them, and bots trade what passes.',
      points: [
        'Describe an idea in your own words, and get strategies that have been tested',
        'See the backtest before you commit any money',
        'Run the best one live, and watch it from any device',
      ],
      actions: [
        { title: 'Explore Cloud', link: '/cloud' },
        { title: 'Meet Revedi Dozodiz', link: '/revedi-dozodiz' },
      ],
    },
  };

  /**
   * The numbers in the labels are typed by hand and don't follow from the position, so moving a
   * panel means renumbering. A fifth one would also contradict the 'four' in the section heading,
   * in the article's lead and in its closing text. Points already have the { yes } shape here,
   * unlike the plain strings in closing.points. The tint is optional, and the first panel sets
   * none.
   */
  protected readonly pillars: PanelTexts[] = [
    {
      icon: 'feather:cpu',
      label: 'Pillar #1',
      heading: 'Multi AI Agents',
      text: 'One assistant answers questions. Several agents, each with a task of its own, get work done: one researches, one builds strategies, one watches the risk.',
      points: [
        { yes: 'Each agent is a specialist in its field' },
        { yes: 'They build on each other’s results' },
        { yes: 'You see what they did, and why' },
      ],
    },
    {
      icon: 'feather:eye',
      tint: 'info',
      label: 'Pillar #2',
      heading: 'Automated Market Intelligence',
      text: 'Prices, volume, sentiment and news come in faster than anybody can read. Software reads all of it, and reports what matters to you.',
      points: [
        { yes: 'Many markets watched at the same time' },
        { yes: 'Signals weighed against each other, not taken one by one' },
        { yes: 'A notice when something changes, and silence when nothing does' },
      ],
    },
    {
      icon: 'feather:server',
      tint: 'violet',
      label: 'Pillar #3',
      heading: 'High-Performance Computing',
      text: 'A strategy has dozens of settings, and the best combination is hard to guess. High-performance computing (HPC) tries out thousands of them on historical data.',
      points: [
        { yes: 'Months of history replayed within seconds' },
        { yes: 'Thousands of combinations compared in one run' },
        { yes: 'No machine of your own needed' },
      ],
    },
    {
      icon: 'feather:sun',
      tint: 'profit',
      label: 'Pillar #4',
      heading: 'Hands-off Financial Freedom',
      text: 'When rules make the decisions, investing no longer takes up your day. You set the goals and the limits, and look in when you like.',
      points: [
        { yes: 'Bots trade while you work, travel or sleep' },
        { yes: 'Limits you set once hold for every trade' },
        { yes: 'You can step in at any time' },
      ],
    },
  ];
}
