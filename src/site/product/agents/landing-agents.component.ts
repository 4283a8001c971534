/*
 * Holds the texts of the page about the copilot and its two fellow agents, and announces its
 * metadata on creation. Two comparison sides set manual work against supervision, and four lists
 * of cards cover protections, steps, agents and what is included. The data is fixed and read by
 * the external template. The constructor builds the metadata once and uses it both for the page
 * itself and for its previews.
 */
import { Component } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import type { ComparisonSide } from '../../page/site-comparison.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, plainPreviews } from '../../seo/describe-page';

/** The copilot, and the two agents that work beside it. */
@Component({
  selector: 'landing-agents',
  imports: [SITE_PARTS],
  templateUrl: './landing-agents.component.html',
})
export class LandingAgentsComponent {
  /**
   * Its points answer those of `supervised` by position: 'No record of why you acted' stands fifth
   * here, and 'Each decision kept with its reason' fifth there. A point that is added, moved or
   * removed on one side needs the same on the other, or the pairs no longer match.
   */
  protected readonly manual: ComparisonSide = {
    icon: 'feather:eye',
    label: 'The Old Way',
    title: 'Manual Monitoring',
    text: 'Watching charts by hand eats up your days and nights, and the big move still comes when you look away.',
    points: [
      'Charts open at every hour of the day',
      'Alerts that say what happened, not what to do',
      'Decisions made tired or in a hurry',
      'Risks that build up over several bots, unseen',
      'No record of why you acted',
      'Every lesson learned alone',
    ],
  };
  /**
   * The counterpart of `manual`, with the same six themes in the same order. Its title and icon
   * return on the first card of `agents`, so a new name or icon for the copilot belongs in both
   * places, and the name in the constructor too.
   */
  protected readonly supervised: ComparisonSide = {
    icon: 'feather:bulb',
    label: 'The Smart Way',
    title: 'Revedi Dozodiz',
    text: 'Your copilot looks at all your bots and the market around them, around the clock, and comes to you only when it matters.',
    points: [
      'Supervision that never sleeps',
      'A clear recommendation with every concern',
      'Calm reasoning in place of emotion',
      'One view of the risk of all your bots',
      'Each decision kept with its reason',
      'Knowledge shared across all users',
    ],
  };
  /**
   * These cards explain at some length what `included` partly repeats in a line: risk alerts and
   * decisions by tap appear in both, with the same icons. What is promised in one list should
   * agree with the other.
   */
  protected readonly protections: SiteCard[] = [
    {
      icon: 'feather:alert-triangle',
      title: 'Early Risk Detection',
      text: 'The copilot scans your portfolio continuously and rates each concern by its severity, so that you see at once what can wait and what can’t.',
    },
    {
      icon: 'feather:clipboard',
      title: 'Actionable Recommendations',
      text: 'Approve or dismiss a recommendation with one tap. Those that the market has overtaken expire by themselves.',
    },
    {
      icon: 'feather:file-text',
      title: 'Shared RAG Knowledge',
      text: 'What the agents of all users find out flows into one pool of knowledge, and yours draws on it when it advises you.',
    },
  ];
  /**
   * Follows the way of a strategy from the idea to live trading, numbered by hand from 1 to 4. The
   * order carries meaning, since each step works on the result of the one before: what is
   * described gets tested, what was tested gets deployed, and what is deployed gets supervised.
   */
  protected readonly steps: SiteCard[] = [
    {
      step: 1,
      title: 'Describe',
      text: 'Tell the Strategist your idea in plain language. It writes the strategy.',
    },
    {
      step: 2,
      title: 'Research',
      text: 'Every variant is backtested automatically, and the results are ranked.',
    },
    {
      step: 3,
      title: 'Deploy',
      text: 'Choose the strategy that convinces you, connect an exchange and go live.',
    },
    { step: 4, title: 'Supervise', text: 'From then on the copilot watches over it without a break.' },
  ];
  /**
   * Ordered by weight on this page and not by the course of the work: the supervisor comes first
   * here although it acts last in `steps`. These cards also use `label` for the role and `points`
   * for a short list, which the other card lists of this page leave out.
   */
  protected readonly agents: SiteCard[] = [
    {
      icon: 'feather:bulb',
      label: 'Supervisor',
      title: 'Revedi Dozodiz',
      text: 'Watches over your live bots and tells you when something needs a decision.',
      points: [
        'Smart risk detection',
        'Actionable recommendations',
        'Shared knowledge that improves with every user',
      ],
    },
    {
      icon: 'feather:edit-3',
      label: 'Creator',
      title: 'Strategist Agent',
      text: 'Turns what you describe into a strategy with indicators, rules and exits.',
      points: ['Natural language to code', 'Indicator selection & tuning', 'Iterative refinement'],
    },
    {
      icon: 'feather:cpu',
      label: 'Researcher',
      title: 'Quant Researcher',
      text: 'Tests and improves strategies in the cloud, and puts the safest of the good ones first.',
      points: ['Autonomous backtesting', 'HPC hyperoptimization', 'Risk-first ranking'],
    },
  ];
  /**
   * Short cards without numbers, so their order can change freely.
   */
  protected readonly included: SiteCard[] = [
    {
      icon: 'feather:alert-triangle',
      title: 'Real-Time Risk Alerts',
      text: 'A concern stands on your copilot’s page the moment it is spotted.',
    },
    {
      icon: 'feather:clipboard',
      title: 'One-Tap Decisions',
      text: 'Approve or dismiss, and get on with your day.',
    },
    {
      icon: 'feather:calendar',
      title: 'Always Fresh Insights',
      text: 'Advice that no longer fits the market disappears by itself.',
    },
    {
      icon: 'feather:message-circle',
      title: 'Say It, Build It',
      text: 'Describe a strategy in a chat, and refine it there.',
    },
    {
      icon: 'feather:zap',
      title: 'Cloud-Powered Optimisation',
      text: 'Searches for better settings run on high-performance machines.',
    },
    {
      icon: 'feather:shield',
      title: 'Collective Intelligence',
      text: 'Your agents learn from what worked, and what failed, for others.',
    },
  ];

  constructor() {
    // The name without the site's suffix. The page title adds ' | zentaro' to it, while the
    // previews receive it bare as their last argument.
    const name = 'Revedi Dozodiz & AI Agents — Portfolio Supervision on Autopilot';
    // One object for two uses: `describePage` spreads it, and `plainPreviews` reads it to make the
    // preview tags. Path, title and description therefore agree in both. The keywords are added
    // only in the call below, so they don't reach `plainPreviews`.
    const page = {
      path: '/revedi-dozodiz',
      title: `${name} | zentaro`,
      description:
        'Meet Revedi Dozodiz — your AI portfolio supervisor that detects risks, recommends actions, and logs every decision. Backed by the Strategist and Quant Researcher agents for full-stack trading automation.',
    };
    describePage({
      ...page,
      keywords:
        'revedi dozodiz, AI portfolio supervisor, trading risk management, AI trading agents, automated recommendations, portfolio concerns, strategist agent, quant researcher agent, crypto trading AI',
      tags: plainPreviews(page, 'summary_large_image', name),
    });
  }
}
