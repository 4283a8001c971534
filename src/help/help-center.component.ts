/*
 * Prepares what the first page of the help center shows: the ways into help and the questions of
 * one category. The ways are fixed in the code and narrowed by platform, while the questions come
 * in from outside.
 */
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { isNativePlatform } from '../phone/platform';
import type { FaqEntry } from './help-center.endpoints';
import { FaqListComponent } from './parts/faq-list.component';

/**
 * One way into help, as the page presents it.
 */
interface Way {
  title: string;
  text: string;
  /**
   * The bare name of the icon, without the heroicons_outline prefix that the guide pages write
   * out.
   */
  icon: string;
  action: string;
  /**
   * A relative address, and also the mark by which the component recognizes the guides.
   */
  link: string;
}

/**
 * The order here is the order of the ways, as filtering keeps it.
 */
const WAYS: Way[] = [
  {
    title: 'FAQs',
    text: 'Frequently asked questions and answers',
    icon: 'question-mark-circle',
    action: 'Go to FAQs',
    link: 'faqs',
  },
  {
    title: 'Guides',
    text: 'Articles and resources to guide you',
    icon: 'book-open',
    action: 'Check guides',
    link: 'guides',
  },
  {
    title: 'Support',
    text: 'Contact us for more detailed support',
    icon: 'chat-bubble-left-right',
    action: 'Contact us',
    link: 'support',
  },
];

/** Where help begins: the ways to it, and what is asked most. */
@Component({
  selector: 'help-center',
  imports: [FaqListComponent, MatIcon, RouterLink],
  templateUrl: './help-center.component.html',
  host: { class: 'block' },
})
export class HelpCenterComponent {
  /**
   * Must hold at least one category, since the first is read without a check.
   */
  readonly faqs = input.required<FaqEntry[]>();

  /**
   * The first category counts as the most asked, so the order of the input decides; later
   * categories are ignored.
   */
  protected readonly mostAsked = computed(() => this.faqs()[0].faqs);
  /**
   * Native apps get FAQs and Support, browsers all three. The platform is asked once per
   * component, and just for the guides entry, because the comparison before it already lets the
   * others through.
   */
  protected readonly ways = WAYS.filter(({ link }) => link !== 'guides' || !isNativePlatform());
}
