/*
 * Puts together one article page from fixed texts. The component holds two pieces of data: the
 * article's own texts, which go to the article-page element as an input, and the barrier panels,
 * which are shown in a section placed between that element's tags. Data flows one way, from the
 * fields into the template; there is no loading, no state that changes and no event to handle.
 */
import { Component } from '@angular/core';
import type { PanelTexts } from '../../page/site-panels.component';
import { SITE_PARTS } from '../../page/site-parts';
import { ArticlePageComponent, type ArticleTexts } from './article-page.component';

/**
 * Both entries in `imports` are needed by the template: ArticlePageComponent for the outer
 * element, SITE_PARTS for the section and panels inside it. Without them Angular would refuse the
 * unknown elements when it compiles the template.
 */
@Component({
  selector: 'landing-why-most-investors-fail',
  imports: [ArticlePageComponent, SITE_PARTS],
  template: `
    <article-page [article]="article">
      <site-section eyebrow="The Root Causes" heading="Four Barriers Holding You Back">
        <site-panels [panels]="barriers" />
      </site-section>
    </article-page>
  `,
})
export class LandingWhyMostInvestorsFailComponent {
  /**
   * The `path` has to stay the same as the route in LandingResourcesModule. The texts under
   * `preview` are separate from the outer ones and are not derived from them: the outer title ends
   * in "And How to Fix It", the preview's does not, so a change of wording may be due in both. The
   * lead speaks of four hurdles, which has to agree with the number of entries in `barriers`.
   */
  protected readonly article: ArticleTexts = {
    path: 'why-most-cryptocurrency-investor-fails',
    title: 'Why Most Cryptocurrency Investors Fail — And How to Fix It | zentaro',
    description:
      'Emotional bias, manual trading, lack of strategy, and complex tools hold most retail cryptocurrency investors back. Discover how zentaro removes every barrier.',
    keywords:
      'why cryptocurrency investors fail, retail crypto investor mistakes, emotional trading, crypto investing mistakes, algorithmic trading, zentaro',
    preview: {
      title: 'Why Most Cryptocurrency Investors Fail | zentaro',
      description:
        'Emotional bias, manual trading, lack of strategy, and costly tools keep most retail cryptocurrency investors from succeeding. Learn how to overcome every barrier.',
    },
    name: 'Why Most Investors Fail',
    eyebrow: "The Investor's Dilemma",
    heading: 'Why Most Cryptocurrency Investors Fail',
    lead: 'It is rarely a lack of effort. Four hurdles stand between retail investors and steady growth, and they keep sophisticated strategies out of reach.',
    action: { title: 'See How We Help', link: '/features' },
    closing: {
      eyebrow: 'The Solution',
      heading: 'zentaro Removes Every Barrier',
      text: 'A managed platform without any code: AI agents that feel neither fear nor greed, backtests within seconds, and bots that are always on.',
      points: [
        'AI agents decide by rules, whatever the market’s mood',
        'Backtests show how a strategy would have done before you risk money on it',
        'Bots run in the cloud around the clock',
        'Nothing to install, and nothing to program',
      ],
      actions: [
        { title: 'Explore Cloud', link: '/cloud' },
        { title: 'See All Features', link: '/features' },
      ],
    },
  };

  /**
   * Panels are listed in the order of their labels, and the numbers in "Barrier #1" to "Barrier
   * #4" are typed by hand. Moving a panel therefore means renumbering the labels, and a fifth one
   * would also make the section's heading, "Four Barriers", and the article's lead untrue. The
   * points here use `no` throughout, as they name problems and not benefits.
   */
  protected readonly barriers: PanelTexts[] = [
    {
      icon: 'feather:heart',
      tint: 'loss',
      label: 'Barrier #1',
      heading: 'Emotional Bias and Human Error',
      text: 'Markets are moved by fear and greed, and so are the people who trade them. Under stress even experienced investors break their own rules.',
      points: [
        { no: 'Buying near the top, because everybody else does' },
        { no: 'Selling in a panic, just before the recovery' },
        { no: 'Holding on to losers in the hope of breaking even' },
      ],
    },
    {
      icon: 'feather:clock',
      tint: 'orange',
      label: 'Barrier #2',
      heading: 'Manual Trades and Low Returns',
      text: 'Crypto trades day and night, and nobody can watch it all the time. What you trade by hand depends on when you happen to look.',
      points: [
        { no: 'Moves missed while you sleep or work' },
        { no: 'Orders placed late, at worse prices' },
        { no: 'Hours in front of charts, with little to show for them' },
      ],
    },
    {
      icon: 'feather:compass',
      tint: 'warning',
      label: 'Barrier #3',
      heading: 'Lack of Knowledge and Strategy',
      text: 'Most people start with a tip, not with a plan. They never find out whether their idea would have worked, because they never test it.',
      points: [
        { no: 'No rules for when to enter, and none for when to leave' },
        { no: 'No test on historical data before real money is at stake' },
        { no: 'Too much on a single trade' },
      ],
    },
    {
      icon: 'feather:terminal',
      tint: 'info',
      label: 'Barrier #4',
      heading: 'No Access / Complex Tech',
      text: 'Professionals have had the right tools for decades. Those within reach of everybody else often ask for a programmer, a server and a lot of patience.',
      points: [
        { no: 'Software that has to be installed, updated and kept running' },
        { no: 'Strategies that must be written as code' },
        { no: 'Computing power that costs more than it brings in' },
      ],
    },
  ];
}
