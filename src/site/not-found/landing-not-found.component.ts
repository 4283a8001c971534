/*
 * Shows the page for unknown addresses, with links to places worth visiting instead. Everything
 * else happens once, in the constructor: the page is described for search engines, then
 * answerNotFound is called.
 */
import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { SitePageComponent } from '../page/site-page.component';
import { answerNotFound } from '../seo/answer-not-found';
import { describePage } from '../seo/describe-page';

/** For every address that leads nowhere; the address stays as it was typed. */
@Component({
  selector: 'landing-not-found',
  imports: [MatButton, RouterLink, SitePageComponent],
  templateUrl: './landing-not-found.component.html',
  host: { class: 'contents' },
})
export class LandingNotFoundComponent {
  protected readonly ways = [
    {
      title: 'Crypto Glossary',
      text: 'More than 470 crypto and blockchain terms explained in plain language.',
      link: '/glossary',
    },
    { title: 'Blog', text: 'Guides, tutorials, and strategies for automated crypto trading.', link: '/blog' },
  ];

  constructor() {
    // The path is a fixed one, whatever address was typed. With 'noindex, follow' search engines
    // leave the page out of their results but may still follow its links.
    describePage({
      path: '/404',
      title: 'Page Not Found — Zentaro',
      description:
        'The page you are looking for does not exist or has been moved. Explore our features, glossary, or head back to the homepage.',
      robots: 'noindex, follow',
    });
    answerNotFound();
  }
}
