/*
 * Shows a home page with its own texts and sets the document's title and description when it is
 * constructed. The session check and the sign-in from the address are left to welcomeVisitor,
 * whose signal turns true once a session is confirmed.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Meta, Title } from '@angular/platform-browser';
import { RouterLink } from '@angular/router';
import { environment } from '../../core/environment';
import { StoreBadgesComponent } from '../download/store-badges.component';
import { SITE_PARTS } from '../page/site-parts';
import * as texts from './alternative-content';
import { EmailSignUpComponent } from './email-sign-up.component';
import { welcomeVisitor } from './visitor';

/** A second way into the site, for those who hold bitcoin. */
@Component({
  selector: 'landing-home-alternative',
  imports: [EmailSignUpComponent, MatButton, NgTemplateOutlet, RouterLink, SITE_PARTS, StoreBadgesComponent],
  templateUrl: './landing-home-alternative.component.html',
})
export class LandingHomeAlternativeComponent {
  protected readonly texts = texts;
  /**
   * Leaves out the first two testimonials, those the other home page starts with; with two or
   * fewer the list is empty.
   */
  protected readonly voices = environment.brand.testimonials.slice(2);
  protected readonly email = signal('');
  /**
   * Has to run in a field initializer or the constructor, since welcomeVisitor calls inject and
   * ties its subscriptions to this component.
   */
  protected readonly authenticated = welcomeVisitor();

  constructor() {
    inject(Title).setTitle('Grow Your Bitcoin — AI Crypto Trading Robot | Zentaro');
    inject(Meta).updateTag({
      name: 'description',
      content:
        'Let AI trade cryptocurrency for you 24/7, emotion-free. Automate your BTC growth with battle-tested strategies, supercomputing backtesting, and real machine learning. Start free.',
    });
  }
}
