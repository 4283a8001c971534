/*
 * Makes the case for automated trading in three sections: a comparison with a hedge fund, four
 * steps, and three kinds of reader. All content is constant data in the class, and the template
 * hands each list to the part that shows it. The shared article frame takes the article object and
 * adds the hero, the closing block and the page description around the projected sections. The
 * readers are the exception to this division of work, since their cards are laid out in this
 * template itself and not by a site part.
 */
import { Component } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import type { ComparisonSide } from '../../page/site-comparison.component';
import type { SiteIconName } from '../../page/site-icons';
import { SITE_PARTS } from '../../page/site-parts';
import { ArticlePageComponent, type ArticleTexts } from './article-page.component';

/**
 * Two numbers in the template follow the length of the data: the four columns of site-cards match
 * the four steps, and the three columns of the grid match the three readers, so a longer list
 * would wrap onto a second row. The loop tracks readers by title, which therefore has to be
 * unique. The reader cards use site-icon directly, one more reason for importing SITE_PARTS here.
 */
@Component({
  selector: 'landing-hands-off-cryptocurrency-financial-freedom',
  imports: [ArticlePageComponent, SITE_PARTS],
  template: `
    <article-page [article]="article">
      <site-section eyebrow="The Gap" heading="What the Pros Have. What You Get Instead.">
        <site-comparison [elsewhere]="fund" [here]="you" />
      </site-section>
      <site-section eyebrow="How It Works" heading="The Machine Works. You Decide.">
        <site-cards raised [columns]="4" [cards]="steps" />
      </site-section>
      <site-section
        eyebrow="Built For You"
        heading="You Don't Have the Time. That's the Point."
        lead="You have a job, a family, a life. The platform is made for people who want their money to work without making it their second job."
      >
        <div class="mt-10 grid gap-4 md:grid-cols-3">
          @for (reader of readers; track reader.title) {
            <article class="card p-6">
              <div class="flex items-center gap-3">
                <site-icon class="size-8 rounded-full bg-accent p-1.5 text-on-accent" [name]="reader.icon" />
                <h4 class="text-base font-semibold">{{ reader.title }}</h4>
              </div>
              <p class="mt-3 text-secondary">{{ reader.text }}</p>
            </article>
          }
        </div>
      </site-section>
    </article-page>
  `,
})
export class LandingHandsOffCryptocurrencyFinancialFreedomComponent {
  /**
   * The heading is split in two: second carries 'Financial Freedom', which goes on a line of its
   * own where there is room. The trail uses the shorter name instead and reads 'Resources', then
   * 'Hands-Off Financial Freedom'. The link to /revedi-dozodiz appears in the hero and again in
   * the closing block. That repeat does no harm, because titles are tracked within closing.actions
   * only.
   */
  protected readonly article: ArticleTexts = {
    path: 'hands-off-cryptocurrency-financial-freedom',
    title: 'Hands-Off Cryptocurrency Financial Freedom | zentaro',
    description:
      'No coding, no upskilling, no hedge fund team required. AI agents, supercomputing, and automation do the heavy lifting so everyday investors can trade like professionals.',
    keywords:
      'hands-off crypto investing, automated crypto trading, AI trading bots, no-code crypto, financial freedom cryptocurrency, zentaro',
    preview: {
      title: 'Hands-Off Cryptocurrency Financial Freedom | zentaro',
      description:
        'AI agents, supercomputing, and full automation give everyday investors access to the same edge as a hedge fund team — without the years of study.',
    },
    name: 'Hands-Off Financial Freedom',
    eyebrow: 'No Expertise Required',
    heading: 'Hands-Off Cryptocurrency',
    second: 'Financial Freedom',
    lead: 'You don’t have to study algorithmic trading, learn to program or put together a team. The platform brings all three.',
    action: { title: 'Meet Revedi Dozodiz', link: '/revedi-dozodiz' },
    closing: {
      eyebrow: 'Start Today',
      heading: 'Your Algo Trading Team. Zero Effort.',
      text: 'Connect an exchange, choose a strategy and switch on a bot. Try it with simulated money first, for as long as you like.',
      points: [
        'No code, no servers, no charts to watch',
        'Your funds stay in your own exchange account',
        'Stop any bot whenever you like',
      ],
      actions: [
        { title: 'Meet Revedi Dozodiz', link: '/revedi-dozodiz' },
        { title: 'Explore the Cloud', link: '/cloud' },
      ],
    },
  };

  /**
   * The left-hand argument of the comparison, bound to elsewhere. Its points are matched by
   * position with those of the other side: the third here, the data centre, is answered by the
   * third there, the cloud.
   */
  protected readonly fund: ComparisonSide = {
    icon: 'heroicons_outline:building-library',
    label: 'A Hedge Fund Has',
    title: 'A Team of Specialists',
    points: [
      'Quantitative analysts who develop strategies',
      'Programmers who turn them into software',
      'A data centre for tests and simulations',
      'Traders who watch the markets in shifts',
      'Risk managers who say when to stop',
    ],
  };

  /**
   * Keep these in step with the fund's points, five against five. Inserting or moving a point on
   * one side alone would set, for example, the traders against something other than the bots that
   * replace them.
   */
  protected readonly you: ComparisonSide = {
    icon: 'feather:user',
    label: 'With zentaro',
    title: 'Just You — And the Platform',
    points: [
      'AI agents research and design strategies',
      'Strategies are made of rules, not of code',
      'The cloud tests them on historical data',
      'Bots trade around the clock',
      'Stop-losses and protections limit the risk',
    ],
  };

  /**
   * The order tells a story, from research through testing and deployment to results, and the
   * texts lean on it: 'every candidate' in the second step means what the first one found, and
   * 'the one you choose' in the third is picked from those tested.
   */
  protected readonly steps: SiteCard[] = [
    {
      icon: 'feather:compass',
      title: 'AI Does the Research',
      text: 'Say what you have in mind. Agents look for indicators and rules that fit.',
    },
    {
      icon: 'feather:server',
      title: 'Supercomputing Runs the Tests',
      text: 'Every candidate is replayed on historical prices, with fees included.',
    },
    {
      icon: 'feather:refresh-cw',
      title: 'Automation Deploys the Bots',
      text: 'The one you choose goes live on your exchange account, within limits you set.',
    },
    {
      icon: 'feather:trending-up',
      title: 'You Collect the Results',
      text: 'Follow profits and losses on any device, and decide what goes on.',
    },
  ];

  /**
   * The type is spelled out here because these cards are drawn by this template. SiteIconName
   * limits icon to known names, so a misspelt icon fails to compile; with a plain string, the
   * binding to site-icon would lose that check.
   */
  protected readonly readers: { icon: SiteIconName; title: string; text: string }[] = [
    {
      icon: 'feather:briefcase',
      title: 'Working Professionals',
      text: 'You earn well and have no time for charts. Your bots trade during your meetings, and a notice on your phone tells you what they did.',
    },
    {
      icon: 'feather:user',
      title: 'Non-Technical Investors',
      text: 'You know what you want, but not how to program it. Choose from ready-made strategies, or describe your own in plain words.',
    },
    {
      icon: 'feather:sun',
      title: 'Passive Income Seekers',
      text: 'You want your savings to work without you. Start small, see how a strategy behaves, and add more once it has earned your trust.',
    },
  ];
}
