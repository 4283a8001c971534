/*
 * Holds the texts of the page on automatic strategy discovery and announces its metadata on
 * creation. The loop and the features of the shared memory are kept under their own property names
 * and are then reshaped into the cards that the template's building blocks take. The remaining
 * lists are written as cards or comparison sides from the start. The source lists have to be
 * declared before the fields that map them.
 */
import { Component } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import type { ComparisonSide } from '../../page/site-comparison.component';
import type { SiteIconName } from '../../page/site-icons';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';

/**
 * The page's own shape for a step. `name` and `description` become `title` and `text` on the card,
 * while `step` and `icon` keep their names.
 */
interface LoopStep {
  step: number;
  name: string;
  icon: SiteIconName;
  description: string;
}

/** How the platform finds strategies by itself. */
@Component({
  selector: 'landing-ai-optimization',
  imports: [SITE_PARTS],
  templateUrl: './landing-ai-optimization.component.html',
})
export class LandingAiOptimizationComponent {
  /**
   * Private, since the template reads the reshaped `loop` instead. The order is that of the cycle,
   * and the last step leads back to the first; the numbers are written by hand and have to follow
   * it.
   */
  private readonly loopSteps: LoopStep[] = [
    {
      step: 1,
      name: 'Create Strategies',
      icon: 'feather:edit-3',
      description: 'AI writes new strategies, complete with indicators, rules and exits.',
    },
    {
      step: 2,
      name: 'Test on History',
      icon: 'feather:rewind',
      description: 'Each of them trades through years of past market data.',
    },
    {
      step: 3,
      name: 'Fine-Tune Settings',
      icon: 'feather:sliders',
      description: 'Cloud machines try thousands of settings side by side.',
    },
    {
      step: 4,
      name: 'AI Reviews Results',
      icon: 'feather:cpu',
      description: 'AI looks at profit and risk and keeps the strategies that are worth it.',
    },
    {
      step: 5,
      name: 'Learn & Repeat',
      icon: 'feather:share-2',
      description: 'What was learned is shared across the platform, and the next cycle builds on it.',
    },
  ];
  /**
   * The same shape without a number, because these features have no order among themselves.
   */
  private readonly brainFeatures: Omit<LoopStep, 'step'>[] = [
    {
      name: 'Learns Across Strategies',
      icon: 'feather:git-merge',
      description: 'A pattern that worked in one strategy is tried again in the next ones.',
    },
    {
      name: 'Shared Knowledge',
      icon: 'feather:database',
      description: 'All agents read from and write to one pool of insights.',
    },
    {
      name: 'Always Improving',
      icon: 'feather:trending-up',
      description: 'Markets change. The pool is renewed with every cycle, and the strategies follow.',
    },
  ];

  /**
   * Class fields are initialised from top to bottom, so this has to stay below `loopSteps`. Step 1
   * with the name 'Create Strategies' becomes a card with `step: 1`, its icon and the title
   * 'Create Strategies'. The rest pattern passes on whatever else a step holds, so a field added
   * to `LoopStep` ends up on the cards as well.
   */
  protected readonly loop = this.loopSteps.map(({ name, description, ...card }): SiteCard => ({
    ...card,
    title: name,
    text: description,
  }));
  /**
   * Takes the icon by name rather than by a rest pattern, so a new field in `brainFeatures` has to
   * be added here before a card gets it.
   */
  protected readonly brain = this.brainFeatures.map(({ name, description, icon }): SiteCard => ({
    icon,
    title: name,
    text: description,
  }));
  /**
   * Four points against five in `zentaro`. The first three answer each other by position, and the
   * last ones belong together too; the fourth on the other side, about results that are
   * understood, has no counterpart here. Neither side has the introductory `text` that the agents
   * page gives to its own two.
   */
  protected readonly others: ComparisonSide = {
    icon: 'feather:monitor',
    label: 'Other Platforms',
    title: '"AI" in Name Only',
    points: [
      'Ready-made rules with a new label',
      'Testing that is left to you',
      'Settings that nobody tunes',
      'Nothing learned from one user to the next',
    ],
  };
  protected readonly zentaro: ComparisonSide = {
    icon: 'feather:zap',
    label: 'zentaro',
    title: 'True AI Optimization',
    points: [
      'New strategies, written from scratch',
      'Automatic testing at scale',
      'Fast tuning on cloud machines',
      'Results that are understood, not only sorted',
      'Learning across the whole platform',
    ],
  };
  /**
   * Written as cards from the start, so no mapping is needed as for `loop` and `brain`.
   */
  protected readonly technology: SiteCard[] = [
    {
      icon: 'feather:edit-3',
      title: 'AI Strategy Writing',
      text: 'Complete strategies are written by AI. They are not templates with other numbers.',
    },
    {
      icon: 'feather:server',
      title: 'Cloud Supercomputing',
      text: 'Many combinations of settings are tested at once, on machines made for it.',
    },
    {
      icon: 'feather:cpu',
      title: 'AI Review',
      text: 'The winners are chosen by performance and by risk, not by profit alone.',
    },
    {
      icon: 'feather:layers',
      title: 'Shared Memory',
      text: 'A growing pool of proven insights is open to every agent.',
    },
  ];

  constructor() {
    // Passes a `trail` with the page's short name, which the affiliate and agents pages don't.
    // There are no preview tags of its own here.
    describePage({
      path: '/ai-optimization',
      trail: ['AI Optimization'],
      title: 'AI Optimization — Automated Strategy Discovery | Zentaro',
      description:
        'AI creates, tests, tunes, and selects profitable crypto trading strategies automatically. A self-improving loop powered by real AI and cloud supercomputing.',
      keywords:
        'AI optimization, automated trading strategy, AI trading, machine learning crypto, strategy optimization, autonomous trading, AI strategy generation, crypto bot optimization, Zentaro',
    });
  }
}
