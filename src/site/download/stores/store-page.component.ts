/*
 * Draws a store page entirely from one object of texts, so that the iPhone and the Android page
 * differ in wording but not in layout. The type of that object is the contract between them: a new
 * required part must be added to both pages.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import type { SiteCard } from '../../page/site-cards.component';
import type { SiteIconName } from '../../page/site-icons';
import { SITE_PARTS } from '../../page/site-parts';
import { MarkComponent, type MarkName } from '../mark.component';

export interface StoreTexts {
  eyebrow: string;
  heading: string;
  lead: string;
  badge: { mark: MarkName; above: string; name: string };
  screenshot: string;
  why: {
    eyebrow: string;
    /**
     * Exactly two pieces, such as "Everything You Need," and "Right on Your iPhone".
     */
    heading: [string, string];
    benefits: { icon: SiteIconName; title: string; text: string }[];
  };
  cards: SiteCard[];
  closing: { heading: string; lead: string };
  /**
   * The way to the page of the other phone system, as an address within the site.
   */
  other: { title: string; link: string };
}

/** What the pages of both phone stores have in common; the apps themselves aren't there yet. */
@Component({
  selector: 'store-page',
  imports: [MarkComponent, MatButton, MatTooltip, NgTemplateOutlet, RouterLink, SITE_PARTS],
  templateUrl: './store-page.component.html',
})
export class StorePageComponent {
  readonly texts = input.required<StoreTexts>();
}
