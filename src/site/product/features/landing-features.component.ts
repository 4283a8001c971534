/*
 * Supplies the feature page with its cards and questions, and describes the page to search engines
 * while the component is constructed. The same QUESTIONS go to the template and to describePage,
 * so an edit reaches both.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SITE_ORIGIN } from '../../../core/site-origin';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, plainPreviews } from '../../seo/describe-page';
import { FEATURE_CARDS } from './feature-details';
import { howToStart, QUESTIONS } from './feature-questions';

/** All features of the platform, and what people ask about them. */
@Component({
  selector: 'landing-features',
  imports: [RouterLink, SITE_PARTS],
  templateUrl: './landing-features.component.html',
})
export class LandingFeaturesComponent {
  /**
   * Set before the constructor body runs, which the blocks callback relies on: describePage calls
   * it at once for a plain object.
   */
  private readonly origin = inject(SITE_ORIGIN);

  protected readonly features = FEATURE_CARDS;
  protected readonly questions = QUESTIONS;

  constructor() {
    // Kept apart because the head and plainPreviews both need these three values. The path goes in
    // without the origin, which describePage adds to the canonical link and to 'og:url'.
    const page = {
      path: '/features',
      title: 'Features — AI-Powered Crypto Trading Tools | zentaro',
      description:
        'Explore the full feature set of zentaro: backtesting, hyperopt, agentic AI, HPC optimization, high-frequency trading, advanced analytics, and more. Build, test, and automate crypto strategies at scale.',
    };
    describePage({
      ...page,
      trail: ['Features'],
      questions: QUESTIONS,
      // Lands between the breadcrumb and the questions. The trail name 'Features' gets this page's
      // own path, '/features', and follows Home.
      blocks: (seo) => [seo.buildHowToJsonLd(howToStart(this.origin))],
      keywords:
        'crypto trading bot features, backtesting, hyperopt, agentic AI, AI strategy generation, copilot, portfolio supervisor, high frequency trading, crypto automation, trading strategy optimization, zentaro',
      tags: plainPreviews(page),
    });
  }
}
