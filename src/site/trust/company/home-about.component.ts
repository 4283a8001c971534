/*
 * Supplies the about page with two fixed lists of cards, one on values and one on careers. The
 * markup is in a separate HTML file and can read both lists because they are protected, not
 * private. Nothing is loaded or computed, so a change of wording is made here.
 */
import { Component } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import { SITE_PARTS } from '../../page/site-parts';

/** The company behind the product. */
@Component({
  selector: 'home-about',
  imports: [SITE_PARTS],
  templateUrl: './home-about.component.html',
})
export class HomeAboutComponent {
  /**
   * Each card is an icon name, a title and one text. The readonly keyword keeps the field from
   * being reassigned; the array itself could still be changed in place.
   */
  protected readonly values: SiteCard[] = [
    {
      icon: 'feather:unlock',
      title: 'Economic Freedom',
      text: 'People take part in decentralised financial transactions, without relying on traditional systems or the intervention of a central authority.',
    },
    {
      icon: 'feather:sun',
      title: 'Financial Prosperity',
      text: 'Artificial intelligence and automated algorithmic trading, combined with risk mitigation, create prosperity.',
    },
    {
      icon: 'feather:key',
      title: 'Personal Sovereignty',
      text: 'With smart trading tools, people manage and control their own financial assets and decisions.',
    },
  ];
  /**
   * Has the same card shape as the values, so the same card part can draw either list. The texts
   * are statements about working conditions, such as remote work and possible equity, and have to
   * stay true of the company.
   */
  protected readonly careers: SiteCard[] = [
    {
      icon: 'feather:globe',
      title: 'Work Remotely',
      text: 'We are a remote-first company with a fully distributed team. Work from anywhere.',
    },
    {
      icon: 'feather:clock',
      title: 'Flexible Schedule',
      text: 'Work when you are most productive. What counts is what you deliver.',
    },
    {
      icon: 'feather:trending-up',
      title: 'Career Growth',
      text: 'Learn fast, and grow your career quickly in the crypto and Web3 industry.',
    },
    {
      icon: 'feather:message-circle',
      title: 'Have an Impact',
      text: 'In a small team, every member directly shapes where the product and the company go.',
    },
    {
      icon: 'feather:dollar-sign',
      title: 'Salary & Benefits',
      text: 'We pay competitively. Equity and stock options are possible for certain positions.',
    },
    {
      icon: 'feather:shield',
      title: 'Minimal Bullsh*t',
      text: 'Few meetings and little reporting. Success comes from freedom, creativity and trust.',
    },
  ];
}
