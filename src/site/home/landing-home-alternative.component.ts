import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Meta, Title } from '@angular/platform-browser';
import { Router, RouterLink } from '@angular/router';
import { StoreBadgesComponent } from '../download/store-badges.component';
import { SiteActionsComponent } from '../page/site-actions.component';
import { SiteIconComponent } from '../page/site-icon.component';
import { SitePageComponent } from '../page/site-page.component';
import { SitePagePipe, SitePages } from '../page/site-pages';
import { SiteScreenComponent } from '../page/site-screen.component';
import { SiteSectionComponent } from '../page/site-section.component';
import { StarsComponent } from '../page/stars.component';
import { ADVANTAGES, FIGURES, OUTCOMES, PLACES, STEPS, VOICES } from './alternative-content';
import { SharedTextDirective } from './shared-text.directive';
import { welcomeVisitor } from './visitor';

/** A second way into the site, for those who hold bitcoin. */
@Component({
  selector: 'landing-home-alternative',
  imports: [
    MatButton,
    NgTemplateOutlet,
    RouterLink,
    SharedTextDirective,
    SiteActionsComponent,
    SiteIconComponent,
    SitePageComponent,
    SitePagePipe,
    SiteScreenComponent,
    SiteSectionComponent,
    StarsComponent,
    StoreBadgesComponent,
  ],
  templateUrl: './landing-home-alternative.component.html',
})
export class LandingHomeAlternativeComponent {
  private readonly router = inject(Router);
  private readonly pages = inject(SitePages);

  protected readonly figures = FIGURES;
  protected readonly outcomes = OUTCOMES;
  protected readonly steps = STEPS;
  protected readonly advantages = ADVANTAGES;
  protected readonly voices = VOICES;
  protected readonly places = PLACES.filter(({ link }) => this.pages.has(link));
  protected readonly email = signal('');
  protected readonly authenticated = welcomeVisitor();

  constructor() {
    inject(Title).setTitle('Grow Your Bitcoin — AI Crypto Trading Robot | Zentaro');
    inject(Meta).updateTag({
      name: 'description',
      content:
        'Let AI trade cryptocurrency for you 24/7, emotion-free. Automate your BTC growth with battle-tested strategies, supercomputing backtesting, and real machine learning. Start free.',
    });
  }

  signUp(): void {
    void this.router.navigate(['/sign-up'], { queryParams: { email: this.email() } });
  }
}
